/** What ties an equipment to the rest of the app: its product, its photos and its record at the client. */
import type { Equipamento } from '@/engenharia/desenho';
import type { CampoDaFicha, ChamadasDaPagina, Ficha } from '@/engenharia/protocolo';
import { ehMovel, itemDe, nomeDe } from '../biblioteca/biblioteca';
import { criarBusca, vinculoCom } from '../materiais/busca';
import { estaVinculado } from '../materiais/lista';
import { comodoEm } from '../modelo/paredes';
import { alterar, andarAtual, desenho, estaBloqueado } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { atender, postar } from '../nucleo/ponte';
import { salvar } from '../nucleo/salvar';
import { avisar } from '../ui/avisos';
import { botao, campoLista, campoTexto, dica, emGrade, ladoALado, secao } from '../ui/campos';
import { campoDe, desativado, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';
import { propriedades } from './propriedades';

const busca = criarBusca('prodSearch', propriedades.atualizar);
let procurado = '';
ouvir('selecao', () => {
  procurado = '';
  busca.limpar();
  propriedades.atualizar();
});

function produtoDe(e: Equipamento) {
  if (estaVinculado(e)) {
    const tirar = {
      'aria-label': 'Desvincular o produto',
      onclick: () => alterar(() => Object.assign(e, vinculoCom())),
    };
    return h(
      'div.prod-chip',
      null,
      h('span.pn', null, e.produto_nome || 'Produto do catálogo'),
      h('button.prod-tirar', { ...tirar, ...desativado(estaBloqueado()) }, '✕'),
    );
  }
  const buscar = (evento: Event) => {
    procurado = campoDe(evento).value;
    busca.buscar(procurado);
  };
  const campo = {
    type: 'search',
    placeholder: 'Buscar no catálogo…',
    'aria-label': 'Buscar no catálogo',
    value: procurado,
  };
  return h(
    'div',
    null,
    h('input', { ...campo, disabled: estaBloqueado(), oninput: buscar, onfocus: buscar }),
    busca.resultados((produto) => alterar(() => Object.assign(e, vinculoCom(produto)))),
  );
}

/** Photos and records hang on the uid, so the drawing that holds it is saved first. */
async function abrirFotos(e: Equipamento) {
  await salvar();
  postar({ tipo: 'fotos', uid: e.uid, nome: nomeDe(e) });
}

export const secaoDoEquipamento = (e: Equipamento) =>
  !ehMovel(e) && [
    secao('Produto'),
    produtoDe(e),
    ladoALado(
      botao([icone(ICONES.foto), 'Fotos'], () => void abrirFotos(e)),
      botao([icone(ICONES.ficha), 'Ficha'], () => abrirFicha(e)),
    ),
  ];

type Resposta = Parameters<ChamadasDaPagina['fichaResposta']>[0];
let aberta: { e: Equipamento; resposta?: Resposta; dados: Ficha; salvando?: boolean } | null = null;
/**
 * What was typed into records that were closed before they were saved, by the equipment's uid. Only that: a colleague may
 * correct the rest meanwhile.
 */
const porSalvar = new Map<string, Ficha>();

function abrirFicha(e: Equipamento) {
  aberta = { e, dados: {} };
  ficha.abrir();
  postar({ tipo: 'fichaAbrir', uid: e.uid });
}

/** What the drawing already knows of an equipment that has no record yet. */
function fichaNova(e: Equipamento): Ficha {
  const andar =
    desenho().andares.find(({ equipamentos }) => equipamentos.some(({ uid }) => uid === e.uid)) ?? andarAtual();
  return { modelo: e.produto_nome || itemDe(e).nome, local_instalacao: comodoEm(andar, e)?.registro?.nome };
}

async function salvarFicha() {
  const esta = aberta;
  if (!esta) return;
  esta.salvando = true;
  ficha.atualizar();
  await salvar();
  postar({ tipo: 'fichaSalvar', uid: esta.e.uid, dados: esta.dados });
}

function formulario(esta: NonNullable<typeof aberta>, { disponiveis = [] }: Resposta) {
  const { dados } = esta;
  const mudar = (nome: CampoDaFicha) => (texto: string) => {
    dados[nome] = texto;
    const digitado: Ficha = { ...porSalvar.get(esta.e.uid), [nome]: texto };
    if (dados.id) digitado.id = dados.id;
    porSalvar.set(esta.e.uid, digitado);
  };
  const campo = (nome: CampoDaFicha, rotulo: string, op: { tipo?: 'date'; linhas?: number } = {}) =>
    campoTexto(rotulo, op.tipo ? dados[nome]?.slice(0, 10) : dados[nome], mudar(nome), { ...op, livre: true });
  const livres = disponiveis.map((f) => [f.id ?? 0, [f.modelo, f.numero_serie].filter(Boolean).join(' · ')] as const);
  const escolher = (id: number) => {
    porSalvar.delete(esta.e.uid);
    esta.dados = { ...(disponiveis.find((f) => f.id === id) ?? fichaNova(esta.e)) };
    ficha.atualizar();
  };
  return h(
    'fieldset',
    { disabled: estaBloqueado() },
    livres.length > 0 &&
      campoLista('Equipamento do cliente', dados.id ?? 0, [[0, 'Cadastrar um novo'], ...livres], escolher, {
        livre: true,
      }),
    campo('modelo', 'Modelo *'),
    emGrade(
      campo('fabricante', 'Fabricante'),
      campo('numero_serie', 'Número de série'),
      campo('data_instalacao', 'Instalado em', { tipo: 'date' }),
      campo('garantia_ate', 'Garantia até', { tipo: 'date' }),
      campo('proxima_manutencao', 'Próxima manutenção', { tipo: 'date' }),
      campo('local_instalacao', 'Local'),
    ),
    campo('observacoes', 'Observações', { linhas: 2 }),
    botao(esta.salvando ? 'Salvando…' : 'Salvar ficha', salvarFicha, { edita: true, desligado: esta.salvando }),
  );
}

const ficha = criarFolha({
  id: 'sh-ficha',
  sobre: true,
  titulo: () => `Ficha — ${aberta ? nomeDe(aberta.e) : ''}`,
  corpo() {
    const resposta = aberta?.resposta;
    if (!aberta || !resposta) return dica('Abrindo a ficha…');
    if (resposta.erro) return dica(resposta.erro);
    if (resposta.semCliente)
      return dica('Este projeto não tem cliente. A ficha é o registro do equipamento instalado em um cliente.');
    return formulario(aberta, resposta);
  },
  aoFechar() {
    if (aberta && !aberta.salvando && porSalvar.has(aberta.e.uid))
      avisar('A ficha ainda não foi salva. O que você digitou espera nela.');
  },
});

let fichas: Parameters<ChamadasDaPagina['fichasResposta']>[0] | null = null;

const instalados = criarFolha({
  id: 'sh-fichas',
  titulo: 'Fichas dos equipamentos',
  corpo() {
    if (!fichas || fichas.erro) return dica(fichas?.erro ?? 'Abrindo a lista…');
    const equipamentos = desenho().andares.flatMap((andar) => andar.equipamentos.filter((e) => !ehMovel(e)));
    if (equipamentos.length === 0) return dica('Ainda não há equipamentos na planta.');
    return equipamentos.map((e) => {
      const dele = fichas?.fichas?.find(({ equip_uid }) => equip_uid === e.uid);
      const resumo = dele ? [dele.modelo, dele.numero_serie].filter(Boolean).join(' · ') : 'Sem ficha';
      return h(
        'button.au',
        { onclick: () => abrirFicha(e) },
        icone(dele ? ICONES.ficha : ICONES.mais),
        h('span', null, nomeDe(e), h('small', null, resumo)),
      );
    });
  },
});

export function abrirFichas() {
  fichas = null;
  instalados.abrir();
  postar({ tipo: 'fichasListar' });
}

atender({
  prodResult: busca.receber,
  fichasResposta(resposta) {
    fichas = resposta;
    instalados.atualizar();
  },
  fichaResposta(resposta) {
    if (aberta?.e.uid !== resposta.uid) return;
    const digitado = porSalvar.get(resposta.uid);
    const escolhida = resposta.disponiveis?.find(({ id }) => id && id === digitado?.id);
    const guardada = escolhida ?? resposta.ficha ?? fichaNova(aberta.e);
    aberta = { e: aberta.e, resposta, dados: { ...guardada, ...digitado, id: guardada.id } };
    ficha.atualizar();
  },
  fichaSalva({ uid, ok, erro }) {
    avisar(ok ? 'Ficha salva.' : (erro ?? 'Não foi possível salvar a ficha.'));
    if (ok) porSalvar.delete(uid);
    if (ok && instalados.aberta()) postar({ tipo: 'fichasListar' });
    if (aberta?.e.uid !== uid) return;
    aberta.salvando = false;
    if (ok) ficha.fechar();
    else ficha.atualizar();
  },
});
