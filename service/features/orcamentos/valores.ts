import type { Armazem, Registro } from '@service/base/armazem';
import { type ConfigDoOrcamento, ORCAMENTO_CONFIG_PADRAO } from '@/features/documentos/ajustes/config';
import type { Condicao } from '@/features/editorDeOrcamento/condicoes/textos';
import { contratada, daVersao, type LinhaDoOrcamento, valoresDaVersao, versaoQueVale } from './totais';

export type Linha = Registro & LinhaDoOrcamento & { total?: number };

const emOrdem = (registros: Registro[]) => registros.sort((a, b) => Number(a.ordem ?? 0) - Number(b.ordem ?? 0));

/** A quote's versions and lines, with what they come to. */
export function lerConteudo(armazem: Armazem, empresa: number, orcamento: Registro) {
  const partes = (tabela: string) => emOrdem(armazem.filhos(empresa, tabela, [orcamento.id]));
  const versoes = partes('orcamento_pacotes');
  const itens: Linha[] = partes('orcamento_itens');
  const condicoes: (Registro & Condicao)[] = partes('orcamento_condicoes_pagamento');
  /** With `aceitas`, as if the client had accepted just these offers. */
  const somar = (versao: number | undefined, aceitas?: readonly number[]) => {
    const linhas = aceitas ? itens.map((item) => ({ ...item, aceito: aceitas.includes(item.id) })) : itens;
    return valoresDaVersao(linhas, orcamento, versao);
  };
  const versao = versaoQueVale(versoes, orcamento);
  return {
    itens,
    /** A single version is no choice. */
    versoes: versoes.length > 1 ? versoes : [],
    versao,
    condicoes,
    somar,
    /** What the client buys: the common lines, those of the version, and the offers that he accepted. */
    contratados: itens.filter((item) => contratada(item) && daVersao(item, versao?.id)),
    /** The stored total adds up all versions. */
    valor: versao ? somar(versao.id).total : Number(orcamento.total) || 0,
  };
}

export type Conteudo = ReturnType<typeof lerConteudo>;

/** The settings of a quote's document and link. */
export const lerAjustes = (armazem: Armazem, empresa: number, { id }: Registro): ConfigDoOrcamento => ({
  ...ORCAMENTO_CONFIG_PADRAO,
  ...armazem.filhos(empresa, 'orcamento_config', [id])[0],
});
