import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
import { cobrir } from './abertas';

export type Respostas = { sim: string; nao?: string; destrutivo?: boolean };

/** A question with two answers. Leaving it without one means no. */
export const confirmar = (titulo: string, texto: string, { sim, nao = 'Cancelar', destrutivo }: Respostas) =>
  aguardarPessoa(
    new Promise<boolean>((resolver) => {
      const descobrir = cobrir();
      const responder = (resposta: boolean) => {
        resolver(resposta);
        descobrir();
      };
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
