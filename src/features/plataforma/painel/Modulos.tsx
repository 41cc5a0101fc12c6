import { StyleSheet } from 'react-native';
import { type RotaSemParametros, useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { ehIcone, Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { Separados } from '../pecas';
import { type DashboardDevResposta, exportarEmpresas } from './painel';

type Modulo = [titulo: string, detalhe: string, icone: string, rota: RotaSemParametros];

const modulos = ({
  hoje,
  empresas,
  usuarios,
  saude,
  ia_tickets_pendentes: tickets,
}: DashboardDevResposta): Modulo[] => [
  ['Auditoria', `${hoje.acoes_audit} eventos hoje`, 'magnify', 'DevAuditoria'],
  ['Empresas', `${empresas.total} cadastradas`, 'domain', 'DevEmpresas'],
  ['Usuários (global)', `${usuarios.total} usuários`, 'account-outline', 'DevUsuarios'],
  ['Monitor de Sync', 'Erros e pendências', 'refresh', 'DevSyncMonitor'],
  ['Anúncios', 'Comunicados da plataforma', 'bullhorn-outline', 'DevAnuncios'],
  ['Banners e central de ajuda', 'Carrossel do dashboard e artigos', 'image-multiple-outline', 'DevConteudo'],
  ['Ideias e problemas', 'Mensagens e respostas aos usuários', 'message-text-outline', 'DevIdeias'],
  ['Moderação do BrovelaBook', 'Denúncias e conteúdo oculto', 'shield-alert-outline', 'DevModeracao'],
  ['Suporte CRM', 'Histórico por usuário', 'headset', 'DevSuporteCrm'],
  [
    'Suporte IA (Ivrena)',
    tickets > 0 ? `${tickets} pergunta(s) aguardando resposta` : 'Nenhum ticket pendente',
    tickets > 0 ? '🔴' : '🤖',
    'DevIaTickets',
  ],
  ['Sugestões de Resposta Pronta', 'Revisar candidatos antes de ativar', 'lightbulb-outline', 'DevIaRespostasProntas'],
  ['Saúde do Sistema', `${saude.db ? 'DB OK' : 'DB ERRO'} · ${saude.response_ms}ms`, 'alert', 'DevSaude'],
  ['Configurações', 'Chaves da plataforma', 'cog-outline', 'DevConfig'],
  ['Estatísticas', 'Uso e métricas da plataforma', 'chart-bar', 'DevEstatisticas'],
  ['Insights', 'Alertas automáticos da plataforma', 'magnify', 'DevInsights'],
  ['Afiliados', 'Cupons, tiers e comissões', 'target', 'DevAfiliados'],
  ['Comissões de Afiliado', 'Revisar e marcar pagamentos', 'cash', 'DevComissoesAfiliado'],
];

type Props = { titulo: string; detalhe: string; icone: string; travado?: boolean; onPress: () => void };

const Entrada = ({ titulo, detalhe, icone, travado, onPress }: Props) => (
  <Toque
    rotulo={`${titulo}: ${detalhe}`}
    disabled={travado}
    onPress={onPress}
    style={[estilos.linha, travado && estilos.travada]}
  >
    <Coluna centro style={estilos.icone}>
      {ehIcone(icone) ? <Ico name={icone} size={22} color="secundario" /> : <Texto tamanho="lg">{icone}</Texto>}
    </Coluna>
    <Coluna flex gap={0}>
      <Texto tipo="destaque">{titulo}</Texto>
      <Texto tipo="legenda">{detalhe}</Texto>
    </Coluna>
    <Texto cor={travado ? 'apagado' : 'marca'}>{travado ? '🔒' : '→'}</Texto>
  </Toque>
);

export function Modulos({ painel }: { painel: DashboardDevResposta }) {
  const navegacao = useNavegacao();
  const exportar = useAcao(exportarEmpresas, { titulo: 'Erro ao exportar' });
  return (
    <Cartao rente>
      <Separados>
        {modulos(painel).map(([titulo, detalhe, icone, rota]) => (
          <Entrada
            key={rota}
            titulo={titulo}
            detalhe={detalhe}
            icone={icone}
            onPress={() => navegacao.navigate(rota)}
          />
        ))}
        <Entrada
          titulo="Exportar Empresas CSV"
          detalhe="Gera arquivo CSV com todas as empresas"
          icone={exportar.ocupada ? '⏳' : '📥'}
          travado={exportar.ocupada}
          onPress={exportar.executar}
        />
      </Separados>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  travada: { opacity: 0.4 },
  icone: { width: 28 },
});
