import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { configApagar, configCriar, configGet } from '@/core/db/config';
import { lerCompleto } from '@/core/json';
import { guardarResposta } from '../respostas';
import { RoteiroRegras } from '../roteiros/regras';
import { chaveDosVinculos, lerConteudo, lerRoteirosPreparados } from '../snapshot';
import type { DiagnosticoNaFila, Equipamento } from '../tipos';
import { type Entrada, ehId, exigir } from '../validacao';
import { type DiagnosticoNormalizado, DiagnosticoRegras } from './regras';

export const LIMITE_DE_FOTOS = 10;
const FOTOS_INVALIDAS = 'Selecione até 10 fotos válidas.';

export type EquipamentoDaOs = Equipamento & { id: number; server_id: number | null };
export type FotoDaOs = { id: number; server_id: number | null; legenda: string | null };

/** What a diagnosis may point at. */
export const lerReferencias = async (bd: Banco, osId: number) => ({
  equipamentos: await bd.getAllAsync<EquipamentoDaOs>(
    'SELECT id, server_id, tipo, marca, modelo, local_instalacao FROM os_equipamentos WHERE os_id = ? ORDER BY id',
    [osId],
  ),
  fotos: await bd.getAllAsync<FotoDaOs>(
    'SELECT id, server_id, legenda FROM os_fotos WHERE os_id = ? AND coalesce(_deleted, 0) = 0 ORDER BY id',
    [osId],
  ),
});

async function roteiroSeguido(bd: Banco, osId: number, diagnostico: DiagnosticoNormalizado, equipamento?: Equipamento) {
  const { roteiro_id, roteiro_hash, perfil, processo } = diagnostico;
  const conteudo = await lerConteudo(bd, osId);
  const preparados = conteudo.atendimento_os_ids?.length ? await lerRoteirosPreparados(bd, conteudo) : [];
  const roteiro = preparados.find(
    (r) => Number(r.id) === roteiro_id && r.hash === roteiro_hash && r.status === 'publicado',
  );
  exigir(
    roteiro && equipamento && RoteiroRegras.aplica(roteiro.conteudo, equipamento, perfil, processo),
    'Atualize ou selecione um roteiro publicado aplicável ao equipamento.',
  );
  return roteiro;
}

async function conferirAtivo(bd: Banco, osId: number, ativoId: number) {
  const os = await bd.getFirstAsync<{ server_id: number | null }>('SELECT server_id FROM os WHERE id = ?', [osId]);
  const daOs = (await lerConteudo(bd, osId)).continuidade_ativos?.find(({ id_os }) => Number(id_os) === os?.server_id);
  exigir(
    daOs?.ativos.some(({ id, status }) => Number(id) === ativoId && status !== 'removido'),
    'Atualize os ativos do cliente antes de associar o equipamento.',
  );
}

/** Checks a diagnosis against what this phone holds of the order, and lets it wait for the sender. */
export async function guardarDiagnostico(
  bd: Banco,
  osId: number,
  client_uuid: string,
  equipamentoId: number | undefined,
  entrada: Entrada,
  evidencias: readonly number[] = [],
) {
  exigir(ehId(osId) && ehId(equipamentoId), 'Selecione um equipamento desta OS.');
  exigir(client_uuid && evidencias.length <= LIMITE_DE_FOTOS && evidencias.every(ehId), FOTOS_INVALIDAS);
  const diagnostico = DiagnosticoRegras.normalizar(entrada);
  const { equipamentos, fotos } = await lerReferencias(bd, osId);
  const equipamento = equipamentos.find(({ id }) => id === equipamentoId);
  const roteiro = diagnostico.roteiro_id ? await roteiroSeguido(bd, osId, diagnostico, equipamento) : undefined;
  if (diagnostico.ativo_id) await conferirAtivo(bd, osId, diagnostico.ativo_id);
  const fotos_locais = [...new Set([...evidencias, ...diagnostico.testes.flatMap(({ foto_id }) => foto_id ?? [])])];
  exigir(fotos_locais.length <= LIMITE_DE_FOTOS, FOTOS_INVALIDAS);
  exigir(equipamento, 'Equipamento não pertence a esta OS.');
  exigir(
    fotos_locais.every((foto) => fotos.some(({ id }) => id === foto)),
    'Foto não pertence a esta OS.',
  );
  const naFila: DiagnosticoNaFila = {
    ...diagnostico,
    roteiro_local_snapshot: roteiro,
    testes: diagnostico.testes.map(({ foto_id, ...teste }) => ({ ...teste, foto_local_id: foto_id })),
    ocorrido_em: typeof entrada.ocorrido_em === 'string' && entrada.ocorrido_em ? entrada.ocorrido_em : agoraISO(),
    tipo: 'diagnostico',
    client_uuid,
    equipamento_local_id: equipamentoId,
    fotos_locais,
  };
  await guardarResposta(bd, osId, naFila);
}

