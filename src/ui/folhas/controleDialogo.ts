import { aguardarPessoa } from '@/platform/aguardarPessoa';
import type { NomeIcone } from '@/ui/widgets/Ico';

export type AcaoDialogo = { rotulo: string; valor?: string; estilo?: 'principal' | 'perigo'; icone?: NomeIcone };

/** Without actions it has the one button "Fechar". */
export type OpcoesDialogo = { titulo: string; mensagem?: string; acoes?: readonly AcaoDialogo[] };

export type Perguntar<Pergunta = OpcoesDialogo> = (pergunta: Pergunta) => Promise<string | null>;

/** One question at a time. Each is answered exactly once: with null when a newer one, or the screen's end, takes it away. */
export function criarControleDialogo<Pergunta = OpcoesDialogo>(mostrar: (pergunta: Pergunta | null) => void) {
  let pendente: ((valor: string | null) => void) | undefined;
  let montado = true;

  function encerrar(valor: string | null) {
    const responder = pendente;
    if (!responder) return;
    pendente = undefined;
    mostrar(null);
    responder(valor);
  }

  const perguntar: Perguntar<Pergunta> = (pergunta) =>
    aguardarPessoa(
      new Promise((responder) => {
        if (!montado) return responder(null);
        encerrar(null);
        pendente = responder;
        mostrar(pergunta);
      }),
    );

  return {
    perguntar,
    encerrar,
    fechar: () => encerrar(null),
    montar() {
      montado = true;
    },
    desmontar() {
      montado = false;
      encerrar(null);
    },
  };
}
