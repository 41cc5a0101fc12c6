import { remarcar } from '@/features/agenda/remarcar/remarcar';
import { agendarOsLocal } from '@/features/visitas/agendarOs';
import { registrarChegadaLocal } from '@/features/visitas/chegada';
import { guardarDiagnostico, lerReferencias } from '@/features/visitas/preparacao/diagnostico/fila';
import { guardarTriagem } from '@/features/visitas/preparacao/triagem/triagem';
import {
  confirmarClienteLocal,
  registrarResultadoLocal,
  resolverPendenciaVisitaLocal,
} from '@/features/visitas/registros';
import { SQL_OS_ABERTA } from '@/negocio/operacao/leituraDoDia';
import { type Cena, escolher, umDe, vivo } from './cena';
import { COM_TITULO } from './ordens';

const ABERTA = `${vivo} AND status NOT IN ('concluido', 'cancelado', 'convertido') AND resultado_visita_json IS NULL`;
const RESULTADOS = ['realizado', 'parcial', 'cliente_ausente'] as const;

export const visitas = {
  /** Moves the order's open visit, or books one. */
  async agendarOs(c: Cena) {
    const os = await escolher(c, 'os', SQL_OS_ABERTA);
    if (os) await agendarOsLocal(c.bd, os.id, '2030-05-03', `${10 + (c.b % 6)}:00`, 60, 1 + (c.a % 2), null);
  },
  async remarcarVisita(c: Cena) {
    const visita = await escolher(c, 'agenda_visitas', ABERTA);
    if (!visita) return;
    const escolha = c.a % 2 ? 'manter' : 'qualquer';
    const para = { data: `2030-05-0${1 + (c.b % 4)}`, hora: `${10 + (c.b % 6)}:00`, escolha, chegadaAte: '' } as const;
    const tecnico = c.a % 3 ? undefined : { id: 1 + (c.b % 2), nome: null };
    await remarcar(c.bd, visita, { ...para, tecnico }, true);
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
  async fazerTriagem(c: Cena) {
    const os = await escolher(c, 'os', COM_TITULO);
    const respostas = { sistema: 'cftv', alcance: 'parte', energia: 'sim', contato_presente: 'sim' };
    if (os) await guardarTriagem(c.bd, os.id, crypto.randomUUID(), { ...respostas, mensagem: c.anexar(os.titulo) });
  },
  async diagnosticar(c: Cena) {
    const os = await escolher(c, 'os', COM_TITULO);
    if (!os) return;
    const { equipamentos, fotos } = await lerReferencias(c.bd, os.id);
    const equipamento = umDe(equipamentos, c.b);
    if (!equipamento) return;
    const testes = [{ chave: 'imagem', resultado: 'nao_conforme' }];
    const diagnostico = { perfil: 'cftv', estado: 'retorno', testes, relato: c.anexar(equipamento.modelo) };
    const evidencias = fotos.slice(0, 1).map(({ id }) => id);
    await guardarDiagnostico(c.bd, os.id, crypto.randomUUID(), equipamento.id, diagnostico, evidencias);
  },
};
