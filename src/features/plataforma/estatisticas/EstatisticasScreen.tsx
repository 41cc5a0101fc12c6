/*
 * Draws the platform statistics as one report, from a single query made when the screen is used.
 * `Relatorio` receives the query and hands the loaded data to the function inside, which passes
 * each branch of it to the section that draws it. The sections keep no state and differ mainly in
 * what they do with empty data: some cards disappear, others explain why there is nothing yet.
 */
import { useConsulta } from '@/ui/tela/useConsulta';
import { fmt } from '@/ui/textos/formatos';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { COR } from '../cores';
import { Relatorio, Secao } from '../pecas';
import { barraDoStatus, buscarEstatisticas, CORES, type Estatisticas, mesLabel, usuariosDe } from './estatisticas';
import { Barras, GraficoHoras, MiniBarChart } from './graficos';

/**
 * The status card stays and says so when there are no quotes, while the monthly and top company
 * cards vanish when empty. `valor_total` may arrive as text or null, hence `Number(valor_total ??
 * 0)`: "1500.50" becomes 1500.5 and null becomes 0. The rank in front of each company name also
 * keeps labels distinct, which matters because `Barras` uses the label as its key: two companies
 * of the same name become "1. Silva" and "2. Silva".
 */
const Orcamentos = ({ por_status, por_mes, top_empresas }: Estatisticas['orcamentos']) => (
  <>
    <Secao titulo="Orçamentos" />
    <Cartao>
      {por_status.length === 0 && <Texto tipo="legenda">Nenhum orçamento ainda.</Texto>}
      <Barras de={por_status.map(({ status, total }) => ({ ...barraDoStatus(status), total }))} />
    </Cartao>
    {por_mes.length > 0 && (
      <Cartao titulo="Por mês (últimos 6 meses)" cor="secundario">
        <MiniBarChart meses={por_mes} />
        {por_mes.map(({ mes, total, valor_total }) => (
          <Dado key={mes} rotulo={mesLabel(mes)} valor={`${total} orc. · ${fmt.brl(Number(valor_total ?? 0))}`} />
        ))}
      </Cartao>
    )}
    {top_empresas.length > 0 && (
      <Cartao titulo="Top empresas" cor="secundario">
        <Barras de={top_empresas.map(({ nome, total }, i) => ({ rotulo: `${i + 1}. ${nome}`, total }))} />
      </Cartao>
    )}
  </>
);

/**
 * The platform tiles show 0 when the service has no row for a system. An empty version list is
 * replaced by an explanation, but an empty device list simply removes its card.
 */
const Dispositivos = ({ usuarios }: Pick<Estatisticas, 'usuarios'>) => (
  <>
    <Secao titulo="App & Dispositivos" />
    <Quadros>
      <Quadro rotulo="iOS" valor={usuariosDe(usuarios, 'ios')} cor={CORES.azul} />
      <Quadro rotulo="Android" valor={usuariosDe(usuarios, 'android')} cor={CORES.verde} />
    </Quadros>
    {usuarios.por_versao.length > 0 ? (
      <Cartao titulo="Versões do app" cor="secundario">
        <Barras de={usuarios.por_versao.map(({ app_version, total }) => ({ rotulo: app_version, total }))} />
      </Cartao>
    ) : (
      <Cartao>
        <Texto tipo="legenda">Versões do app serão exibidas quando os usuários fizerem login pelo app mobile.</Texto>
      </Cartao>
    )}
    {usuarios.por_dispositivo.length > 0 && (
      <Cartao titulo="Dispositivos" cor="secundario">
        <Barras
          de={usuarios.por_dispositivo.map(({ device_model, total }) => ({
            rotulo: device_model,
            total,
            cor: CORES.cinza,
          }))}
        />
      </Cartao>
    )}
  </>
);

/**
 * A missing rate is not the same as a rate of zero: null shows a dash in a secondary tone, while 0
 * shows "0%" in amber. Green starts at 95 exactly, so 94.9 is still amber. `media_itens` is tested
 * with `??` for the same reason, and an average of 0 is printed as 0.
 */
const Sincronizacao = ({ total, taxa_sucesso: taxa, media_itens }: Estatisticas['sync']) => (
  <>
    <Secao titulo="Sincronização" />
    <Quadros>
      <Quadro porLinha={3} rotulo="Total syncs" valor={total} cor="marca" />
      <Quadro
        porLinha={3}
        rotulo="Taxa de sucesso"
        valor={taxa == null ? '—' : `${taxa}%`}
        cor={taxa == null ? 'secundario' : taxa >= 95 ? CORES.verde : CORES.amarelo}
      />
      <Quadro porLinha={3} rotulo="Itens/sync" valor={media_itens ?? '—'} cor="marca" />
    </Quadros>
    {total === 0 && (
      <Texto tipo="legenda" centro>
        Dados de sync aparecerão conforme o app móvel sincronizar.
      </Texto>
    )}
  </>
);

export function EstatisticasScreen() {
  const consulta = useConsulta(buscarEstatisticas);
  // The query has no subject, because the request takes no parameters. `buscarEstatisticas` may
  // resolve to null, so the data is read only inside the function given to `Relatorio`.
  return (
    <Relatorio titulo="Estatísticas" consulta={consulta} semBotao>
      {({ empresas, usuarios, orcamentos, sync, atividade }) => (
        <>
          <Quadros>
            <Quadro
              porLinha={3}
              rotulo="Empresas ativas"
              valor={empresas.ativas}
              nota={`de ${empresas.total} total`}
              cor="marca"
            />
            <Quadro
              porLinha={3}
              rotulo="Usuários ativos 7d"
              valor={usuarios.ativos_7d}
              nota={`${usuarios.ativos_30d} em 30d`}
              cor={CORES.verde}
            />
            <Quadro
              porLinha={3}
              rotulo="Orçamentos"
              valor={orcamentos.total}
              // A narrow tile may break before the slash.
              nota={`~${orcamentos.media_por_empresa}\u200b/empresa`}
              cor={COR.laranja}
            />
          </Quadros>
          <Orcamentos {...orcamentos} />
          <Dispositivos usuarios={usuarios} />
          <Sincronizacao {...sync} />
          <Secao titulo="Atividade por hora (auditoria)" />
          <Cartao>
            <GraficoHoras horas={atividade.por_hora} />
          </Cartao>
        </>
      )}
    </Relatorio>
  );
}
