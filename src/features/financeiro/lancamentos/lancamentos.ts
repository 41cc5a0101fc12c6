import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import { RECIBOS } from '../consultas';
import type { TipoDeLancamento } from './categorias';

export type FiltroDeLancamentos = 'todos' | TipoDeLancamento;

/** A receipt or an entry, as the lists show them together. */
export type Movimento = {
  id: number;
  origem: 'recibo' | 'lancamento';
  tipo: string;
  categoria: string;
  descricao: string;
  valor: number;
  data: string | null;
};

type Recorte = {
  limite: number;
  /** Further conditions of each half, and the values that they name. */
  dosRecibos?: string;
  dosLancamentos?: string;
  valores?: Record<string, string>;
};

/** Newest first; on one day, receipts before entries. */
const lerMovimentos = (bd: Banco, { limite, dosRecibos = '', dosLancamentos = '', valores = {} }: Recorte) =>
  bd.getAllAsync<Movimento>(
    `SELECT * FROM (
       SELECT id, 'recibo' AS origem, 'receita' AS tipo, 'Recibo' AS categoria, coalesce(cliente_nome, '—') AS descricao,
         valor, data_emissao AS data
       FROM ${RECIBOS} ${dosRecibos} ORDER BY data_emissao DESC, id DESC LIMIT ${limite})
     UNION ALL SELECT * FROM (
       SELECT id, 'lancamento', tipo, coalesce(categoria, 'outros'), descricao, valor, data
       FROM lancamentos WHERE _deleted = 0 ${dosLancamentos} ORDER BY data DESC, id DESC LIMIT ${limite})
     ORDER BY data DESC, origem DESC, id DESC LIMIT ${limite}`,
    valores,
  );

export const ultimosMovimentos = (bd: Banco) => lerMovimentos(bd, { limite: 5 });

export const listarMovimentos = (bd: Banco, $ini: string, $filtro: FiltroDeLancamentos) =>
  lerMovimentos(bd, {
    limite: 100,
    dosRecibos: "AND $filtro <> 'despesa' AND data_emissao >= $ini",
    dosLancamentos: "AND $filtro IN ('todos', tipo) AND data >= $ini",
    valores: { $ini, $filtro },
  });

export type NovoLancamento = {
  tipo: TipoDeLancamento;
  categoria: string;
  descricao: string;
  valor: string;
  data: string;
  forma: string;
};

export const lancamentoEmBranco = (): NovoLancamento => ({
  tipo: 'despesa',
  categoria: '',
  descricao: '',
  valor: '',
  data: diaCivilISO(),
  forma: 'PIX',
});

export const estaCompleto = ({ valor, descricao }: NovoLancamento) => Number(valor) > 0 && descricao.trim() !== '';

/** It needs no queue entry: each push looks for the entries that the service lacks. */
export const criarLancamento = (bd: Banco, { tipo, categoria, descricao, valor, data, forma }: NovoLancamento) =>
  inserir(bd, 'lancamentos', {
    tipo,
    categoria: categoria || 'outros',
    descricao: descricao.trim(),
    valor: Number(valor),
    data: data || diaCivilISO(),
    forma_pagamento: forma,
    _dirty: 1,
  });
