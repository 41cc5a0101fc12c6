/** The legends of a plan, and the picture of it that quotes show. */
import type { Andar } from '@/engenharia/desenho';
import type { LegendaDeCabo, LegendaDeEquipamento } from '@/engenharia/protocolo';
import { chaveDaEspecie, ehMovel, iconeDe, itemDe } from '../biblioteca/biblioteca';
import { tipoDeCabo } from '../modelo/percursos';
import { desenho } from '../nucleo/estado';
import { postar } from '../nucleo/ponte';
import { imagemDoAndar, naPlanta } from './pintura';

/** Each device gets a number of its own; electrical points, which are many, one for each kind. */
export function legendasDe(andares: readonly Andar[]) {
  const numeros = new Map<string, number>();
  const especies = new Map<string, LegendaDeEquipamento>();
  let ultimo = 0;
  for (const e of andares.flatMap(({ equipamentos }) => equipamentos)) {
    if (e.oculto || ehMovel(e)) continue;
    const { nome, categoria } = itemDe(e);
    const especie = especies.get(chaveDaEspecie(e)) ?? { nums: [], icone: iconeDe(e), nome };
    especies.set(chaveDaEspecie(e), especie);
    if (categoria.camada !== 'eletrica' || especie.nums.length === 0) especie.nums.push(++ultimo);
    numeros.set(e.uid, especie.nums.at(-1) ?? ultimo);
  }
  const cabos = new Set(
    andares.flatMap((andar) => andar.cabos.filter(({ oculto }) => !oculto).map(({ tipo }) => tipo)),
  );
  const legendaCabos = [...cabos].map(tipoDeCabo).map(({ nome, cor, dash }): LegendaDeCabo => ({ nome, cor, dash }));
  return { numeros, legendaEquip: [...especies.values()], legendaCabos };
}

/** The floor with the most equipment stands for the project. */
export function enviarInstantaneo() {
  for (const andar of [...desenho().andares].sort((a, b) => b.equipamentos.length - a.equipamentos.length)) {
    const { numeros, ...legendas } = legendasDe([andar]);
    const imagem = imagemDoAndar(andar, { numeros, lado: 640, aceitar: naPlanta });
    if (imagem) return postar({ tipo: 'snapshot', img: imagem.toDataURL('image/jpeg', 0.85), ...legendas });
  }
}
