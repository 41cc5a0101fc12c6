import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { ehAdministrador, pode } from '@service/base/direitos';
import { ErroDoServico } from '@service/base/http';
import { conflitoDe } from './conflito';
import { conferirAlcance, criarEnvio, type Dados, type Envio, ehDoAparelho, ehObjeto } from './envio';
import { anotarLote } from './lotes';
import { Adiada, Recusa } from './recusa';
import type { Resultado } from './regra';
import { REGRAS } from './regras';
import { TABELAS } from './tabelas';

export type Item = {
  queue_id: number;
  entity: string;
  entity_id: number | string;
  operation: 'create' | 'update' | 'delete';
  data: Dados;
  temp_id: string;
  op_id: string;
};

/** The record that agrees with these fields where no two records may. */
function igual({ armazem, empresa }: Envio, tabela: string, campos: Dados): Registro | undefined {
  const { unico, pai } = TABELAS[tabela] ?? {};
  if (!unico?.every((coluna) => campos[coluna] !== undefined && campos[coluna] !== null)) return undefined;
  const todo = pai && campos[pai.coluna];
  const candidatos = todo ? armazem.filhos(empresa, tabela, [Number(todo)]) : armazem.listar(empresa, tabela);
  return candidatos.find((registro) => unico.every((coluna) => String(registro[coluna]) === String(campos[coluna])));
}

/** The record that an update or delete is about. */
function alvo(envio: Envio, { entity, entity_id, data }: Item): Registro | undefined {
  const ler = (id: number) => envio.armazem.ler(envio.empresa, entity, id);
  const local = data.id_filho_local ?? data.spec_local_id ?? data.vinculo_local_id ?? (data.id_local && entity_id);
  const id = Number(local || (data.server_id ?? data.id)) || 0;
  if (id && !local && !ehDoAparelho(id)) return ler(id);
  if (id) return ler(envio.doAparelho(entity, id));
  return igual(envio, entity, envio.traduzir(entity, data)) ?? ler(envio.conhecido(entity, entity_id) ?? 0);
}

/** Who adds a part to a whole, or moves one there, must see that whole. */
function conferirTodo(envio: Envio, tabela: string, campos: Dados, antes?: Registro) {
  const { pai } = TABELAS[tabela] ?? {};
  if (!pai || (antes && (!(pai.coluna in campos) || campos[pai.coluna] === antes[pai.coluna]))) return;
  const todo = envio.armazem.ler(envio.empresa, pai.tabela, Number(campos[pai.coluna]));
  if (!todo) throw new Recusa('O registro a que isto pertence foi excluído por outra pessoa.');
  conferirAlcance(envio, pai.tabela, todo);
}

function gravar(envio: Envio, tabela: string, dados: Dados, campos: Dados, antes?: Registro): Resultado {
  const regra = REGRAS[tabela];
  const mudanca = { dados, antes, agora: envio.armazem.agora() };
  const novo = { ...antes, ...campos, atualizado_em: mudanca.agora };
  const registro = envio.armazem.gravar(envio.empresa, tabela, {
    ...novo,
    ...regra?.completar?.(envio, novo, mudanca),
  });
  return { id: registro.id, ...regra?.depois?.(envio, registro, mudanca) };
}

export function criar(
  envio: Envio,
  { entity, entity_id, data }: Pick<Item, 'entity' | 'entity_id' | 'data'>,
): Resultado {
  const { armazem, empresa, conta } = envio;
  const novo = (): Resultado => {
    const campos = envio.traduzir(entity, data);
    conferirTodo(envio, entity, campos);
    const antes = igual(envio, entity, campos) ?? REGRAS[entity]?.existente?.(envio, data);
    const inicio = antes ?? { criado_em: armazem.agora(), _criador: conta.id };
    return gravar(envio, entity, data, { ...inicio, ...campos }, antes);
  };
  const resultado = armazem.umaVez(empresa, data.sync_chave && `${entity}:${data.sync_chave}`, novo);
  if (resultado.id) envio.corresponder(entity, entity_id, resultado.id);
  return resultado;
}

/** What a change of a deleted record begins from, for the kinds that come back: the change brings all its fields. */
function revivido(envio: Envio, { entity, data }: Item): Registro | undefined {
  const id = Number(data.id);
  if (!TABELAS[entity]?.revive || !envio.armazem.situacao(envio.empresa, entity, id)) return undefined;
  const campos = envio.traduzir(entity, data);
  return igual(envio, entity, campos) ?? { ...campos, id };
}

