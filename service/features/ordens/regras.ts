import type { Armazem, Registro } from '@service/base/armazem';
import { fechaAtendimento } from '@service/base/estados';
import { acertarVisitaDaOs, encerrarVisitasDaOs } from '@service/features/agenda/visitaDaOs';
import { acertarComissoes } from '@service/features/contratos/comissoes';
import { gerarGarantia } from '@service/features/garantias/daOs';
import type { Envio } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Regra } from '@service/sync/regra';
import { avisarDaOs } from './avisos';
import { aposConcluir } from './conclusao';
import { novaChavePublica } from './paginas';

/** A number that no order has. Phones number theirs on their own, so two of them may have chosen the same one. */
export function numeroLivreDeOs(armazem: Armazem, empresa: number, pedido?: unknown): string {
  const ano = new Date().getFullYear();
  const livre = (numero: string) => armazem.buscar(empresa, 'os', numero).length === 0;
  if (typeof pedido === 'string' && pedido && livre(pedido)) return pedido;
  for (;;) {
    const numero = `OS-${String(armazem.proximo(`os:${empresa}:${ano}`)).padStart(4, '0')}-${ano}`;
    if (livre(numero)) return numero;
  }
}

export const os: Regra = {
  completar({ armazem, empresa }, novo, { antes, agora }) {
    const tecnico = armazem.ler(empresa, 'tecnicos', Number(novo.tecnico_id));
    const fechada = fechaAtendimento(String(novo.status));
    return {
      numero: antes?.numero ?? numeroLivreDeOs(armazem, empresa, novo.numero),
      data_abertura: novo.data_abertura ?? novo.criado_em,
      // A signature and the edit form conclude an order without saying when.
      data_conclusao: novo.data_conclusao ?? (fechada ? (novo.assinado_em ?? agora) : null),
      tecnico_nome: tecnico?.nome ?? null,
      avaliacao_hash: antes?.avaliacao_hash ?? (fechada ? novaChavePublica() : null),
    };
  },
  depois({ armazem, empresa, conta }, ordem, { antes }): undefined {
    avisarDaOs(armazem, empresa, conta.usuario, ordem, antes);
    acertarVisitaDaOs(armazem, empresa, ordem, antes);
    acertarComissoes(armazem, empresa, ordem);
    if (ordem.status !== antes?.status) aposConcluir(armazem, empresa, ordem);
  },
  excluir: ({ armazem, empresa }, ordem) => encerrarVisitasDaOs(armazem, empresa, ordem, true),
};

export const os_tecnicos: Regra = {
  completar({ armazem, empresa }, novo) {
    const tecnico = armazem.listar(empresa, 'tecnicos').find(({ usuario_id }) => usuario_id === novo.usuario_id);
    return { id_tecnico: tecnico?.id ?? null };
  },
};

/** A piece may be recorded, or arrive, after the conclusion. */
export const os_equipamentos: Regra = {
  depois({ armazem, empresa }, { os_id }): undefined {
    const ordem = armazem.ler(empresa, 'os', Number(os_id));
    if (ordem) gerarGarantia(armazem, empresa, ordem);
  },
};

/** What arrives from a phone was added in the field. */
export const os_itens: Regra = { completar: (_envio, { origem }) => ({ origem: origem ?? 'adicional' }) };

/** An old comment may know its author by name alone. */
function conferirAutor({ conta }: Envio, { autor_id, autor_nome }: Registro) {
  if (autor_id ? autor_id !== conta.id : autor_nome !== conta.usuario.nome)
    throw new Recusa('Este comentário é de outra pessoa.');
}

/** The sender wrote it, whatever name it carries, and nobody else changes it. */
export const os_notas: Regra = {
  completar(envio, _novo, { antes }) {
    if (antes) conferirAutor(envio, antes);
    return { autor_id: envio.conta.id };
  },
  excluir: conferirAutor,
};

export const os_pendencias: Regra = {
  completar: (_envio, { status, resolvida_em }, { agora }) => ({
    resolvida_em: status === 'resolvida' ? (resolvida_em ?? agora) : null,
  }),
  /** An order whose last pendency was settled needs no return any more. */
  depois({ armazem, empresa }, { os_id, status }) {
    const ordem = armazem.ler(empresa, 'os', Number(os_id));
    const abertas = armazem.filhos(empresa, 'os_pendencias', [Number(os_id)]).some((p) => p.status === 'aberta');
    if (ordem?.retorno_necessario && status === 'resolvida' && !abertas)
      armazem.gravar(empresa, 'os', { ...ordem, retorno_necessario: 0 });
    return undefined;
  },
};

/** The key by which a phone recognises a picture whose upload was never answered. */
export const os_fotos: Regra = { apresentar: ({ client_uuid }) => ({ client_uuid }) };
