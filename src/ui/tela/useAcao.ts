import { useRef, useState } from 'react';
import { faltouEspaco } from '@/core/semEspaco';
import { ehDaSimulacao, fraseDaFalha } from '@/core/session/recusa';
import { epocaAtual, SessaoEncerrada } from '@/core/session/sessao';
import { aoAguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
import { useEstavel } from './useEstavel';
import type { Chave } from './useLeitura';

type Opcoes<Argumentos extends unknown[]> = {
  /** The title of the alert that tells a failure. */
  titulo?: string;
  /** Its text, in place of `fraseDaFalha`. */
  mensagem?: string | ((erro: unknown) => string);
  /** Tells a failure in place of the alert. */
  aoFalhar?: (erro: unknown) => void;
  /** Locks one row at a time, by the key that this gives; without it there is one lock. */
  porLinha?: (...argumentos: NoInfer<Argumentos>) => Chave;
};

export type Acao<Argumentos extends unknown[] = []> = {
  /** Never changes and never fails. */
  executar: (...argumentos: Argumentos) => Promise<void>;
  /** At work: not while it waits for the user to answer a question or to pick a file. */
  ocupada: boolean;
  ocupadaEm: (linha: Chave) => boolean;
};

/**
 * What a tap sets off. It locks at the first tap, also across a question, tells a failure, and stays silent when the
 * session ended meanwhile.
 *
 *   const excluir = useAcao(async () => {
 *     if (!(await confirmar('Excluir cliente?', nome, { sim: 'Excluir', destrutivo: true }))) return;
 *     await excluirCliente(await getDb(), id);
 *   });
 *   <Button title="Excluir" onPress={excluir.executar} loading={excluir.ocupada} />
 */
export function useAcao<Argumentos extends unknown[] = []>(
  tarefa: (...argumentos: Argumentos) => unknown,
  { titulo = 'Erro', mensagem = fraseDaFalha, aoFalhar, porLinha }: Opcoes<Argumentos> = {},
): Acao<Argumentos> {
  const travas = useRef(new Set<Chave>()).current;
  const [ocupadas, setOcupadas] = useState<Chave[]>([]);

  const executar = useEstavel(async (...argumentos: Argumentos) => {
    const linha = porLinha?.(...argumentos);
    if (travas.has(linha)) return;
    travas.add(linha);
    const mostrar = (trabalhando: boolean) =>
      setOcupadas((antes) => [...antes.filter((outra) => outra !== linha), ...(trabalhando ? [linha] : [])]);
    let acabou = false;
    const pararDeOuvir = aoAguardarPessoa((resposta) => {
      const retomar = () => acabou || mostrar(true);
      mostrar(false);
      resposta.then(retomar, retomar);
    });
    mostrar(true);
    const epoca = epocaAtual();
    try {
      await tarefa(...argumentos);
    } catch (erro) {
      if (erro instanceof SessaoEncerrada || epoca !== epocaAtual()) return;
      // Trying again alone changes nothing, so these reasons stand above what the screen says of its failures.
      if (ehDaSimulacao(erro) || faltouEspaco(erro)) alertar(titulo, fraseDaFalha(erro));
      else if (aoFalhar) aoFalhar(erro);
      else alertar(titulo, typeof mensagem === 'string' ? mensagem : mensagem(erro));
    } finally {
      acabou = true;
      pararDeOuvir();
      travas.delete(linha);
      mostrar(false);
    }
  });

  return { executar, ocupada: ocupadas.length > 0, ocupadaEm: (linha) => ocupadas.includes(linha) };
}
