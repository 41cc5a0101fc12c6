import { diaCivilISO, paraData } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { lerRegistro } from '@/core/json';
import { agrupar } from '@/core/listas';
import { lerOrdemDoDia, ordenarParadas } from '@/features/deslocamentos/paradas';
import { deslocamentoAtivo } from '@/features/deslocamentos/registros';
import { carregarOperacao, participa, type VisitaDaOperacao } from '@/negocio/operacao/dia';
import { type PendenciaDaOs, SQL_OS_ABERTA } from '@/negocio/operacao/leituraDoDia';
import { textosDaEmpresa } from '@/negocio/visitas/mensagens';
import { SQL_FONE_DA_OS } from '@/negocio/visitas/ordemDaVisita';
import { desfeita, fechada, lerResultado, visitasDaOs } from '@/negocio/visitas/visita';
import { SQL_FECHADAS } from '@/registros/status/ordens';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';
import { abertosAnteriores, diaDaVisita, focoJornada, ordenarJornada } from './regras';

export type VisitaDaJornada = VisitaDaOperacao & { previsao_salva?: string | null };

/** What only adds to the day does not keep it from showing. */
const ouNada = <T>(leitura: Promise<T[]>) => leitura.catch((): T[] => []);

const ENTRE = 'IN (SELECT value FROM json_each(?))';

type Quem = { usuarioId: number | undefined; podeOs: boolean; escopoOs: string };

/** The day's operation knows only open orders, but a visit still leads to the one that was just signed. */
async function ligarOrdensEncerradas(bd: Banco, visitas: readonly VisitaDaJornada[], soDoTecnico: number | null) {
  const ordens = await bd.getAllAsync<{ id: number }>(
    `SELECT id FROM os WHERE id ${ENTRE} AND _deleted = 0 AND NOT (${SQL_OS_ABERTA})
       AND (? IS NULL OR tecnico_id = ?)`,
    [JSON.stringify(visitas.map(({ ordem_id }) => ordem_id)), soDoTecnico, soDoTecnico],
  );
  for (const visita of visitas) visita.os_local_id ??= ordens.find(({ id }) => id === visita.ordem_id)?.id;
}

/** The day of the user's own technician, as the responsible one or going along. */
export async function carregarJornada(bd: Banco, hoje: string, { usuarioId, podeOs, escopoOs }: Quem) {
  const operacao = await carregarOperacao(bd, hoje, 'team', usuarioId, podeOs, escopoOs);
  const tecnico = await bd.getFirstAsync<{ id: number; equipe: string | null }>(
    `SELECT t.id, e.nome AS equipe FROM tecnicos t LEFT JOIN equipes e ON e.id = t.equipe_id
     WHERE t.usuario_id = ? AND coalesce(t._deleted, 0) = 0`,
    [usuarioId ?? 0],
  );
  const minha = (visita: VisitaDaOperacao) => tecnico !== null && participa(visita, tecnico.id);
  const deHoje = operacao.hoje.filter((v) => minha(v) && !desfeita(v));
  const ordem = tecnico ? await ouNada(lerOrdemDoDia(bd, hoje, tecnico.id)) : [];
  const lista: VisitaDaJornada[] = ordenarJornada(deHoje, ordem, ordenarParadas);
  const anteriores: VisitaDaJornada[] = abertosAnteriores(operacao.visitasPermitidas.filter(minha), hoje);
  if (podeOs && tecnico)
    await ligarOrdensEncerradas(bd, [...lista, ...anteriores], escopoOs === 'all' ? null : tecnico.id);
  const viagem = await deslocamentoAtivo(bd);

  const ler = <Linha>(sql: string, ids: (number | null | undefined)[]) =>
    ouNada(bd.getAllAsync<Linha>(sql, [JSON.stringify(ids)]));
  const ordens = [...lista, ...anteriores].map(({ os_local_id }) => os_local_id);
  const pendencias = await ler<PendenciaDaOs>(
    `SELECT * FROM os_pendencias WHERE ${SQL_PENDENCIA_ABERTA} AND os_id ${ENTRE}`,
    ordens,
  );
  const osInfo = await ler<{ id: number; titulo: string | null; dur: number | null; fone: string | null }>(
    `SELECT id, nullif(titulo, '') AS titulo, duracao_prevista_min AS dur, ${SQL_FONE_DA_OS} AS fone
     FROM os WHERE id ${ENTRE}`,
    ordens,
  );
  const clientes = await ler<{ id: number; fone: string | null }>(
    `SELECT id, coalesce(nullif(celular, ''), telefone) AS fone FROM clientes WHERE id ${ENTRE}`,
    lista.map(({ cliente_id }) => cliente_id),
  );
  const [config] = await ouNada(
    bd.getAllAsync<{ mensagens: string | null }>('SELECT mensagens FROM agenda_config WHERE id = 1'),
  );
  const empresa = lerRegistro<{ nome: string }>(await configGet(bd, 'empresa_pdf_cache').catch(() => null));

  return {
    lista,
    anteriores,
    ...focoJornada(lista, viagem?.osLocalId ?? null),
    pend: agrupar<PendenciaDaOs, number | undefined>(pendencias, ({ os_id }) => os_id),
    osInfo: new Map<number | undefined, (typeof osInfo)[number]>(osInfo.map((os) => [os.id, os])),
    equipeNome: tecnico?.equipe ?? null,
    fones: new Map<number | null, string | null>(clientes.map(({ id, fone }) => [id, fone])),
    aCaminho: viagem && { os: viagem.osLocalId },
    msgs: textosDaEmpresa(config?.mensagens),
    empresa: empresa.nome ?? null,
  };
}

