import { agendarOsLocal } from '@/features/visitas/agendarOs';
import { registrarChegadaLocal } from '@/features/visitas/chegada';
import { SQL_OS_ABERTA } from '@/features/visitas/leituraDaOperacao';
import { confirmarClienteLocal } from '@/features/visitas/registros';
import { type Cena, escolher, vivo } from './cena';

const ABERTA = `${vivo} AND status NOT IN ('concluido', 'cancelado', 'convertido') AND resultado_visita_json IS NULL`;

export const visitas = {
  /** Moves the order's open visit, or books one. */
  async agendarOs(c: Cena) {
    const os = await escolher(c, 'os', SQL_OS_ABERTA);
    if (os) await agendarOsLocal(c.bd, os.id, '2030-05-03', `${10 + (c.b % 6)}:00`, 60, 1 + (c.a % 2), null);
  },
  async confirmarVisita(c: Cena) {
    const visita = await escolher(c, 'agenda_visitas', ABERTA);
    if (visita) await confirmarClienteLocal(c.bd, visita, 'telefone');
  },
  async chegarNaVisita(c: Cena) {
    const visita = await escolher(c, 'agenda_visitas', ABERTA);
    if (visita) await registrarChegadaLocal(c.bd, visita.id);
  },
};
