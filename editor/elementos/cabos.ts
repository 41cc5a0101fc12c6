/*
 * Describes cables and the properties they share with conduits. A cable is a path whose ends may
 * be anchored to equipment by uid, so its points and its length are asked of `pontosDoPercurso`
 * and `metrosDoPercurso` together with the floor. Painting, label and properties all use these
 * two, and so agree on the length.
 */
import type { Andar, Percurso } from '@/engenharia/desenho';
import { nomeDe } from '../biblioteca/biblioteca';
import { emMetros } from '../modelo/medidas';
import { metrosDoPercurso, pontosDoPercurso, CABOS as TIPOS, tipoDeCabo } from '../modelo/percursos';
import { comprimentoDe, distancia, entre, lances, oMenor, rumo } from '../modelo/plano';
import { bolinha, CORES, cotado, escrever, linha } from '../planta/cena';
import { campoLista, campoNumero, campoTexto, emGrade, informacoes } from '../ui/campos';
import { ICONES } from '../ui/icones';
import { alcasDoPercurso, levarPercurso } from './comuns';
import { trechoLivre } from './letreiros';
import type { TipoDeElemento } from './tipos';

/** What the properties of a cable and of a conduit have in common. */
export function medidasDoPercurso(percurso: Percurso, andar: Andar) {
  const ponta = (ancora?: string | null) => {
    // An anchor whose equipment is not on this floor reads as a loose end, just like a missing
    // one.
    const e = andar.equipamentos.find(({ uid }) => uid === ancora);
    return e ? nomeDe(e) : 'Ponta solta';
  };
  return [
    emGrade(
      campoTexto('Nome', percurso.nome, (nome) => (percurso.nome = nome)),
      campoNumero('Subidas e descidas (m)', percurso.extra ?? 0, (metros) => (percurso.extra = metros), { max: 1000 }),
    ),
    informacoes([
      ['De', ponta(percurso.ancA)],
      ['Para', ponta(percurso.ancB)],
      ['Na planta', emMetros(comprimentoDe(pontosDoPercurso(andar, percurso)))],
      ['Total', emMetros(metrosDoPercurso(andar, percurso) * 100)],
    ]),
  ];
}

export const CABOS: TipoDeElemento<'cabos'> = {
  lista: 'cabos',
  titulo: 'Cabos',
  icone: ICONES.cabo,
  ordem: 60,
  forma: 'linha',
  camada: () => 'cabos',
  rotulo: (cabo, andar) =>
    cabo.nome || `Cabo ${tipoDeCabo(cabo.tipo).curto} de ${emMetros(metrosDoPercurso(andar, cabo) * 100)}`,
  pintar(cena, cabos) {
    for (const cabo of cabos) {
      const pontos = pontosDoPercurso(cena.andar, cabo);
      // A type without a limit gets Infinity, so its label never turns red.
      const { cor, dash, limite = Infinity } = tipoDeCabo(cabo.tipo);
      linha(cena, pontos, { cor, dash, peso: 2 });
      for (const [ancora, p] of [
        [cabo.ancA, pontos[0]],
        [cabo.ancB, pontos.at(-1)],
      ] as const) {
        // A hollow dot marks an end without an anchor. `p` is undefined when the path has no
        // points.
        if (!ancora && p) bolinha(cena, p, 3, CORES.papel, cor);
      }
      // The smallest negated length is the longest stretch: of 75, 220 and 200 it picks 220.
      const maior = oMenor(lances(pontos), (lance) => -distancia(...lance));
      // The line and its dots are already drawn here, so this skips the label alone. At 4 cm per
      // pixel a stretch of 220 is 55 pixels long, too short for one.
      if (!cena.cotasDosCabos || !maior || distancia(...maior) < 64 * cena.px) continue;
      const trecho = trechoLivre(cena, maior);
      // The label gives the cable's total, the same as in its properties, not the length of the
      // stretch it stands on.
      const metros = metrosDoPercurso(cena.andar, cabo);
      // Over the limit the label turns to light letters on red.
      const tinta = metros > limite ? { cor: CORES.papel, fundo: CORES.erro } : { cor, fundo: CORES.papel };
      escrever(cena, cotado(metros * 100), entre(...trecho), {
        ...tinta,
        angulo: rumo(...maior),
        tamanho: 10,
        forte: true,
      });
    }
  },
  contorno: (cabo, andar) => pontosDoPercurso(andar, cabo),
  transformar: levarPercurso,
  alcas: alcasDoPercurso,
  propriedades(cabo, andar) {
    // The keys are what the cable stores; the names are for show.
    const tipos = Object.entries(TIPOS).map(([chave, { nome }]) => [chave, `Cabo ${nome}`] as const);
    return [campoLista('Tipo', cabo.tipo, tipos, (tipo) => (cabo.tipo = tipo)), medidasDoPercurso(cabo, andar)];
  },
};
