import { useCallback, useRef, useState } from 'react';
import { mesmasPartes } from './mesmasPartes';
import { useEstavel } from './useEstavel';

export type Chave = string | number | boolean | null | undefined;

export type Pedido = {
  /** What the content is about. When it changes, the old content goes at once. */
  assunto?: Chave[];
  /** What else the request depends on. The old content stays until the new answer comes. */
  filtros?: Chave[];
  /**
   * An answer without news is the same object as before, so nothing is drawn again. Not for a screen that has to notice
   * each reading, as where it then asks the service.
   */
  soNovidades?: true;
};

type Estado<T> =
  | { estado: 'carregando'; dados?: undefined; erro?: undefined }
  /** With `erro`, the last reload failed and the content is from before. */
  | { estado: 'pronto'; dados: T; erro?: unknown }
  | { estado: 'falhou'; dados?: undefined; erro: unknown };

export type Leitura<T> = Estado<T> & {
  recarregar: () => Promise<void>;
  /** Changes the content in place, as after a save that answered with the new record. */
  mudar: (mudanca: (antes: T) => T) => void;
};

/**
 * What the loaders share: three states, in which only the newest answer counts. They decide when to load.
 * `adiantar` offers content to show until the answer comes, or in place of a failure.
 */
export function useLeitura<T>(buscar: () => Promise<T>, { assunto = [], filtros = [], soNovidades }: Pedido) {
  const doAssunto = JSON.stringify(assunto);
  const pedido = JSON.stringify([assunto, filtros]);
  const [resposta, setResposta] = useState<{ doAssunto: string; pedido: string; estado: Estado<T> }>();
  const rodada = useRef(0);
  const buscarAtual = useEstavel(buscar);

  const carregar = useEstavel(async () => {
    const minha = ++rodada.current;
    setResposta((antes) => (antes?.estado.estado === 'falhou' ? undefined : antes));
    try {
      const dados = await buscarAtual();
      if (minha !== rodada.current) return;
      const nova = { doAssunto, pedido, estado: { estado: 'pronto', dados } as const };
      setResposta((antes) => (soNovidades ? mesmasPartes(antes, nova) : nova));
    } catch (erro) {
      if (minha !== rodada.current) return;
      // Content that is already on the screen outlives a failed reload of the same request.
      setResposta((antes) =>
        antes?.pedido === pedido && antes.estado.estado === 'pronto'
          ? { ...antes, estado: { ...antes.estado, erro } }
          : { doAssunto, pedido, estado: { estado: 'falhou', erro } },
      );
    }
  });
  // Whoever kept it across a wait still asks for what the screen wants now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: effects that depend on it run again for another request
  const recarregar = useCallback(() => carregar(), [carregar, pedido]);

  const mudar = useCallback((mudanca: (antes: T) => T) => {
    setResposta((antes) =>
      antes?.estado.estado === 'pronto'
        ? { ...antes, estado: { ...antes.estado, dados: mudanca(antes.estado.dados) } }
        : antes,
    );
  }, []);

  const adiantar = useCallback(
    (dados: T) =>
      setResposta((antes) => {
        const estado = antes?.pedido === pedido ? antes.estado : undefined;
        if (estado?.estado === 'pronto') return antes;
        return { doAssunto, pedido, estado: { estado: 'pronto', dados, erro: estado?.erro } };
      }),
    [doAssunto, pedido],
  );

  const serve =
    resposta?.pedido === pedido || (resposta?.doAssunto === doAssunto && resposta.estado.estado === 'pronto');
  const estado: Estado<T> = resposta && serve ? resposta.estado : { estado: 'carregando' };
  const leitura: Leitura<T> = { ...estado, recarregar, mudar };
  return { leitura, adiantar };
}
