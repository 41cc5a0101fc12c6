// Two people's work on one quote meets here: what this person changed, over the quote as it is now.
import type { Clausula } from '../clausulas/modelos';
import type { Formulario } from '../formulario';
import { conteudoDe, type Item } from '../itens/item';

/** Fields that mean something only together. */
const JUNTOS: readonly (readonly (keyof Formulario)[])[] = [
  ['dsrvTipo', 'dsrvValor'],
  ['dprdTipo', 'dprdValor'],
  ['validadeDias', 'validadeYmd'],
  ['prazoNum', 'prazoUnidade'],
  ['contaBancariaId', 'contaBancariaLabel'],
  ['usuarioCriadorId', 'usuarioCriadorNome'],
  ['atendCep', 'atendRua', 'atendNumero', 'atendComplemento', 'atendBairro', 'atendCidade', 'atendEstado'],
];

const iguais = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

const daMesmaLinha = (item: Item) => (outro: Item) =>
  Boolean((item.db_id && item.db_id === outro.db_id) || (item.server_id && item.server_id === outro.server_id));

/** A changed line stays whole, also one that a colleague has deleted meanwhile. His new ones stand before new ones of mine. */
function juntarItens(inicio: readonly Item[], meus: readonly Item[], agora: readonly Item[]): Item[] {
  const juntos = meus.flatMap((item) => {
    const [antes, atual] = [inicio, agora].map((lista) => lista.find(daMesmaLinha(item)));
    if (!antes || conteudoDe(antes) !== conteudoDe(item))
      return { ...item, db_id: atual?.db_id, server_id: atual?.server_id };
    return atual ? { ...atual, _key: item._key } : [];
  });
  const doColega = agora.filter((item) => ![...inicio, ...meus].some(daMesmaLinha(item)));
  const lugar = juntos.findLastIndex(({ db_id }) => db_id) + 1;
  return [...juntos.slice(0, lugar), ...doColega, ...juntos.slice(lugar)];
}

const textoDa = ({ titulo, texto }: Clausula) => JSON.stringify([titulo, texto]);

/** As with the lines: the colleague's new ones stand before new ones of mine. So all that are there keep their places. */
function juntarClausulas(inicio: readonly Clausula[], minhas: readonly Clausula[], agora: readonly Clausula[]) {
  const vistas = new Set(inicio.map(textoDa));
  const atuais = new Set(agora.map(textoDa));
  if (iguais(inicio.map(textoDa), minhas.map(textoDa))) return agora;
  const ficam = minhas.filter((clausula) => !vistas.has(textoDa(clausula)) || atuais.has(textoDa(clausula)));
  const presentes = new Set([...vistas, ...ficam.map(textoDa)]);
  const doColega = agora.filter((clausula) => !presentes.has(textoDa(clausula)));
  const lugar = ficam.findLastIndex((clausula) => atuais.has(textoDa(clausula))) + 1;
  return [...ficam.slice(0, lugar), ...doColega, ...ficam.slice(lugar)];
}

/** @param inicio The values that the form started from. */
export function juntarFormularios(inicio: Formulario, meu: Formulario, agora: Formulario): Formulario {
  const mudou = (campo: keyof Formulario) => !iguais(meu[campo], inicio[campo]);
  const meus = (Object.keys(meu) as (keyof Formulario)[]).filter((campo) =>
    (JUNTOS.find((grupo) => grupo.includes(campo)) ?? [campo]).some(mudou),
  );
  return {
    ...agora,
    ...Object.fromEntries(meus.map((campo) => [campo, meu[campo]])),
    items: juntarItens(inicio.items, meu.items, agora.items),
    clausulas: juntarClausulas(inicio.clausulas, meu.clausulas, agora.clausulas),
  };
}
