import { isAxiosError } from 'axios';
import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { pull } from '@/core/sync/chegada/pull';
import { forcarConflitoAgendaNoDb, reenviarFalha, segurarAlteracao } from '@/core/sync/espera/falhas';
import { descartarFalhaPermanente, fullSync, getFalhasPermanentes, getPendingCount } from '@/core/sync/sincronizar';
import { alertar } from '@/platform/alertas';
import type { Botao } from '@/platform/alertas.tipos';
import { useAcao } from '@/ui/tela/useAcao';
import type { Alteracao } from './alteracoes';
import { detalheFalha, feitaEm, textoDetalhe } from './detalhe';
import { precisamDeDecisao, rotuloEntidade } from './rotulos';

const CANCELAR: Botao = { texto: 'Cancelar', estilo: 'cancelar' };
const FECHAR: Botao = { texto: 'Fechar', estilo: 'cancelar' };

/** What is left after a synchronisation that itself went well; an empty text for nothing. */
async function oQueResta(): Promise<string> {
  const esperando = await getPendingCount();
  const falhas = (await getFalhasPermanentes()).length;
  return [
    falhas > 0 && precisamDeDecisao(falhas),
    esperando > 0 &&
      (esperando === 1 ? 'Uma alteração ainda espera envio.' : `${esperando} alterações ainda esperam envio.`),
  ]
    .filter(Boolean)
    .join(' ');
}

/** What the user can do on the pending-changes screen; every action that cannot be taken back asks first. */
export function useAcoes(recarregar: () => Promise<void>) {
  const [erroDaSync, setErroDaSync] = useState('');

  const { executar: sincronizar, ocupada: ocupado } = useAcao(async () => {
    const { setIsSyncing } = useAppStore.getState();
    setIsSyncing(true);
    setErroDaSync('');
    try {
      await fullSync();
      await recarregar();
      const resta = await oQueResta();
      if (resta) alertar('Atualização pendente', resta);
      else alertar('Sucesso', 'Dados sincronizados com o servidor.');
    } catch (erro) {
      const mensagem = isAxiosError(erro)
        ? 'Não foi possível atualizar agora. Confira a conexão; suas alterações foram preservadas.'
        : getErrorMessage(erro);
      setErroDaSync(mensagem);
      alertar('Atualização pendente', mensagem);
    }
    setIsSyncing(false);
  });

  /** Shows why an action changed nothing. */
  const ou = (titulo: string, acao: () => Promise<unknown>) => () =>
    acao().catch((erro: unknown) => alertar(titulo, getErrorMessage(erro)));

  function segurarPendencia({ id }: Alteracao) {
    const aoPressionar = ou('Não foi possível segurar', async () => {
      await segurarAlteracao(await getDb(), id);
      await recarregar();
    });
    alertar(
      'Não enviar esta alteração?',
      'Ela sai da fila e fica guardada aqui, sem ser apagada. Você pode mandar de novo quando quiser.',
      [CANCELAR, { texto: 'Não enviar', aoPressionar }],
    );
  }

  function reenviarFalhaPermanente(id: number) {
    const aoPressionar = ou('Não foi possível reenviar', async () => {
      const { reativadas } = await reenviarFalha(await getDb(), id);
      await recarregar();
      const oQue =
        reativadas > 1
          ? `Esta alteração e mais ${reativadas - 1} que dependiam dela voltaram para a fila.`
          : 'A alteração voltou para a fila.';
      alertar('Na fila de novo', `${oQue} Se o servidor recusar outra vez, ela aparece aqui com o motivo novo.`, [
        { texto: 'Depois', estilo: 'cancelar' },
        { texto: 'Enviar agora', aoPressionar: sincronizar },
      ]);
    });
    alertar('Mandar de novo?', 'A alteração volta para a fila e será enviada na próxima sincronização.', [
      CANCELAR,
      { texto: 'Mandar de novo', aoPressionar },
    ]);
  }

  function descartar({ id, entidade, erro_msg }: Alteracao) {
    const aoPressionar = ou('Não foi possível descartar', async () => {
      await descartarFalhaPermanente(await getDb(), id);
      await recarregar();
      aposDecisao();
    });
    alertar(
      'Descartar alteração?',
      `O servidor rejeitou esta alteração (${entidade}) e ela não será mais reenviada. Motivo:\n\n${
        erro_msg || 'desconhecido'
      }\n\nDescartar remove essa alteração pendente definitivamente do aparelho.`,
      [CANCELAR, { texto: 'Descartar', estilo: 'destrutivo', aoPressionar }],
    );
  }

  /** While a change waited for the user, pulls passed over its record: it is brought now. */
  function aposDecisao() {
    void recarregar();
    pull(true).then(recarregar, () => undefined);
  }

  function forcarConflitoAgenda({ id }: Alteracao) {
    const aoPressionar = ou('Não foi possível reenviar', async () => {
      await forcarConflitoAgendaNoDb(await getDb(), id);
      await sincronizar();
    });
    alertar(
      'Agendar mesmo assim?',
      'O horário já está ocupado. Confirmar mantém os dois agendamentos e reenvia esta alteração.',
      [CANCELAR, { texto: 'Agendar mesmo assim', aoPressionar }],
    );
  }

  function detalharEspera({ entidade, operacao, criado_em, erro_msg_anterior }: Alteracao) {
    const linhas = [`${rotuloEntidade(entidade)} · ${operacao}`];
    if (criado_em) linhas.push(`${feitaEm(criado_em)}.`);
    if (erro_msg_anterior) linhas.push('', 'Antes de voltar para a fila, o servidor dizia:', erro_msg_anterior);
    alertar('Esperando envio', linhas.join('\n'), [FECHAR]);
  }

  async function detalheFalhaPermanente({ id }: Alteracao) {
    const detalhe = await detalheFalha(await getDb(), id);
    if (!detalhe) alertar('Alteração não encontrada', 'Ela já não está mais na fila.');
    else
      alertar('O que ficou pendente', textoDetalhe(detalhe), [
        FECHAR,
        { texto: 'Tentar de novo', aoPressionar: () => reenviarFalhaPermanente(id) },
      ]);
  }

  return {
    ocupado,
    erroDaSync,
    sincronizar,
    segurarPendencia,
    reenviarFalhaPermanente,
    descartar,
    forcarConflitoAgenda,
    detalharEspera,
    detalheFalhaPermanente,
    aposDecisao,
  };
}

export type Acoes = ReturnType<typeof useAcoes>;
