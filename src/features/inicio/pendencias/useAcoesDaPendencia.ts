import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { semResposta } from '@/core/session/recusa';
import { pull } from '@/core/sync/chegada/pull';
import { alertar } from '@/platform/alertas';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { idLocalDaPendencia, pedirOs, type RegistroPendente } from './pendencias';
import { ordem, TIPOS } from './tipos';

/** Opening a record and making an order of a quote: one of them at a time. */
export function useAcoesDaPendencia(tipo: string, recarregar: () => Promise<void>) {
  const { navigate } = useNavegacao();
  const [emRevisao, setEmRevisao] = useState<number | null>(null);
  const [gerando, setGerando] = useState(false);
  const { executar } = useAcao((tarefa: () => Promise<void>) => tarefa(), {
    titulo: 'Não foi possível abrir',
    mensagem: getErrorMessage,
  });

  const abrir = (registro: RegistroPendente, principal: boolean) =>
    executar(async () => {
      if (tipo === 'site') return navigate('PendenciaSite', { abrir: registro.id });
      const alvo = TIPOS.get(tipo);
      const id = await idLocalDaPendencia(await getDb(), alvo?.tabela, registro.id, () => pull());
      if (id !== null && alvo) return navigate(...((principal && alvo.principal) || alvo.detalhes)(id, registro));
      alertar(
        'Sincronização necessária',
        'O registro existe no servidor e ainda não está disponível neste aparelho. Abra a sincronização para conferir.',
      );
    });

  const abrirOsNova = async (idRemoto: number) => {
    const conselho = 'Atualize a sincronização para abrir o serviço neste aparelho.';
    try {
      // Forced: a pull that is under way may have begun before the order existed.
      const id = await idLocalDaPendencia(await getDb(), 'os', idRemoto, () => pull(true));
      if (id === null) alertar('OS criada', conselho);
      else navigate(...ordem(id));
    } catch {
      alertar('OS criada', `A criação foi confirmada. ${conselho}`);
    }
  };

  const gerar = (registro: RegistroPendente) =>
    executar(async () => {
      setGerando(true);
      try {
        const idRemoto = await pedirOs(registro.id);
        setEmRevisao(null);
        await recarregar();
        await abrirOsNova(idRemoto);
      } catch (erro) {
        if (semResposta(erro)) await recarregar(); // the order may exist all the same
        alertar('Não foi possível gerar a OS', getErrorMessage(erro));
      } finally {
        setGerando(false);
      }
    });

  return { abrir, gerar, gerando, emRevisao, setEmRevisao };
}

export type AcoesDaPendencia = ReturnType<typeof useAcoesDaPendencia>;
