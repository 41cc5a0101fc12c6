import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';

export type Respostas = { sim: string; nao?: string; destrutivo?: boolean };

/** A question with two answers. Leaving it without one means no. */
export const confirmar = (titulo: string, texto: string, { sim, nao = 'Cancelar', destrutivo }: Respostas) =>
  aguardarPessoa(
    new Promise<boolean>((responder) => {
      const negar = () => responder(false);
      alertar(
        titulo,
        texto,
        [
          { texto: nao, estilo: 'cancelar', aoPressionar: negar },
          { texto: sim, estilo: destrutivo ? 'destrutivo' : undefined, aoPressionar: () => responder(true) },
        ],
        negar,
      );
    }),
  );