export type JornadaCarregada = Awaited<ReturnType<typeof carregarJornada>>;

type Textos<Coluna extends string> = Record<Coluna, string | null>;

/** What is read only for the visit that is open; one without an order has none. */
export async function carregarPartes(bd: Banco, visita: VisitaDaJornada) {
  const osId = visita.os_local_id;
  if (!osId) return null;
  const ler = <Linha>(sql: string) => ouNada(bd.getAllAsync<Linha>(sql, [osId]));
  const contar = async (de: string, feito = '0') => {
    const [linha] = await ler<{ total: number; feitos: number }>(
      `SELECT count(*) AS total, count(CASE WHEN ${feito} THEN 1 END) AS feitos FROM ${de} AND os_id = ?`,
    );
    return linha ?? { total: 0, feitos: 0 };
  };
  const [os] = await ler<Textos<'descricao' | 'exec_complemento' | 'contato_nome' | 'contato_telefone' | 'status'>>(
    'SELECT descricao, exec_complemento, contato_nome, contato_telefone, status FROM os WHERE id = ?',
  );
  const viagens = await ouNada(
    bd.getAllAsync<{ visita_id: number | null; inicio: string }>(
      `SELECT visita_id, inicio FROM os_apontamentos
       WHERE tipo = 'deslocamento' AND (visita_id = ? OR (visita_id IS NULL AND os_id = ?))`,
      [visita.id, osId],
    ),
  );
  // By the local day: after nine in the evening it is tomorrow in UTC.
  const noDia = (inicio: Date | null) => inicio !== null && diaCivilISO(inicio) === diaDaVisita(visita);
  const visitas = await ouNada(visitasDaOs(bd, osId));
  return {
    visitaId: visita.id,
    os,
    tarefas: await contar('os_checklist WHERE true', 'concluido = 1'),
    fotos: (await contar('os_fotos WHERE _deleted = 0')).total,
    material: await contar("os_itens WHERE tipo <> 'servico'", 'quantidade_utilizada > 0'),
    eqs: await ler<{ id: number } & Textos<'tipo' | 'marca' | 'modelo' | 'local_instalacao'>>(
      'SELECT id, tipo, marca, modelo, local_instalacao FROM os_equipamentos WHERE os_id = ? LIMIT 5',
    ),
    ant: await ler<{ id: number } & Textos<'numero' | 'titulo' | 'data_conclusao'>>(
      `SELECT a.id, a.numero, a.titulo, a.data_conclusao FROM os JOIN os a ON a.cliente_id = os.cliente_id AND a.id <> os.id
       WHERE os.id = ? AND a.status IN ${SQL_FECHADAS} AND a._deleted = 0 ORDER BY a.data_conclusao DESC LIMIT 3`,
    ),
    outrasVisitas: visitas.filter((outra) => outra.id !== visita.id && !fechada(outra)).length,
    pendencias: (await contar(`os_pendencias WHERE ${SQL_PENDENCIA_ABERTA}`)).total,
    resultado: lerResultado(visita).resultado ?? null,
    teveDeslocamento: viagens.some(({ visita_id, inicio }) => visita_id !== null || noDia(paraData(inicio))),
  };
}

export type PartesDaVisita = NonNullable<Awaited<ReturnType<typeof carregarPartes>>>;
