import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { atualizar, inserir, type Registro, recortar } from '@/core/db/linhas';
import { api } from '@/core/session/api';
import { pullOuFalhar } from '@/core/sync/chegada/pull';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import { naVez } from '@/core/sync/envio/vez';
import { receberFichas } from '@/core/sync/nomes/fichasSemResposta';
import type { clientes } from '@/registros/clientes';
import type { LinhaDe } from '@/registros/declaracao';
import { dataPendente, diaOuTexto } from '@/ui/textos/mascaras';

type Texto = string | null;

/** A row of `equipamentos_instalados`. */
export type Equipamento = LinhaDe<typeof clientes.equipamentos_instalados>;

/** What people edit, days as YYYY-MM-DD or half typed; an empty text stands for none. */
export type Ficha = {
  modelo: string;
  fabricante: string;
  numero_serie: string;
  tipo: string;
  local_instalacao: string;
  data_instalacao: string;
  tecnico_nome: string;
  status: string;
  garantia_ate: string;
  observacoes: string;
  id_os: number | null;
  id_orcamento: number | null;
};

const dia = (texto: Texto | undefined) => texto?.slice(0, 10) ?? '';

/** What to say of a date that is half typed or no day of the calendar; left out, it would be lost unnoticed. */
export function queixaDasDatas({ data_instalacao, garantia_ate }: Ficha) {
  if (dataPendente(diaOuTexto(data_instalacao))) return 'Confira a data de instalação.';
  if (dataPendente(diaOuTexto(garantia_ate))) return 'Confira a data da garantia.';
}

export const fichaDe = (equipamento?: Equipamento): Ficha => ({
  modelo: equipamento?.modelo ?? '',
  fabricante: equipamento?.fabricante ?? '',
  numero_serie: equipamento?.numero_serie ?? '',
  tipo: equipamento?.tipo ?? '',
  local_instalacao: equipamento?.local_instalacao ?? '',
  data_instalacao: dia(equipamento?.data_instalacao),
  tecnico_nome: equipamento?.tecnico_nome ?? '',
  status: equipamento?.status ?? 'ativo',
  garantia_ate: dia(equipamento?.garantia_ate),
  observacoes: equipamento?.observacoes ?? '',
  id_os: equipamento?.id_os ?? null,
  id_orcamento: equipamento?.id_orcamento ?? null,
});

/** The service replaces the whole record: what is empty is left out. */
const paraEnviar = (ficha: Ficha) =>
  Object.fromEntries(
    Object.entries(ficha)
      .map(([campo, valor]) => [campo, typeof valor === 'string' ? valor.trim() : valor])
      .filter(([, valor]) => valor),
  );

/** The client's id at the service, which alone keeps installed equipment; null until the client has arrived there. */
export async function clienteNoServico(bd: Banco, clienteId: number): Promise<number | null> {
  const cliente = await bd.getFirstAsync<{ server_id: number | null }>('SELECT server_id FROM clientes WHERE id = ?', [
    clienteId,
  ]);
  return cliente?.server_id ?? null;
}

const caminho = (cliente: number, id?: number) => `/clientes/${cliente}/equipamentos${id ? `/${id}` : ''}`;

type Destino = {
  /** The client's ids: here, and at the service. */
  clienteId: number;
  cliente: number;
  /** The record, when it is not a new one. */
  id?: number;
  /** A new record's own: with the same key it is one record, however often it is sent. */
  chave: string;
};

/** The user's changes over the record as it is by now: the service has no other way to tell than a pull. */
async function sobreAgora(bd: Banco, id: number, ficha: Ficha, aoAbrir: Ficha): Promise<Ficha> {
  await pullOuFalhar();
  const atual = await bd.getFirstAsync<Equipamento>('SELECT * FROM equipamentos_instalados WHERE id = ?', [id]);
  return formularioSobreAtual(atual ? fichaDe(atual) : undefined, ficha, aoAbrir);
}

/**
 * Registers or changes a record at the service, then here. Tells whether the service took it.
 *
 * @param aoAbrir What the form held when it opened.
 */
export const salvarEquipamento = (
  bd: Banco,
  { clienteId, cliente, id, chave }: Destino,
  ficha: Ficha,
  aoAbrir: Ficha,
): Promise<boolean> =>
  naVez('equipamentos_instalados', async () => {
    const { data } = await api.post<{ ok?: boolean; equipamento?: Registro }>(
      caminho(cliente, id),
      {
        ...paraEnviar(id ? await sobreAgora(bd, id, ficha, aoAbrir) : ficha),
        ...(!id && { sync_chave: chave }),
      },
      { leOk: true },
    );
    if (!data.ok) return false;
    const { equipamento = {} } = data;
    // The service has the record: should this fail, the next synchronisation brings it.
    await espelhar(bd, clienteId, id, equipamento).catch(() => undefined);
    return true;
  });

async function espelhar(bd: Banco, clienteId: number, id: number | undefined, recebido: Registro) {
  const agora = agoraISO();
  const campos = {
    ...recortar(recebido, Object.keys(fichaDe())),
    atualizado_em: recebido.updated_at ?? agora,
  };
  await bd.transacao(async (tx) => {
    if (id) {
      await atualizar(tx, 'equipamentos_instalados', id, campos);
      return receberFichas(tx, [recebido]); // a project may have changes of it that wait
    }
    await tx.runAsync('DELETE FROM equipamentos_instalados WHERE id = ?', [Number(recebido.id)]);
    await inserir(tx, 'equipamentos_instalados', {
      ...campos,
      id: recebido.id,
      id_cliente: clienteId,
      criado_em: recebido.created_at ?? agora,
    });
  });
}

/** Marks a record as removed: it leaves the lists, and its history stays. */
export async function removerEquipamento(bd: Banco, cliente: number, id: number): Promise<void> {
  await api.post(`${caminho(cliente, id)}/delete`);
  await atualizar(bd, 'equipamentos_instalados', id, { status: 'removido' }).catch(() => undefined);
}
