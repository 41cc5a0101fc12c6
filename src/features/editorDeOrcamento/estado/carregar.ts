import { lerDireitos, respostasDeAcesso } from '@/core/acesso/permissoes';
import type { Banco } from '@/core/db/banco';
import { registros } from '@/core/db/linhas';
import type { ContaBancariaEscolhida } from '@/core/session/estado';
import { usuariosAtivos } from '@/negocio/operacao/equipe';
import { lerClausulas } from '@/negocio/orcamentos/clausulas';
import { lerVersoes } from '@/negocio/orcamentos/versoes';
import { maskCEP } from '@/ui/textos/mascaras';
import type { Clausula } from '../clausulas/modelos';
import { lerCondicoes, lerFavoritas } from '../condicoes/condicoes';
import { type Atendimento, type Formulario, formularioDe, type Orcamento } from '../formulario';
import { lerFotos } from '../fotos/fotos';
import { itemDaLinha } from '../itens/item';
import { lerLinhas } from '../itens/linhas';
import { lerReserva } from '../reserva/reservas';
import { rotuloDaConta } from '../textos';
import type { ContextoDeTransferencia } from '../transferencia';
import { seguir } from './orcamento';

/** Older quotes keep their clauses in a column: a list, or one long text. */
function clausulasDaColuna(texto: string): Clausula[] {
  try {
    return registros(JSON.parse(texto)).map((clausula) => ({
      ...clausula,
      titulo: String(clausula.titulo ?? ''),
      texto: String(clausula.texto ?? ''),
    }));
  } catch {
    return texto ? [{ titulo: 'Cláusulas', texto }] : [];
  }
}

/** Fails as a whole: a form that lacks something would blank it at its save. */
export async function lerFormulario(bd: Banco, orcamento: Orcamento, isNew: boolean) {
  const form = formularioDe(orcamento);
  const linhas = await lerLinhas(bd, orcamento.id);
  const clausulas = await lerClausulas(bd, orcamento.id);
  const conta = await bd.getFirstAsync<ContaBancariaEscolhida>(
    `SELECT * FROM contas_bancarias WHERE coalesce(_deleted, 0) = 0 AND (id = ? OR (? AND padrao IN (1, 'true'))) LIMIT 1`,
    [form.contaBancariaId, isNew && !form.contaBancariaId],
  );
  const completo: Formulario = {
    ...form,
    items: linhas.map(itemDaLinha),
    clausulas: clausulas.length > 0 ? clausulas : clausulasDaColuna(String(orcamento.clausulas ?? '')),
    ...(conta && { contaBancariaId: conta.id, contaBancariaLabel: rotuloDaConta(conta) }),
  };
  return { form: completo, linhas };
}

export async function lerTransferencia(bd: Banco, meuId: number): Promise<ContextoDeTransferencia> {
  const { escopoDe } = respostasDeAcesso(await lerDireitos(bd, meuId));
  return { escopoOrcamentos: escopoDe('orcamentos'), meuId };
}

/** What stands beside the form: it is stored as soon as it changes, and read again whenever it may have. */
export const lerEntorno = async (bd: Banco, orcamento: Orcamento, usuarioId: number) => ({
  orcamento,
  versoes: await lerVersoes(bd, orcamento.id),
  condicoes: await lerCondicoes(bd, orcamento.id),
  favoritas: await lerFavoritas(bd),
  fotos: await lerFotos(bd, orcamento.id),
  reserva: await lerReserva(bd, orcamento.id),
  usuarios: await usuariosAtivos(bd),
  transferencia: await lerTransferencia(bd, usuarioId),
});

export type Entorno = Awaited<ReturnType<typeof lerEntorno>>;

type Contato = 'nome' | 'nome_fantasia' | 'tipo' | 'cpf_cnpj' | 'celular' | 'telefone' | 'email' | 'vendedor_nome';
type Endereco = 'endereco' | 'numero' | 'complemento' | 'bairro' | 'cidade' | 'estado' | 'cep';
export type FichaDoCliente = { id: number; vendedor_id: number | null } & Record<Contato | Endereco, string | null>;

export const lerFicha = async (bd: Banco, id: number | undefined) =>
  id ? seguir<FichaDoCliente>(bd, 'clientes', { id }) : null;

/** The client's own address, as that of the job. */
export const enderecoDe = (ficha: FichaDoCliente): Atendimento => ({
  atendCep: maskCEP(ficha.cep ?? ''),
  atendRua: ficha.endereco ?? '',
  atendNumero: ficha.numero ?? '',
  atendComplemento: ficha.complemento ?? '',
  atendBairro: ficha.bairro ?? '',
  atendCidade: ficha.cidade ?? '',
  atendEstado: ficha.estado ?? '',
});

export async function lerCategorias(bd: Banco): Promise<string[]> {
  const linhas = await bd.getAllAsync<{ nome: string }>(
    `SELECT nome FROM (SELECT nome FROM catalogo_categorias WHERE ativo = 1 AND coalesce(_deleted, 0) = 0
       UNION SELECT categoria FROM catalogo WHERE ativo = 1
       UNION SELECT categoria FROM orcamentos WHERE coalesce(_deleted, 0) = 0) WHERE nome <> '' ORDER BY nome`,
  );
  return linhas.map(({ nome }) => nome);
}
