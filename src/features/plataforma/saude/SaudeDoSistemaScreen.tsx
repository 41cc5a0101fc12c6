import type { ReactNode } from 'react';
import { useConsulta } from '@/ui/tela/useConsulta';
import type { Cor } from '@/ui/tema/cores';
import { comMilhares } from '@/ui/textos/formatos';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { COR } from '../cores';
import { horaExata } from '../formatos';
import { Relatorio } from '../pecas';
import { buscarSaude, cpuCor, diskCor, ramCor, type Saude, statusGlobal } from './saude';

const VEREDITOS = {
  ok: { titulo: 'TUDO OK', icone: 'check-circle', tom: 'sucesso' },
  atencao: { titulo: 'ATENÇÃO', icone: 'alert-circle-outline', tom: 'aviso' },
  critico: { titulo: 'CRÍTICO', icone: 'alert-circle', tom: 'perigo' },
} as const;

type Selo = [label: string, tom: Cor];
const OK: Selo = ['OK', 'sucesso'];

function Peca({ selo, children, ...cartao }: { titulo: string; icone: NomeIcone; selo?: Selo; children?: ReactNode }) {
  const emblema = selo && <Badge label={selo[0]} tom={selo[1]} />;
  // A long one would squeeze the title.
  const curto = selo && selo[0].length <= 12;
  return (
    <Cartao {...cartao} cor="secundario" direita={curto && emblema}>
      {!curto && emblema}
      {children}
    </Cartao>
  );
}

const Servicos = ({ db, agendador, redis }: Pick<Saude, 'db' | 'agendador' | 'redis'>) => (
  <>
    <Peca titulo="BANCO DE DADOS" icone="file-cabinet" selo={db.ok ? OK : ['ERRO', 'perigo']}>
      {db.ok ? (
        <>
          <Dado rotulo="Tamanho" valor={db.size_human ?? '—'} />
          <Dado
            rotulo="Resposta"
            valor={db.response_ms == null ? '—' : `${db.response_ms} ms`}
            cor={(db.response_ms ?? 0) > 200 ? 'aviso' : 'sucesso'}
          />
        </>
      ) : (
        <Texto cor="perigo">{db.erro}</Texto>
      )}
    </Peca>
    {agendador && (
      <Peca
        titulo="AGENDADOR DE TAREFAS"
        icone="clock-outline"
        selo={agendador.ok ? OK : [`ERRO — ${agendador.ultima_em ? 'Parado' : 'Nunca rodou'}`, 'perigo']}
      >
        <Texto tipo="legenda">
          {agendador.minutos_atras == null
            ? 'Nenhuma execução registrada.'
            : `Última execução há ${agendador.minutos_atras} min.`}
          {!agendador.ok && ' Configure no servidor o cron: * * * * * php artisan schedule:run'}
        </Texto>
      </Peca>
    )}
    <Peca
      titulo="REDIS (CACHE)"
      icone="lightning-bolt"
      selo={redis.ok ? OK : ['ERRO — Não configurado ou offline', 'perigo']}
    >
      {!redis.ok && redis.erro ? (
        <Texto tipo="legenda" cor={COR.cinza} linhas={2}>
          {redis.erro}
        </Texto>
      ) : null}
      {!redis.ok && (
        <Texto tipo="legenda">
          Instale Redis no servidor e configure REDIS_HOST no .env para habilitar cache e filas.
        </Texto>
      )}
    </Peca>
  </>
);

const CARGAS = [
  ['1 min', 'load_1'],
  ['5 min', 'load_5'],
  ['15 min', 'load_15'],
] as const;

