import { createHash } from 'node:crypto';
import type { Armazem, Registro } from '@service/base/armazem';
import { exigir } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { CAMPOS_DA_ETAPA, type ConteudoRoteiro, RoteiroRegras } from '@/features/visitas/preparacao/roteiros/regras';
import { atendimentoDe, conferir, type Dados, gerencia, lerChave, PREPARACAO, pelasRegras } from './interacoes';

export const ROTEIROS = 'atendimento_roteiros';

/** The revisions of one procedure share a `familia`: the key of the first. */
export const novoRascunho = (client_uuid: string, conteudo: unknown, familia: unknown = client_uuid, revisao = 1) => ({
  client_uuid,
  familia,
  conteudo,
  revisao,
  versao: 1,
  status: 'rascunho',
  publicado_em: null,
});

export const publicacao = (roteiro: Dados, responsavel: string, publicado_em: string) => ({
  status: 'publicado',
  responsavel,
  publicado_em,
  hash: createHash('sha256')
    .update(JSON.stringify([roteiro.revisao, roteiro.conteudo]))
    .digest('hex'),
});

const igual = (um: unknown, outro: unknown) => JSON.stringify(um) === JSON.stringify(outro);

const conflito = (atual: Registro) =>
  new ErroDoServico(409, 'Outra pessoa alterou este roteiro. Compare as duas versões.', {
    codigo: 'roteiro_conflito',
    atual,
  });

function conferirPublicacao(atual: Registro, conteudo: ConteudoRoteiro, { responsavel, confirmado }: Dados) {
  conferir(igual(conteudo, atual.conteudo), 'Salve o rascunho antes de publicar.');
  conferir(String(responsavel ?? '').trim() && confirmado === true, 'Informe o responsável e confirme a revisão.');
  conferir(conteudo.fonte_url || conteudo.documento_id, 'Informe a fonte ou um documento da biblioteca.');
  const completas = conteudo.etapas.every((etapa) => CAMPOS_DA_ETAPA.every((campo) => etapa[campo]));
  conferir(completas, 'Preencha todas as etapas antes de publicar.');
}

function executar(armazem: Armazem, empresa: number, pedido: Dados): Registro {
  const { acao, roteiro_id, base_versao } = pedido;
  const chave = lerChave(pedido.client_uuid);
  const todos = armazem.listar(empresa, ROTEIROS);
  const atual = todos.find((roteiro) => (roteiro_id ? roteiro.id === roteiro_id : roteiro.client_uuid === chave));
  const lerConteudo = () => pelasRegras(() => RoteiroRegras.normalizar(pedido.conteudo));
  const mudar = (roteiro: Registro, campos: Dados) =>
    armazem.gravar(empresa, ROTEIROS, { ...roteiro, ...campos, versao: Number(roteiro.versao) + 1 });

  if (!atual && !roteiro_id && acao === 'salvar')
    return armazem.gravar(empresa, ROTEIROS, novoRascunho(chave, lerConteudo()));
  conferir(atual, 'Salve o rascunho antes de continuar.');
  // The same text again, as after a lost answer, changes nothing and quarrels with nobody.
  if (acao === 'salvar' && atual.status === 'rascunho' && igual(lerConteudo(), atual.conteudo)) return atual;
  if (base_versao !== atual.versao) throw conflito(atual);
  const familia = todos.filter((roteiro) => roteiro.familia === atual.familia);

  if (acao === 'revisar') {
    conferir(atual.publicado_em, 'Só um roteiro já publicado ganha outra revisão.');
    const aberta = familia.find(({ status }) => status === 'rascunho');
    return (
      aberta ??
      armazem.gravar(empresa, ROTEIROS, novoRascunho(chave, atual.conteudo, atual.familia, familia.length + 1))
    );
  }
  if (acao === 'suspender') {
    conferir(atual.status === 'publicado' || atual.status === 'substituido', 'Esta revisão não pode ser suspensa.');
    conferir(String(pedido.motivo ?? '').trim(), 'Informe o motivo da suspensão.');
    return mudar(atual, { status: 'suspenso', motivo: pedido.motivo });
  }
  conferir(atual.status === 'rascunho', 'Uma revisão publicada não muda. Crie a próxima revisão.');
  if (acao === 'salvar') return mudar(atual, { conteudo: lerConteudo() });
  conferir(acao === 'publicar', 'Ação desconhecida.');
  conferirPublicacao(atual, lerConteudo(), pedido);
  for (const anterior of familia) if (anterior.status === 'publicado') mudar(anterior, { status: 'substituido' });
  return mudar(atual, publicacao(atual, String(pedido.responsavel).trim(), armazem.agora()));
}

export const rotasDeRoteiros: Rotas = ({ app, armazem }) => {
  app.post(`${PREPARACAO}/roteiros`, async (c) => {
    const { conta, empresa } = atendimentoDe(armazem, c);
    exigir(gerencia(conta));
    const pedido = await c.req.json();
    return c.json({ ok: true, roteiro: armazem.transacao(() => executar(armazem, empresa, pedido)) });
  });
};
