import { useState } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { Folha } from '@/ui/folhas/Folha';
import { Janela } from '@/ui/folhas/Janela';
import { Veu } from '@/ui/folhas/Veu';
import { type Figura, figuras } from '@/ui/tema/figuras';
import { fontSize, fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { EscolhaDoTipo, type TipoDeOrcamento } from './EscolhaDoTipo';
import { type Destino, type RotaDePilha, type TelaInterna, useNavegacao } from './rotas';
import { useBrovelaBook } from './useBrovelaBook';

type Atalho = {
  label: string;
  figura: Figura;
  modulo: string;
  caminho: Destino | [rota: RotaDePilha, interna: TelaInterna];
};

const ATALHOS_CRIAR: Atalho[] = [
  {
    label: 'Novo orçamento',
    figura: 'orcamentos',
    modulo: 'orcamentos',
    caminho: ['Orcamentos', { screen: 'OrcamentoCreate' }],
  },
  {
    label: 'Emitir recibo',
    figura: 'recibos',
    modulo: 'recibos',
    caminho: ['Recibos', { screen: 'ReciboCreate' }],
  },
  {
    label: 'Novo cliente',
    figura: 'clientes',
    modulo: 'clientes',
    caminho: ['Clientes', { screen: 'ClienteCreate' }],
  },
  { label: 'Novo compromisso', figura: 'agenda', modulo: 'agenda', caminho: ['Agenda', { openModal: true }] },
  {
    label: 'Novo post na rede',
    figura: 'feed',
    modulo: 'rede',
    caminho: ['Feed', { screen: 'FeedCreate', initial: false }],
  },
  {
    label: 'Novo lançamento',
    figura: 'financeiro',
    modulo: 'relatorios',
    caminho: ['Relatorios', { openLancamento: true }],
  },
  {
    label: 'Novo projeto',
    figura: 'projetos',
    modulo: 'projetos',
    caminho: ['Projetos', { screen: 'ProjetosList', params: { openModal: true } }],
  },
  {
    label: 'Novo pedido de compra',
    figura: 'compras',
    modulo: 'compras',
    caminho: ['Compras', { screen: 'CompraCreate' }],
  },
];

/** A sheet must be gone before the next one, or another screen, can open. */
const aposFechar = (acao: () => void) => setTimeout(acao, 150);

type Props = {
  aberto: boolean;
  aoFechar: () => void;
  /** The bar stands inside the quotes stack: a new quote opens on top of it. */
  nosOrcamentos: boolean;
};

/** The shortcuts of the "+" button. A new quote is first asked for its type. */
export function CriarNovo({ aberto, aoFechar, nosOrcamentos }: Props) {
  const navegacao = useNavegacao();
  const [escolhendoTipo, setEscolhendoTipo] = useState(false);

  const abrir = ({ caminho }: Atalho) => {
    aoFechar();
    aposFechar(() => (caminho[0] === 'Orcamentos' ? setEscolhendoTipo(true) : navegacao.navigate(...caminho)));
  };
  const confirmarTipo = (tipo_servico?: TipoDeOrcamento) => {
    setEscolhendoTipo(false);
    const params = tipo_servico ? { tipo_servico } : undefined;
    aposFechar(() =>
      nosOrcamentos
        ? navegacao.navigate('OrcamentoCreate', params)
        : navegacao.navigate('Orcamentos', { screen: 'OrcamentoCreate', params }),
    );
  };
  return (
    <>
      <Folha visible={aberto} onClose={aoFechar}>
        <Atalhos aoEscolher={abrir} />
      </Folha>
      <Janela
        visible={escolhendoTipo}
        transparent
        animationType="fade"
        onRequestClose={() => setEscolhendoTipo(false)}
        statusBarTranslucent
      >
        <CaixaDoTipo aoFechar={() => setEscolhendoTipo(false)} aoEscolher={confirmarTipo} />
      </Janela>
    </>
  );
}

function Atalhos({ aoEscolher }: { aoEscolher: (atalho: Atalho) => void }) {
  const tema = useTheme();
  const { temAcesso } = useModuloAccess();
  const { liberado } = useBrovelaBook();
  const atalhos = ATALHOS_CRIAR.filter(
    ({ modulo, caminho }) => temAcesso(modulo) && (liberado || caminho[0] !== 'Feed'),
  );
  return (
    <>
      <Text role="heading" style={[estilos.cabecalho, { color: tema.textSecond }]}>
        CRIAR NOVO
      </Text>
      <ScrollView bounces={false}>
        {atalhos.map((atalho, i) => (
          <Pressable
            key={atalho.label}
            role="button"
            aria-label={atalho.label}
            onPress={() => aoEscolher(atalho)}
            style={({ pressed }) => [
              estilos.linha,
              i < atalhos.length - 1 && { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: tema.border },
              pressed && { backgroundColor: tema.bgMuted },
            ]}
          >
            <Image source={figuras[atalho.figura]} style={estilos.figura} />
            <Text style={[estilos.rotulo, { color: tema.text }]}>{atalho.label}</Text>
            <Ico name="chevron-right" size={20} color={tema.textMuted} />
          </Pressable>
        ))}
      </ScrollView>
    </>
  );
}

function CaixaDoTipo({ aoFechar, aoEscolher }: { aoFechar: () => void; aoEscolher: (tipo?: TipoDeOrcamento) => void }) {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[estilos.fundo, { paddingBottom: bottom + spacing.xxl }]}>
      <Veu onPress={aoFechar} />
      <View style={[estilos.caixa, { backgroundColor: tema.bgCard }]}>
        <EscolhaDoTipo aoEscolher={aoEscolher} />
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  fundo: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.42)' },
  cabecalho: {
    fontSize: fontSize.xs,
    fontWeight: fontWeight.bold,
    letterSpacing: 1.2,
    marginBottom: spacing.xs,
  },
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: 10,
  },
  figura: { width: 40, height: 40, borderRadius: 10 },
  rotulo: { flex: 1, fontSize: fontSize.md, fontWeight: fontWeight.semibold },
  caixa: { width: 280, borderRadius: radius.xl },
});
