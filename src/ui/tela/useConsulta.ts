import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { AppState } from 'react-native';
import { guardarCopia, lerCopia } from '@/core/session/copias';
import { epocaAtual } from '@/core/session/sessao';
import { type Leitura, type Pedido, useLeitura } from './useLeitura';

export type OpcoesDaConsulta = Pedido & {
  /** Asks again so many milliseconds after each answer, while the screen has focus and the app is in front. */
  aCada?: number;
  /** Keeps the last answer (plain JSON) under this name: it shows until the new one comes, and without signal. */
  copia?: string;
  /** While false, nothing is asked by itself, as for a closed sheet or a search that is too short. */
  ativa?: boolean;
};

/**
 * What a screen asks of the service: when it gains focus and whenever the request changes. Only the newest answer
 * counts; when a reload fails, the content stays and `erro` tells why.
 *
 *   const equipe = useConsulta(buscarEquipe, { aCada: 30_000 });
 *   const painel = useConsulta(() => buscarPainel(mes), { assunto: [mes], copia: 'painel' });
 */
export function useConsulta<T>(buscar: () => Promise<T>, opcoes: OpcoesDaConsulta = {}): Leitura<T> {
  const { assunto = [], filtros = [], aCada, copia, ativa = true } = opcoes;
  const nomeDaCopia = copia && `${copia}:${JSON.stringify([...assunto, ...filtros])}`;

  const { leitura, adiantar } = useLeitura(async () => {
    const epoca = epocaAtual();
    const dados = await buscar();
    if (nomeDaCopia && epoca === epocaAtual()) void guardarCopia(nomeDaCopia, dados);
    return dados;
  }, opcoes);
  const { recarregar } = leitura;

  const semConteudo = leitura.estado !== 'pronto';
  useEffect(() => {
    if (!nomeDaCopia || !semConteudo) return;
    let vale = true;
    void lerCopia<T>(nomeDaCopia).then((dados) => vale && dados !== undefined && adiantar(dados));
    return () => {
      vale = false;
    };
  }, [nomeDaCopia, semConteudo, adiantar]);

  useFocusEffect(
    useCallback(() => {
      if (!ativa) return;
      let emFoco = true;
      let espera: ReturnType<typeof setTimeout> | undefined;
      // The pause begins with the answer: on a slow line, each request would otherwise outdate the one before.
      const perguntar = async (agora: boolean) => {
        if (agora) await recarregar();
        if (aCada && emFoco) espera = setTimeout(() => perguntar(AppState.currentState !== 'background'), aCada);
      };
      void perguntar(true);
      return () => {
        emFoco = false;
        clearTimeout(espera);
      };
    }, [recarregar, aCada, ativa]),
  );
  return leitura;
}