function alterar(envio: Envio, item: Item): Resultado {
  const { entity, data } = item;
  const antes = alvo(envio, item) ?? revivido(envio, item);
  if (!antes) throw new Recusa('Este registro foi excluído por outra pessoa.');
  conferirAlcance(envio, entity, antes);
  const campos = envio.traduzir(entity, data);
  conferirTodo(envio, entity, campos, antes);
  const base = data._os_base ?? data._base;
  const comparar = REGRAS[entity]?.comparar ?? ((dados: Dados) => dados);
  const conflito = base
    ? conflitoDe(entity, antes, comparar(envio.traduzir(entity, base as Dados), antes), comparar(campos))
    : undefined;
  if (conflito) throw new Recusa(conflito.message, conflito);
  const { id: _id, ...resultado } = gravar(envio, entity, data, campos, antes);
  return resultado;
}

function excluir(envio: Envio, item: Item): Resultado {
  const antes = alvo(envio, item);
  if (!antes) return {}; // gone already, as asked
  conferirAlcance(envio, item.entity, antes);
  REGRAS[item.entity]?.excluir?.(envio, antes);
  envio.armazem.excluir(envio.empresa, item.entity, antes.id);
  return {};
}

const OPERACOES = { create: criar, update: alterar, delete: excluir };

function aplicar(envio: Envio, item: Item): Resultado {
  const especial = REGRAS[item.entity]?.aplicar;
  if (!especial && !TABELAS[item.entity]) throw new Recusa('Este tipo de registro não é sincronizado.');
  if (TABELAS[item.entity]?.doServico) throw new Recusa('Somente o serviço cria e altera estes registros.');
  if (!envio.alcance.usa(item.entity)) throw new Recusa('Você não tem permissão para esta alteração.');
  if (TABELAS[item.entity]?.daGestao && !ehAdministrador(envio.conta) && !pode(envio.conta, 'equipe_gerenciar'))
    throw new Recusa('Somente a gestão pode alterar a equipe.');
  return especial ? especial(envio, item.data) : OPERACOES[item.operation](envio, item);
}

const ehItem = (valor: unknown): valor is Item =>
  ehObjeto(valor) &&
  typeof valor.queue_id === 'number' &&
  typeof valor.entity === 'string' &&
  typeof valor.op_id === 'string' &&
  typeof valor.operation === 'string' &&
  valor.operation in OPERACOES &&
  ehObjeto(valor.data);

type Recusada = { queue_id: number; erro: string; os_conflito?: unknown };

const MAXIMO = 50;

/** Applies the changes that a phone sends, each one on its own, and tells what became of them. */
export function receber(armazem: Armazem, conta: Conta, itens: unknown) {
  if (!Array.isArray(itens) || itens.length > MAXIMO || !itens.every(ehItem))
    throw new ErroDoServico(422, `Envie uma lista de até ${MAXIMO} alterações.`);
  const resposta = { ok: true, synced: [] as number[], id_map: [] as unknown[], erros: [] as Recusada[] };
  const envio = criarEnvio(armazem, conta, itens[0]?.op_id.split(':')[0] ?? '');

  const tratar = (item: Item) => {
    // A refusal may be sent again once the user has settled it, so only what was applied is remembered.
    const resultado = armazem.umaVez(conta.empresa, item.op_id, () => armazem.transacao(() => aplicar(envio, item)));
    resposta.synced.push(item.queue_id);
    const { id, ...mais } = resultado;
    if (id || mais.filhos)
      resposta.id_map.push({
        entity: TABELAS[item.entity]?.nomeNoMapa ?? item.entity,
        temp_id: item.temp_id,
        real_id: id,
        ...mais,
      });
  };

  armazem.transacao(() => {
    for (const item of itens)
      try {
        tratar(item);
      } catch (falha) {
        if (falha instanceof Adiada) continue;
        // An unreadable text inside one change must not keep the others from arriving.
        const erro = falha instanceof SyntaxError ? new Recusa('Não foi possível ler esta alteração.') : falha;
        if (!(erro instanceof Recusa)) throw erro;
        if (item.operation === 'create') envio.recusou(item.entity, item.entity_id, erro.message);
        resposta.erros.push({ queue_id: item.queue_id, erro: erro.message, os_conflito: erro.conflito });
      }
    anotarLote(armazem, conta, itens, resposta);
  });
  return resposta;
}
