/** The photovoltaic system: its models and strings, the site, and how each drawn part is connected. */

import type { Equipamento } from '@/engenharia/desenho';
import { fixo } from '@/engenharia/motores/numeros';
import type { AjustesSolar, ModeloInversor, ModeloModulo, StringSolar } from '@/engenharia/motores/projeto';
import { checklist } from '@/engenharia/motores/solar/documentos';
import { nomeDe } from '../biblioteca/biblioteca';
import { alterar, desenho } from '../nucleo/estado';
import { campoArquivo, imagemReduzida } from '../ui/arquivo';
import {
  botao,
  botaoExcluir,
  campoLista,
  campoMarcar,
  campoNumero,
  dica,
  emGrade,
  informacoes,
  ladoALado,
  secao,
} from '../ui/campos';
import { type Filho, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { alertas, escolhas, instalacao, selo } from './atual';
import { CABO_CC, CONSUMIDOR, formulario, INVERSOR, LOCAL, MICRO, MODULO, PROTECOES } from './camposSolares';
import { equipamentosDe } from './fiacao';

type Lista = 'modulos' | 'inversores' | 'strings';
const solar = () => desenho().solar ?? {};
function ajustar(mudanca: AjustesSolar) {
  desenho().solar = { ...solar(), ...mudanca };
}
const desenhados = (tipo: string) => equipamentosDe(desenho()).filter((e) => e.tipo === tipo);
const porNome = (tipo: string) => desenhados(tipo).map((e) => [e.uid, nomeDe(e)] as const);
const nomeDoModelo = ({ fabricante, modelo, id }: ModeloModulo) =>
  [fabricante, modelo].filter(Boolean).join(' ') || `Sem nome (${id})`;

/** Alerts and documents call a model without a name by its id, so that must be readable. */
function idLivre(letra: string, modelos?: readonly ModeloModulo[] | null) {
  let n = 1;
  while (modelos?.some(({ id }) => id === `${letra}${n}`)) n++;
  return `${letra}${n}`;
}

/** Each list, and the member by which the drawn parts name one of its entries. */
const VINCULOS = { modulos: 'moduloId', inversores: 'inversorId', strings: 'stringId' } as const;

let aberto: unknown;

function acrescentar(lista: Lista, novo: ModeloInversor | StringSolar, semVinculo: Equipamento[]) {
  aberto = novo.id;
  alterar(() => {
    ajustar({ [lista]: [...(solar()[lista] ?? []), novo] });
    for (const e of semVinculo) e[VINCULOS[lista]] ||= novo.id;
  });
}

/** An entry of a list, which unfolds to its fields. */
function entrada(lista: Lista, item: { id?: string }, titulo: string, campos: () => Filho) {
  const alternar = () => {
    aberto = aberto === item.id ? undefined : item.id;
    sistemaSolar.atualizar();
  };
  const excluir = () =>
    alterar((_, ST) => {
      ajustar({ [lista]: (solar()[lista] as readonly object[]).filter((outro) => outro !== item) });
      for (const e of equipamentosDe(ST)) if (String(e[VINCULOS[lista]]) === item.id) delete e[VINCULOS[lista]];
    });
  const desdobrada = aberto === item.id;
  return h(
    'div',
    null,
    h(
      'div.sb',
      null,
      h('b', null, titulo),
      h('button', { onclick: alternar, 'aria-expanded': String(desdobrada) }, desdobrada ? 'Fechar' : 'Dados'),
    ),
    desdobrada && h('div.dobra', null, campos(), botaoExcluir('Excluir', excluir)),
  );
}

function equipamentos() {
  const { modulos, inversores, strings } = solar();
  const novoInversor = (tipo: string, desenhado: string) => () =>
    acrescentar('inversores', { id: idLivre('I', inversores), tipo }, desenhados(desenhado));
  const novaString = () => {
    const id = String(1 + Math.max(0, ...(strings ?? []).map((s) => Number(s.id) || 0)));
    const soltas = desenhados('placa_solar').filter(({ microUid }) => !microUid);
    acrescentar('strings', { id, inversor: desenhados('inversor')[0]?.uid, mppt: 1 }, soltas);
  };
  return [
    secao('Modelos de módulo'),
    h(
      'div',
      null,
      modulos?.map((m) =>
        entrada('modulos', m, nomeDoModelo(m), () => formulario(m, MODULO, (novo) => Object.assign(m, novo))),
      ),
    ),
    botao('Novo módulo', () => acrescentar('modulos', { id: idLivre('M', modulos) }, desenhados('placa_solar')), {
      edita: true,
    }),
    secao('Modelos de inversor'),
    h(
      'div',
      null,
      inversores?.map((m) =>
        entrada('inversores', m, nomeDoModelo(m), () =>
          formulario(m, m.tipo === 'micro' ? MICRO : INVERSOR, (novo) => Object.assign(m, novo)),
        ),
      ),
    ),
    ladoALado(
      botao('Novo inversor', novoInversor('string', 'inversor'), { edita: true }),
      botao('Novo micro', novoInversor('micro', 'microinversor'), { edita: true }),
    ),
    secao('Strings'),
    h(
      'div',
      null,
      strings?.map((s) =>
        entrada('strings', s, `String ${s.id}`, () => [
          campoLista(
            'Inversor',
            s.inversor ?? '',
            escolhas('Escolha', porNome('inversor')),
            (uid) => (s.inversor = uid),
          ),
          formulario(
            s,
            [
              ['mppt', 'MPPT', 1, 50],
              ['L', 'Cabo CC, só ida (m)', 0, 2000],
            ],
            (novo) => Object.assign(s, novo),
          ),
        ]),
      ),
    ),
    botao('Nova string', novaString, { edita: true }),
  ];
}

function resumo() {
  const s = instalacao().resultado.solar;
  if (!s.ativo) return dica('Em Equipar › Solar, ponha na planta os módulos e o inversor.');
  return informacoes([
    ['Situação', selo(s.estado)],
    ['Módulos', `${s.modulosQtd} · ${fixo(s.kWp)} kWp`],
    ['Potência CA', `${fixo(s.kWCA)} kW`],
    ['Geração estimada', s.geracao ? `${fixo(s.geracao.kWhMes, 0)} kWh/mês` : '—'],
  ]);
}

function pendencias() {
  const { resultado } = instalacao();
  if (!resultado.solar.ativo) return null;
  const { folha, protocolo } = desenho();
  const documentos = checklist(resultado.solar, resultado, folha, protocolo);
  const marcar = (id: string) => (pronto: boolean) => (desenho().protocolo = { ...protocolo, [id]: pronto });
  return [
    documentos.length > 0 && secao('Documentos para protocolo'),
    documentos.map(({ id, doc, origem, ok }) =>
      h('fieldset', { disabled: origem === 'gerado' }, campoMarcar(doc, ok, marcar(id))),
    ),
    secao('Pendências'),
    alertas(resultado.solar.alertas),
    resultado.solar.pendencias.map((texto) => dica(texto)),
  ];
}

async function anexar(arquivo: File) {
  const situacaoImg = await imagemReduzida(arquivo);
  alterar(() => ajustar({ situacaoImg }));
}

export const sistemaSolar = criarFolha({
  id: 'sh-solar',
  titulo: 'Sistema fotovoltaico',
  corpo() {
    const { caboCC, uc, situacaoImg } = solar();
    return [
      h('div', null, resumo()),
      equipamentos(),
      secao('Local e geração'),
      formulario(solar(), LOCAL, ajustar),
      secao('Cabo CC e proteções'),
      formulario(caboCC ?? {}, CABO_CC, (novo) => ajustar({ caboCC: { ...caboCC, ...novo } })),
      formulario(solar(), PROTECOES, ajustar),
      secao('Unidade consumidora'),
      formulario(uc ?? {}, CONSUMIDOR, (novo) => ajustar({ uc: { ...uc, ...novo } })),
      secao('Planta de situação'),
      campoArquivo('Escolher imagem de satélite', anexar, 'Não foi possível ler a imagem.', 'image/*'),
      situacaoImg && [
        h('img.previa', { src: situacaoImg, alt: 'Planta de situação' }),
        botaoExcluir('Remover a imagem', () => alterar(() => ajustar({ situacaoImg: undefined }))),
      ],
      pendencias(),
    ];
  },
});

export function secaoSolar(e: Equipamento) {
  const placa = e.tipo === 'placa_solar';
  if (!placa && e.tipo !== 'inversor' && e.tipo !== 'microinversor') return null;
  const { modulos, inversores, strings } = solar();
  const modelos = (lista?: readonly ModeloModulo[] | null) =>
    escolhas(
      'Escolha',
      (lista ?? []).map((m) => [m.id ?? '', nomeDoModelo(m)] as const),
    );
  const ligacoes = escolhas('Solto', [
    ...(strings ?? []).map(({ id }) => [`string:${id}`, `String ${id}`] as const),
    ...porNome('microinversor').map(([uid, nome]) => [`micro:${uid}`, nome] as const),
  ]);
  const ligar = (ligacao: string) => {
    const em = (prefixo: string) => (ligacao.startsWith(prefixo) ? ligacao.slice(prefixo.length) : undefined);
    Object.assign(e, { stringId: em('string:'), microUid: em('micro:') });
  };
  const ligacao = e.microUid ? `micro:${e.microUid}` : e.stringId ? `string:${e.stringId}` : '';
  return [
    secao('Geração'),
    placa
      ? emGrade(
          campoLista('Modelo', e.moduloId ?? '', modelos(modulos), (id) => (e.moduloId = id || undefined)),
          campoLista('Ligado a', ligacao, ligacoes, ligar),
        )
      : emGrade(
          campoLista('Modelo', e.inversorId ?? '', modelos(inversores), (id) => (e.inversorId = id || undefined)),
          campoNumero('Circuito CA (m)', e.caL, (m) => (e.caL = m), {
            max: 2000,
            exemplo: 'Estimado',
            limpar: () => delete e.caL,
          }),
        ),
    botao('Sistema fotovoltaico', sistemaSolar.abrir),
  ];
}
