import type { Armazem } from '@service/base/armazem';
import { type Conta, lerAcesso } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { lerLotes } from '@service/sync/lotes';
import { rotuloEntidade } from '@/features/alteracoesPendentes/rotulos';
import { nomeDaEmpresa, numerosDasEmpresas, todosOsUsuarios } from './cadastros';

type Acao = { acao: string; descricao: string; entidade?: string; empresa_id?: number; chave?: string };
type Registrada = Acao & { id: number; usuario_id: number; created_at: string; ip?: string };

/** Notes what an operator did. */
export const auditar = (armazem: Armazem, { id }: Conta, acao: Acao) =>
  armazem.gravar(PLATAFORMA, 'auditoria', {
    ...acao,
    usuario_id: id,
    ip: lerAcesso(armazem, id).ip,
    created_at: armazem.agora(),
  });

const VERBOS: Record<string, [acao: string, verbo: string]> = {
  create: ['criar', 'Criou'],
  update: ['editar', 'Editou'],
  delete: ['excluir', 'Excluiu'],
};

/** The operators' actions, everybody's sign-ins and the changes that phones sent, the newest first. */
export function lerAuditoria(armazem: Armazem) {
  const entradas = numerosDasEmpresas(armazem).flatMap((empresa_id) =>
    (armazem.listar(empresa_id, 'acessos') as (Registrada & { sucesso: boolean; usuario_nome: string })[])
      .filter(({ sucesso }) => sucesso)
      .map(({ id, usuario_id, usuario_nome, ip, created_at }) => ({
        id,
        usuario_id,
        empresa_id,
        ip,
        created_at,
        acao: 'login',
        descricao: `${usuario_nome} entrou no aplicativo`,
      })),
  );
  const alteracoes = lerLotes(armazem).flatMap(({ id, aceitas, empresa_id, usuario_id, created_at }) =>
    aceitas.map(({ entity, operation }, i) => {
      const [acao, verbo] = VERBOS[operation] ?? [operation, operation];
      return {
        id: id * 100 + i,
        acao,
        descricao: `${verbo}: ${rotuloEntidade(entity)}`,
        entidade: entity,
        empresa_id,
        usuario_id,
        created_at,
      };
    }),
  );
  const fontes: Registrada[][] = [armazem.listar(PLATAFORMA, 'auditoria') as Registrada[], entradas, alteracoes];
  const nomes = new Map(todosOsUsuarios(armazem).map(({ id_usuario, nome }) => [id_usuario, nome]));
  return fontes
    .flatMap((fonte, qual) =>
      fonte.map((acao) => ({
        ...acao,
        // Each source counts for itself.
        id: acao.id * fontes.length + qual,
        usuario_nome: nomes.get(acao.usuario_id) ?? 'Usuário removido',
        empresa_nome: acao.empresa_id ? nomeDaEmpresa(armazem, acao.empresa_id) : null,
      })),
    )
    .sort((a, b) => b.created_at.localeCompare(a.created_at));
}
