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

function ctxClausula({ form, totais, versoes, orcamento }: Estado): ContextoDaClausula {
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

/** Adds a model to the quote, unless a clause has its title. It is filled with what the quote says now, and stays so. */
export function toggleClausulaFromBanco(editor: Editor, { titulo, texto }: Clausula, empresa?: DaEmpresa) {
  const estado = editor.loja.getState();
  const { clausulas } = estado.form;
  if (clausulas.some((clausula) => clausula.titulo === titulo)) return;
  const nova = { titulo, texto: renderClausula(texto, { ...ctxClausula(estado), ...empresa }) };
  editor.mudar({ clausulas: [...clausulas, nova] });
}