const Maquina = ({ disco, cpu, ram }: Pick<Saude, 'disco' | 'cpu' | 'ram'>) => (
  <>
    <Peca
      titulo="ARMAZENAMENTO EM DISCO"
      icone="content-save-outline"
      selo={disco.uso_pct == null ? undefined : [`${disco.uso_pct}% usado`, diskCor(disco.uso_pct)]}
    >
      {disco.uso_pct != null && <Progresso rotulo="Uso do disco" parte={disco.uso_pct} cor={diskCor(disco.uso_pct)} />}
      <Dado rotulo="Livre" valor={disco.free_human ?? '—'} />
      <Dado rotulo="Total" valor={disco.total_human ?? '—'} />
    </Peca>
    <Peca
      titulo="CPU (LOAD AVERAGE)"
      icone="monitor"
      selo={cpu.disponivel ? undefined : ['Indisponível no SO', COR.cinza]}
    >
      {cpu.disponivel ? (
        <Quadros>
          {CARGAS.map(([rotulo, campo]) => {
            const carga = cpu[campo];
            return (
              <Quadro
                key={campo}
                porLinha={3}
                escolhido
                rotulo={rotulo}
                valor={carga?.toFixed(2) ?? '—'}
                cor={carga == null ? COR.cinza : cpuCor(carga)}
              />
            );
          })}
        </Quadros>
      ) : (
        <Texto tipo="legenda">sys_getloadavg() não disponível neste sistema operacional (Windows).</Texto>
      )}
    </Peca>
    <Peca titulo="RAM (PHP)" icone="brain">
      <Dado rotulo="Uso atual" valor={`${ram.php_mb} MB`} />
      <Dado rotulo="Pico" valor={`${ram.php_peak_mb} MB`} />
    </Peca>
    {ram.sistema && (
      <Peca titulo="RAM (SISTEMA)" icone="disc" selo={[`${ram.sistema.uso_pct}% usado`, ramCor(ram.sistema.uso_pct)]}>
        <Progresso rotulo="Uso da memória" parte={ram.sistema.uso_pct} cor={ramCor(ram.sistema.uso_pct)} />
        <Dado rotulo="Livre" valor={`${ram.sistema.livre_mb} MB`} />
        <Dado rotulo="Total" valor={`${ram.sistema.total_mb} MB`} />
      </Peca>
    )}
  </>
);

function seloDaFila(falhas: number | null): Selo {
  if (falhas == null) return ['Tabela failed_jobs não encontrada', COR.cinza];
  return falhas > 0 ? [`${falhas} com falha`, 'perigo'] : ['Sem falhas', 'sucesso'];
}

const Aplicacao = ({ fila, app }: Pick<Saude, 'fila' | 'app'>) => (
  <>
    <Peca titulo="FILA DE JOBS" icone="clipboard-text-outline" selo={seloDaFila(fila.failed)}>
      {(fila.failed ?? 0) > 0 && (
        <Texto tipo="legenda" cor="aviso">
          Execute `php artisan queue:retry all` para reprocessar, ou `queue:flush` para limpar.
        </Texto>
      )}
    </Peca>
    <Peca titulo="APLICAÇÃO" icone="information-outline" selo={app.debug ? ['DEBUG ATIVO', 'perigo'] : undefined}>
      <Dado rotulo="Ambiente" valor={app.env} cor={app.env === 'production' ? 'sucesso' : 'aviso'} />
      <Dado rotulo="Debug" valor={app.debug ? 'SIM' : 'Não'} cor={app.debug ? 'perigo' : 'sucesso'} />
      <Dado rotulo="Empresas" valor={comMilhares(String(app.empresas))} />
      <Dado rotulo="Usuários" valor={comMilhares(String(app.usuarios))} />
    </Peca>
  </>
);

export function SaudeDoSistemaScreen() {
  const consulta = useConsulta(buscarSaude, { aCada: 30_000 });
  const hora = consulta.dados && horaExata(consulta.dados.checado_em);
  return (
    <Relatorio
      titulo="Saúde do Sistema"
      subtitulo={hora && `↻ ${hora}`}
      consulta={consulta}
      espera="Verificando sistema..."
    >
      {(saude) => (
        <>
          <Aviso {...VEREDITOS[statusGlobal(saude)]} texto={`Verificado ${hora} · ${saude.response_ms}ms`} />
          <Servicos {...saude} />
          <Maquina {...saude} />
          <Aplicacao {...saude} />
        </>
      )}
    </Relatorio>
  );
}
