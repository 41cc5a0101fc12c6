/**
 * The first pull of a large company must cost little more than bare insertions, in steps that a screen does not notice;
 * a pull without news must cost next to nothing.
 */

import { semearDemo } from '@service/demo';
import { criarServico } from '@service/servidor';
import { novoBanco } from '@tests/node/bancoDeTeste';
import Database from 'better-sqlite3';
import { EMPRESA_GRANDE, encherEmpresa } from './apoio/empresa';
import { conferirRazao, conferirTempo } from './apoio/medida';

type Registro = Record<string, unknown>;

// On a phone SQLite works beside the script: only the time between its calls holds up the screen.
const medida = { comandos: 0, fim: 0, maiorPausa: 0 };
type Executar = (...parametros: unknown[]) => unknown;
const comando: Record<'run' | 'all', Executar> = Object.getPrototypeOf(new Database(':memory:').prepare('SELECT 1'));
for (const nome of ['run', 'all'] as const) {
  const executar = comando[nome];
  comando[nome] = function (...parametros) {
    medida.comandos++;
    medida.maiorPausa = Math.max(medida.maiorPausa, performance.now() - medida.fim);
    try {
      return executar.apply(this, parametros);
    } finally {
      medida.fim = performance.now();
    }
  };
}

const servico = await criarServico({ semear: semearDemo });
encherEmpresa(servico.armazem, EMPRESA_GRANDE);
process.env.EXPO_PUBLIC_SERVER_URL = servico.endereco;
const { api } = await import('@/core/session/api');
delete process.env.EXPO_PUBLIC_SERVER_URL; // or the next measurement would build its app for this service
const { login } = await import('@/core/session/login');
const { gravarDonoBanco } = await import('@/core/db/dono');
const { useAppStore } = await import('@/core/session/estado');
const { clearAllData, getDb } = await import('@/core/db/conexao');
const { COLUNAS } = await import('@/core/db/esquema');
const { pull } = await import('@/core/sync/chegada/pull');
const { preencherGanchos } = await import('@/core/sync/ganchos');
const { aplicarAtendimentoPull } = await import('@/features/visitas/preparacao/snapshot');
const { SENHA_DEMO } = await import('@service/demo');

// Of the features' shares in a pull, the one that writes something for every order.
preencherGanchos({ aplicarAtendimentoPull });

const TABELAS = [
  'clientes',
  'catalogo',
  'orcamentos',
  'orcamento_pacotes',
  'orcamento_itens',
  'orcamento_clausulas',
  'recibos',
  'os',
  'os_itens',
  'os_checklist',
  'os_notas',
  'agenda_visitas',
];

const { user } = await login('marina@demo.com.br', SENHA_DEMO);
const { data } = await api.get('/sync', { params: { since: '1970-01-01T00:00:00Z', vigentes: 1 }, timeout: 0 });
const { data: semNovidade } = await api.get('/sync', { params: { since: data.last_sync }, timeout: 0 });
const secoes = Object.fromEntries<Registro[]>(
  TABELAS.filter((tabela) => data[tabela].length > 0).map((tabela) => [tabela, data[tabela]]),
);
let resposta: unknown;
api.defaults.adapter = async (config) => ({
  data: config.url === '/sync' ? resposta : '{}',
  status: 200,
  statusText: '',
  headers: {},
  config,
});
useAppStore.getState().setUser(user);

async function medir(tarefa: () => Promise<unknown>) {
  const inicio = performance.now();
  Object.assign(medida, { comandos: 0, maiorPausa: 0, fim: inicio });
  await tarefa();
  return { ms: performance.now() - inicio, ...medida };
}

/** Each table's rows in one statement, without looking for anything. */
async function inserirTudo() {
  const bd = await novoBanco();
  return medir(() =>
    bd.transacao(async (tx) => {
      for (const [tabela, registros] of Object.entries(secoes)) {
        const colunas = Object.keys(registros[0] ?? {}).filter((coluna) => COLUNAS.get(tabela)?.has(coluna));
        const valores = colunas.map((_, i) => `json_extract(value, '$[${i}]')`);
        await tx.runAsync(
          `WITH r AS MATERIALIZED (SELECT value FROM json_each(?))
           INSERT INTO ${tabela} (${colunas}, server_id) SELECT ${valores}, ${valores[colunas.indexOf('id')]} FROM r`,
          [JSON.stringify(registros.map((registro) => colunas.map((coluna) => registro[coluna])))],
        );
      }
    }),
  );
}

async function comecarDeNovo() {
  await clearAllData();
  await gravarDonoBanco(await getDb(), { usuarioId: user.id, empresaId: user.empresa_id, nome: user.nome });
}

const receber = async (dados: unknown) => {
  resposta = dados;
  return medir(pull);
};

/** As it comes from the network: one piece of memory. */
const comoTexto = (dados: unknown) => Buffer.from(JSON.stringify(dados)).toString();
const menor = (numeros: readonly number[]) => Math.min(...numeros);
const duracoes = (medidas: readonly { ms: number }[]) => medidas.map(({ ms }) => ms);

const primeiros: { ms: number }[] = [];
const insercoes: { ms: number }[] = [];
for (let vez = 0; vez < 7; vez++) {
  await comecarDeNovo();
  primeiros.push(await receber(data)); // read already, as what is inserted
  insercoes.push(await inserirTudo());
}
const total = Object.values(secoes).reduce((soma, registros) => soma + registros.length, 0);
const piso = { nome: 'bare insertion', ms: menor(duracoes(insercoes)) };
conferirRazao(`first pull of ${total} records`, menor(duracoes(primeiros)), piso, 1.5);

// A busy machine lengthens some step of any run; one that is long by itself is so in each.
const maioresPausas: number[] = [];
const texto = comoTexto(data);
for (let vez = 0; vez < 7; vez++) {
  await comecarDeNovo();
  maioresPausas.push((await receber(texto)).maiorPausa);
}
conferirTempo('its longest step on the script thread, reading included', menor(maioresPausas), 50);

const semNovidades: { ms: number }[] = [];
for (let vez = 0; vez < 30; vez++) semNovidades.push(await receber(comoTexto(semNovidade)));
conferirTempo('pull without news', menor(duracoes(semNovidades)), 6);
