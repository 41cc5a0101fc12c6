import type { Banco } from '@/core/db/banco';
import { empresaGuardada } from '@/core/sync/empresa';
import { versaoEmVigor } from '@/negocio/orcamentos/totais';
import type { Editor } from '../estado/editor';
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

function ctxClausula({ loja, aoAbrir }: Editor): ContextoDaClausula {
  const { form, totais, versoes, orcamento } = loja.getState();
  const emVigor = versaoEmVigor(versoes, {});
  return {
    cliente: form.cliente?.nome,
    numero: orcamento.numero,
    total: (totais.versoes.find(({ id }) => id === emVigor?.id) ?? totais).total,
    validade: validadeDe(form),
    data_emissao: form.dataEmissao,
    prazo_execucao: textoDoPrazo(form.prazoNum, form.prazoUnidade, aoAbrir.prazo_execucao),
    garantia: form.garantia.split(/\s[—–-]\s/)[0]?.trim(),
  };
}

/** Adds a model to the quote, filled with what the quote says now, unless a clause has its title. */
export function toggleClausulaFromBanco(editor: Editor, { titulo, texto }: Clausula, empresa?: DaEmpresa) {
  const { clausulas } = editor.loja.getState().form;
  if (clausulas.some((clausula) => clausula.titulo === titulo)) return;
  const nova = { titulo, texto: renderClausula(texto, { ...ctxClausula(editor), ...empresa }) };
  editor.mudar({ clausulas: [...clausulas, nova] });
}
