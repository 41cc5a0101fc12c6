import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { lerCompleto, lerRegistro } from '@/core/json';
import type { ModoDaEquipe } from '@/negocio/agenda/configuracao';

// The company's way of working and of driving: row 1 of `agenda_config` and of `rota_config`.

export const MODOS_OPERACAO = [
  {
    v: 'sozinho',
    t: 'Trabalho sozinho',
    d: 'Uma pessoa faz os atendimentos. Seleção de técnico e localização da equipe ficam ocultas.',
  },
  {
    v: 'junta',
    t: 'Uma equipe trabalha junta',
    d: 'Todos vão juntos ao mesmo atendimento. A rota conjunta aparece quando as paradas são da mesma equipe.',
  },
  {
    v: 'independente',
    t: 'Técnicos/equipes em atendimentos diferentes',
    d: 'Cada técnico ou equipe atende clientes diferentes no mesmo período.',
  },
] as const satisfies readonly { v: ModoDaEquipe; t: string; d: string }[];

export const RIGORES_ROTA = [
  { v: 'rigido', t: 'Rígido', d: 'Não aceita chegada depois da janela.' },
  { v: 'flexivel', t: 'Flexível', d: 'Aceita até 15 minutos além da janela e mostra quem atrasa.' },
  { v: 'avisar', t: 'Só avisar', d: 'Nunca bloqueia; cada atraso precisa ser confirmado ao aplicar.' },
] as const;

export type RigorRota = (typeof RIGORES_ROTA)[number]['v'];

export type RotaConfig = {
  km_por_litro: number;
  preco_combustivel: number | null;
  rigor_janela: RigorRota;
  /** True for a field that nobody has set yet. */
  padrao: Readonly<Record<string, unknown>>;
  custo_hora_padrao?: number | null;
  /** "endereco" starts a route at the base; anything else at the company. */
  origem_tipo?: string | null;
  endereco_base?: string | null;
  lat_base?: number | null;
  lng_base?: number | null;
  lat_empresa?: number | null;
  lng_empresa?: number | null;
  rotulo_empresa?: string | null;
  _dirty?: number | null;
};

const FORMA = /^((\d+|\d{1,3}(\.\d{3})+)(,\d+)?|\d+\.\d+)$/;

/** Without a comma, a point is the decimal mark: "1.000" is one. NaN for what is no number. */
export function lerDecimal(digitado: string) {
  const texto = digitado.trim();
  if (!FORMA.test(texto)) return Number.NaN;
  return Number(texto.includes(',') ? texto.replaceAll('.', '').replace(',', '.') : texto);
}

export function decimalCombustivel(texto: string, minimo: number, maximo: number) {
  if (!FORMA.test(texto.trim())) throw new Error('Informe um número válido.');
  const valor = lerDecimal(texto);
  if (valor >= minimo && valor <= maximo) return valor;
  throw new Error(`Use um valor entre ${minimo} e ${maximo}.`);
}

const linhaDaRota = (bd: Banco) =>
  bd.getFirstAsync<Omit<Partial<RotaConfig>, 'padrao'> & { padrao: string | null }>(
    'SELECT * FROM rota_config WHERE id = 1',
  );

export async function lerRotaConfig(bd: Banco): Promise<RotaConfig> {
  const linha = await linhaDaRota(bd);
  return {
    ...linha,
    km_por_litro: linha?.km_por_litro ?? 10,
    preco_combustivel: linha ? (linha.preco_combustivel ?? null) : 6,
    rigor_janela: linha?.rigor_janela || 'flexivel',
    padrao: lerCompleto<Registro>(linha?.padrao) ?? { km_por_litro: true, preco_combustivel: true },
  };
}

const CAMPOS = { agenda_config: ['modo_equipe'], rota_config: ['km_por_litro', 'preco_combustivel', 'rigor_janela'] };

export type TabelaDeConfig = keyof typeof CAMPOS;

export async function gravarConfigLocal(bd: Banco, tabela: TabelaDeConfig, valores: Registro) {
  const nomes = CAMPOS[tabela].filter((campo) => campo in valores);
  const campos = recortar(valores, nomes);
  if ('rigor_janela' in campos && !RIGORES_ROTA.some(({ v }) => v === campos.rigor_janela))
    throw new Error('Escolha um rigor válido.');
  if (nomes.length === 0) throw new Error('Nenhuma alteração informada.');

  await bd.transacao(async (tx) => {
    await tx.runAsync(`INSERT OR IGNORE INTO ${tabela} (id) VALUES (1)`);
    await atualizar(tx, tabela, 1, { ...campos, _dirty: 1, atualizado_em: agoraISO() });
    if (tabela === 'rota_config') {
      const escolhidos = Object.fromEntries(nomes.map((nome) => [nome, false]));
      const padrao = JSON.stringify({ ...lerRegistro((await linhaDaRota(tx))?.padrao), ...escolhidos });
      await atualizar(tx, tabela, 1, { padrao });
    }
    await enqueueSync(tx, tabela, 1, 'update', campos);
  });
}

const COMO_VIERAM = [
  'km_por_litro',
  'preco_combustivel',
  'custo_hora_padrao',
  'endereco_base',
  'lat_base',
  'lng_base',
  'lat_empresa',
  'lng_empresa',
  'rotulo_empresa',
];

/** The service's copy replaces the row, unless a change waits. Prices that the user may no longer see go in any case. */
export const aplicarRotaConfigPull = (bd: Banco, config: Registro) =>
  bd.transacao(async (tx) => {
    if (!('preco_combustivel' in config))
      await atualizar(tx, 'rota_config', 1, { preco_combustivel: null, custo_hora_padrao: null });
    if ((await linhaDaRota(tx))?._dirty) return;
    await tx.runAsync('INSERT OR IGNORE INTO rota_config (id) VALUES (1)');
    await atualizar(tx, 'rota_config', 1, {
      ...Object.fromEntries(COMO_VIERAM.map((campo) => [campo, config[campo] ?? null])),
      origem_tipo: config.origem_tipo ?? 'empresa',
      rigor_janela: config.rigor_janela ?? 'flexivel',
      padrao: JSON.stringify(config.padrao ?? {}),
      atualizado_em: agoraISO(),
    });
  });

export const lerExpediente = (bd: Banco) =>
  bd.getFirstAsync<Record<'jornada_inicio' | 'jornada_fim' | 'almoco_inicio' | 'almoco_fim', string | null>>(
    'SELECT jornada_inicio, jornada_fim, almoco_inicio, almoco_fim FROM agenda_config WHERE id = 1',
  );
