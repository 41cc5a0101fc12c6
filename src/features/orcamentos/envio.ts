import * as Clipboard from 'expo-clipboard';
import { comLimite } from '@/core/comLimite';
import { diaCivilISO } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { resolveServerId } from '@/core/db/fila';
import { SERVER_URL } from '@/core/session/api';
import { push, pushEmCurso } from '@/core/sync/envio/push';
import { getPendingCount } from '@/core/sync/espera/pendentes';
import { aindaEspera } from '@/features/editorDeOrcamento/somas';
import type { OrcamentoCitado } from '@/negocio/orcamentos/tipos';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { ehEncerrado, faseDoOrcamento } from '@/registros/status/orcamentos';
import { confirmar } from '@/ui/folhas/confirmar';
import { fmt } from '@/ui/textos/formatos';
import { linkEmail, linkTelegram, linkWhatsApp } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';
import { linkAprovacao } from './aprovacao/link';
import { type ComPrazo, isVencido } from './lista/situacao';
import { mensagemComValor, mensagemDeAprovacao } from './mensagens';

// Where a quote leaves the company. Its link exists only at the service; each action tells the user itself what it lacks.

const DESLIGADA = 'A aprovação online está desligada nas configurações deste orçamento';

/** The quote's id at the service; without one the user is told so, and the caller stops. */
export function exigirServerId(orcamento: Pick<OrcamentoCitado, 'id' | 'server_id'>): number | null {
  const serverId = resolveServerId(orcamento);
  if (!serverId) alertar('Sincronize primeiro', 'Este orçamento ainda não foi sincronizado com o servidor.');
  return serverId;
}

const ESPERA_DO_ENVIO_MS = 10_000;

/** The link shows the service's copy, which lacks what was saved a moment ago or without signal. */
export async function enviarOQueFalta() {
  const enviar = async () => {
    await pushEmCurso();
    if ((await getPendingCount()) > 0) await push();
  };
  // Without signal the changes wait in the queue.
  await comLimite(enviar(), ESPERA_DO_ENVIO_MS).catch(() => undefined);
}

/** Why the client may find no way to approve behind the link. */
function impedimentoDe(orcamento: ComPrazo) {
  const { status, validade } = orcamento;
  if (ehEncerrado(status) || faseDoOrcamento(status) === 'expirado')
    return 'Este orçamento está encerrado: o cliente pode não conseguir aprovar. Duplique-o para enviar uma nova proposta.';
  if (!isVencido(orcamento, diaCivilISO())) return undefined;
  return `A validade terminou em ${fmt.date(validade)}: o cliente pode não conseguir aprovar. Edite o orçamento e escolha outra data.`;
}

/** Asks before a link leaves that the client could not use, or that shows him another price than the seller sees. */
export async function conferirLink({ id }: Pick<OrcamentoCitado, 'id'>): Promise<boolean> {
  const bd = await getDb();
  const guardado = await bd.getFirstAsync<ComPrazo>('SELECT status, validade FROM orcamentos WHERE id = ?', [id]);
  const motivos = [
    guardado && impedimentoDe(guardado),
    // What did not get there, as it was refused or waits for another change, may be the price.
    (await aindaEspera(bd, id)) &&
      'Há mudanças deste orçamento que não chegaram ao servidor: o cliente pode ver outros valores. Confira em "Alterações pendentes".',
  ].filter(Boolean);
  return (
    motivos.length === 0 ||
    confirmar('Enviar o link assim?', motivos.join('\n\n'), { sim: 'Enviar assim', nao: 'Rever' })
  );
}

async function comLink(
  orcamento: OrcamentoCitado,
  usar: (link: string) => unknown,
  { previa = false } = {},
): Promise<void> {
  const serverId = exigirServerId(orcamento);
  if (!serverId) return;
  await enviarOQueFalta();
  const link = await linkAprovacao(serverId);
  if (link) {
    if (previa || (await conferirLink(orcamento))) await usar(link);
  } else alertar('Link indisponível', `${DESLIGADA}${previa ? '' : ', ou o servidor não respondeu'}.`);
}

/** The service's printable page, in the phone's browser. */
export function abrirPdf(orcamento: OrcamentoCitado): void {
  const serverId = exigirServerId(orcamento);
  if (serverId) abrirLink(`${SERVER_URL}/orcamentos/${serverId}/pdf`);
}

export const copiarLinkAprovacao = (orcamento: OrcamentoCitado) =>
  comLink(orcamento, async (link) => {
    await Clipboard.setStringAsync(link);
    alertar('Link copiado!', 'Cole o link para enviar ao cliente.');
  });

/** The client's page as he sees it; the service does not count this as his visit. */
export const abrirLinkNavegador = (orcamento: OrcamentoCitado) =>
  comLink(orcamento, (link) => abrirLink(`${link}${link.includes('?') ? '&' : '?'}preview=1`), { previa: true });

export const avisarSemTelefone = () => alertar('Sem telefone', 'Este cliente não tem telefone cadastrado.');

type Telefone = string | null | undefined;

async function conversar(orcamento: OrcamentoCitado, telefone: Telefone, mensagem: (link: string) => string) {
  if (!exigirServerId(orcamento)) return;
  const digitos = soDigitos(telefone ?? '');
  if (digitos) await comLink(orcamento, (link) => abrirLink(linkWhatsApp(digitos, mensagem(link))));
  else avisarSemTelefone();
}

export const enviarWhatsAppAprovacao = (orcamento: OrcamentoCitado, telefone: Telefone) =>
  conversar(orcamento, telefone, (link) => mensagemDeAprovacao(orcamento, link));

export const enviarWhatsAppComValor = (orcamento: OrcamentoCitado, telefone: Telefone, total: number) =>
  conversar(orcamento, telefone, (link) => mensagemComValor(orcamento, link, total));

export const enviarOrcamentoEmail = (orcamento: OrcamentoCitado) =>
  comLink(orcamento, (link) =>
    abrirLink(linkEmail('', `Orçamento ${orcamento.numero}`, `Segue o orçamento ${orcamento.numero}:\n${link}`)),
  );

export const enviarOrcamentoTelegram = (orcamento: OrcamentoCitado) =>
  comLink(orcamento, (link) => abrirLink(linkTelegram(link, `Orçamento ${orcamento.numero}`)));
