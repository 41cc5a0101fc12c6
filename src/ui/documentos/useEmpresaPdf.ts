import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { create } from 'zustand';
import { useAppStore } from '@/core/session/estado';
import { aoEncerrarSessao, epocaAtual } from '@/core/session/sessao';
import { type EmpresaPdf, lerEmpresaPdf, renovarEmpresaPdf } from './empresaPdf';

const useConhecida = create<{ empresa?: EmpresaPdf }>(() => ({}));
aoEncerrarSessao(() => useConhecida.setState({ empresa: undefined }));

/** The company as documents show it: what this phone knows at once, and the service's record when it comes. */
export function useEmpresaPdf(): { empresa: EmpresaPdf; loading: boolean } {
  const nome = useAppStore(({ user }) => user?.empresa_nome);
  const conhecida = useConhecida(({ empresa }) => empresa);
  const [lida, setLida] = useState(false);

  useFocusEffect(
    useCallback(() => {
      const epoca = epocaAtual();
      let emFoco = true;
      const aindaServe = () => emFoco && epoca === epocaAtual();
      const mostrar = (empresa?: EmpresaPdf) => empresa && aindaServe() && useConhecida.setState({ empresa });
      const renovar = async () => {
        mostrar(await lerEmpresaPdf());
        setLida(true);
        mostrar(await renovarEmpresaPdf(nome, aindaServe));
      };
      renovar().catch(() => undefined); // without signal, what this phone knows goes on
      return () => {
        emFoco = false;
      };
    }, [nome]),
  );

  const empresa = useMemo(() => conhecida ?? { nome: nome || 'Empresa' }, [conhecida, nome]);
  return { empresa, loading: !conhecida && !lida };
}
