import type { Banco } from '@/core/db/banco';
import { minutosEntre, resumoTrajeto } from '@/core/distancias';
import { horaMin } from '@/core/horas';
import { dias, nosDias, tentarLer } from '@/negocio/agenda/ocupacao';
import { SQL_DESFEITOS_NA_AGENDA } from '@/registros/status/agenda';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';
import type { Cliente, Dados } from './formulario';

// What the editor looks up while it is filled in. A read that fails finds nothing.

const CLIENTES = 'SELECT id, nome, nome_fantasia, telefone, celular, endereco, numero, bairro, cidade FROM clientes';

export const lerCliente = async (bd: Banco, id: number) =>
  (await tentarLer<Cliente>(bd, `${CLIENTES} WHERE id = ?`, [id]))[0];

export const buscarCliente = async (bd: Banco, texto: string) =>
  texto.trim().length < 2
    ? []
    : tentarLer<Cliente>(
        bd,
        `${CLIENTES} WHERE coalesce(_deleted, 0) = 0
           AND (nome GLOB $texto OR nome_fantasia GLOB $texto OR telefone GLOB $texto OR celular GLOB $texto)
         ORDER BY nome LIMIT 15`,
        { $texto: padraoDeBusca(texto.trim()) },
      );

export type Orcamento = { id: number; numero?: string | null; cliente_nome?: string | null };

const ORCAMENTOS = 'SELECT id, numero, cliente_nome FROM orcamentos';

export const lerOrcamento = async (bd: Banco, id: number): Promise<Orcamento> =>
  (await tentarLer<Orcamento>(bd, `${ORCAMENTOS} WHERE id = ?`, [id]))[0] ?? { id };

export const searchOrcamentosModal = (bd: Banco, texto: string) =>
  tentarLer<Orcamento>(
    bd,
    `${ORCAMENTOS} WHERE _deleted = 0 AND status IS NOT 'cancelado'
       AND (cliente_nome GLOB $texto OR numero GLOB $texto OR CAST(id AS TEXT) GLOB $texto) ORDER BY id DESC LIMIT 8`,
    { $texto: padraoDeBusca(texto) },
  );

type Anterior = { titulo: string; janela_inicio: string; duracao: number | null; latitude: number; longitude: number };

/** Whether there is time to get here from the day's visit before. */
export async function dicaDeViagem(bd: Banco, { latitude, longitude, data, hora, tecnicoId }: Dados) {
  if (latitude === null || longitude === null) return null;
  const [anterior] = await tentarLer<Anterior>(
    bd,
    `SELECT titulo, janela_inicio, duracao_prevista_min AS duracao, latitude, longitude
     FROM agenda_visitas
     WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0 AND status NOT IN ${SQL_DESFEITOS_NA_AGENDA}
       AND latitude AND janela_inicio < $hora AND ($tecnico IS NULL OR tecnico_id = $tecnico)
     ORDER BY janela_inicio DESC LIMIT 1`,
    { ...dias(data), $hora: hora, $tecnico: tecnicoId },
  );
  if (!anterior) return null;
  const pontas = [anterior.latitude, anterior.longitude, latitude, longitude] as const;
  const folga = horaMin(hora) - horaMin(anterior.janela_inicio) - (anterior.duracao || 60);
  const cabe = folga >= minutosEntre(...pontas);
  const texto = cabe
    ? `${resumoTrajeto(...pontas)} desde o serviço anterior. Cabe no intervalo.`
    : `Antes daqui tem "${anterior.titulo}" — ${resumoTrajeto(...pontas)} de viagem e só ${Math.max(0, folga)} min entre um e outro.`;
  return { cabe, texto };
}
