/** The bill of materials: what the drawing takes, and what it still lacks. */

import { arredondar } from '@/core/numeros';
import type { Desenho, Equipamento, VinculoCatalogo } from '@/engenharia/desenho';
import { bitrate } from '@/engenharia/motores/cameras';
import type { PadroesDeMaterial } from '@/engenharia/protocolo';
import { plural } from '@/ui/textos/formatos';
import { chaveDaEspecie, ehMovel, itemDe, nomeDe } from '../biblioteca/biblioteca';
import { equipamentosDe } from '../eletrica/fiacao';
import { opticaDe, resolucaoDe } from '../modelo/cobertura';
import { curto } from '../modelo/medidas';
import { metrosDoPercurso, tipoDeCabo } from '../modelo/percursos';

/**
 * Slack on cables in percent, used when the drawing sets none: 100 m become 115 m.
 */
export const FOLGA = 15;
export const DIAS_DE_RETENCAO = 30;

export interface Material {
  /** A stable text: the project's links and the company's default products hang on it. Equal keys add up. */
  chave: string;
  nome: string;
  /** Metres are rounded up once they are added. */
  qtd: number;
  /**
   * The unit 'm' makes `listaDeMateriais` round the sum up to whole metres.
   */
  un: string;
  nota?: string;
  /** the product that these equipments carry themselves */
  proprio?: { vinculo: VinculoCatalogo; uids: string[] };
}

export interface LinhaDeMaterial extends Material {
  vinculo: VinculoCatalogo | null;
}

/**
 * A source may return the same key many times; adding up is left to `listaDeMateriais`.
 */
export type FonteDeMateriais = (desenho: Desenho) => { materiais: Material[]; alertas?: string[] };

/**
 * A product name alone is no link; one of the two ids must be there.
 */
export const estaVinculado = (v: VinculoCatalogo | undefined) => Boolean(v?.id_item || v?.id_item_local);
/**
 * A slack of 0 set in the drawing is kept, since only a missing value falls back.
 */
export const comFolga = (desenho: Desenho, metros: number) => metros * (1 + (desenho.folga ?? FOLGA) / 100);

const ehGravador = ({ tipo }: Equipamento) => tipo === 'dvr' || tipo === 'nvr';

function materialDe(e: Equipamento): Material {
  const { nome } = itemDe(e);
  const unidade = { qtd: 1, un: 'un' };
  // Equipment with its own product is keyed by that product, so different kinds linked to the same
  // one end up on one line, under the name of the first.
  if (estaVinculado(e)) {
    const { id_item, id_item_local, produto_nome } = e;
    const chave = id_item ? `produto:${id_item}` : `produto-local:${id_item_local}`;
    return { ...unidade, chave, nome, proprio: { vinculo: { id_item, id_item_local, produto_nome }, uids: [e.uid] } };
  }
  // What decides which product is bought belongs to the kind.
  const canais = typeof e.canais === 'number' ? `${e.canais} ${e.tipo === 'switch' ? 'portas' : 'canais'}` : '';
  const variante = e.tipo === 'camera' ? resolucaoDe(e).nome : canais;
  // The variant's wording is part of the key: '8 portas' ends it with ':8portas'. Rewording it
  // would detach the links and defaults stored under the old key.
  const chave = `equip:${chaveDaEspecie(e)}${variante && `:${variante.replace(' ', '').toLowerCase()}`}`;
  return { ...unidade, chave, nome: `${nome} ${variante}`.trim() };
}

const equipamentos: FonteDeMateriais = (desenho) => ({
  materiais: equipamentosDe(desenho)
    .filter((e) => !ehMovel(e))
    .map(materialDe),
});

/**
 * Hidden cables count too. The limit is checked on each cable's own length, before slack and
 * before lengths are added; a type without a limit never alerts.
 */
function cabos(desenho: Desenho): ReturnType<FonteDeMateriais> {
  const todos = desenho.andares.flatMap((andar) =>
    andar.cabos.map((cabo) => ({ cabo, tipo: tipoDeCabo(cabo.tipo), metros: metrosDoPercurso(andar, cabo) })),
  );
  return {
    materiais: todos.map(({ cabo, tipo, metros }) => ({
      chave: `cabo:${cabo.tipo}`,
      nome: `Cabo ${tipo.nome}`,
      qtd: comFolga(desenho, metros),
      un: 'm',
    })),
    alertas: todos
      .filter(({ tipo, metros }) => metros > (tipo.limite ?? Infinity))
      .map(({ tipo, metros }) => `Um cabo ${tipo.nome} tem ${curto(metros, 1)} m: o limite é ${tipo.limite} m.`),
  };
}

/**
 * Must stay ascending, because the search takes the first size that fits, and must end with
 * `MAIOR_DISCO_TB`.
 */
const DISCOS_TB = [1, 2, 4, 6, 8, 10];
const MAIOR_DISCO_TB = 10;

/**
 * Names four at most: six items give four names and 'e mais 2'.
 */
const nomes = (lista: Equipamento[]) =>
  lista.slice(0, 4).map(nomeDe).join(', ') + (lista.length > 4 ? ` e mais ${lista.length - 4}` : '');

