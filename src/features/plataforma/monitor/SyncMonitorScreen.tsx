import { useState } from 'react';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { usePaginas } from '@/ui/tela/usePaginas';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { anotarFalha } from '../consultas';
import { formatDate } from '../formatos';
import { Lista } from '../Lista';
import { MONO, Separados } from '../pecas';
import { Estatisticas } from './Estatisticas';
import { buscarEstatisticasDeSync, buscarLogs, type LogDeSync } from './monitor';

const ABAS = [
  { key: 'stats', label: 'Estatísticas' },
  { key: 'logs', label: 'Logs' },
] as const;

const chave = ({ id }: LogDeSync) => id;

function Log({ log, aberto, onPress }: { log: LogDeSync; aberto: boolean; onPress: () => void }) {
  const falhou = log.erro_count > 0;
  return (
    <Cartao faixa={falhou ? 'perigo' : undefined} onPress={onPress}>
      <Separados>
        <Linha gap="xs">
          <Coluna flex gap={2}>
            <Texto tipo="destaque" linhas={1}>
              {log.empresa_nome ?? `Empresa #${log.empresa_id}`}
            </Texto>
            <Texto tipo="legenda">
              {juntar([
                log.usuario_nome || '?',
                formatDate(log.created_at),
                log.app_version && `v${log.app_version}`,
                log.ip,
              ])}
            </Texto>
          </Coluna>
          <Badge tom="sucesso" label={`✓${log.ok_count}`} />
          {falhou && <Badge tom="perigo" label={`✗${log.erro_count}`} />}
        </Linha>
        {aberto &&
          falhou &&
          log.erros?.map(({ entity, operation, objeto_id, erro }, i) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a batch's failures have no id, and never change
            <Coluna key={i} gap={2}>
              <Texto tipo="legenda">
                <Trecho peso="bold" cor="perigo">
                  {entity}
                </Trecho>
                {` ${operation}${objeto_id == null ? '' : ` #${objeto_id}`}`}
              </Texto>
              <Texto tamanho="sm" style={MONO}>
                {erro}
              </Texto>
            </Coluna>
          ))}
      </Separados>
    </Cartao>
  );
}

export function SyncMonitorScreen() {
  const [aba, setAba] = useState<'stats' | 'logs'>('stats');
  const [apenasErros, setApenasErros] = useState(false);
  const [aberto, setAberto] = useState<number>();
  const numeros = useConsulta(() => buscarEstatisticasDeSync().catch(anotarFalha('SyncMonitorScreen stats')));
  const logs = usePaginas(
    (pagina: number = 1) => buscarLogs(apenasErros, pagina).catch(anotarFalha('SyncMonitorScreen logs')),
    {
      assunto: [apenasErros],
      chave,
    },
  );
  const recarregar = async () => void (await Promise.all([numeros.recarregar(), logs.recarregar()]));
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const mudarAba = (nova: typeof aba) => {
    setAba(nova);
    if (nova === 'logs' && logs.itens.length === 0) void logs.recarregar();
  };

  return (
    <Tela titulo="Monitor de Sync" voltar>
      <Abas opcoes={ABAS} valor={aba} aoMudar={mudarAba} />
      {aba === 'stats' ? (
        <Carga carga={numeros}>
          {(dados) => (
            <Pagina refreshControl={refreshControl}>
              {dados ? (
                <Estatisticas {...dados} />
              ) : (
                <EmptyState icon="refresh" title="Sem dados de sincronização ainda" />
              )}
            </Pagina>
          )}
        </Carga>
      ) : (
        <>
          <Linha entre style={{ paddingHorizontal: spacing.lg, paddingTop: spacing.md }}>
            <Chip
              role="checkbox"
              label="Apenas erros"
              cor="perigo"
              selected={apenasErros}
              onPress={() => setApenasErros(!apenasErros)}
            />
            {logs.dados && <Texto tipo="legenda">{logs.dados.total} registros</Texto>}
          </Linha>
          <Lista
            consulta={{ ...logs, recarregar }}
            itens={logs.itens}
            chave={chave}
            vazio={{ icon: 'refresh', title: 'Nenhum log de sync encontrado' }}
          >
            {(log) => (
              <Log
                log={log}
                aberto={aberto === log.id}
                onPress={() => setAberto(aberto === log.id ? undefined : log.id)}
              />
            )}
          </Lista>
        </>
      )}
    </Tela>
  );
}
