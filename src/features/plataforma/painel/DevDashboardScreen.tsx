import type { PropsTela } from '@/ui/navegacao/rotas';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { COR } from '../cores';
import { formatDate, horaExata } from '../formatos';
import { Relatorio, Secao } from '../pecas';
import { Modulos } from './Modulos';
import { buscarPainel } from './painel';

const HOJE = [
  ['Orçamentos', 'orcamentos', 'clipboard-text-outline', COR.ciano],
  ['OS', 'os', 'wrench-outline', 'aviso'],
  ['Contratos', 'contratos', 'file-document-outline', COR.roxo],
  ['Recibos', 'recibos', 'receipt-text', 'sucesso'],
  ['Logins', 'logins', 'key-outline', COR.ciano],
  ['Posts', 'posts', 'comment-text-outline', 'aviso'],
  ['Ações audit', 'acoes_audit', 'chart-bar', 'neutro'],
] as const;

const METADE = { flex: 1, alignSelf: 'stretch' } as const;

const Total = ({ valor, rotulo, icone }: { valor: number; rotulo: string; icone: NomeIcone }) => (
  <Coluna gap={0}>
    <Linha entre>
      <Texto tipo="numero">{valor}</Texto>
      <Ico name={icone} size={22} color="marca" />
    </Linha>
    <Texto tipo="destaque">{rotulo}</Texto>
  </Coluna>
);

export function DevDashboardScreen({ navigation }: PropsTela<'DevDashboard'>) {
  const consulta = useConsulta(buscarPainel, { aCada: 30_000 });
  const subtitulo = consulta.dados && `↻ ${horaExata(consulta.dados.lidoEm)}`;
  return (
    <Relatorio titulo="Painel Dev" subtitulo={subtitulo} menu consulta={consulta} espera="Carregando plataforma...">
      {(painel) => {
        const { saude, empresas, usuarios, hoje, ultima_acao: ultima } = painel;
        return (
          <>
            <Cartao>
              <Linha entre quebra>
                <Coluna gap={0}>
                  <Texto tipo="titulo">Quarnel</Texto>
                  <Texto tipo="legenda">{`v${painel.versao_plataforma} · ${horaExata(painel.timestamp)}`}</Texto>
                </Coluna>
                <Linha>
                  <Badge label={saude.db ? 'DB OK' : 'DB ERRO'} tom={saude.db ? 'sucesso' : 'perigo'} />
                  <Badge label={`${saude.response_ms}ms`} tom="neutro" />
                </Linha>
              </Linha>
            </Cartao>
            <Secao titulo="PLATAFORMA" />
            <Linha>
              <Cartao style={METADE} onPress={() => navigation.navigate('DevEmpresas')}>
                <Total valor={empresas.total} rotulo="Empresas" icone="domain" />
                <Texto tipo="legenda" cor="sucesso">
                  {empresas.ativas} ativas
                  {empresas.pendentes > 0 && <Trecho cor="aviso">{`  ${empresas.pendentes} pend.`}</Trecho>}
                </Texto>
                {empresas.novas_7dias > 0 && (
                  <Badge size="sm" tom="marca" label={`+${empresas.novas_7dias} esta semana`} />
                )}
              </Cartao>
              <Cartao style={METADE} onPress={() => navigation.navigate('DevUsuarios')}>
                <Total valor={usuarios.total} rotulo="Usuários" icone="account-group-outline" />
                <Texto tipo="legenda" cor="sucesso">
                  {usuarios.ativos} ativos
                </Texto>
                {usuarios.online_agora > 0 ? (
                  <Badge size="sm" tom="sucesso" label={`● ${usuarios.online_agora} online agora`} />
                ) : (
                  <Badge size="sm" tom={COR.cinza} label="Nenhum online" />
                )}
              </Cartao>
            </Linha>
            <Secao titulo="HOJE" />
            <Quadros>
              {HOJE.map(([rotulo, campo, icone, cor]) => (
                <Quadro
                  key={campo}
                  porLinha={3}
                  rotulo={rotulo}
                  icone={icone}
                  valor={hoje[campo]}
                  cor={hoje[campo] > 0 ? cor : 'apagado'}
                />
              ))}
            </Quadros>
            {ultima && (
              <>
                <Secao titulo="ÚLTIMA ATIVIDADE" />
                <Cartao>
                  <Coluna gap={2}>
                    <Texto tipo="destaque" cor="marca">
                      {ultima.usuario_nome}
                    </Texto>
                    <Texto>{ultima.descricao}</Texto>
                    <Texto tipo="legenda">{formatDate(ultima.created_at)}</Texto>
                  </Coluna>
                </Cartao>
              </>
            )}
            <Secao titulo="MÓDULOS" />
            <Modulos painel={painel} />
          </>
        );
      }}
    </Relatorio>
  );
}