function gravacao(desenho: Desenho): ReturnType<FonteDeMateriais> {
  const todos = equipamentosDe(desenho);
  const cameras = todos.filter(({ tipo }) => tipo === 'camera');
  if (cameras.length === 0) return { materiais: [] };
  const dias = desenho.diasRetencao ?? DIAS_DE_RETENCAO;
  // The table's rate is scaled as one for 30 frames a second, so a camera at 15 counts half.
  const mbps = cameras.reduce((total, camera) => {
    const { compressao, fps } = opticaDe(camera);
    return total + (bitrate(resolucaoDe(camera).tabela, compressao) * fps) / 30;
  }, 0);
  // Megabits a second over all the days, turned into gigabytes: 8 Mbps for 30 days give 2531.25
  // GB.
  const gb = (mbps * 86_400 * dias) / 8 / 1024;
  // The largest disk fixes the count, then the smallest size that still holds everything is taken.
  // 2531 GB need one disk of 4 TB; 21 000 GB need three, and 8 TB each is enough.
  const qtd = Math.max(1, Math.ceil(gb / 1000 / MAIOR_DISCO_TB));
  const tb = DISCOS_TB.find((tamanho) => tamanho * 1000 * qtd >= gb) ?? MAIOR_DISCO_TB;
  const nota = `${plural(dias, 'dia')} de gravação: ${Math.ceil(gb)} GB`;

  const gravadores = todos.filter(ehGravador);
  // A recorder without a channel count is taken as unlimited, which keeps the alert about channels
  // quiet.
  const canais = gravadores.reduce((total, e) => total + (Number(e.canais) || Infinity), 0);
  // The anchors at both ends of every cable; a camera whose uid is not among them has no cable,
  // which matters unless it is 'wifi'.
  const ligados = new Set(desenho.andares.flatMap((andar) => andar.cabos.flatMap(({ ancA, ancB }) => [ancA, ancB])));
  const semCabo = cameras.filter(({ uid, sub }) => sub !== 'wifi' && !ligados.has(uid));
  const quantas = plural(cameras.length, 'câmera');
  const discosDesenhados = todos.some(({ tipo }) => tipo === 'hd');
  const alertas = [
    gravadores.length === 0 && `${quantas} sem gravador: falta um DVR ou NVR.`,
    gravadores.length > 0 &&
      canais < cameras.length &&
      `${quantas} para ${plural(canais, 'canal', 'canais')} de gravação.`,
    semCabo.length > 0 && `Sem cabo: ${nomes(semCabo)}.`,
    discosDesenhados && `Confira se os HDs desenhados bastam para ${nota}.`,
  ];
  // Drawn disks are already listed by `equipamentos`, so adding more here would count them twice;
  // an alert asks to check them instead.
  return {
    materiais: discosDesenhados
      ? []
      : [{ chave: `hd:${tb}tb`, nome: `HD de vigilância ${tb} TB`, qtd, un: 'un', nota }],
    alertas: alertas.filter((alerta) => alerta !== false),
  };
}

/**
 * The order here is the order of the lines and alerts. Sources stay for every later list, so
 * registering one twice doubles its quantities.
 */
const fontes: FonteDeMateriais[] = [equipamentos, cabos, gravacao];

/** Adds the materials and alerts of another trade. */
export function registrarMateriais(fonte: FonteDeMateriais) {
  fontes.push(fonte);
}

/** A line's product is its equipments' own, else the one chosen in this project, else the company's default. */
function vinculoDe({ chave, proprio }: Material, desenho: Desenho, padroes: PadroesDeMaterial): VinculoCatalogo | null {
  const padrao = padroes[chave];
  const daEmpresa = padrao && {
    id_item: padrao.id_item,
    id_item_local: padrao.id_item_local,
    produto_nome: padrao.nome,
  };
  // The first record that exists wins, even an empty one. A project entry without ids therefore
  // hides the company's default and leaves the line unlinked.
  const vinculo = proprio?.vinculo ?? desenho.materiais?.[chave] ?? daEmpresa;
  return vinculo && estaVinculado(vinculo) ? vinculo : null;
}

export function listaDeMateriais(desenho: Desenho, padroes: PadroesDeMaterial) {
  const partes = fontes.map((fonte) => fonte(desenho));
  const somados = new Map<string, Material>();
  for (const material of partes.flatMap(({ materiais }) => materiais)) {
    const igual = somados.get(material.chave);
    // The copy keeps the sums out of the source's object, but it is shallow: `uids` is still the
    // source's array and grows below. A source must build that array anew on each call, as
    // `materialDe` does.
    if (!igual) somados.set(material.chave, { ...material });
    else {
      igual.qtd += material.qtd;
      igual.proprio?.uids.push(...(material.proprio?.uids ?? []));
    }
  }
  // Rounding waits for the sum: cables of 10.2 m and 10.4 m make 21 m, where rounding each would
  // give 22.
  const linhas = [...somados.values()].map(
    (material): LinhaDeMaterial => ({
      ...material,
      qtd: material.un === 'm' ? Math.ceil(arredondar(material.qtd)) : arredondar(material.qtd),
      vinculo: vinculoDe(material, desenho, padroes),
    }),
  );
  return { linhas: linhas.filter(({ qtd }) => qtd > 0), alertas: partes.flatMap(({ alertas = [] }) => alertas) };
}

/** What a line is called in a quote or a document. */
export const nomeDaLinha = ({ nome, vinculo }: LinhaDeMaterial) => vinculo?.produto_nome || nome;
