import type { Banco } from '@/core/db/banco';
import { empresaGuardada } from '@/core/sync/chegada/empresa';
import { versaoEmVigor } from '@/negocio/orcamentos/totais';
import type { Editor, Estado } from '../estado/editor';
import { validadeDe } from '../formulario';
import { textoDoPrazo } from '../textos';
import { type Clausula, type ContextoDaClausula, renderClausula } from './modelos';

type DaEmpresa = Pick<ContextoDaClausula, 'empresa' | 'cidade_empresa'>;

export async function lerEmpresaDaClausula(bd: Banco, nomeNaSessao?: string): Promise<DaEmpresa> {
  const guardada = await empresaGuardada(bd);
  return {
    empresa: String(guardada.nome_fantasia || guardada.razao_social || nomeNaSessao || ''),
    cidade_empresa: String(guardada.endereco_cidade ?? ''),
  };
}

type Citado = Pick<Estado, 'form' | 'totais' | 'versoes' | 'orcamento'>;

function ctxClausula({ form, totais, versoes, orcamento }: Citado): ContextoDaClausula {
  const emVigor = versaoEmVigor(versoes, {});
  return {
    cliente: form.cliente?.nome,
    numero: orcamento.numero,
    total: (totais.versoes.find(({ id }) => id === emVigor?.id) ?? totais).total,
    validade: validadeDe(form),
    data_emissao: form.dataEmissao,
    prazo_execucao: textoDoPrazo(form.prazoNum, form.prazoUnidade, orcamento.prazo_execucao),
    garantia: form.garantia.split(/\s[—–-]\s/)[0]?.trim(),
  };
}

/** The client, price and last day that a clause names if it is filled now. */
export const dizeresDe = (citado: Citado) =>
  ['{cliente}', '{total}', '{validade}', '{data_emissao}'].map((nome) => renderClausula(nome, ctxClausula(citado)));

/** The clauses that still name a client, price or day from before, by their titles: the quote's client would sign them. */
export function clausulasDeAntes(estado: Estado, ditos: ReadonlySet<string>): string[] {
  const agora = dizeresDe(estado);
  const antigos = [...ditos].filter((dito) => dito && !agora.includes(dito));
  const velhas = estado.form.clausulas.filter(({ texto }) => antigos.some((dito) => texto.includes(dito)));
  return velhas.map(({ titulo }) => titulo);
}

/** Adds a model to the quote, unless a clause has its title. It is filled with what the quote says now, and stays so. */
export function toggleClausulaFromBanco(editor: Editor, { titulo, texto }: Clausula, empresa?: DaEmpresa) {
  const estado = editor.loja.getState();
  const { clausulas } = estado.form;
  if (clausulas.some((clausula) => clausula.titulo === titulo)) return;
  const nova = { titulo, texto: renderClausula(texto, { ...ctxClausula(estado), ...empresa }) };
  for (const dito of dizeresDe(estado)) editor.ditos.add(dito);
  editor.mudar({ clausulas: [...clausulas, nova] });
}
