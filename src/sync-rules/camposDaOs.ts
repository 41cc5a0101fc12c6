import type { Registro } from '@/core/db/linhas';

type Tipo = 'text' | 'id' | 'money' | 'number' | 'date' | 'time';

/** One field of a service order that people edit offline; `coluna` is its name at the service. */
export type CampoOs = { chave: string; nome: string; coluna: string; tipo: Tipo };

const campo = (chave: string, nome: string, tipo: Tipo = 'text', coluna = chave): CampoOs => ({
  chave,
  nome,
  coluna,
  tipo,
});

export const campos: readonly CampoOs[] = [
  campo('titulo', 'Título'),
  campo('tipo', 'Tipo'),
  campo('prioridade', 'Prioridade'),
  campo('status', 'Status'),
  campo('cliente_id', 'Cliente', 'id', 'id_cliente'),
  campo('cliente_nome', 'Nome do cliente'),
  campo('cliente_telefone', 'Telefone do cliente'),
  campo('endereco', 'Logradouro', 'text', 'exec_logradouro'),
  campo('exec_numero', 'Número'),
  campo('exec_complemento', 'Complemento'),
  campo('bairro', 'Bairro', 'text', 'exec_bairro'),
  campo('cidade', 'Cidade', 'text', 'exec_cidade'),
  campo('estado', 'Estado', 'text', 'exec_estado'),
  campo('valor', 'Valor estimado', 'money', 'valor_estimado'),
  campo('valor_final', 'Valor final', 'money'),
  campo('data_prevista', 'Data prevista', 'date'),
  campo('hora_prevista', 'Horário previsto', 'time'),
  campo('duracao_prevista_min', 'Duração prevista', 'id'), // no duration is as good as none
  campo('descricao', 'Descrição'),
  campo('obs_interna', 'Observação interna'),
  campo('obs_cliente', 'Observação para o cliente'),
  campo('contato_nome', 'Contato no local'),
  campo('contato_telefone', 'Telefone do contato'),
  campo('latitude', 'Latitude', 'number'),
  campo('longitude', 'Longitude', 'number'),
  campo('notas_tecnico', 'Notas do técnico'),
];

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
