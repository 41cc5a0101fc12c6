/*
 * Gathers what a company answers for into one list, turns each entry into a line for display and
 * counts the lines. Concluded orders, registered warranties, approved quotes that promise one,
 * installed equipment and contracts are all mapped to `Cobertura` by `coberturas`, which also
 * keeps one job from appearing twice. `linhasDaCentral` adds the client, the days left, the
 * situation and a message, and `resumirCentral` works on those lines alone. Days travel as
 * year-month-day text, so they sort and compare as plain strings.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import { type Conta, lerEmpresa } from '@service/base/contas';
import { criarAlcance } from '@service/base/direitos';
import { diaCivilISO, paraData } from '@/core/datas';
import { fmt, MESES } from '@/ui/textos/formatos';
import { diasRestantes, progressoDe, somarMeses } from './prazos';

/** Something that the company answers for, wherever it was promised. */
type Cobertura = {
  /**
   * Source and id together, since records of different tables can have the same id.
   */
  chave: string;
  origem: 'os' | 'orcamento' | 'equipamento' | 'contrato';
  titulo: unknown;
  cliente: number;
  /**
   * Parts may be empty here; they are dropped when the line joins them.
   */
  detalhe: unknown[];
  /** Civil days. */
  inicio: string | null;
  fim: string | null;
  /** Where several terms end on different days: the item whose term does so next, and when. */
  proximo?: { titulo: unknown; fim: string };
  /**
   * Set only where the stored status must win over the dates.
   */
  estado?: 'acionada' | 'cancelada';
  /** The order that a claim opened. */
  acionamento?: Registro;
};

const dia = (valor: unknown) => (valor ? String(valor).slice(0, 10) : null);

/**
 * The units match by their beginning, so "dias", "meses" and "anos" need no forms of their own.
 * `matchAll` throws without the g flag.
 */
const PRAZO = /(\d+)\s*(dia|m[eê]s|ano)/gi;

/** The end of the longest term that a text promises: "12 meses para equipamentos, 90 dias para a instalação". */
function fimPrometido(texto: unknown, inicio: Date): string | null {
  // From 10 January 2024, "12 meses para equipamentos, 90 dias para a instalação" gives 2025-01-10
  // and 2024-04-09, and the later day is returned. A text without any term leaves the list empty
  // and gives null.
  const fins = [...String(texto).matchAll(PRAZO)].map(([, quantos, unidade = '']) => {
    if (/^dia/i.test(unidade))
      return diaCivilISO(new Date(inicio.getFullYear(), inicio.getMonth(), inicio.getDate() + Number(quantos)));
    return somarMeses(inicio, Number(quantos) * (/^ano/i.test(unidade) ? 12 : 1));
  });
  return fins.sort().at(-1) ?? null;
}

function proximoTermo(itens: readonly Registro[]): Cobertura['proximo'] {
  const fins = itens.flatMap(({ descricao, data_fim }) =>
    data_fim ? { titulo: descricao, fim: String(data_fim).slice(0, 10) } : [],
  );
  fins.sort((a, b) => a.fim.localeCompare(b.fim));
  // With no dated item, or with all of them ending on one day, there is no separate term to
  // announce, and the end of the warranty itself is used. Otherwise, with ends on 1 March and 1
  // September and today in June, the next line picks September; once both are over it falls back
  // to the last.
  if (fins[0]?.fim === fins.at(-1)?.fim) return undefined;
  return fins.find(({ fim }) => fim >= diaCivilISO()) ?? fins.at(-1);
}

