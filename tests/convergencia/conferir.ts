import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { type LinhaDoOrcamento, valoresDaVersao } from '@service/features/orcamentos/totais';
import { montarResposta } from '@service/sync/resposta';
import { expect } from 'vitest';
import { mesmoValor } from '@/core/db/diferencas';
import { temColuna } from '@/core/db/esquema';
import { PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { arredondar } from '@/core/numeros';
import { idDoAparelho } from '@/core/sync/envio/lote';
import { linhasTravadas } from '@/features/alteracoesPendentes/travadas';
import { LER_ABA } from '@/features/financeiro/financeiro';
import { periodoIni } from '@/features/financeiro/periodos';
import { loadDash } from '@/features/inicio/numeros';
import { listarRecibos } from '@/features/recibos/consultas';
import { ehAprovado } from '@/registros/status/orcamentos';
import { REGISTROS } from '@/registros/todos';
import type { Fone } from './mundo';
import { marcaDaFoto, vivo } from './telas/cena';

// What must hold during a day and at its end.

type Comparada = {
  /** The field that tells whose a record is, and the one that names what it was made for. */
  texto?: string;
  de?: string;
  /** Fields in which phone and service may differ. */
  livres?: string[];
  /** No pull tells of a deleted one: it stays on the colleagues' phones. */
  semAviso?: true;
  /** Phones keep no names of these lines: they count by their place in their record. */
  emOrdem?: true;
};

/** The kinds of records that the screens touch. */
const COMPARADAS: Readonly<Record<string, Comparada>> = {
  clientes: { texto: 'nome' },
  // Saving an item as it was renews its time on this phone alone.
  catalogo: { texto: 'descricao', livres: ['atualizado_em'] },
  catalogo_specs: { texto: 'valor', de: 'catalogo_id' },
  catalogo_categorias: { texto: 'nome' },
  catalogo_item_categoria: {},
  catalogo_movimentacoes: {},
  kits: { texto: 'nome' },
  kit_itens: { texto: 'descricao', de: 'kit_id' },
  orcamentos: { texto: 'tipo_servico', de: 'cliente_id' },
  orcamento_pacotes: { texto: 'nome', de: 'orcamento_id' },
  orcamento_itens: { texto: 'descricao', de: 'orcamento_id' },
  orcamento_condicoes_pagamento: { texto: 'titulo', de: 'orcamento_id' },
  orcamento_clausulas: { texto: 'titulo', de: 'orcamento_id' },
  empresa_clausulas: { texto: 'titulo' },
  orcamento_agendamentos: {},
  orcamento_fotos: { texto: 'titulo', de: 'orcamento_id', livres: ['uri'] },
  banco_fotos: { livres: ['uri'] },
  condicoes_pagamento_favoritas: { texto: 'titulo', semAviso: true },
  pipeline_interacoes: {},
  garantias: { texto: 'observacoes' },
  garantia_itens: {},
  os: { texto: 'titulo', de: 'cliente_id' },
  os_notas: { texto: 'texto', de: 'os_id' },
  os_checklist: { texto: 'item', de: 'os_id' },
  os_itens: { texto: 'descricao', de: 'os_id' },
  os_equipamentos: { texto: 'modelo', de: 'os_id' },
  os_pendencias: { texto: 'descricao', de: 'os_id' },
  os_apontamentos: { texto: 'tecnico_nome', de: 'os_id' },
  os_tecnicos: {},
  os_fotos: { texto: 'legenda', de: 'os_id', livres: ['uri', 'client_uuid', 'criado_em'] },
  agenda_visitas: {},
  pedidos_compra: { texto: 'obs' },
  pedido_compra_itens: { emOrdem: true },
  agenda_compromissos: { texto: 'titulo', de: 'cliente_id' },
  tecnicos: {},
  equipes: { texto: 'nome' },
  equipe_membros: { texto: 'nome' },
  equipe_disponibilidade: { semAviso: true },
  agenda_dias_nao_uteis: { texto: 'descricao', semAviso: true },
  contrato_visitas: {},
  // Where a save took two attempts, this phone's own times may stay.
  projetos_2d: { livres: ['criado_em', 'atualizado_em'] },
  equipamentos_instalados: { texto: 'modelo' },
  site_banners: { texto: 'nome', semAviso: true },
  lancamentos: { texto: 'descricao' },
  recibos: { texto: 'referencia', de: 'cliente_id' },
  recibo_pagamentos: { emOrdem: true },
  contas_bancarias: { texto: 'apelido', semAviso: true, livres: ['criado_em'] },
  usuarios: { texto: 'nome' },
};

/** What phones send and no pull brings back as rows, with what must not arrive twice together. */
const SO_ENVIADAS = { projeto_equip_fotos: ['projeto_id', 'equip_uid'], atendimento_interacoes: ['client_uuid'] };

/** Where else a phone keeps what people typed. */
const GUARDADAS = ['projeto_equip_fotos', 'atendimento_pendentes', 'app_config'];

/** The "#12" with which a typed text begins. */
export const marcaDe = (texto: unknown) => /^#\w+/.exec(String(texto ?? ''))?.[0];

/** Nobody typed the file's name that a photo from the bank has for a title, nor a template's tasks. */
function textoDe(tabela: string, registro: Registro | undefined) {
  const texto = registro?.[COMPARADAS[tabela]?.texto ?? ''];
  return ['orcamento_fotos', 'os_checklist'].includes(tabela) && !marcaDe(texto) ? undefined : texto;
}

const mensagensDe = (config: unknown): object => (config as { mensagens?: object } | undefined)?.mensagens ?? {};

const semEscapes = (json: string) => json.replaceAll('\\"', '"'); // a drawing or a diagnosis is JSON itself

type Secoes = ReadonlyMap<string, readonly Registro[]>;

/**
 * Kinds that the service takes only whole, and nobody sends twice: a text that was typed over must not come back with
 * another one's change.
 */
const INTEIRAS = ['site_paginas', 'equipes', 'equipamentos_instalados'];

/** Watches what the service stores and deletes. */
export function vigiar(armazem: Armazem) {
  const { gravar, gravarAjuste, excluir, umaVez } = armazem;
  const vigia = {
    recebido: [] as string[],
    /** Texts that somebody deleted, typed over or discarded. */
    desistidos: new Set<string>(),
    /** Marks of the texts that somebody copied. */
    repetidos: new Set<string>(),
    /** Deleted clauses: a save deletes all of a quote, and then makes anew those that stay. */
    reescritas: [] as string[],
    /** What the service was made to do and should not have. */
    faltas: [] as string[],
    /** By phone, table and row there: the ids that the service gave, whether the phone learnt of them or not. */
    nomes: new Map<string, number>(),
    /** Runs for each queued change that the service has not applied before; it may refuse. */
    antesDeAplicar: undefined as (() => void) | undefined,
  };
  const aplicadas = new Set<string>();
  /** The phone, table and row that the change being applied comes from. */
  let origem: string | undefined;
  const textos = new Map<string, string[]>();
  const anotar = (tabela: string, registro: Registro | undefined) => {
    const texto = textoDe(tabela, registro);
    const chave = `${tabela}:${registro?.id}`;
    if (texto) textos.set(chave, [...(textos.get(chave) ?? []), String(texto)]);
    return textos.get(chave);
  };
  const trocados = new Set<string>();
  /** The queued record that each text came with first. */
  const autores = new Map<unknown, string>();
  /** Texts are numbered as they are typed: of one's own, the older may not follow the newer. */
  const desfaz = (antes: unknown, depois: unknown) =>
    autores.has(antes) &&
    autores.get(antes) === autores.get(depois) &&
    Number(marcaDe(depois)?.slice(1)) < Number(marcaDe(antes)?.slice(1));
  /**
   * Equipment that was recorded in a project. No key goes with its changes: one whose answer got lost goes again, and
   * neither phone nor service can tell that a colleague has typed over it since.
   */
  const podeVoltar = (qual: string, texto: unknown) =>
    qual.startsWith('equipamentos_instalados') && String(texto).includes(' de ');
  const compararTextos = (qual: string, antes: object, depois: object) => {
    const novos = new Map(Object.entries(depois));
    for (const novo of novos.values()) if (origem && marcaDe(novo) && !autores.has(novo)) autores.set(novo, origem);
    for (const [campo, texto] of Object.entries(antes)) {
      const novo = novos.get(campo);
      if (!marcaDe(texto) || novo === texto) continue;
      trocados.add(`${qual}.${campo}: ${texto}`);
      if (!marcaDe(novo)) vigia.faltas.push(`${qual}.${campo}: ${texto} sumiu`);
      if ((trocados.has(`${qual}.${campo}: ${novo}`) || desfaz(texto, novo)) && !podeVoltar(qual, novo))
        vigia.faltas.push(`${qual}.${campo}: ${novo} voltou`);
    }
  };
  armazem.gravar = (empresa, tabela, dados) => {
    vigia.recebido.push(semEscapes(JSON.stringify(dados)));
    const antes = armazem.ler(empresa, tabela, dados.id ?? 0);
    anotar(tabela, antes);
    // The service copies a duplicated quote's photos by itself, with the captions that they have by then.
    const daMesmaImagem = ({ uri }: Registro) => uri === dados.uri;
    if (tabela === 'orcamento_fotos' && !antes && armazem.listar(empresa, tabela).some(daMesmaImagem))
      vigia.repetidos.add(marcaDe(dados.titulo) ?? '');
    // Two people may record different devices at one place of a drawing: the later one's takes the record over.
    if (antes && INTEIRAS.includes(tabela) && !antes.equip_uid) compararTextos(`${tabela} ${antes.id}`, antes, dados);
    return gravar.call(armazem, empresa, tabela, dados);
  };
  armazem.gravarAjuste = (empresa, chave, valor) => {
    vigia.recebido.push(JSON.stringify(valor));
    if (chave === 'agenda_config')
      compararTextos(chave, mensagensDe(armazem.lerAjuste(empresa, chave)), mensagensDe(valor));
    gravarAjuste(empresa, chave, valor);
  };
  armazem.excluir = (empresa, tabela, id) => {
    const registro = armazem.ler(empresa, tabela, id);
    const seus = anotar(tabela, registro);
    // A photo has no text until somebody writes one: who removes it gives up the photo by its name.
    const nomes = [origem, `${tabela}:${id}`, `${tabela}:${registro?.client_uuid}`];
    const pedida = [...(seus ?? []), ...nomes].some((nome) => nome && vigia.desistidos.has(nome));
    if (tabela === 'os_fotos') for (const nome of [id, registro?.client_uuid]) vigia.desistidos.add(marcaDaFoto(nome));
    // A quote's list of items takes the place of the earlier one.
    const noutro = (texto: string) =>
      armazem.listar(empresa, tabela).some((outro) => outro.id !== id && Object.values(outro).includes(texto));
    // Whoever deletes a record gives up also what a colleague has written in it since.
    if (pedida) for (const texto of seus ?? []) vigia.desistidos.add(texto);
    if (tabela === 'orcamento_clausulas') vigia.reescritas.push(...(seus ?? []));
    else if (seus && !pedida && !seus.some(noutro))
      vigia.faltas.push(`${tabela} ${seus.at(-1)} foi excluído sem que ninguém pedisse`);
    return excluir.call(armazem, empresa, tabela, id);
  };
  const aplicar = <T>(daqui: string, tarefa: () => T) => {
    origem = daqui;
    try {
      return tarefa();
    } finally {
      origem = undefined;
    }
  };
  armazem.umaVez = <T>(empresa: number, chave: unknown, tarefa: () => T) =>
    umaVez.call(armazem, empresa, chave, () => {
      // An `op_id` names the phone, the table, the row and the change. A row sent alone has its table in front.
      const [aparelho = '', entidade, linha, alteracao] = String(chave).split(':');
      if (!alteracao || aparelho in COMPARADAS) return tarefa();
      vigia.antesDeAplicar?.();
      const daqui = `${aparelho}:${entidade}:${linha}`;
      const resultado = aplicar(daqui, tarefa);
      if (aplicadas.has(`${aparelho}:${alteracao}`)) vigia.faltas.push(`${chave} foi aplicada duas vezes`);
      aplicadas.add(`${aparelho}:${alteracao}`);
      const { id } = resultado as { id?: number };
      if (id) vigia.nomes.set(daqui, id);
      return resultado;
    }) as T;
  return vigia;
}

type Vigia = ReturnType<typeof vigiar>;

/** Texts that never reached the service, although nobody gave them up. */
function perdidos({ digitados, anexos }: Fone, { recebido, desistidos }: Vigia) {
  const tudo = recebido.join();
  const largados = new Set([...desistidos].map(marcaDe));
  return [...digitados].filter(
    (texto) => !tudo.includes(`"${texto}"`) && !anexos.get(texto)?.some((dono) => largados.has(dono)),
  );
}

/** Changes whose row may be gone: refused ones, and those of a record that a colleague has deleted. */
const SEM_LINHA = `SELECT json(payload) AS texto FROM sync_queue WHERE falha_permanente = 1 OR operacao = 'update'
  OR payload ->> 'os_id' NOT IN (SELECT id FROM os UNION SELECT coalesce(server_id, 0) FROM os)
  OR payload ->> 'kit_id' NOT IN (SELECT id FROM kits UNION SELECT coalesce(server_id, 0) FROM kits)
  OR coalesce(payload ->> 'id_orcamento', payload ->> 'orcamento_id') NOT IN (SELECT id FROM orcamentos)`;

/** All that a phone shows: of the rows that are `onde`, and of the waiting changes whose row may be gone. */
export async function lerTela({ t }: Fone, onde = 'true') {
  const linhas = await Promise.all(
    [...Object.keys(COMPARADAS), ...GUARDADAS].map((tabela) =>
      t.ler(`SELECT * FROM ${tabela} WHERE ${temColuna(tabela, '_deleted') ? onde : 'true'}`),
    ),
  );
  const mudancas = (await t.ler<{ texto: string }>(SEM_LINHA)).map(({ texto }) => texto);
  return { linhas: semEscapes(JSON.stringify(linhas)), mudancas: mudancas.join() };
}

/** Until the service has a text, its author sees it on the phone. */
export async function conferirTela(fone: Fone, vigia: Vigia) {
  const faltam = perdidos(fone, vigia);
  if (faltam.length === 0) return;
  const presentes = Object.values(await lerTela(fone)).join();
  expect(
    faltam.filter((texto) => !presentes.includes(`"${texto}"`)),
    'sumiu da tela',
  ).toEqual([]);
}

/** Records that exist twice, or hang on another one than they were made for. */
function trocados(servico: Secoes, { repetidos }: Vigia) {
  const donos = new Map<string, string | undefined>(
    Object.entries(COMPARADAS).flatMap(([tabela, { texto = '' }]) =>
      (servico.get(tabela) ?? []).map((r) => [`${tabela}:${r.id}`, marcaDe(r[texto])] as const),
    ),
  );
  return Object.entries(COMPARADAS).flatMap(([tabela, { de = '' }]) => {
    const vistos = new Set<unknown>();
    return (servico.get(tabela) ?? []).flatMap((registro) => {
      const escrito = textoDe(tabela, registro);
      if (repetidos.has(marcaDe(escrito) ?? '#')) return [];
      if (vistos.has(escrito)) return [`${tabela} ${escrito} existe em dobro`];
      if (escrito) vistos.add(escrito);
      const esperado = String(escrito).split(' de ')[1];
      const dono = donos.get(`${REGISTROS[tabela]?.identidade?.refs?.[de]}:${registro[de]}`);
      return esperado && dono && dono !== esperado ? [`${tabela} ${escrito} está em ${dono}`] : [];
    });
  });
}

const comparavel = (valor: unknown) => {
  const texto = typeof valor === 'object' && valor ? JSON.stringify(valor) : valor;
  return texto === '[]' ? null : texto;
};

/** How a phone's records differ from the service's. */
async function diferencas({ t, descartados }: Fone, servico: Secoes, armazem: Armazem): Promise<string[]> {
  const problemas = (await linhasTravadas(t.bd)).map(({ tabela, ids }) => `${tabela} ${ids} parada sem fila`);
  const nomes = new Map<string, Map<unknown, unknown>>();
  for (const tabela of [...Object.keys(COMPARADAS), 'tecnicos', 'contratos']) {
    const linhas = await t.ler<Registro>(`SELECT * FROM ${tabela}`);
    nomes.set(tabela, new Map(linhas.map((l) => [l.id, temColuna(tabela, 'server_id') ? l.server_id : l.id])));
  }
  for (const tabela of Object.keys(COMPARADAS)) {
    const { refs = {}, semPai, locais = [] } = REGISTROS[tabela]?.identidade ?? {};
    const [pai, donos = ''] = semPai ? [] : (Object.entries(refs)[0] ?? []);
    const vivas = [
      ...(temColuna(tabela, '_deleted') ? ['coalesce(_deleted, 0) = 0'] : []),
      ...(pai ? [`${pai} IN (SELECT id FROM ${donos} WHERE ${temColuna(donos, '_deleted') ? vivo : 'true'})`] : []),
    ];
    // Without a column for it, a row takes the service's id as its own.
    const nome = temColuna(tabela, 'server_id')
      ? ''
      : `, CASE WHEN id BETWEEN 1 AND ${PRIMEIRO_ID_DAQUI - 1} THEN id END AS server_id`;
    const linhas = (
      await t.ler<Registro>(`SELECT *${nome} FROM ${tabela} WHERE ${vivas.join(' AND ') || 'true'}`)
    ).filter(
      (linha) =>
        linha.server_id ||
        (!descartados.has(`agenda_visitas:${linha.agenda_visita_id}`) &&
          !(tabela === 'equipamentos_instalados' && descartados.has(`clientes:${linha.id_cliente}`)) &&
          !(descartados.has(`${tabela}:${linha.id}`) || descartados.has(`${donos}:${linha[pai ?? '']}`))),
    );
    const la = servico.get(tabela) ?? [];
    if (pai && COMPARADAS[tabela]?.emOrdem)
      for (const [i, linha] of linhas.entries()) {
        const lugar = linhas.slice(0, i).filter((outra) => outra[pai] === linha[pai]).length;
        linha.server_id = la.filter((registro) => registro[pai] === nomes.get(donos)?.get(linha[pai]))[lugar]?.id;
      }
    const aqui = new Map(linhas.map((linha) => [linha.server_id, linha]));
    if (aqui.size < linhas.length) problemas.push(`${tabela}: ${linhas.length - aqui.size} em dobro ou sem nome`);
    for (const registro of la) {
      const linha = aqui.get(registro.id);
      aqui.delete(registro.id);
      if (!linha) {
        problemas.push(`${tabela} ${registro.id} falta`);
        continue;
      }
      for (const [campo, valor] of Object.entries(registro)) {
        if (campo === 'id' || locais.includes(campo) || COMPARADAS[tabela]?.livres?.includes(campo)) continue;
        const outra = refs[campo];
        // What hung on a deleted record may say so or not.
        if (outra && valor && servico.has(outra) && !servico.get(outra)?.some(({ id }) => id === valor)) continue;
        const daqui = outra && linha[campo] ? nomes.get(outra)?.get(linha[campo]) : linha[campo];
        if (!mesmoValor(comparavel(daqui), comparavel(valor)))
          problemas.push(`${tabela} ${registro.id}.${campo}: ${daqui} em vez de ${valor}`);
      }
    }
    const excluidos: unknown[] = COMPARADAS[tabela]?.semAviso ? armazem.excluidos(1, tabela) : [];
    for (const [id, linha] of aqui)
      if (!excluidos.includes(id)) problemas.push(`${tabela} ${id} sobra: ${JSON.stringify(linha)}`);
  }
  return problemas;
}

/** Settings and defaults that a phone holds otherwise than the service. */
async function ajustesDiferentes(
  { t }: Fone,
  resposta: Record<string, unknown>,
  { recebido }: Vigia,
): Promise<string[]> {
  const secao = (nome: string) => (resposta[nome] ?? []) as Registro[];
  const campo = (nome: string, qual: string) => (resposta[nome] as Registro | undefined)?.[qual];
  const layout = campo('pdf_layout', 'global') as Registro;
  const { slogan } = await t.empresa.lerEmpresa(t.bd);
  const esperados: [consulta: string, valor: unknown][] = [
    ['SELECT duracao_padrao_min FROM agenda_config', campo('agenda_config', 'duracao_padrao_min')],
    ['SELECT mensagens FROM agenda_config', campo('agenda_config', 'mensagens')],
    ['SELECT modo_equipe FROM agenda_config', campo('agenda_config', 'modo_equipe')],
    ['SELECT km_por_litro FROM rota_config', campo('rota_config', 'km_por_litro')],
    ["SELECT valor ->> '$.config.template' FROM app_config WHERE chave = 'pdf_layout_config_global'", layout.template],
    ...secao('orcamento_config').map(({ orcamento_id, link_whatsapp }): [string, unknown] => [
      `SELECT valor ->> 'link_whatsapp' FROM orcamento_config JOIN orcamentos o ON o.id = orcamento_id WHERE o.server_id = ${orcamento_id}`,
      link_whatsapp,
    ]),
    // A colleague may have deleted the chosen item, which new phones then never get.
    ...secao('padroes_catalogo_material')
      .filter(({ catalogo_id }) => secao('catalogo').some(({ id }) => id === catalogo_id))
      .map(({ id, catalogo_id }): [string, unknown] => [
        `SELECT c.server_id FROM padroes_catalogo_material p JOIN catalogo c ON c.id = catalogo_id WHERE p.id = '${id}'`,
        catalogo_id,
      ]),
  ];
  const pares: [nome: string, daqui: unknown, valor: unknown][] = [];
  // After a save that failed before the user's eyes, the form's values stay until the screen opens again.
  if (!marcaDe(slogan) || recebido.join().includes(`"${slogan}"`))
    pares.push(['slogan', slogan, campo('empresa', 'slogan')]);
  for (const [consulta, valor] of esperados)
    if (valor !== undefined) pares.push([consulta, Object.values((await t.ler(consulta))[0] ?? {})[0], valor]);
  return pares.flatMap(([nome, daqui, valor]) =>
    mesmoValor(daqui, valor) ? [] : [`${nome}: ${daqui} em vez de ${valor}`],
  );
}

const criadaDeNovo = (texto: string, { recebido }: Vigia) =>
  recebido.filter((dados) => dados.includes('"origem":"manual"') && dados.includes(`"${texto}"`)).length > 1;

/** The same money of this month on different screens. */
async function contasDiferentes({ t: { bd } }: Fone) {
  const mes = { periodo: 'mes', filtro: 'todos' } as const;
  const { painel } = await LER_ABA.painel(bd, mes);
  const { relatorios } = await LER_ABA.relatorios(bd, mes);
  const [lancadas] = await bd.getAllAsync<{ total: number }>(
    "SELECT total(valor) AS total FROM lancamentos WHERE tipo = 'receita' AND data >= ? AND _deleted = 0",
    [periodoIni('mes')],
  );
  const { recibos } = await listarRecibos(bd, { busca: '', status: '', periodo: '' });
  const emitido = recibos
    .filter(({ data_emissao }) => data_emissao && data_emissao >= periodoIni('mes'))
    .reduce((soma, { valor }) => soma + (valor ?? 0), 0);
  const { faturamentoMes } = await loadDash(bd);
  return [
    ...[['recebido no início e no financeiro', faturamentoMes, painel.recebido - (lancadas?.total ?? 0)]],
    ...[['emitido nos recibos e nos relatórios', emitido, relatorios.faturado]],
  ].flatMap(([nome, um, outro]) => (arredondar(Number(um) - Number(outro)) === 0 ? [] : [`${nome}: ${um} e ${outro}`]));
}

/**
 * Quotes in which a phone still shows, and counts, a line that its user gave up; one that he gave up as a whole may have
 * arrived all the same. So have those of which he gave up the price.
 */
async function comPrecoLargado({ t, descartados }: Fone, { nomes }: Vigia) {
  const linhas = await t.ler<{ item: number | null; local: number; orcamento: number | null }>(
    `SELECT i.id AS item, o.id AS local, o.server_id AS orcamento
     FROM orcamentos o LEFT JOIN orcamento_itens i ON i.orcamento_id = o.id`,
  );
  const aparelho = await idDoAparelho(t.bd);
  return linhas.flatMap(({ item, local, orcamento }) =>
    descartados.has(`orcamento_itens:${item}`) || descartados.has(`preço:${local}`)
      ? (orcamento ?? nomes.get(`${aparelho}:orcamentos:${local}`) ?? [])
      : [],
  );
}

/** Quotes that name another total than their lines, discounts and fees come to; an approved one is as its client saw it. */
const totaisErrados = (servico: Secoes, comSobra: ReadonlySet<unknown>) =>
  (servico.get('orcamentos') ?? []).flatMap((orcamento) => {
    const itens = servico.get('orcamento_itens') ?? [];
    const linhas = itens.filter(({ orcamento_id }) => orcamento_id === orcamento.id) as LinhaDoOrcamento[];
    const { total } = valoresDaVersao(linhas, orcamento);
    return comSobra.has(orcamento.id) || ehAprovado(String(orcamento.status)) || mesmoValor(orcamento.total ?? 0, total)
      ? []
      : [`orcamentos ${orcamento.id}: total ${orcamento.total} em vez de ${total}`];
  });

/** All that is wrong once the faults have stopped and everybody has synchronised. */
export async function conferirFim(armazem: Armazem, fones: readonly Fone[], vigia: Vigia) {
  const contas = fones.map(({ conta }) => conta());
  const resposta = montarResposta(armazem, contas[0] as Conta, { desde: '' });
  const servico = new Map(Object.keys(COMPARADAS).map((tabela) => [tabela, (resposta[tabela] ?? []) as Registro[]]));
  const problemas = [
    ...fones.flatMap((fone, i) => perdidos(fone, vigia).map((texto) => `fone ${i}: ${texto} se perdeu`)),
    ...trocados(servico, vigia),
    ...totaisErrados(servico, new Set((await Promise.all(fones.map((fone) => comPrecoLargado(fone, vigia)))).flat())),
    ...vigia.faltas,
    ...vigia.reescritas
      .filter((texto) => !vigia.desistidos.has(texto) && !criadaDeNovo(texto, vigia))
      .map((texto) => `a cláusula ${texto} foi excluída sem que ninguém pedisse`),
  ];
  for (const [tabela, campos] of Object.entries(SO_ENVIADAS)) {
    const textos = armazem.listar(1, tabela).map((registro) => campos.map((campo) => registro[campo]).join());
    if (new Set(textos).size < textos.length) problemas.push(`${tabela} em dobro: ${textos}`);
  }
  for (const [i, fone] of fones.entries()) {
    const suas = [
      ...(await diferencas(fone, servico, armazem)),
      ...(await ajustesDiferentes(fone, resposta, vigia)),
      ...(await contasDiferentes(fone)),
    ];
    problemas.push(...suas.map((texto) => `fone ${i}: ${texto}`));
  }
  return problemas;
}
