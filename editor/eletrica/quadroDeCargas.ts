/** "Quadro de cargas": every board's circuits as the calculation sizes them. */
import { comVirgula } from '@/core/numeros';
import type { LinhaCircuito, QuadroResultado } from '@/engenharia/motores/eletrico/resultado';
import { fixo } from '@/engenharia/motores/numeros';
import { plural } from '@/ui/textos/formatos';
import { campoTexto, dica, informacoes } from '../ui/campos';
import { type Filho, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { abrirCircuito, ajustarCircuito, ajustesDaRede, ajustesDe, fatoresDeDemanda } from './ajustes';
import { alertas, instalacao, selo } from './atual';

const titulo = (texto: string, nota?: Filho) => h('h3.qc-h', null, texto, nota && h('small', null, nota));
const watts = (W: number) => `${Math.round(W).toLocaleString('pt-BR')} W`;
const amperes = (In: number | null) => (In ? `${In} A` : '—');

function tabela(cabeca: string[], linhas: Filho[][]) {
  const fila = (celula: 'th' | 'td', valores: Filho[]) =>
    h(
      'tr',
      null,
      valores.map((valor) => h(celula, null, valor)),
    );
  return h(
    'div.qc-tab',
    null,
    h(
      'table',
      null,
      h('thead', null, fila('th', cabeca)),
      h(
        'tbody',
        null,
        linhas.map((linha) => fila('td', linha)),
      ),
    ),
  );
}

const COLUNAS = [
  'Nº',
  'Descrição',
  'Fio',
  'Disjuntor',
  'Situação',
  'Carga',
  'Ligação',
  'Corrente',
  'Fases',
  'Distância',
  'Queda',
];

function celulas(l: LinhaCircuito): Filho[] {
  const { id } = l;
  const limite = instalacao().resultado.limiteQueda;
  const passou = (l.dVp ?? 0) > limite.terminal || (l.dVt ?? 0) > limite.total;
  return [
    h('button.pilula', { 'aria-label': `Ajustar o circuito ${id}`, onclick: () => abrirCircuito(id) }, id),
    campoTexto(`Descrição do circuito ${id}`, ajustesDe(id).desc, (desc) => ajustarCircuito(id, { desc }), {
      exemplo: l.desc,
    }),
    l.semDim ? '—' : `${comVirgula(l.sec)} mm²`,
    l.In ? `${l.polos}P ${l.curva}${l.In}` : '—',
    selo(l.estado),
    watts(l.P),
    `${l.brovela} ${l.V} V`,
    `${fixo(l.I, 1)} A`,
    l.fases,
    l.L === null ? '—' : `${fixo(l.L, 1)} m${l.estimado ? ' (est.)' : ''}`,
    l.dVp === null ? '—' : h('span', { class: passou ? 'nok' : 'ok' }, `${fixo(l.dVp)}%`),
  ];
}

function doQuadro(q: QuadroResultado) {
  const { alim, prot, cargaFase } = q;
  const fases = Object.entries(cargaFase).filter(([, W]) => W > 0);
  return h(
    'div',
    null,
    titulo(q.nome, q.virtual ? 'ainda não está na planta' : `${q.tamanhoQuadro} módulos`),
    tabela(COLUNAS, q.linhas.map(celulas)),
    h(
      'div.qc-tot',
      null,
      informacoes([
        ['Carga instalada', watts(q.total)],
        ['Demanda', watts(q.demanda)],
        ['Por fase', fases.map(([fase, W]) => `${fase} ${watts(W)}`).join(' · ') || '—'],
        ['Disjuntor geral', amperes(q.geralIn)],
        ['DR', prot.dr ? `${prot.dr.polos}P ${prot.dr.In} A 30 mA` : '—'],
        ['DPS', prot.dps ? `${prot.dps.n} × ${prot.dps.V ? `${prot.dps.V} V` : 'tensão a definir'}` : '—'],
        [
          'Alimentador',
          alim && !alim.semDim ? `${alim.brovela} ${comVirgula(alim.sec)} mm² · ${fixo(alim.L, 1)} m` : '—',
        ],
      ]),
    ),
    alertas(q.alertas),
    q.linhas.map((l) =>
      alertas(
        l.alertas.filter(({ n }) => n !== 'estimado'),
        `Circuito ${l.id}: `,
      ),
    ),
  );
}

function circuitos() {
  const { resultado: r, linhas } = instalacao();
  const soltos = r.semCircuito.n;
  const entrada = r.geral?.entrada;
  return [
    soltos > 0 &&
      dica(
        `${plural(soltos, 'ponto')} sem circuito. Na planta, abra as propriedades de cada ponto e dê a ele um circuito.`,
      ),
    soltos + linhas.length === 0 &&
      dica('Em Equipar, ponha na planta o quadro, as tomadas, as lâmpadas e os pontos de força.'),
    r.quadros.filter((q) => q.linhas.length > 0 || q.demanda > 0).map(doQuadro),
    linhas.length > 0 && [
      dica('Toque no número de um circuito para ver os avisos e ajustá-lo. A tabela desliza para o lado.'),
      titulo('Instalação', selo(r.estadoGeral)),
      informacoes([
        ['Carga instalada', watts(r.cargaInstalada)],
        ['Demanda', `${fixo(r.demandaTotal.S / 1000, 1)} kVA`],
        [
          'Entrada',
          entrada && !entrada.semDim
            ? `${entrada.brovela} ${comVirgula(entrada.sec)} mm² · ${amperes(entrada.In)}`
            : '—',
        ],
      ]),
      alertas(r.alertasGerais),
      r.pendencias.length > 0 && dica(r.pendencias.map((texto) => h('div', null, `• ${texto}`))),
    ],
  ];
}

export const quadroDeCargas = criarFolha({
  id: 'sh-qc',
  titulo: 'Quadro de cargas',
  idDoCorpo: 'qc-bd',
  corpo: () => [
    h('div', null, circuitos()),
    titulo('Rede e condições'),
    ajustesDaRede(),
    h('div', null, !instalacao().resultado.perfil && [titulo('Fatores de demanda', 'de 0 a 1'), fatoresDeDemanda()]),
    dica(instalacao().resultado.notasNormativas.join(' ')),
  ],
});
