import { useEffect, useRef, useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { configGet, configSet } from '@/core/db/config';
import { motivoDaFalha } from '@/core/session/recusa';
import { iniciarRastreio, pararRastreio, rastreioAtivoDe } from '@/features/deslocamentos/deslocamento';
import { deslocamentoDeOutraOs, prazoGravado } from '@/features/deslocamentos/registros';
import { tecnicoDoUsuario } from '@/negocio/operacao/equipe';
import { AVISO_SEM_FINALIZAR, ehDeslocamento, rotuloDe } from '@/negocio/ordens/regras';
import { alertar } from '@/platform/alertas';
import { posicaoAtual } from '@/platform/localizacao';
import { fechaAtendimento, SITUACOES_DA_OS, type StatusOs } from '@/registros/status/ordens';
import { confirmar } from '@/ui/folhas/confirmar';
import type { Perguntar } from '@/ui/folhas/controleDialogo';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { juntar } from '@/ui/textos/formatos';
import { encerrarAbertos, encerrarApontamento, iniciarApontamento } from '../apontamentos';
import { _addTecnico, estaAtribuido, listarCandidatos, SEM_PROFISSIONAL } from '../equipe/equipe';
import { QUEM_VINCULA } from '../equipe/vinculo';
import { avisoDeEspera } from '../fechamento/fechamento';
import { soltandoRastreio } from '../rastreio';
import { aplicarStatus, iniciarTrabalho } from '../situacao';
import { falhaAoSalvar, usePapeis } from '../useOrdem';
import type { Ficha } from './ficha';

export type FolhaDaOs = 'menu' | 'situacao' | 'equipe' | 'fechamento' | 'pendencia' | 'pagamento';

/** The payment is asked for once the sheet or the alert before it has gone. */
const ANTES_DO_PAGAMENTO_MS = 400;

const COMPARTILHAMENTO =
  'Durante o trajeto até esta OS, sua localização fica visível para quem na empresa pode acompanhar o atendimento.\n\n' +
  'O compartilhamento começa agora e termina quando você tocar em "Cheguei".';

const SEM_POSICAO = {
  permissao: 'Sem a permissão de localização, o deslocamento é registrado sem o trajeto no mapa.',
  gps_off: 'A localização do aparelho está desligada. O deslocamento começa, mas sem o trajeto no mapa.',
  falhou: 'Não foi possível obter sua localização agora. O deslocamento começa sem o trajeto no mapa.',
};

const avisarSessaoAberta = () => alertar('Atenção', 'Encerre a sessão atual antes de iniciar uma nova.');

/** Asked once for each order. */
async function confirmarCompartilhamento(bd: Banco, osId: number) {
  const chave = `desl_avisado_os_${osId}`;
  if (await configGet(bd, chave)) return true;
  const aceitou = await confirmar('Iniciar deslocamento', COMPARTILHAMENTO, { sim: 'Iniciar deslocamento' });
  if (aceitou) await configSet(bd, chave, '1');
  return aceitou;
}

/** Keeps the user's own open travel tracked while its order is shown. Tells whether it is. */
function useRastreio({ minhaViagem }: Ficha) {
  const id = minhaViagem?.apontamentoLocalId;
  const [rastreada, setRastreada] = useState<number>();
  useEffect(() => {
    if (id)
      void iniciarRastreio(id)
        .catch(() => false)
        .then((corre) => corre && setRastreada(id));
  }, [id]);
  useEffect(() => {
    if (!id && rastreada === rastreioAtivoDe()) void pararRastreio().catch(() => undefined); // ends with the next rearming
  }, [id, rastreada]);
  return id !== undefined && id === rastreada;
}

type Tela = { recarregar: () => Promise<void>; perguntar: Perguntar; mostrar: (folha?: FolhaDaOs) => void };

/** What moves an order and its clock: travel, arrival, work, pause, finish and changes of status. One at a time. */
export function useExecucao(ficha: Ficha, { recarregar, perguntar, mostrar }: Tela) {
  const { os } = ficha;
  const navigation = useNavegacao();
  const { autor, gerencia, finaliza } = usePapeis();
  const [lendoPosicao, setLendoPosicao] = useState(false);
  const espera = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(espera.current), []);

  const acao = useAcao(
    async (tarefa: (bd: Banco) => Promise<unknown>) => {
      const bd = await getDb();
      await soltandoRastreio(bd, () => tarefa(bd));
      await recarregar();
    },
    { mensagem: falhaAoSalvar },
  );
  const aoToque = (tarefa: (bd: Banco) => Promise<unknown>) => () => acao.executar(tarefa);

  const lerPosicao = () => {
    setLendoPosicao(true);
    return posicaoAtual().finally(() => setLendoPosicao(false));
  };
  const avisarSemFinalizar = () =>
    void perguntar({ titulo: 'Conclusão não registrada', mensagem: AVISO_SEM_FINALIZAR });
  const pedirPagamento = () => {
    espera.current = setTimeout(() => navigation.isFocused() && mostrar('pagamento'), ANTES_DO_PAGAMENTO_MS);
  };

  /** Nobody could include a user who is no professional, not even himself. Who manages teams can send somebody else. */
  async function escalarOutro(bd: Banco) {
    const haQuem = gerencia && (await listarCandidatos(bd, os)).length > 0;
    const resposta = await perguntar({
      titulo: gerencia ? 'Não foi possível iniciar' : 'Atendimento não atribuído',
      mensagem: `${SEM_PROFISSIONAL} ${QUEM_VINCULA}`,
      acoes: haQuem
        ? [{ rotulo: 'Agora não' }, { rotulo: 'Escolher quem vai', valor: 'equipe', estilo: 'principal' }]
        : undefined,
    });
    if (resposta === 'equipe') mostrar('equipe');
    return false;
  }

  async function garantirAtribuicao(bd: Banco) {
    if (await estaAtribuido(bd, os.id, autor.id)) return true;
    if (!(await tecnicoDoUsuario(bd, autor.id))) return escalarOutro(bd);
    const resposta = await perguntar(
      gerencia
        ? {
            titulo: 'Assumir atendimento',
            mensagem: 'Você será incluído na equipe desta OS para registrar a execução.',
            acoes: [{ rotulo: 'Agora não' }, { rotulo: 'Assumir atendimento', valor: 'assumir', estilo: 'principal' }],
          }
        : {
            titulo: 'Atendimento não atribuído',
            mensagem: 'Peça ao responsável para incluir você na equipe antes de iniciar ou retomar este serviço.',
          },
    );
    if (resposta === 'assumir') await _addTecnico(bd, os.id, { id: autor.id, nome: autor.nome || 'Eu' });
    return resposta === 'assumir';
  }

  const iniciarServico = aoToque(async (bd) => {
    try {
      if (!(await garantirAtribuicao(bd)) || !navigation.isFocused()) return;
      if (!(await iniciarTrabalho(bd, os.id, autor))) avisarSessaoAberta();
    } catch (erro) {
      void perguntar({ titulo: 'Não foi possível iniciar', mensagem: motivoDaFalha(erro, 'Tente novamente.') });
    }
  });

  const iniciarDeslocamento = aoToque(async (bd) => {
    const outra = await deslocamentoDeOutraOs(bd, os.id);
    if (outra) {
      const texto = `${juntar(['Você já está em deslocamento para a OS', outra.numero], ' ')}.`;
      if (await confirmar('Deslocamento em andamento', texto, { sim: 'Ver OS atual' }))
        navigation.setParams({ id: outra.osLocalId });
      return;
    }
    if (!(await confirmarCompartilhamento(bd, os.id))) return;
    const posicao = await lerPosicao();
    const id = await bd.transacao(async (tx) =>
      // Another travel may have begun while the position was awaited.
      (await deslocamentoDeOutraOs(tx, os.id))
        ? null
        : iniciarApontamento(tx, os.id, 'deslocamento', autor, posicao.ok ? posicao : undefined),
    );
    if (id === null) return avisarSessaoAberta();
    const prazo = await prazoGravado(bd, id);
    if (posicao.ok)
      await iniciarRastreio(id, prazo).catch(() => false); // the card tells that nothing is recorded
    else alertar('Localização indisponível', SEM_POSICAO[posicao.motivo]);
  });

  const chegueiAoLocal = aoToque(async (bd) => {
    const viagem = ficha.trechos.find((trecho) => !trecho.fim && ehDeslocamento(trecho));
    if (!viagem) return;
    // Where this phone is says nothing of where a colleague arrived.
    const posicao = viagem.id === ficha.minhaViagem?.apontamentoLocalId ? await lerPosicao() : undefined;
    await encerrarApontamento(bd, viagem.id, { posicao: posicao?.ok ? posicao : undefined });
  });

  const mudarStatus = (status: StatusOs) =>
    status === 'em_andamento'
      ? iniciarServico()
      : acao.executar(async (bd) => {
          const pergunta = `Mudar para "${rotuloDe(SITUACOES_DA_OS, status)}"?`;
          const texto = juntar([await avisoDeEspera(bd, os, status), pergunta], ' ');
          if (!(await confirmar('Alterar status', texto, { sim: 'Confirmar' }))) return;
          if (fechaAtendimento(status) && !finaliza) return avisarSemFinalizar();
          await aplicarStatus(bd, os.id, status);
          if (status === 'concluida') pedirPagamento();
        });

  return {
    iniciarServico,
    iniciarDeslocamento,
    chegueiAoLocal,
    mudarStatus,
    lendoPosicao,
    ocupada: acao.ocupada,
    rastreando: useRastreio(ficha),
    pausarServico: aoToque((bd) => aplicarStatus(bd, os.id, 'pausada')),
    encerrarTrecho: aoToque((bd) => encerrarAbertos(bd, os.id)),
    finalizarServico: aoToque(async (bd) => {
      await encerrarAbertos(bd, os.id);
      mostrar('fechamento');
    }),
    /** What follows the result "Concluído". */
    aoConcluir: finaliza ? pedirPagamento : avisarSemFinalizar,
  };
}

export type Execucao = ReturnType<typeof useExecucao>;
