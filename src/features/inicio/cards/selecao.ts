import { type IdCard, MAX_CARDS } from './escolha';

type Selecao = readonly IdCard[];

/** The selection after a switch, and why it stayed as it was. */
export type Mudanca = { selecao: Selecao; aviso?: string };

export function ligar(selecao: Selecao, id: IdCard, maximo = MAX_CARDS): Mudanca {
  if (selecao.includes(id)) return { selecao };
  if (selecao.length >= maximo)
    return { selecao, aviso: `O painel mostra no máximo ${maximo} cards. Desligue um para ligar outro.` };
  return { selecao: [...selecao, id] };
}

export function desligar(selecao: Selecao, id: IdCard): Mudanca {
  if (!selecao.includes(id)) return { selecao };
  if (selecao.length === 1) return { selecao, aviso: 'Deixe pelo menos 1 card ligado.' };
  return { selecao: selecao.filter((outro) => outro !== id) };
}

export function mover(selecao: Selecao, de: number, para: number): Selecao {
  const id = selecao[de];
  if (!id || !selecao[para] || de === para) return selecao;
  const outros = selecao.filter((outro) => outro !== id);
  return [...outros.slice(0, para), id, ...outros.slice(para)];
}

export function pontoDePartida(salvos: Selecao | undefined, automaticos: Selecao, disponiveis: Selecao): Selecao {
  const base = (salvos?.length ? salvos : automaticos).filter((id) => disponiveis.includes(id));
  return (base.length > 0 ? base : disponiveis).slice(0, MAX_CARDS);
}

export const desligados = (selecao: Selecao, disponiveis: Selecao) => disponiveis.filter((id) => !selecao.includes(id));
