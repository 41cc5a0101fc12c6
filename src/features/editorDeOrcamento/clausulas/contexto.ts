import type { Banco } from '@/core/db/banco';
import { empresaGuardada } from '@/core/sync/chegada/empresa';
import { seguirOrcamento } from '@/negocio/orcamentos/clausulas';
import { versaoEmVigor } from '@/negocio/orcamentos/totais';
import type { Editor, Estado } from '../estado/editor';
import { validadeDe } from '../formulario';
import { textoDoPrazo } from '../textos';
import { type Clausula, type ContextoDaClausula, renderClausula, valoresDe } from './modelos';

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

/** The clauses of a quote that has just changed. */
export function clausulasEmDia(antes: Estado, depois: Citado): readonly Clausula[] {
  const { clausulas } = depois.form;
  const [velhos, novos] = [valoresDe(ctxClausula(antes)), valoresDe(ctxClausula(depois))];
  const emDia = clausulas.map((clausula) => seguirOrcamento(clausula, antes.modelos, velhos, novos));
  return emDia.some((clausula, i) => clausula !== clausulas[i]) ? emDia : clausulas;
}

/** Adds a model to the quote, filled with what the quote says now, unless a clause has its title. */
export function toggleClausulaFromBanco(editor: Editor, modelo: Clausula, empresa?: DaEmpresa) {
  const estado = editor.loja.getState();
  const { titulo, texto } = modelo;
  const { clausulas } = estado.form;
  if (clausulas.some((clausula) => clausula.titulo === titulo)) return;
  const nova = { titulo, texto: renderClausula(texto, { ...ctxClausula(estado), ...empresa }) };
  // It may be newer than the editor, or a suggestion that no table has.
  editor.loja.setState({ modelos: [...estado.modelos, { titulo, texto }] });
  editor.mudar({ clausulas: [...clausulas, nova] });
}
