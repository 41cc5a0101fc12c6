import { DrawerActions } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Operacao } from '@/negocio/operacao/useModoOperacao';
import { dataPorExtenso } from '@/negocio/ordens/regras';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { BarraDeStatus } from '@/ui/tela/BarraDeStatus';
import { useHoje } from '@/ui/tela/useHoje';
import { radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { flexao } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { Central } from './central';
import { CORES } from './fila';

const ABAS = [
  { key: 'atendimentos', label: 'Atendimentos', icone: 'clipboard-text-outline' },
  { key: 'fila', label: 'Fila', icone: 'format-list-bulleted' },
  { key: 'equipes', label: 'Equipes', icone: 'account-group-outline' },
  { key: 'distribuicao', label: 'Distribuição', icone: 'view-column-outline' },
  { key: 'fechamento', label: 'Fechamento', icone: 'clipboard-check-outline' },
] as const;

export type AbaDaCentral = (typeof ABAS)[number]['key'];

type Props = {
  aba: AbaDaCentral;
  aoMudar: (aba: AbaDaCentral) => void;
  comOs: boolean;
  central: Central | null;
  falhou: boolean;
  operacao: Operacao;
};

export function Cabecalho({ aba, aoMudar, comOs, central, falhou, operacao }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  const abrir = useAbrir();
  const navegacao = useNavegacao();
  const { top } = useSafeAreaInsets();
  return (
    <View style={{ backgroundColor: tema.bgCard, paddingTop: top + spacing.xs }}>
      <BarraDeStatus style={escuro ? 'light' : 'dark'} />
      <Coluna gap="xs" style={estilos.topo}>
        <Linha entre>
          <Link texto="‹ Menu" rotulo="Abrir menu" onPress={() => navegacao.dispatch(DrawerActions.openDrawer())} />
          <Texto tipo="legenda">{dataPorExtenso(useHoje())}</Texto>
        </Linha>
        <Texto role="heading" tipo="titulo">
          Central de operações
        </Texto>
        {/* Keeps its room when empty, so that the tabs stay under the finger. */}
        <View style={estilos.resumo}>{aba !== 'atendimentos' && <Resumo central={central} falhou={falhou} />}</View>
        {operacao.executor?.tecnico_id || operacao.tecnicoLocal ? (
          <Link texto="Minha jornada ↗" style={estilos.jornada} onPress={() => abrir('MinhaJornada')} />
        ) : null}
        <Texto tipo="legenda" tamanho="xs">
          A Central organiza a execução das OS geradas dos orçamentos aprovados.
        </Texto>
      </Coluna>
      <Abas empilhadas opcoes={ABAS.slice(comOs ? 0 : 1)} valor={aba} aoMudar={aoMudar}>
        {operacao.visibilidade?.localizacao_equipe ? (
          <Link
            texto="Mapa ↗"
            rotulo="Abrir localização da equipe no mapa"
            style={estilos.mapa}
            onPress={() => abrir('LocalizacaoEquipe', { origem: 'central' })}
          />
        ) : null}
      </Abas>
    </View>
  );
}

function Resumo({ central, falhou }: Pick<Props, 'central' | 'falhou'>) {
  const tema = useTheme();
  if (falhou) return <Texto cor="perigo">Não foi possível ler a operação neste aparelho.</Texto>;
  if (!central) return <Texto cor="secundario">Carregando…</Texto>;
  const { doDia, atrasadas, impedimentos, deOutroDia, linhas } = central;
  const contas = [
    { n: doDia.length, palavra: flexao(doDia.length, 'visita') },
    { n: atrasadas.length, palavra: flexao(atrasadas.length, 'atrasada'), alerta: true },
    { n: impedimentos.length, palavra: flexao(impedimentos.length, 'impedimento'), alerta: true },
    { n: deOutroDia.length, palavra: 'de outro dia', alerta: true },
    { n: linhas.filter(({ estado }) => estado.campo).length, palavra: 'em campo' },
  ].filter(({ n, alerta }) => n > 0 || !alerta);
  return (
    <Linha quebra gap={6} accessible role="group" aria-label={contas.map((c) => `${c.n} ${c.palavra}`).join(', ')}>
      {contas.map(({ n, palavra, alerta }) => (
        <Texto key={palavra} tipo="legenda" style={[estilos.conta, { backgroundColor: tema.bgMuted }]}>
          <Trecho peso="extrabold" cor={alerta ? CORES.vermelho : 'texto'}>
            {n}
          </Trecho>{' '}
          {palavra}
        </Texto>
      ))}
    </Linha>
  );
}

const estilos = StyleSheet.create({
  topo: { paddingHorizontal: spacing.lg },
  resumo: { minHeight: 24, justifyContent: 'center' },
  jornada: { alignSelf: 'flex-start', paddingVertical: 2 },
  mapa: { paddingHorizontal: spacing.md },
  conta: { paddingHorizontal: 10, paddingVertical: 3, borderRadius: radius.full, overflow: 'hidden' },
});
