import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { api } from '@/core/session/api';
import { umaVez } from '@/core/umaVez';

const perguntar = umaVez(async () => {
  try {
    const { data } = await api.get<{ afiliado?: unknown }>('/afiliado/status');
    return Boolean(data.afiliado);
  } catch {
    return false;
  }
});

/** Whether the user's company brings in others for a commission. Asked again on each focus. */
export function useAfiliadoAccess() {
  const [resposta, setResposta] = useState<boolean>();
  useFocusEffect(useCallback(() => void perguntar().then(setResposta), []));
  return { isAfiliado: resposta === true, loading: resposta === undefined };
}
