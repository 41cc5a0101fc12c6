/*
 * Reads pages of audit records filtered by action and text, and gives each action code a mark and
 * a colour for display.
 */
import type { Cor } from '@/ui/tema/cores';
import { lerPagina } from '../consultas';
import { COR } from '../cores';
import { daTabela } from '../formatos';

export type RegistroDeAuditoria = {
  id: number;
  acao: string;
  descricao: string;
  empresa_nome?: string | null;
  ip?: string | null;
  created_at: string;
};

export const buscarAuditoria = (acao: string, busca: string, pagina: number) =>
  lerPagina<RegistroDeAuditoria>('/dev/auditoria', pagina, { acao, busca });

/**
 * The order within a pair matters: acaoIcon reads position 0 and acaoCor position 1.
 */
const ACOES: Record<string, [marca: string, cor: Cor]> = {
  login: ['🔑', COR.ciano],
  criar: ['✅', 'sucesso'],
  editar: ['✏️', 'aviso'],
  excluir: ['🗑', 'perigo'],
  desativar: ['⏸', '#9333ea'],
  reativar: ['▶️', 'sucesso'],
  bloquear: ['🔒', 'perigo'],
  desbloquear: ['🔓', 'sucesso'],
  simular_login: ['👁', COR.ciano],
};

/**
 * 'login' gives the key; a code for which the table yields nothing gets the clipboard here and
 * 'neutro' below.
 */
export const acaoIcon = (acao: string) => daTabela(ACOES, acao)?.[0] ?? '📋';
export const acaoCor = (acao: string) => daTabela(ACOES, acao)?.[1] ?? 'neutro';
