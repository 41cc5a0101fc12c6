/** Conduits, conductors, the boards' devices and the photovoltaic parts. */
import { comVirgula } from '@/core/numeros';
import type { Conduto, Desenho } from '@/engenharia/desenho';
import type { LinhaCircuito, Modulo, QuadroResultado } from '@/engenharia/motores/eletrico/resultado';
import { plural } from '@/ui/textos/formatos';
import { semAcento } from '@/ui/textos/semAcento';
import { comFolga, type FonteDeMateriais, type Material } from '../materiais/lista';
import { metrosDoPercurso } from '../modelo/percursos';
import { calcularInstalacao, faseDe } from './calculo';
import { condutoresDe, porNumero } from './fiacao';

export const ELETRODUTOS: Record<string, string> = {
  corrugado: 'corrugado',
  rigido: 'rígido de PVC',
  galvanizado: 'galvanizado',
  pead: 'de PEAD',
};
export const DIAMETRO = 25;
export const nomeDoConduto = ({ tipo = 'corrugado', diametro = DIAMETRO }: Pick<Conduto, 'tipo' | 'diametro'>) =>
  `Eletroduto ${ELETRODUTOS[tipo] ?? tipo} ${diametro} mm`;

const CORES: Record<string, string> = {
  R: 'preto',
  S: 'vermelho',
  T: 'branco',
  neutro: 'azul',
  terra: 'verde',
  retorno: 'amarelo',
};

type Secoes = Pick<LinhaCircuito, 'sec' | 'secN' | 'secPE' | 'semDim' | 'material' | 'isolacao'>;

function condutor(desenho: Desenho, secoes: Secoes, t: string, fase: string | undefined, metros: number): Material[] {
  if (secoes.semDim) return [];
  const secao = t === 'terra' ? secoes.secPE : t === 'neutro' ? (secoes.secN ?? secoes.sec) : secoes.sec;
  const cor = CORES[t] ?? CORES[fase ?? 'R'] ?? 'preto';
  const especial = [secoes.material === 'aluminio' && 'alumínio', secoes.isolacao === 'epr' && 'EPR'].filter(
    (v) => v !== false,
  );
  const chave = semAcento(['fio', secao, cor, ...especial].join(':'));
  const nome = [`Cabo elétrico ${comVirgula(secao)} mm² ${cor}`, ...especial].join(', ');
  return [{ chave, nome, qtd: comFolga(desenho, metros), un: 'm' }];
}

function dispositivo(modulo: Modulo): Material[] {
  const peca = (chave: string, nome: string) => [{ chave, nome, qtd: 1, un: 'un' }];
  if (modulo.tipo === 'dps')
    return peca(`dps:${modulo.V ?? ''}`, modulo.V ? `DPS ${modulo.V} V` : 'DPS (tensão a definir)');
  const { polos, In } = modulo;
  if (!In) return [];
  if (modulo.tipo === 'dr') return peca(`dr:${polos}p:${In}`, `DR ${polos}P ${In} A 30 mA`);
  const curva = modulo.tipo === 'circ' ? modulo.curva : 'C';
  return peca(`disjuntor:${polos}p:${In}:${curva}`, `Disjuntor DIN ${polos}P ${In} A curva ${curva}`);
}

function alimentador(desenho: Desenho, { alim }: QuadroResultado, isolacao: string) {
  if (!alim) return [];
  const secoes = { ...alim, material: 'cobre', isolacao };
  return condutoresDe(alim.brovela).flatMap((t, i) => condutor(desenho, secoes, t, 'RST'[i], alim.L));
}

export function materiaisEletricos(
  desenho: Desenho,
  { resultado, linhas, fios, soltos } = calcularInstalacao(desenho),
): ReturnType<FonteDeMateriais> {
  const condutos = desenho.andares.flatMap((andar) =>
    andar.condutos.map((conduto) => ({
      conduto,
      metros: metrosDoPercurso(andar, conduto),
      dentro: fios.get(conduto.uid) ?? [],
    })),
  );
  const passadas = new Set(condutos.flatMap(({ dentro }) => dentro.map(({ linha }) => linha)));
  const estimadas = linhas.filter((linha) => !passadas.has(linha));
  const quadros = resultado.quadros.filter((quadro) => quadro.linhas.length > 0 || quadro.demanda > 0);
  const solares = resultado.solar.ativo ? resultado.solar.materiais : [];
  const semCalculo = linhas.filter(({ semDim }) => semDim).map(({ id }) => id);
  const pontos = (n: number) => plural(n, 'ponto elétrico', 'pontos elétricos');
  const alertas = [
    resultado.semCircuito.n > 0 &&
      `${pontos(resultado.semCircuito.n)} sem circuito: informe o circuito nas propriedades.`,
    soltos.length > 0 && `${pontos(soltos.length)} sem eletroduto até o quadro: confira a metragem dos fios.`,
    semCalculo.length > 0 && `Circuitos sem dimensionamento, fora desta lista: ${semCalculo.join(', ')}.`,
    quadros.some(({ virtual }) => virtual) && 'Falta o quadro de distribuição na planta.',
  ];
  return {
    materiais: [
      ...condutos.map(({ conduto, metros }) => ({
        chave: `eletroduto:${conduto.tipo ?? 'corrugado'}:${conduto.diametro ?? DIAMETRO}`,
        nome: nomeDoConduto(conduto),
        qtd: comFolga(desenho, metros),
        un: 'm',
      })),
      ...[
        ...condutos.flatMap(({ dentro, metros }) =>
          dentro.flatMap(({ t, fase, linha }) => (linha ? condutor(desenho, linha, t, fase, metros) : [])),
        ),
        ...estimadas.flatMap((linha) =>
          condutoresDe(linha.brovela).flatMap((t, i) => condutor(desenho, linha, t, faseDe(linha, i), linha.L ?? 0)),
        ),
        ...quadros.flatMap((quadro) => alimentador(desenho, quadro, resultado.isolacao)),
      ].sort((a, b) => porNumero(a.chave, b.chave)),
      ...quadros.flatMap(({ modulos }) => modulos.flatMap(dispositivo)),
      ...solares.map((material) => ({ ...material, chave: `solar:${semAcento(material.nome)}` })),
    ],
    alertas: alertas.filter((alerta) => alerta !== false),
  };
}
