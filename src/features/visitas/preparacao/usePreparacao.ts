import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { api } from '@/core/session/api';
import { type Anexo, enviarArquivos } from '@/core/session/enviarArquivos';
import { useAppStore } from '@/core/session/estado';
import { lerRascunho } from '@/negocio/ordens/rascunho';
import { tamanho } from '@/platform/arquivos';
import { useCarga } from '@/ui/tela/useCarga';
import { lerCopias, pastaDaBiblioteca } from './biblioteca/documentos';
import type { TextoAoCliente } from './comunicacao/tentativas';
import type { Formulario as FormularioDoDiagnostico } from './diagnostico/formulario';
import { prontidaoAtendimento } from './prontidaoAtendimento';
import { lerRespostas } from './respostas';
import { aplicarAtendimentoPull, lerConteudo, lerRoteirosPreparados } from './snapshot';
import type { RespostaDaPreparacao } from './tipos';
import type { Triagem } from './triagem/triagem';
import { recusarSimulacao, type Trabalho, useExecutor } from './useExecutor';
import { exigir } from './validacao';

async function lerAtendimentoLocal(bd: Banco, osId: number, prefixoBiblioteca: string) {
  const os = await bd.getFirstAsync<{ server_id: number | null; titulo: string | null; status: string | null }>(
    'SELECT server_id, titulo, status FROM os WHERE id = ? AND coalesce(_deleted, 0) = 0',
    [osId],
  );
  if (!os) return null;
  // Before the snapshot: an answer that it confirms meanwhile then shows in one of the two.
  const pendentes = await lerRespostas(bd, osId);
  const conteudo = await lerConteudo(bd, osId);
  return {
    os,
    pendentes,
    diagnostico: await lerRascunho<FormularioDoDiagnostico>(bd, 'diagnostico', osId),
    triagem: await lerRascunho<Triagem>(bd, 'triagem', osId),
    mensagem: await lerRascunho<TextoAoCliente>(bd, 'comunicacao', osId),
    resumo: await lerRascunho<TextoAoCliente>(bd, 'entrega', osId),
    interacoes: conteudo.atendimento_interacoes ?? [],
    documentos: conteudo.biblioteca_atendimento ?? [],
    continuidade: conteudo.continuidade_ativos?.find(({ id_os }) => Number(id_os) === os.server_id),
    roteiros: await lerRoteirosPreparados(bd, conteudo),
    roteirosDisponiveis: conteudo.roteiros_disponiveis === true,
    copias: (await lerCopias(bd)).length,
    prontidao: await prontidaoAtendimento(bd, osId, conteudo, { prefixoBiblioteca, info: tamanho }),
  };
}

export type AtendimentoLocal = NonNullable<Awaited<ReturnType<typeof lerAtendimentoLocal>>>;

/** A form with files, in place of a plain body. */
type Formulario = { anexos: Anexo[]; textos: Record<string, string> };

/** What the phone keeps of an order's visit, and what its cards may ask of the service. */
export function usePreparacao(osId: number) {
  const user = useAppStore((estado) => estado.user);
  const pasta = user ? pastaDaBiblioteca(user) : '';
  const carga = useCarga((bd) => lerAtendimentoLocal(bd, osId, pasta), { assunto: [osId, pasta] });
  const [gestao, setGestao] = useState<Pick<RespostaDaPreparacao, 'catalogo' | 'roteiros_gestao'>>({});
  const { recomecar, vigiar, ...executor } = useExecutor('Não foi possível concluir.');
  useFocusEffect(
    useCallback(() => {
      recomecar();
      return recomecar;
    }, [recomecar]),
  );
  const servidor = carga.dados?.os.server_id;
  const endereco = `/os/${servidor}/preparacao`;

  const executar = (trabalho: Trabalho) =>
    executor.executar(async (vale) => {
      recusarSimulacao('Simulação de empresa: apenas consulta local.');
      return trabalho(vale);
    });

  async function relerServidor() {
    exigir(servidor, 'A OS precisa ser enviada antes de buscar informações novas.');
    const vale = vigiar();
    const seguir = () => exigir(vale(), 'Consulta cancelada.');
    const bd = await getDb();
    seguir();
    const { data } = await api.get<RespostaDaPreparacao>(endereco);
    seguir();
    await aplicarAtendimentoPull(bd, data, new Map([[servidor, osId]]));
    seguir();
    setGestao({ catalogo: data.catalogo, roteiros_gestao: data.roteiros_gestao });
    await carga.recarregar();
    return data;
  }

  /** Once the screen was left, the service keeps what it got, but the steps that follow do not run. */
  async function acao(caminho: string, corpo: Formulario | Record<string, string | boolean> = {}) {
    exigir(servidor, 'Envie a OS antes de continuar.');
    const vale = vigiar();
    if (Array.isArray(corpo.anexos) && typeof corpo.textos === 'object')
      await enviarArquivos(`${endereco}/${caminho}`, corpo.anexos, { textos: corpo.textos });
    else await api.post(`${endereco}/${caminho}`, corpo);
    exigir(vale(), 'Consulta cancelada.');
  }

  async function criarConvite() {
    exigir(servidor, 'Envie a OS primeiro.');
    return (await api.post<{ url: string }>(`${endereco}/convite`)).data.url;
  }

  const semLeitura =
    carga.erro === undefined ? undefined : { texto: 'Não foi possível ler o atendimento salvo.', falha: true };
  return {
    osId,
    carga,
    catalogo: gestao.catalogo ?? [],
    revisoes: gestao.roteiros_gestao ?? [],
    ocupado: executor.ocupado,
    nota: executor.nota ?? semLeitura,
    executar,
    relerServidor,
    acao,
    criarConvite,
    atualizar: () => executar(() => relerServidor().then(() => 'Atendimento atualizado.')),
    /** Changes something on the service, and shows how things stand there then. */
    mudar: (caminho: string, corpo?: Record<string, string | boolean>) =>
      executar(() => acao(caminho, corpo).then(relerServidor)),
  };
}

export type Preparacao = ReturnType<typeof usePreparacao>;

/** Of the forms of triage and library, one is open at a time. */
export type FormularioAberto = 'triagem' | 'catalogo' | 'documento' | null;

export type PropsDoCartao = {
  preparacao: Preparacao;
  local: AtendimentoLocal;
  gestor: boolean;
  aberto: FormularioAberto;
  abrir: (formulario: FormularioAberto) => void;
};
