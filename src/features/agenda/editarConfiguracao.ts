import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { comMensagens, lerTextosDoServico, mensagensDe } from '@/core/sync/envio/mensagens';
import {
  type AgendaConfig,
  CHAVES_DA_CONFIG,
  CHAVES_DA_OPERACAO,
  comPadroes,
  lerAgendaConfig,
  lerLinhaDaConfig,
  validarHorarios,
} from '@/negocio/agenda/configuracao';
import { alertar } from '@/platform/alertas';
import { CHAVETAS_DA_AGENDA } from '@/registros/agenda';

/** The company's own texts of the messages to clients, by template. */
export type Mensagens = Readonly<Record<string, string | undefined>>;
type Modelo = { chave: string; texto: string };

const TAMANHO_DA_MENSAGEM = 600;

/** What a form starts with (`form`, `mensagens`), and what its changes are told from (`base`, `mensagens`). */
export async function lerParaEditar(bd: Banco) {
  const base: AgendaConfig = await lerAgendaConfig(bd);
  const textos = Object.entries(mensagensDe((await lerLinhaDaConfig(bd)) ?? {}));
  const mensagens: Mensagens = Object.fromEntries(textos.map(([chave, texto]) => [chave, String(texto ?? '')]));
  return { form: base, base, mensagens };
}

const textosProprios = (mensagens: Mensagens, modelos: readonly Modelo[]) =>
  Object.fromEntries(
    modelos.flatMap(({ chave, texto: padrao }) => {
      const texto = mensagens[chave]?.trim();
      return texto && texto !== padrao ? [[chave, texto.slice(0, TAMANHO_DA_MENSAGEM)]] : [];
    }),
  );

type Edicao = {
  form: AgendaConfig;
  mensagens: Mensagens;
  /** What `lerParaEditar` gave. */
  lido: { base: AgendaConfig; mensagens: Mensagens };
  modelos: readonly Modelo[];
  podeAlterar: boolean;
};

/** Only what the user changed travels: this phone's other values may be older than the service's. */
async function gravar(bd: Banco, { form, mensagens, lido, modelos, podeAlterar }: Edicao) {
  const mudadas = CHAVES_DA_CONFIG.filter(
    (chave) => form[chave] !== lido.base[chave] && (podeAlterar || !CHAVES_DA_OPERACAO.includes(chave)),
  );
  const campos = Object.fromEntries(
    mudadas.map((c) => [c, CHAVETAS_DA_AGENDA.includes(c) ? Boolean(form[c]) : form[c]]),
  );
  const textos = textosProprios(mensagens, modelos);
  const antes = textosProprios(lido.mensagens, modelos);
  const outros = modelos.flatMap(({ chave }) => (textos[chave] === antes[chave] ? [] : [[chave, textos[chave] ?? '']]));
  const _mensagens = Object.fromEntries(outros);
  if (mudadas.length === 0 && outros.length === 0) return;
  await bd.transacao(async (tx) => {
    await tx.runAsync('INSERT OR IGNORE INTO agenda_config (id) VALUES (1)');
    const guardadas = mensagensDe((await lerLinhaDaConfig(tx)) ?? {});
    const mensagens = comMensagens(guardadas, _mensagens);
    const _textos = (await lerTextosDoServico(tx)) ?? guardadas;
    await atualizar(tx, 'agenda_config', 1, {
      ...campos,
      ...(outros.length > 0 && { mensagens: Object.keys(mensagens).length > 0 ? mensagens : null }),
      _dirty: 1,
      atualizado_em: agoraISO(),
    });
    await enqueueSync(tx, 'agenda_config', 1, 'update', {
      ...campos,
      ...(outros.length > 0 && { _mensagens, _textos }),
    });
  });
}

function recusar(titulo: string, texto: string) {
  alertar(titulo, texto);
  return false;
}

/** Saves the settings. False when it has told the user why it did not. */
export async function salvar(bd: Banco, edicao: Edicao): Promise<boolean> {
  const form = comPadroes(edicao.form);
  if (!form.dias_semana.split(',').some(Boolean)) return recusar('Agenda', 'Escolha pelo menos um dia de trabalho.');
  const queixa = validarHorarios(form);
  if (queixa) return recusar('Horário inválido', queixa);
  return gravar(bd, { ...edicao, form }).then(
    () => true,
    (erro: unknown) =>
      recusar('Agenda', `Não foi possível salvar: ${(erro instanceof Error && erro.message) || 'erro'}`),
  );
}
