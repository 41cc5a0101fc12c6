import type { Armazem, Registro } from './armazem';
import type { Conta } from './contas';
import { ErroDoServico, type Rotas } from './rotas';
import { TABELAS } from './tabelas';

const lista = (valor: unknown): string[] => (Array.isArray(valor) ? valor.map(String) : []);

export const ehProprietario = ({ usuario }: Conta) => usuario.proprietario === true;
export const pode = (conta: Conta, modulo: string) =>
  ehProprietario(conta) || lista(conta.usuario.permissoes).includes(modulo);

/** Everything that changed for this user since a time. */
function montarResposta(armazem: Armazem, conta: Conta, desde: string) {
  const resposta: Record<string, unknown> = { last_sync: armazem.agora() };
  for (const [tabela, regra] of Object.entries(TABELAS)) {
    if (regra.modulo && !pode(conta, regra.modulo)) continue;
    resposta[tabela] = armazem.listar(conta.empresa, tabela, desde);
    if (regra.secaoExcluidos) resposta[regra.secaoExcluidos] = armazem.excluidos(conta.empresa, tabela, desde);
  }
  return {
    ...resposta,
    minhas_permissoes: lista(conta.usuario.permissoes),
    meus_escopos: conta.usuario.escopos ?? {},
    sou_proprietario: ehProprietario(conta),
    pode_ver_valores: pode(conta, 'valores_ver'),
    ver_deslocamento_equipe: pode(conta, 'equipe_gerenciar'),
    pode_aplicar_desconto: true,
    desconto_maximo_pct: null,
    empresa: armazem.lerAjuste(conta.empresa, 'empresa'),
  };
}

type Item = {
  queue_id: number;
  entity: string;
  entity_id: number;
  operation: 'create' | 'update' | 'delete';
  data: Record<string, unknown>;
  temp_id: string;
  op_id: string;
};
type Resultado = { id?: number; erro?: string; conflito?: unknown };

const diferente = (a: unknown, b: unknown) => JSON.stringify(a ?? null) !== JSON.stringify(b ?? null);

/** Fields that somebody else changed since the edit began, and to something else. */
function conflito(entidade: string, atual: Registro, base: Record<string, unknown>, dados: Record<string, unknown>) {
  const campos = Object.keys(base).filter(
    (campo) => diferente(atual[campo], base[campo]) && diferente(atual[campo], dados[campo]),
  );
  if (campos.length === 0) return undefined;
  return {
    codigo: entidade === 'os' ? 'os_conflito' : 'edicao_conflito',
    entidade,
    message: 'Outra pessoa alterou os mesmos campos. Escolha o que vale.',
    campos: Object.fromEntries(
      campos.map((campo) => [campo, { nome: campo, base: base[campo], local: dados[campo], atual: atual[campo] }]),
    ),
  };
}

function aplicar(armazem: Armazem, conta: Conta, item: Item): Resultado {
  const regra = TABELAS[item.entity];
  if (!regra) return { erro: 'Este tipo de registro não é sincronizado.' };
  if (regra.modulo && !pode(conta, regra.modulo)) return { erro: 'Você não tem permissão para esta alteração.' };
  const { _base, sync_chave: _chave, server_id, id_local: _local, ...dados } = item.data;
  if (item.operation === 'create')
    return { id: armazem.gravar(conta.empresa, item.entity, { ...dados, id: undefined }).id };
  const id = Number(server_id ?? dados.id);
  const atual = armazem.ler(conta.empresa, item.entity, id);
  if (item.operation === 'delete') {
    armazem.excluir(conta.empresa, item.entity, id);
    return {};
  }
  if (!atual) return { erro: 'Este registro não existe mais no servidor.' };
  const choque = conflito(item.entity, atual, (_base ?? {}) as Record<string, unknown>, dados);
  if (choque) return { erro: choque.message, conflito: choque };
  armazem.gravar(conta.empresa, item.entity, { ...atual, ...dados, id });
  return {};
}

export const rotasDeSincronizacao: Rotas = ({ app, armazem }) => {
  app.get('/api/app/sync', (c) => c.json(montarResposta(armazem, c.get('conta'), c.req.query('since') ?? '')));

  app.post('/api/app/push', async (c) => {
    const itens: Item[] = await c.req.json();
    if (!Array.isArray(itens) || itens.length > 50)
      throw new ErroDoServico(422, 'Envie uma lista de até 50 alterações.');
    const conta = c.get('conta');
    const resposta = { ok: true, synced: [] as number[], id_map: [] as unknown[], erros: [] as unknown[] };
    for (const item of itens) {
      const repetido = armazem.db
        .prepare<[number, string], { resultado: string }>(
          'SELECT resultado FROM operacoes WHERE empresa = ? AND op_id = ?',
        )
        .get(conta.empresa, item.op_id);
      const resultado: Resultado = repetido
        ? JSON.parse(repetido.resultado)
        : armazem.transacao(() => {
            const novo = aplicar(armazem, conta, item);
            // A refusal may be sent again after the user settled it, so only what was applied is remembered.
            if (!novo.erro)
              armazem.db
                .prepare('INSERT INTO operacoes VALUES (?, ?, ?)')
                .run(item.op_id, conta.empresa, JSON.stringify(novo));
            return novo;
          });
      if (resultado.erro) {
        resposta.erros.push({ queue_id: item.queue_id, erro: resultado.erro, os_conflito: resultado.conflito });
        continue;
      }
      resposta.synced.push(item.queue_id);
      if (resultado.id)
        resposta.id_map.push({
          entity: TABELAS[item.entity]?.nomeNoMapa ?? item.entity,
          temp_id: item.temp_id,
          real_id: resultado.id,
        });
    }
    return c.json(resposta);
  });
};