/** What the company answers for, as far as this user sees it. */
function coberturas(armazem: Armazem, conta: Conta): Cobertura[] {
  const { empresa } = conta;
  const alcance = criarAlcance(armazem, conta);
  // The sources are listed through this filter, which applies what the account may see; `ler`
  // follows the references that the listed records hold.
  const listar = (tabela: string) => armazem.listar(empresa, tabela).filter((r) => alcance.ve(tabela, r));
  const ler = (tabela: string, id: unknown) => armazem.ler(empresa, tabela, Number(id));

  const garantias = listar('garantias');
  // Without a quote reference the first covered item serves as the title, and the detail then
  // starts at the second item so that the first is not named twice.
  const registradas = garantias.map((garantia): Cobertura => {
    const orcamento = ler('orcamentos', garantia.id_orcamento);
    // `id_os` points to the order of a claim only in this status. A warranty made by a concluded
    // order holds that order's id there while it is still 'ativa', so it must not be shown as a
    // claim.
    const acionada = garantia.status === 'acionada';
    const itens = armazem.filhos(empresa, 'garantia_itens', [garantia.id]).filter(({ tem_garantia }) => tem_garantia);
    return {
      chave: `garantia:${garantia.id}`,
      origem: garantia._os ? 'os' : 'orcamento',
      titulo: orcamento?.referencia ?? itens[0]?.descricao,
      cliente: Number(garantia.cliente_id),
      detalhe: [
        ler('os', garantia._os)?.numero,
        orcamento && `Orçamento ${orcamento.numero}`,
        ...itens.slice(orcamento?.referencia ? 0 : 1).map(({ descricao }) => descricao),
      ],
      inicio: dia(garantia.data_inicio),
      fim: dia(garantia.data_fim),
      proximo: proximoTermo(itens),
      estado: acionada ? 'acionada' : undefined,
      acionamento: acionada ? ler('os', garantia.id_os) : undefined,
    };
  });
  // Empty references must go: a null left in this set would reach `comLinha` and hide every order
  // whose `orcamento_id` is null.
  const comGarantia = new Set(garantias.map(({ id_orcamento }) => id_orcamento).filter(Boolean));
  const aprovados = listar('orcamentos').filter(
    ({ status, garantia }) => garantia && /^(aprovado|aceito)$/.test(String(status)),
  );

  const prometidas = aprovados
    .filter(({ id }) => !comGarantia.has(id))
    .map((orcamento): Cobertura => {
      const aprovado = paraData(String(orcamento.atualizado_em)) ?? new Date();
      return {
        chave: `orcamento:${orcamento.id}`,
        origem: 'orcamento',
        titulo: orcamento.referencia ?? `Orçamento ${orcamento.numero}`,
        cliente: Number(orcamento.cliente_id),
        detalhe: [`Orçamento ${orcamento.numero}`, orcamento.garantia],
        inicio: diaCivilISO(aprovado),
        fim: fimPrometido(orcamento.garantia, aprovado),
      };
    });

  // The order of a quote that has its line would be the same job once more.
  const comLinha = new Set([...comGarantia, ...aprovados.map(({ id }) => id)]);
  /** The longest warranty among what was used. */
  const mesesDaOs = (os: Registro) =>
    Math.max(
      0,
      ...armazem
        .filhos(empresa, 'os_itens', [os.id])
        .map(({ catalogo_id }) => Number(ler('catalogo', catalogo_id)?.garantia_meses) || 0),
    );
  // An order gets a line only once it is concluded, and only if the job is not listed already. The
  // second filter catches warranties made from an order without a quote, which `comLinha` cannot
  // know.
  const dasOs = listar('os')
    .filter(({ data_conclusao, orcamento_id }) => data_conclusao && !comLinha.has(orcamento_id))
    .filter(({ id }) => !garantias.some(({ _os }) => _os === id))
    .map((os): Cobertura => {
      // The 0 in `mesesDaOs` keeps `Math.max` from giving -Infinity for an order without items. A
      // result of 0 leads to a null end, and so to 'sem_prazo'.
      const meses = mesesDaOs(os);
      return {
        chave: `os:${os.id}`,
        origem: 'os',
        titulo: os.titulo,
        cliente: Number(os.cliente_id),
        detalhe: [os.numero, os.tecnico_nome && `Técnico: ${os.tecnico_nome}`],
        inicio: dia(os.data_conclusao),
        fim: meses ? somarMeses(paraData(dia(os.data_conclusao)) ?? new Date(), meses) : null,
      };
    });

  const dosEquipamentos = listar('equipamentos_instalados')
    .filter(({ status }) => status !== 'removido')
    .map(
      (equipamento): Cobertura => ({
        chave: `equipamento:${equipamento.id}`,
        origem: 'equipamento',
        titulo: equipamento.modelo,
        cliente: Number(equipamento.id_cliente),
        detalhe: [
          equipamento.fabricante,
          equipamento.numero_serie && `SN: ${equipamento.numero_serie}`,
          equipamento.local_instalacao,
        ],
        inicio: dia(equipamento.data_instalacao),
        fim: dia(equipamento.garantia_ate),
      }),
    );

  const dosContratos = listar('contratos').map(
    (contrato): Cobertura => ({
      chave: `contrato:${contrato.id}`,
      origem: 'contrato',
      titulo: contrato.titulo,
      cliente: Number(contrato.cliente_id),
      detalhe: [],
      inicio: dia(contrato.data_inicio),
      fim: dia(contrato.data_fim),
      estado: contrato.status === 'cancelado' ? 'cancelada' : undefined,
    }),
  );
  return [...dasOs, ...registradas, ...prometidas, ...dosEquipamentos, ...dosContratos];
}

