import { useRef, useState } from 'react';
import { baixarEInstalar, ErroAtualizacao } from './instalar';
import type { Oferta } from './oferta';

export type Download =
  | { fase: 'pronto'; mensagem?: string }
  | { fase: 'baixando'; escritos: number; total: number }
  /** The browser has taken over. */
  | { fase: 'navegador' }
  | { fase: 'erro'; mensagem: string };

const INTERVALO_MS = 250;

/** One download at a time; what a cancelled one still reports counts no more. */
export function useDownload(oferta: Oferta) {
  const [estado, setEstado] = useState<Download>({ fase: 'pronto' });
  const atual = useRef<ReturnType<typeof baixarEInstalar>>(undefined);

  const baixar = async () => {
    setEstado({ fase: 'baixando', escritos: 0, total: oferta.bytes });
    let mostradoEm = 0;
    const meu = baixarEInstalar(oferta, (escritos, total) => {
      if (atual.current !== meu || (Date.now() - mostradoEm < INTERVALO_MS && escritos < total)) return;
      mostradoEm = Date.now();
      setEstado({ fase: 'baixando', escritos, total });
    });
    atual.current = meu;
    const fim = await meu.pronto.then(
      (onde): Download =>
        onde === 'navegador'
          ? { fase: 'navegador' }
          : {
              fase: 'pronto',
              mensagem: 'Se a tela de instalação não abriu, toque em Baixar atualização de novo.',
            },
      (erro): Download => ({
        fase: 'erro',
        mensagem:
          erro instanceof ErroAtualizacao
            ? erro.message
            : 'Não foi possível baixar. Confira a internet e tente de novo.',
      }),
    );
    if (atual.current === meu) setEstado(fim);
  };

  const cancelar = () => {
    atual.current?.cancelar();
    atual.current = undefined;
    setEstado({ fase: 'pronto' });
  };

  return { estado, baixar, cancelar };
}
