/*
 * Draws and edits the structural axes and lays out a whole grid of them with one tap. The spacings
 * and the rotation are module state, edited in the tool's sheet before the tap and kept for the
 * next grid. The tap is snapped, the axes are generated from that point, and each one enters the
 * floor as an independent element with a label not yet in use.
 */
import { lerNumero } from '@/core/numeros';
import type { Ponto } from '@/engenharia/desenho';
import { gerarGrade, rotuloLetraEixo } from '@/engenharia/geometria/grades';
import { alcasDoSegmento, levarSegmento } from '../elementos/comuns';
import type { TipoDeElemento } from '../elementos/tipos';
import { atualizarFerramenta, type Ferramenta, largarFerramenta } from '../ferramentas/ferramenta';
import { novoUid } from '../modelo/documento';
import { curto } from '../modelo/medidas';
import { pontasDe } from '../modelo/paredes';
import { alterar, andarAtual } from '../nucleo/estado';
import { bolinha, CORES, escrever, linha } from '../planta/cena';
import { encaixar } from '../planta/encaixe';
import { avisar } from '../ui/avisos';
import { campoNumero, campoTexto, dica, ladoALado } from '../ui/campos';
import { abrirFolhaDaFerramenta, folhaDaFerramenta } from '../ui/folhas';
import { ICONES } from '../ui/icones';

const TINTA = '#be123c';
const ALEM_DOS_CRUZAMENTOS = 120;
const MAXIMO_DE_VAOS = 60;

export const EIXOS: TipoDeElemento<'eixos'> = {
  lista: 'eixos',
  titulo: 'Eixos',
  icone: ICONES.eixos,
  ordem: 12,
  forma: 'linha',
  camada: () => 'estrutura',
  rotulo: (eixo) => `Eixo ${eixo.rotulo ?? ''}`,
  pintar(cena, eixos) {
    for (const eixo of eixos) {
      const pontas = pontasDe(eixo);
      // The two digits added to the colour are its opacity, a little over half.
      linha(cena, pontas, { cor: `${TINTA}88`, dash: [14, 4, 2, 4] });
      for (const p of pontas) {
        bolinha(cena, p, 10, CORES.papel, TINTA);
        escrever(cena, String(eixo.rotulo ?? ''), p, { forte: true, cor: TINTA });
      }
    }
  },
  contorno: pontasDe,
  transformar: levarSegmento,
  alcas: (eixo) => alcasDoSegmento(eixo),
  // An axis can't lose its label here: clearing the field keeps the old one.
  propriedades: (eixo) => campoTexto('Rótulo', eixo.rotulo, (rotulo) => (eixo.rotulo = rotulo || eixo.rotulo)),
};

/**
 * Spacings are in centimetres, though the fields and the hint show metres.
 */
const grade = { vaosX: [400, 400], vaosY: [400, 400], ang: 0 };
const emTexto = (vaos: number[]) => vaos.map((cm) => curto(cm / 100)).join('; ');

function campoDosVaos(rotulo: string, campo: 'vaosX' | 'vaosY') {
  const mudar = (texto: string) => {
    // A comma doesn't separate, because it is the decimal sign: "3; 4,5 3" gives 300, 450 and 300.
    // A part that can't be read counts as 0 and so fails the minimum below.
    const vaos = texto.split(/[;\s]+/).flatMap((parte) => (parte ? [(lerNumero(parte) ?? 0) * 100] : []));
    // Each span must measure from 10 cm to 1 km, and one bad span rejects the whole text.
    if (vaos.length <= MAXIMO_DE_VAOS && vaos.every((cm) => cm >= 10 && cm <= 100_000)) grade[campo] = vaos;
    else avisar('Digite os vãos em metros, por exemplo 3; 4,5; 3.');
    // Runs after a refusal too, so that the field goes back to the spans in force.
    folhaDaFerramenta.atualizar();
    atualizarFerramenta();
  };
  return campoTexto(rotulo, emTexto(grade[campo]), mudar, { livre: true });
}

const opcoes = () => [
  ladoALado(campoDosVaos('Vãos 1, 2, 3… (m)', 'vaosX'), campoDosVaos('Vãos A, B, C… (m)', 'vaosY')),
  campoNumero('Rotação (°)', grade.ang, (ang) => (grade.ang = ang), { max: 360, livre: true }),
  dica('Separe os vãos com espaço ou ponto e vírgula. Os números seguem para a direita; as letras, para cima.'),
];

/** Its labels go on from those that the floor already has. */
function criarGrade(origem: Ponto) {
  const { numeradas, letradas } = gerarGrade({ ...origem, ...grade, alem: ALEM_DOS_CRUZAMENTOS });
  alterar(({ eixos }) => {
    // Gives the first free label, filling gaps: with 1, 2 and 4 on the floor, the next are 3 and
    // 5. It reads the list while it grows, so each new axis takes the ones just added into
    // account.
    const livre = (rotuloDe: (i: number) => string) => {
      let i = 0;
      while (eixos.some(({ rotulo }) => rotulo === rotuloDe(i))) i++;
      return rotuloDe(i);
    };
    for (const eixo of numeradas) eixos.push({ uid: novoUid(), ...eixo, rotulo: livre((i) => String(i + 1)) });
    for (const eixo of letradas) eixos.push({ uid: novoUid(), ...eixo, rotulo: livre(rotuloLetraEixo) });
  });
}

export const GRADE_DE_EIXOS: Ferramenta = {
  id: 'eixos',
  nome: 'Eixos',
  icone: ICONES.eixos,
  grupo: 'estrutura',
  dica: () => `Toque no cruzamento A1, embaixo à esquerda · vãos ${emTexto(grade.vaosX)} × ${emTexto(grade.vaosY)} m`,
  botaoDaDica: () => ({ texto: 'Vãos', fazer: () => abrirFolhaDaFerramenta('Eixos', opcoes) }),
  opcoes,
  // One tap makes one grid, and the tool is then put down so that a second tap can't lay another
  // on top.
  tocar(p) {
    criarGrade(encaixar(andarAtual(), p, {}).p);
    largarFerramenta();
  },
};