/** Gives an unsent diagnosis whose equipment was removed to another one: without an equipment it could never leave. */
export const transferirDiagnostico = (bd: Banco, uuid: string, equipamentoId: number) =>
  bd.transacao(async (tx) => {
    await tx.runAsync(
      `UPDATE atendimento_pendentes SET erro = NULL, payload = json_set(payload, '$.equipamento_local_id', CAST(? AS INTEGER))
       WHERE uuid = ? AND recebido = 0`,
      [equipamentoId, uuid],
    );
    await configApagar(tx, chaveDosVinculos(uuid));
  });

/** The service's ids of what a diagnosis points at. */
type VinculosDiagnostico = {
  os_local_id: number;
  os_servidor?: number | null;
  equipamento_id: number;
  evidencias: number[];
  /** By local id; null for a photo that was deleted before the first attempt. */
  fotos_mapa: Record<number, number | null>;
};

async function resolverVinculos(bd: Banco, osId: number, diagnostico: DiagnosticoNaFila): Promise<VinculosDiagnostico> {
  const { equipamentos, fotos } = await lerReferencias(bd, osId);
  const equipamento_id = equipamentos.find(({ id }) => id === diagnostico.equipamento_local_id)?.server_id;
  exigir(equipamento_id, 'Diagnóstico salvo; equipamento aguarda sincronização.');
  const pares = diagnostico.fotos_locais.map((local) => {
    const foto = fotos.find(({ id }) => id === local);
    exigir(!foto || foto.server_id, 'Diagnóstico salvo; foto vinculada aguarda sincronização.');
    return [local, foto?.server_id ?? null] as const;
  });
  const evidencias = pares.flatMap(([, id]) => id ?? []);
  return { os_local_id: osId, equipamento_id, evidencias, fotos_mapa: Object.fromEntries(pares) };
}

/** The first complete set is kept: an attempt whose answer was lost must be repeated as it was. */
async function vinculosDe(bd: Banco, osId: number, diagnostico: DiagnosticoNaFila, osServidor?: number | null) {
  const chave = chaveDosVinculos(diagnostico.client_uuid);
  if ((await configGet(bd, chave)) === null) {
    const novos = await resolverVinculos(bd, osId, diagnostico);
    if (!osServidor) return novos;
    await configCriar(bd, chave, JSON.stringify({ ...novos, os_servidor: osServidor }));
  }
  const vinculos = lerCompleto<VinculosDiagnostico>(await configGet(bd, chave), 'os_local_id');
  exigir(
    vinculos?.os_local_id === osId && (!osServidor || vinculos.os_servidor === osServidor),
    'Os vínculos da tentativa precisam de conferência.',
  );
  return vinculos;
}

/** An answer as the service takes it. A diagnosis fails while the service does not know all that it points at. */
export async function prepararDiagnosticoEnvio(
  bd: Banco,
  osId: number,
  resposta: DiagnosticoNaFila | { tipo: 'triagem' },
  osServidor?: number | null,
) {
  if (resposta.tipo !== 'diagnostico') return resposta;
  const { equipamento_id, evidencias, fotos_mapa } = await vinculosDe(bd, osId, resposta, osServidor);
  const {
    equipamento_local_id: _equipamento,
    fotos_locais: _fotos,
    roteiro_local_snapshot: _roteiro,
    ...envio
  } = resposta;
  const testes = resposta.testes.map(({ foto_local_id, ...teste }) => {
    const foto_id = foto_local_id ? fotos_mapa[foto_local_id] : null;
    exigir(foto_id !== undefined, 'Foto do teste aguarda confirmação dos vínculos.');
    return foto_id === null ? teste : { ...teste, foto_id };
  });
  return { ...envio, testes, equipamento_id, evidencias };
}
