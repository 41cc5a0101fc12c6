import { malInformado, numero, positivo, type Valor, vazio } from '@/engenharia/motores/numeros';
import { PerfisDistribuidora } from '@/engenharia/motores/perfisDistribuidora';
import type { Isolacao } from './tabelas';

/** The electrical settings of a project, checked and completed. */
export interface Config {
  fn: number;
  ff: number;
  /** °C */
  temp: number;
  /** breaking capacity of the protective devices, kA */
  icc: number;
  fiacao: string;
  isolacao: Isolacao;
  uso: string;
  perfil: string;
  aterramento: string;
  /** informed values keep the form they were typed in; empty when not informed */
  iccOrigem: Valor;
  dpsV: Valor;
  fasesEntrada: Valor;
  /** one text per value that was replaced */
  erros: string[];
  /** the project did not state both voltages */
  redePresumida: boolean;
  /** demand factors ("fd_ilum"…) and whatever else the project keeps here */
  [outra: string]: unknown;
}

const PADRAO = {
  fn: 127,
  ff: 220,
  temp: 30,
  icc: 5,
  fiacao: 'marcas',
  isolacao: 'pvc' as Isolacao,
  uso: 'residencial',
  perfil: '',
  aterramento: '',
  iccOrigem: '',
  dpsV: '',
  fasesEntrada: '',
};

const ATERRAMENTOS: readonly unknown[] = ['TN-S', 'TN-C-S', 'TN-C', 'TT', 'IT'];

type Checagem = readonly [chave: keyof typeof PADRAO, errado: (v: unknown) => boolean, mensagem: string];

const naoPositivo = (v: unknown) => positivo(v) === null;

/** A wrong value gives its message and falls back to the default. A message ending in ": " names the value. */
const CHECAGENS: readonly Checagem[] = [
  ['fn', naoPositivo, 'Tensão fase-neutro inválida: cálculo feito com 127 V'],
  ['ff', naoPositivo, 'Tensão fase-fase inválida: cálculo feito com 220 V'],
  ['temp', (v) => !Number.isFinite(v), 'Temperatura inválida: cálculo feito com 30 °C'],
  ['icc', naoPositivo, 'Capacidade de interrupção inválida: exibida como 5 kA'],
  ['isolacao', (v) => v !== 'pvc' && v !== 'epr', 'Isolação desconhecida: cálculo feito com PVC'],
  ['aterramento', (v) => !vazio(v) && !ATERRAMENTOS.includes(v), 'Tipo de aterramento desconhecido: '],
  ['iccOrigem', malInformado, 'Corrente de curto na origem inválida'],
  ['dpsV', malInformado, 'Tensão do DPS inválida'],
  ['fasesEntrada', (v) => !vazio(v) && ![1, 2, 3].includes(numero(v) ?? 0), 'Número de fases da alimentação inválido'],
  ['perfil', (v) => !vazio(v) && !PerfisDistribuidora.obter(v), 'Perfil de distribuidora indisponível: '],
];

export function config(eletrica?: Readonly<Record<string, unknown>> | null): Config {
  const informados = Object.entries(eletrica ?? {}).filter(([chave, v]) => chave !== 'erros' && !vazio(v));
  const CE: Config = {
    ...PADRAO,
    ...Object.fromEntries(informados),
    erros: [],
    redePresumida: vazio(eletrica?.fn) || vazio(eletrica?.ff),
  };
  for (const chave of ['fn', 'ff', 'temp', 'icc'] as const) CE[chave] = numero(CE[chave]) ?? Number.NaN;
  for (const [chave, errado, mensagem] of CHECAGENS) {
    const valor = CE[chave];
    if (!errado(valor)) continue;
    CE.erros.push(mensagem.endsWith(': ') ? mensagem + valor : mensagem);
    Object.assign(CE, { [chave]: PADRAO[chave] });
  }
  return CE;
}
