/** The wires that a conduit carries when nobody has listed them: each point is fed by the shortest way from its board. */

import { comparar } from '@/core/listas';
import type { Conduto, Desenho, Equipamento } from '@/engenharia/desenho';
import type { QuadroResultado } from '@/engenharia/motores/eletrico/resultado';
import type { Fio } from '@/engenharia/motores/projeto';
import { semAcento } from '@/ui/textos/semAcento';
import { metrosDoPercurso } from '../modelo/percursos';
import { distancia, oMenor } from '../modelo/plano';

export const circuitoDe = (e: Pick<Equipamento, 'circuito'>) => String(e.circuito ?? '').trim();
export const equipamentosDe = (desenho: Desenho) => desenho.andares.flatMap((andar) => andar.equipamentos);

const comZeros = (texto: string) => semAcento(texto).replace(/\d+/g, (n) => n.padStart(9, '0'));
/** Circuit 10 comes after circuit 2. `localeCompare` would take half of the time in which an installation is worked out. */
export const porNumero = (a: string, b: string) => comparar(comZeros(a), comZeros(b));

const PONTOS = new Set(['tomada', 'interruptor', 'lampada', 'ponto_forca', 'motor']);
export const ehPonto = ({ tipo }: { tipo?: string }) => PONTOS.has(tipo ?? '');
/** A switch takes no power, unless it has a socket. */
export const temCarga = (e: Equipamento) => ehPonto(e) && (e.tipo !== 'interruptor' || Boolean(e.sub?.endsWith('_t')));

const CONDUTORES: Record<string, string> = { F: 'fase', N: 'neutro', T: 'terra' };
/** "F+N+T" or "2F+N+T" as the kinds of its wires. */
export const condutoresDe = (ligacao: string) =>
  ligacao
    .split('+')
    .flatMap((parte) => Array<string>(Number.parseInt(parte, 10) || 1).fill(CONDUTORES[parte.slice(-1)] ?? 'fase'));

const RETORNOS: Record<string, number> = { duplo: 2, triplo: 3, paralelo: 2, intermediario: 4 };

type Caminho = { metros: number; condutos: Conduto[] };

/** From an equipment, the shortest way to each one that conduits lead to. */
function redeDe(desenho: Desenho) {
  const saidas = new Map<string, { para: string; conduto: Conduto; metros: number }[]>();
  for (const andar of desenho.andares) {
    for (const conduto of andar.condutos) {
      const { ancA, ancB } = conduto;
      if (!ancA || !ancB) continue;
      const metros = metrosDoPercurso(andar, conduto);
      saidas.set(ancA, [...(saidas.get(ancA) ?? []), { para: ancB, conduto, metros }]);
      saidas.set(ancB, [...(saidas.get(ancB) ?? []), { para: ancA, conduto, metros }]);
    }
  }
  return (origem: string) => {
    const caminhos = new Map<string, Caminho>([[origem, { metros: 0, condutos: [] }]]);
    const fila = [origem];
    for (const uid of fila) {
      const ate = caminhos.get(uid) as Caminho;
      for (const { para, conduto, metros } of saidas.get(uid) ?? []) {
        if (ate.metros + metros >= (caminhos.get(para)?.metros ?? Infinity)) continue;
        caminhos.set(para, { metros: ate.metros + metros, condutos: [...ate.condutos, conduto] });
        fila.push(para);
      }
    }
    return caminhos;
  };
}

/** The wires by conduit, the board that each circuit in a conduit comes from, and the loads that no conduit reaches. */
export function passarFios(desenho: Desenho, quadros: readonly QuadroResultado[]) {
  const caminhosDe = redeDe(desenho);
  const todos = equipamentosDe(desenho);
  const fios = new Map<string, Fio[]>();
  const origens = new Map<string, string>();
  const soltos: Equipamento[] = [];

  /** Points of one circuit share their wires; only returns are each switch's own. */
  function passar(caminho: Caminho | undefined, c: string, tipos: string[]) {
    for (const { uid } of caminho?.condutos ?? []) {
      const dentro = fios.get(uid) ?? [];
      for (const t of new Set(tipos)) {
        const tem = t === 'retorno' ? 0 : dentro.filter((fio) => fio.t === t && fio.c === c).length;
        for (let n = tem; n < tipos.filter((outro) => outro === t).length; n++) dentro.push({ t, c });
      }
      fios.set(uid, dentro);
    }
  }

  const medicao = todos.find(({ tipo, sub }) => tipo === 'quadro' && sub === 'medicao');
  const fontes = quadros.map((quadro) => ({ quadro, caminhos: caminhosDe(quadro.uid) }));
  for (const { quadro, caminhos } of fontes) {
    const tipos = quadro.alim ? condutoresDe(quadro.alim.brovela).map(() => 'alim') : [];
    passar(caminhos.get(quadro.pai ?? medicao?.uid ?? ''), quadro.nome, tipos);
  }

  for (const e of todos) {
    const id = circuitoDe(e);
    if (!id || (ehPonto(e) && !temCarga(e))) continue;
    const fonte = oMenor(
      fontes.filter(({ quadro }) => quadro.linhas.some((linha) => linha.id === id)),
      ({ quadro, caminhos }) =>
        caminhos.get(e.uid)?.metros ?? 1e6 + distancia(e, { x: quadro.e.x ?? 0, y: quadro.e.y ?? 0 }),
    );
    const linha = fonte?.quadro.linhas.find((l) => l.id === id);
    const caminho = fonte?.caminhos.get(e.uid);
    if (!caminho) soltos.push(e);
    if (!fonte || !linha || !caminho) continue;
    passar(caminho, id, condutoresDe(linha.brovela));
    for (const { uid } of caminho.condutos) origens.set(`${uid}:${id}`, fonte.quadro.uid);
  }

  const lampadas = todos.filter((e) => e.tipo === 'lampada' && circuitoDe(e));
  for (const e of todos.filter(({ tipo }) => tipo === 'interruptor')) {
    const caminhos = caminhosDe(e.uid);
    const suas = lampadas.filter((l) => temCarga(e) || !circuitoDe(e) || circuitoDe(l) === circuitoDe(e));
    const lampada = oMenor(suas, ({ uid }) => caminhos.get(uid)?.metros ?? Infinity);
    const retornos = Array<string>(RETORNOS[e.sub ?? ''] ?? 1).fill('retorno');
    if (lampada) passar(caminhos.get(lampada.uid), circuitoDe(lampada), ['fase', ...retornos]);
  }

  for (const dentro of fios.values()) dentro.sort((a, b) => porNumero(String(a.c), String(b.c)));
  return { fios, origens, soltos };
}
