/** The settings of the installation, and those of one circuit. */
import { comVirgula } from '@/core/numeros';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import type { AjustesCircuito } from '@/engenharia/motores/projeto';
import { desenho } from '../nucleo/estado';
import { campoLista, campoMarcar, campoNumero, campoTexto, emGrade } from '../ui/campos';
import { h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { alertas, escolhas, instalacao } from './atual';
import { tensaoPrevista } from './circuitos';
import { equipamentosDe } from './fiacao';

const ISOLACOES = Object.entries({ pvc: 'PVC 70 °C', epr: 'EPR 90 °C' });

function ajustar(mudanca: Record<string, unknown>) {
  const ST = desenho();
  ST.eletrica = { ...ST.eletrica, ...mudanca };
}

const lido = (chave: string) => comVirgula(String(desenho().eletrica?.[chave] ?? ''));

const numero = (chave: string, rotulo: string, max: number, exemplo = '') =>
  campoNumero(rotulo, lido(chave), (n) => ajustar({ [chave]: n }), {
    min: 0.01,
    max,
    exemplo,
    limpar: () => ajustar({ [chave]: undefined }),
  });

const lista = (chave: string, rotulo: string, opcoes: ReturnType<typeof escolhas>) =>
  campoLista(rotulo, lido(chave) || (opcoes[0]?.[0] ?? ''), opcoes, (valor) =>
    ajustar({ [chave]: valor || undefined }),
  );

export function ajustesDaRede() {
  const { fn, ff, redePresumida } = instalacao().resultado;
  const redes = escolhas(
    'A confirmar',
    ['127/220', '220/380', '120/240', '127/254'].map((v) => [v, `${v} V`] as const),
  );
  const escolherRede = (rede: string) => {
    const ST = desenho();
    const [neutro, fase] = rede ? rede.split('/').map(Number) : [];
    const pelaRede = equipamentosDe(ST).filter((e) => e.tensaoV && e.tensaoV === tensaoPrevista(ST, e));
    ajustar({ fn: neutro, ff: fase });
    // The network is often chosen last: what took its voltage from the old one takes the new one's.
    for (const e of pelaRede) e.tensaoV = tensaoPrevista(ST, e);
  };
  return h(
    'div.qc-cfg',
    null,
    campoLista('Tensão da rede', redePresumida ? '' : `${fn}/${ff}`, redes, escolherRede),
    lista(
      'perfil',
      'Distribuidora',
      escolhas(
        'Nenhuma',
        MotorEletrico.perfis.lista.map(({ id, nome }) => [id, nome] as const),
      ),
    ),
    lista('aterramento', 'Aterramento', escolhas('A informar', ['TN-S', 'TN-C-S', 'TN-C', 'TT', 'IT'])),
    lista('uso', 'Uso', Object.entries({ residencial: 'Residencial', comercial: 'Não residencial' })),
    lista('isolacao', 'Isolação', ISOLACOES),
    numero('temp', 'Temperatura (°C)', 80, '30'),
    lista('fasesEntrada', 'Fases da entrada', escolhas('Pelo cálculo', ['1', '2', '3'])),
    numero('icc', 'Interrupção (kA)', 200, '5'),
    numero('iccOrigem', 'Curto na origem (kA)', 200),
    numero('dpsV', 'Tensão do DPS (V)', 1000),
    lista('fiacao', 'Fiação na planta', Object.entries({ marcas: 'Marcas', numerada: 'Numerada' })),
  );
}

/** They count only without a distributor, which has tables of its own. */
export const fatoresDeDemanda = () =>
  h(
    'div.qc-cfg',
    null,
    Object.entries(MotorEletrico.CAT_DEMANDA).map(([categoria, nome]) =>
      numero(`fd_${categoria}`, nome, 1, 'Automático'),
    ),
  );

export const ajustesDe = (id: string): AjustesCircuito => desenho().circuitos?.[id] ?? {};

export function ajustarCircuito(id: string, mudanca: AjustesCircuito) {
  const ST = desenho();
  ST.circuitos = { ...ST.circuitos, [id]: { ...ajustesDe(id), ...mudanca } };
}

let aberto = '';

const circuito = criarFolha({
  id: 'sh-circuito',
  sobre: true,
  titulo: () => `Circuito ${aberto}`,
  corpo() {
    const id = aberto;
    const ajustes = ajustesDe(aberto);
    const { resultado, linhas } = instalacao();
    const linha = linhas.find((outra) => outra.id === id);
    type Escolha = 'quadro' | 'brovela' | 'metodo' | 'isolacao' | 'material' | 'curva';
    const escolha = (campo: Escolha, rotulo: string, ...opcoes: Parameters<typeof escolhas>) =>
      campoLista(rotulo, ajustes[campo] ?? '', escolhas(...opcoes), (v) =>
        ajustarCircuito(id, { [campo]: v || undefined }),
      );
    const medida = (campo: 'temp' | 'tensao' | 'agrup', rotulo: string, max: number, exemplo?: number) =>
      campoNumero(rotulo, ajustes[campo], (n) => ajustarCircuito(id, { [campo]: n }), {
        min: 1,
        max,
        exemplo: String(exemplo ?? ''),
        limpar: () => ajustarCircuito(id, { [campo]: undefined }),
      });
    const quadros = resultado.quadros.filter(({ virtual }) => !virtual).map(({ uid, nome }) => [uid, nome] as const);
    return [
      h('div', null, alertas(linha?.alertas ?? [])),
      campoTexto('Descrição', ajustes.desc, (desc) => ajustarCircuito(id, { desc }), { exemplo: linha?.desc }),
      escolha('metodo', 'Método de instalação', 'Padrão (B1)', Object.entries(MotorEletrico.ROT_METODOS)),
      emGrade(
        escolha('quadro', 'Quadro', 'O mais próximo', quadros),
        escolha('brovela', 'Ligação', 'Automática', Object.keys(MotorEletrico.BROVELAS)),
        escolha('curva', 'Curva do disjuntor', 'C (presumida)', ['B', 'C', 'D']),
        escolha('material', 'Condutor', 'Cobre', [['aluminio', 'Alumínio']]),
        escolha('isolacao', 'Isolação', 'A do projeto', ISOLACOES),
        medida('tensao', 'Tensão (V)', 1000, linha?.V),
        medida('temp', 'Temperatura (°C)', 80, linha?.temp),
        medida('agrup', 'Circuitos agrupados', 100, linha?.nAg),
      ),
      campoMarcar('Neutro reduzido', Boolean(ajustes.neutroReduzido), (sim) =>
        ajustarCircuito(id, { neutroReduzido: sim }),
      ),
    ];
  },
});

export function abrirCircuito(id: string) {
  aberto = id;
  circuito.abrir();
}
