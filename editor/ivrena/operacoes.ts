/** The assistant's answers as changes of a floor. Nothing of an answer is trusted to have the right shape. */
import type { Andar, Desenho, Elemento, NomeDeLista } from '@/engenharia/desenho';
import type { OperacaoDeDesenho, SugestaoIA } from '@/engenharia/protocolo';
import { itemDe, novoEquipamento } from '../biblioteca/biblioteca';
import { remover } from '../elementos/edicao';
import { resolver, travado } from '../elementos/tipos';
import { LISTAS, novoUid, temForma } from '../modelo/documento';

type Dados = Record<string, unknown>;
const REFERENCIAS = ['parede', 'ancA', 'ancB'];

/** Tells how many could be applied. What they create gets a uid of its own, by which later ones still find it. */
export function aplicarOperacoes(andar: Andar, ops: readonly (OperacaoDeDesenho | null)[]): number {
  const novos = new Map<unknown, string>();

  function completo(lista: NomeDeLista, base: object, dados: Dados = {}, uid: string) {
    const trocadas = REFERENCIAS.filter((campo) => novos.has(dados[campo])).map((campo) => [
      campo,
      novos.get(dados[campo]),
    ]);
    const e: Dados = { ...base, ...dados, ...Object.fromEntries(trocadas), uid };
    const solta =
      (lista === 'portas' || lista === 'janelas') && !andar.paredes.some((parede) => parede.uid === e.parede);
    return temForma(lista, e) && !solta ? (e as unknown as Elemento) : null;
  }

  function aplicar({ op, lista, uid, dados }: OperacaoDeDesenho): boolean {
    if (!LISTAS.includes(lista)) return false;
    const elementos: Elemento[] = andar[lista];
    if (op === 'criar') {
      const novo = completo(lista, {}, dados ?? {}, novoUid());
      const apelido = uid ?? dados?.uid;
      if (novo && apelido != null) novos.set(apelido, novo.uid);
      return Boolean(novo && elementos.push(novo));
    }
    const [alvo] = resolver(andar, [{ lista, uid: novos.get(uid) ?? uid ?? '' }]);
    if (!alvo || travado(alvo)) return false;
    if (op === 'remover') remover(andar, [alvo]);
    const mudado = op === 'alterar' && completo(lista, alvo.e, dados ?? {}, alvo.uid);
    if (mudado) elementos[elementos.indexOf(alvo.e)] = mudado;
    return op === 'remover' || Boolean(mudado);
  }

  return ops.filter((op) => op && aplicar(op)).length;
}

const DA_PLANTA = ['paredes', 'portas', 'janelas', 'comodos'] as const;

/** Replaces the floor's walls, openings and rooms, unless the answer has no wall to draw. */
export function trocarPlanta(andar: Andar, listas: readonly unknown[]): boolean {
  const ops = DA_PLANTA.flatMap((lista, n) => {
    const recebida = listas[n];
    return (Array.isArray(recebida) ? recebida : []).map((dados, i): OperacaoDeDesenho => {
      // An opening may name its wall by its place in the list.
      const parede = typeof dados?.parede === 'number' && (listas[0] as Elemento[] | null)?.[dados.parede];
      return {
        op: 'criar',
        lista,
        uid: dados?.uid ?? `${lista}:${i}`,
        dados: parede ? { ...dados, parede: parede.uid ?? `paredes:${dados.parede}` } : dados,
      };
    });
  });
  if (!ops.some(({ lista, dados }) => lista === 'paredes' && temForma(lista, dados))) return false;
  for (const lista of DA_PLANTA) andar[lista] = [];
  aplicarOperacoes(andar, ops);
  return true;
}

/** Adds a camera, or gives one its new place and direction. */
export function aplicarSugestao(desenho: Desenho, andar: Andar, { acao, uid, camera, x, y, rot }: SugestaoIA): boolean {
  const lugar = Object.fromEntries(Object.entries({ x, y, rot }).filter(([, valor]) => Number.isFinite(valor)));
  const lista = 'equipamentos';
  if (acao === 'adicionar') {
    const { x: _x, y: _y, ...nova } = novoEquipamento(desenho, itemDe({ tipo: 'camera', sub: 'dome' }), { x: 0, y: 0 });
    return aplicarOperacoes(andar, [{ op: 'criar', lista, dados: { ...nova, ...lugar } }]) > 0;
  }
  const alvo = andar.equipamentos.find((e) => e.tipo === 'camera' && (uid ? e.uid === uid : e.nome === camera));
  if (!alvo || Object.keys(lugar).length === 0) return false;
  return aplicarOperacoes(andar, [{ op: 'alterar', lista, uid: alvo.uid, dados: lugar }]) > 0;
}
