import { useAppStore } from '@/core/session/estado';
import { epocaAtual } from '@/core/session/sessao';
import { localizar } from '@/core/sync/nomes/localizar';
import { abrirDestinoDaNotificacao, enderecoDaRede } from '@/features/notificacoes/enderecos';
import type { Navegacao, RotaDePilha } from '@/ui/navegacao/rotas';

type Alvo = { campo: string; tabela: string; rota: RotaDePilha; screen: 'OSDetail' | 'OrcamentoDetail' };

const ORDEM: Alvo = { campo: 'os_id', tabela: 'os', rota: 'OS', screen: 'OSDetail' };

/** Kinds of notification about one record: the field with its id at the service, and where the record opens. */
const REGISTROS: Record<string, Alvo> = {
  orcamento_aprovado: {
    campo: 'orcamento_id',
    tabela: 'orcamentos',
    rota: 'Orcamentos',
    screen: 'OrcamentoDetail',
  },
  os_status: ORDEM,
  os_atribuida: ORDEM,
};

/** Opens what a tapped notification is about, if anything. With nobody signed in, that is nothing. */
export async function abrirNotificacao(navegador: Pick<Navegacao, 'navigate'>, dados: Record<string, unknown>) {
  if (!useAppStore.getState().isAuthenticated) return;
  const registro = REGISTROS[String(dados.tipo)];
  const idRemoto = Number(registro && dados[registro.campo]);
  if (registro && idRemoto) {
    const epoca = epocaAtual();
    const id = await localizar(registro.tabela, idRemoto);
    if (id !== null && epoca === epocaAtual())
      navegador.navigate(registro.rota, { screen: registro.screen, params: { id } });
    return;
  }
  const endereco = enderecoDaRede(dados.url);
  if (endereco) abrirDestinoDaNotificacao(navegador, endereco);
}
