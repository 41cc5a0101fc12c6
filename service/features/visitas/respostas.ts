import { exigir } from '@service/base/direitos';
import { fechaAtendimento } from '@service/base/estados';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { DiagnosticoRegras } from '@/features/visitas/preparacao/diagnostico/regras';
import {
  type Atendimento,
  atendimentoDe,
  conferir,
  type Dados,
  gerencia,
  INTERACOES,
  lerChave,
  lerMensagem,
  PREPARACAO,
  pelasRegras,
  reenviarOs,
  registrarInteracao,
  umaVezNaOs,
} from './interacoes';
import { ROTEIROS } from './roteiros';
import { retratoDoAtivo } from './snapshot';

function triagem({ sistema, alcance, energia, contato_presente, mensagem = '' }: Dados) {
  conferir(sistema && alcance && energia && contato_presente, 'Responda as perguntas da triagem.');
  return { sistema, alcance, energia, contato_presente, mensagem: mensagem && lerMensagem(mensagem) };
}

/** With what it pointed at, as that was on this day. */
function diagnostico({ armazem, empresa, os }: Atendimento, corpo: Dados) {
  const dados = pelasRegras(() => DiagnosticoRegras.normalizar(corpo));
  const ler = (tabela: string, id: unknown) => armazem.ler(empresa, tabela, Number(id));
  const equipamento = ler('os_equipamentos', corpo.equipamento_id);
  conferir(equipamento?.os_id === os.id, 'O equipamento não pertence a esta OS.');
  const evidencias = Array.isArray(corpo.evidencias) ? corpo.evidencias : [];
  const daOs = (foto: unknown) => (ler('os_fotos', foto)?.os_id ?? os.id) === os.id;
  conferir(evidencias.length <= 10 && evidencias.every(daOs), 'Uma das fotos não pertence a esta OS.');
  const ativo = dados.ativo_id ? ler('equipamentos_instalados', dados.ativo_id) : undefined;
  conferir(!dados.ativo_id || ativo?.id_cliente === os.cliente_id, 'O ativo não é do cliente desta OS.');
  const roteiro = dados.roteiro_id ? ler(ROTEIROS, dados.roteiro_id) : undefined;
  conferir(!dados.roteiro_id || roteiro?.hash === dados.roteiro_hash, 'Esta revisão do roteiro não foi publicada.');
  const { id, tipo, marca, modelo, local_instalacao } = equipamento;
  return {
    ...dados,
    ocorrido_em: corpo.ocorrido_em,
    equipamento_id: id,
    evidencias,
    equipamento_snapshot: { tipo, marca, modelo, local_instalacao },
    ativo_snapshot: ativo && retratoDoAtivo(ativo),
    roteiro_snapshot: roteiro && {
      conteudo: roteiro.conteudo,
      revisao: roteiro.revisao,
      status_na_recepcao: roteiro.status,
    },
  };
}

function lerResposta(atendimento: Atendimento, corpo: Dados): Dados {
  if (corpo.tipo === 'triagem') return triagem(corpo);
  if (corpo.tipo === 'diagnostico') return diagnostico(atendimento, corpo);
  conferir(corpo.tipo === 'entrega_publica', 'Tipo de resposta desconhecido.');
  exigir(gerencia(atendimento.conta));
  conferir(fechaAtendimento(atendimento.os.status), 'Conclua a OS antes de publicar o resumo.');
  return { mensagem: lerMensagem(corpo.mensagem) };
}

export const rotasDeRespostas: Rotas = ({ app, armazem }) => {
  app.post(`${PREPARACAO}/respostas`, async (c) => {
    const corpo: Dados = await c.req.json();
    const atendimento = atendimentoDe(armazem, c);
    const client_uuid = lerChave(corpo.client_uuid);
    const { id } = umaVezNaOs(atendimento, client_uuid, () => {
      const dados = lerResposta(atendimento, corpo);
      return registrarInteracao(atendimento, String(corpo.tipo), dados, { client_uuid, ativo_id: dados.ativo_id });
    });
    return c.json({ ok: true, id });
  });

  app.post(`${PREPARACAO}/solicitacoes/:solicitacao`, async (c) => {
    const { status, decisao } = await c.req.json();
    const atendimento = atendimentoDe(armazem, c);
    const { conta, empresa, os } = atendimento;
    exigir(gerencia(conta));
    const solicitacao = armazem.ler(empresa, INTERACOES, Number(c.req.param('solicitacao')));
    if (solicitacao?.id_os !== os.id) throw new ErroDoServico(404, 'Esta solicitação não é desta OS.');
    conferir(['recebida', 'em_analise'].includes(String(solicitacao.status)), 'Esta solicitação já foi decidida.');
    conferir(['em_analise', 'encaminhada', 'recusada'].includes(status), 'Decisão desconhecida.');
    armazem.gravar(empresa, INTERACOES, { ...solicitacao, status, decisao: decisao ? lerMensagem(decisao) : null });
    reenviarOs(atendimento);
    return c.json({ ok: true });
  });
};
