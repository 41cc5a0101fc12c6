/** What the properties of points, boards and rooms say about the installation. */
import { comVirgula } from '@/core/numeros';
import type { Andar, Comodo, Equipamento } from '@/engenharia/desenho';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { fixo } from '@/engenharia/motores/numeros';
import { nomeDe } from '../biblioteca/biblioteca';
import { ambienteEm } from '../modelo/paredes';
import { alterar, desenho } from '../nucleo/estado';
import {
  botao,
  campoLista,
  campoMarcar,
  campoNumero,
  campoTexto,
  dica,
  emGrade,
  informacoes,
  secao,
} from '../ui/campos';
import { h } from '../ui/dom';
import { alertas, escolhas, instalacao, selo } from './atual';
import { novoCircuito, previsaoDoComodo } from './circuitos';
import { circuitoDe, ehPonto, equipamentosDe, temCarga } from './fiacao';
import { quadroDeCargas } from './quadroDeCargas';

function carga(e: Equipamento) {
  const { perfis } = MotorEletrico;
  const numero = (
    campo: 'potencia' | 'qtdLampadas' | 'fp' | 'tensaoV' | 'cv',
    rotulo: string,
    max: number,
    exemplo: string,
  ) =>
    campoNumero(rotulo, e[campo], (n) => (e[campo] = n), {
      min: 0.01,
      max,
      exemplo,
      milhares: campo === 'potencia',
      limpar: () => delete e[campo],
    });
  const presumida = `${MotorEletrico.potPonto({ ...e, potencia: null })} (presumida)`;
  const aparelho = e.tipo === 'ponto_forca' || e.tipo === 'motor';
  const grupos = escolhas('Automático', Object.entries(perfis.GRUPOS));
  return [
    numero('potencia', e.tipo === 'lampada' ? 'W por lâmpada' : 'Potência (W)', 500_000, presumida),
    e.tipo === 'lampada' && numero('qtdLampadas', 'Lâmpadas', 1000, '1'),
    numero('fp', 'Fator de potência', 1, fixo(MotorEletrico.fpPonto({ ...e, fp: null }))),
    e.tipo !== 'lampada' && numero('tensaoV', 'Tensão (V)', 1000, 'Da rede'),
    perfis.grupoDoPonto(e) === 'd' && numero('cv', 'Potência (CV)', 500, ''),
    aparelho && campoLista('Grupo de demanda', e.grupoDemanda ?? '', grupos, (g) => (e.grupoDemanda = g || undefined)),
  ];
}

export function secaoDoPonto(e: Equipamento) {
  if (!ehPonto(e)) return null;
  const linha = instalacao().linhas.find(({ id }) => id === circuitoDe(e));
  return [
    secao('Circuito'),
    emGrade(
      campoTexto('Circuito', circuitoDe(e), (id) => (e.circuito = id || undefined), { exemplo: 'Sem circuito' }),
      temCarga(e) && carga(e),
    ),
    linha &&
      informacoes([
        [linha.desc, selo(linha.estado)],
        ['Fio e disjuntor', linha.semDim ? '—' : `${comVirgula(linha.sec)} mm² · ${linha.In} A`],
      ]),
    h(
      'div.row2',
      null,
      botao('Novo circuito', () => alterar((_, ST) => (e.circuito = novoCircuito(ST))), { edita: true }),
      botao('Quadro de cargas', quadroDeCargas.abrir),
    ),
  ];
}

export function secaoDoQuadro(e: Equipamento) {
  if (e.tipo !== 'quadro' || e.sub === 'medicao') return null;
  const quadro = instalacao().resultado.quadros.find(({ uid }) => uid === e.uid);
  const outros = equipamentosDe(desenho())
    .filter(({ tipo, sub, uid }) => tipo === 'quadro' && sub !== 'medicao' && uid !== e.uid)
    .map((outro) => [outro.uid, nomeDe(outro)] as const);
  return [
    secao('Quadro'),
    campoLista(
      'Alimentado por',
      e.alimentadoPor ?? '',
      escolhas('Medição', outros),
      (uid) => (e.alimentadoPor = uid || undefined),
    ),
    campoMarcar('DR (proteção contra choque)', e.dr !== false, (sim) => (e.dr = sim)),
    campoMarcar('DPS (proteção contra surtos)', e.dps !== false, (sim) => (e.dps = sim)),
    quadro && [
      informacoes([
        ['Circuitos', quadro.linhas.length],
        ['Carga instalada', `${Math.round(quadro.total)} W`],
        ['Tamanho', `${quadro.tamanhoQuadro} módulos`],
      ]),
      alertas(quadro.alertas),
    ],
    botao('Quadro de cargas', quadroDeCargas.abrir),
  ];
}

export function secaoDoComodo(comodo: Comodo, andar: Andar) {
  const ambiente = ambienteEm(andar, comodo);
  if (!ambiente) return null;
  const previsao = previsaoDoComodo(andar, { ambiente, nome: comodo.nome ?? '' });
  const escrito = (n: number) => Math.round(n).toLocaleString('pt-BR');
  const conferir = (tem: number, pede: number, unidade = '') =>
    h('span', { class: tem >= pede ? 'ok' : 'nok' }, `${escrito(tem)} de ${escrito(pede)}${unidade}`);
  return [
    secao('Previsão elétrica mínima'),
    informacoes([
      ['Iluminação', conferir(previsao.luz, previsao.iluminacaoVA, ' VA')],
      ['Tomadas', conferir(previsao.tomadas, previsao.tomadasQtd)],
      ['Carga delas', conferir(previsao.cargaDasTomadas, previsao.cargaPrevista, ' VA')],
    ]),
    dica(previsao.fonte),
  ];
}
