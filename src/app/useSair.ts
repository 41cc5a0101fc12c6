import { useState } from 'react';
import { encerrarSessao } from '@/core/acesso/encerrar';
import { contarNaoEnviadas, type NaoEnviadas } from '@/core/acesso/entrada';
import { push } from '@/core/sync/envio/push';
import { alertar } from '@/platform/alertas';

function oQueFalta(quantas: NaoEnviadas) {
  if (quantas === 'algumas') return 'Há alterações que ainda não foram enviadas';
  return quantas === 1 ? '1 alteração ainda não foi enviada' : `${quantas} alterações ainda não foram enviadas`;
}

/**
 * Signing out. What was made on this phone is sent first, and thrown away only when the user says so.
 *
 * @param verAlteracoes Opens the pending changes.
 */
export function useSair(verAlteracoes: () => void) {
  const [saindo, setSaindo] = useState(false);

  const encerrar = async (descartar: boolean) => {
    setSaindo(true);
    try {
      await push().catch(() => undefined);
      const quantas = descartar ? 0 : await contarNaoEnviadas();
      if (quantas === 0) await encerrarSessao({ apagarDados: true, avisarServidor: true });
      else avisarPendencias(quantas);
    } catch {
      alertar(
        'Saída incompleta',
        'A sessão foi encerrada, mas nem todos os dados locais puderam ser apagados. Feche e abra o aplicativo antes de entrar com outra conta.',
      );
    } finally {
      setSaindo(false);
    }
  };
  const avisarPendencias = (quantas: NaoEnviadas) =>
    alertar(
      'Alterações não enviadas',
      `${oQueFalta(quantas)} ao servidor. Conecte-se à internet e tente de novo, ou saia descartando o que não foi enviado.`,
      [
        { texto: 'Ver alterações', estilo: 'cancelar', aoPressionar: verAlteracoes },
        { texto: 'Tentar de novo', aoPressionar: () => void encerrar(false) },
        { texto: 'Sair e descartar', estilo: 'destrutivo', aoPressionar: () => void encerrar(true) },
      ],
    );
  const perguntar = () =>
    alertar('Sair da conta', 'Seus dados serão sincronizados antes de sair. Deseja continuar?', [
      { texto: 'Cancelar', estilo: 'cancelar' },
      { texto: 'Sair', estilo: 'destrutivo', aoPressionar: () => void encerrar(false) },
    ]);
  return { saindo, sair: perguntar };
}
