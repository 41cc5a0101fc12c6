import type { Registro } from '@/core/db/linhas';
import { ordens } from '@/registros/ordens';

/** In an `id`, as in a length in minutes, 0 is as good as nothing. */
type Tipo = 'text' | 'id' | 'money' | 'number' | 'date' | 'time';

/** One field of a service order that people edit offline; `coluna` is its name at the service. */
export type CampoOs = { chave: string; nome: string; coluna: string; tipo: Tipo };

const NOMES = ordens.os.campos;
type Chave = keyof typeof NOMES;

/** The others are texts. */
const TIPOS: Partial<Record<Chave, Tipo>> = {
  cliente_id: 'id',
  valor: 'money',
  valor_final: 'money',
  data_prevista: 'date',
  hora_prevista: 'time',
  duracao_prevista_min: 'id',
  latitude: 'number',
  longitude: 'number',
};

/** The others have one name on both sides. */
const NO_SERVICO: Partial<Record<Chave, string>> = {
  cliente_id: 'id_cliente',
  endereco: 'exec_logradouro',
  bairro: 'exec_bairro',
  cidade: 'exec_cidade',
  estado: 'exec_estado',
  valor: 'valor_estimado',
};

export const noServico = (chave: Chave): string => NO_SERVICO[chave] ?? chave;

export const campos: readonly CampoOs[] = (Object.keys(NOMES) as Chave[]).map((chave) => ({
  chave,
  nome: NOMES[chave],
  coluna: noServico(chave),
  tipo: TIPOS[chave] ?? 'text',
}));

const achar = (nome: string) => campos.find(({ chave, coluna }) => chave === nome || coluna === nome);

/** The label of a field, by either of its names. */
export const nome = (chave: string): string => achar(chave)?.nome ?? chave;

/** The value in the form in which two of them can be compared. */
export function normalizar(chave: string, valor: unknown): unknown {
  const tipo = achar(chave)?.tipo;
  if (!tipo) return valor;
  if (valor === null || valor === undefined || valor === '') return tipo === 'money' ? 0 : null;
  if (tipo === 'text') return String(valor);
  if (tipo === 'date') return String(valor).slice(0, 10);
  if (tipo === 'time') return String(valor).slice(0, 5);
  const numero = Number(valor);
  if (!Number.isFinite(numero)) return valor;
  return tipo === 'id' ? numero || null : numero;
}

export const iguais = (chave: string, a: unknown, b: unknown): boolean => normalizar(chave, a) === normalizar(chave, b);

/** The changed fields: `dados` with their new values, `base` with their former ones. */
export function diferenca(antes: Registro, depois: Registro): { dados: Registro; base: Registro } {
  const mudados = campos.flatMap(({ chave }) =>
    chave in depois && !iguais(chave, antes[chave], depois[chave]) ? [chave] : [],
  );
  return {
    dados: Object.fromEntries(mudados.map((chave) => [chave, depois[chave]])),
    base: Object.fromEntries(mudados.map((chave) => [chave, antes[chave] ?? null])),
  };
}