/**
 * A stored state goes before the dates, so a claimed warranty stays 'acionada' after its end. The
 * last day itself, with 0 days left, is still 'vencendo', and so is 30; 31 is 'ativa'.
 */
function situacaoDe({ estado }: Cobertura, dias: number | null) {
  if (estado) return estado;
  if (dias === null) return 'sem_prazo';
  if (dias < 0) return 'vencida';
  return dias <= 30 ? 'vencendo' : 'ativa';
}

/** Every warranty of the company, those that end first on top. */
export function linhasDaCentral(armazem: Armazem, conta: Conta) {
  const { nome } = lerEmpresa(armazem, conta.empresa);
  const linhas = coberturas(armazem, conta).map((cobertura) => {
    const { chave, origem, inicio, fim, acionamento } = cobertura;
    const cliente = armazem.ler(conta.empresa, 'clientes', cobertura.cliente);
    const titulo = String(cobertura.titulo ?? 'Garantia');
    const dias = diasRestantes(fim);
    const situacao = situacaoDe(cobertura, dias);
    // The client is told the end of what the message names.
    const avisada = cobertura.proximo ?? { titulo, fim };
    // An end today still takes the present tense; from the day after, the message says "terminou".
    const termina = (diasRestantes(avisada.fim) ?? 0) < 0 ? 'terminou' : 'termina';
    // Events without a day are dropped below. That also removes the claim event where no claim
    // order was found, whose text would have no number to show.
    const eventos = [
      { data: inicio, tipo: 'info', texto: 'Início da garantia' },
      { data: dia(acionamento?.data_abertura), tipo: 'bad', texto: `Garantia acionada: ${acionamento?.numero}` },
      { data: diaCivilISO(), tipo: 'hoje', texto: 'Hoje' },
      { data: fim, tipo: 'fim', texto: 'Fim da garantia' },
    ].filter(({ data }) => data !== null);
    return {
      chave,
      situacao,
      origem,
      titulo,
      cliente_nome: cliente?.nome ?? '',
      detalhe: cobertura.detalhe.filter(Boolean).join(' · '),
      inicio,
      fim,
      dias,
      progresso: fim && inicio ? progressoDe(inicio, fim) : null,
      eventos: eventos.sort((a, b) => String(a.data).localeCompare(String(b.data))),
      tel: cliente?.whatsapp_numero ?? cliente?.celular ?? cliente?.telefone ?? '',
      mensagem: `Olá, ${cliente?.nome ?? 'tudo bem'}! Aqui é da ${nome}. A garantia de "${avisada.titulo}" ${termina} em ${fmt.date(avisada.fim)}. Podemos agendar uma revisão?`,
    };
  });
  // Lines without an end go last. `Number.MAX_VALUE` lets two of them compare as 0, where Infinity
  // minus Infinity would give NaN.
  return linhas.sort((a, b) => (a.dias ?? Number.MAX_VALUE) - (b.dias ?? Number.MAX_VALUE));
}

type Linhas = ReturnType<typeof linhasDaCentral>;

/** How many warranties there are of each kind, and how many end in each of the next six months. */
export function resumirCentral(linhas: Linhas) {
  // Only situations that occur get a key; a missing one means none.
  const resumo: Record<string, number> = { total: linhas.length };
  for (const { situacao } of linhas) resumo[situacao] = (resumo[situacao] ?? 0) + 1;
  const hoje = new Date();
  const agenda = Array.from({ length: 6 }, (_, i) => {
    // The first of the month is used because adding months to a late day can skip one: a month
    // after 31 January would land in March.
    const data = new Date(hoje.getFullYear(), hoje.getMonth() + i, 1);
    const mes = diaCivilISO(data).slice(0, 7);
    // Only terms still running count, so an end earlier in the current month is left out, as are
    // claimed and cancelled coverages.
    const vencem = linhas.filter(({ situacao, fim }) => /^(ativa|vencendo)$/.test(situacao) && fim?.startsWith(mes));
    return { mes, rotulo: MESES[data.getMonth()]?.slice(0, 3), n: vencem.length };
  });
  return { resumo, agenda };
}
