import { getDb } from '@/core/db/conexao';
import { api } from '@/core/session/api';
import { pull } from '@/core/sync/chegada/pull';
import { emitirSyncConcluido } from '@/core/sync/eventos';
import { localizar } from '@/core/sync/nomes/localizar';
import { alertar } from '@/platform/alertas';
import type { Botao } from '@/platform/alertas.tipos';
import type { Navegacao } from '@/ui/navegacao/rotas';

type Pedido = { prioridade: string; data_prevista?: string; descricao?: string };

/** Asks the service to open the service order of a warranty. */
export async function acionarGarantia(id: number, pedido: Pedido) {
  const { data } = await api.post<{ ok?: boolean; os_id?: number; os_numero?: string }>(
    `/garantias/${id}/acionar`,
    pedido,
    { leOk: true },
  );
  return data;
}

/** Brings what a request changed at the service, and the screens show it. Never fails. */
export const buscarMudancas = () => pull(true).then(emitirSyncConcluido, () => undefined);

const DESTINOS = {
  os: { rota: 'OS', screen: 'OSDetail', params: {} },
  orcamentos: { rota: 'Orcamentos', screen: 'OrcamentoDetail', params: { fromGarantias: true } },
} as const;
type Tabela = keyof typeof DESTINOS;
type Navegador = Pick<Navegacao, 'navigate'>;

function abrir({ navigate }: Navegador, tabela: Tabela, id: number | null) {
  const { rota, screen, params } = DESTINOS[tabela];
  if (id !== null) navigate(rota, { screen, params: { id, ...params } });
  else alertar('Ainda não está neste aparelho', 'Sincronize o aplicativo e tente de novo.');
}

/** Opens what a warranty's row names. A record that was not here when the row came is fetched. */
export async function abrirDaGarantia(navegador: Navegador, tabela: Tabela, id: number) {
  const linha = await (await getDb()).getFirstAsync(`SELECT 1 FROM ${tabela} WHERE id = ?`, [id]);
  abrir(navegador, tabela, linha ? id : await localizar(tabela, id));
}

/** The answers to the news that the service has opened an order, known here by another id. */
export const botoesDaOs = (navegador: Navegador, osId: number): Botao[] => [
  { texto: 'Ver OS', aoPressionar: async () => abrir(navegador, 'os', await localizar('os', osId)) },
  { texto: 'OK', estilo: 'cancelar' },
];
