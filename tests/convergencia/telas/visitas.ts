import { agendarOsLocal } from '@/features/visitas/agendarOs';
import { registrarChegadaLocal } from '@/features/visitas/chegada';
import { SQL_OS_ABERTA } from '@/features/visitas/leituraDaOperacao';
import {
  confirmarClienteLocal,
  registrarResultadoLocal,
  resolverPendenciaVisitaLocal,
} from '@/features/visitas/registros';
import { type Cena, escolher, vivo } from './cena';

const ABERTA = `${vivo} AND status NOT IN ('concluido', 'cancelado', 'convertido') AND resultado_visita_json IS NULL`;
const RESULTADOS = ['realizado', 'parcial', 'cliente_ausente'] as const;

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
  async encerrarVisita(c: Cena) {
    const visita = await escolher(c, 'agenda_visitas', ABERTA);
    if (!visita) return;
    const proxima_acao = c.digitar();
    // Of two people who close the same visit, one has the last word.
    c.esquecer(proxima_acao);
    const resultado = RESULTADOS[c.b % RESULTADOS.length] ?? 'realizado';
    await registrarResultadoLocal(c.bd, visita, {
      registro_id: proxima_acao,
      resultado,
      proxima_acao,
      responsavel_nome: 'Ana',
    });
  },
  async resolverPendenciaDaVisita(c: Cena) {
    const pendencia = await escolher(
      c,
      'os_pendencias',
      `${vivo} AND status = 'aberta' AND agenda_visita_id IS NOT NULL`,
    );
    if (!pendencia) return;
    const agenda_visita_id = Number(pendencia.agenda_visita_id);
    await resolverPendenciaVisitaLocal(c.bd, { id: pendencia.id, agenda_visita_id }, Number(pendencia.os_id));
  },
};
