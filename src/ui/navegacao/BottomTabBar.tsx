import { memo, type Ref, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useCor } from '@/ui/tema/cores';
import { palette, shadow, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { CriarNovo } from './CriarNovo';
import { type Aba, goTab } from './goTab';
import { useNavegacao } from './rotas';
import { useBrovelaBook } from './useBrovelaBook';

/** The bar's height without the phone's own bottom edge: what screens leave free beneath their content. */
export const TAB_HEIGHT = 60;

type ItemDaBarra = {
  id: Aba;
  icon: NomeIcone;
  label: string;
  /** Without access to it the tab stays empty, so that the others keep their places. */
  modulo?: string;
  /** Shown only while the professionals' network is released, or only while it is not. */
  rede?: boolean;
};

const CENTRO = 'centro';

const ABAS_BARRA: (ItemDaBarra | typeof CENTRO)[] = [
  { id: 'Home', icon: 'home-outline', label: 'Início' },
  { id: 'Orcamentos', icon: 'clipboard-text-outline', label: 'Orçamentos', modulo: 'orcamentos' },
  CENTRO,
  { id: 'Feed', icon: 'web', label: 'BrovelaBook', rede: true },
  { id: 'Agenda', icon: 'calendar-outline', label: 'Agenda', modulo: 'agenda', rede: false },
  { id: 'Menu', icon: 'menu', label: 'Menu' },
];

type Props = {
  activeTab: Aba;
  /** The guided tours point at these two. */
  fabRef?: Ref<View>;
  menuRef?: Ref<View>;
};

/** The tabs at the foot of the main screens, each of which draws its own bar. */
export const BottomTabBar = memo(({ activeTab, fabRef, menuRef }: Props) => {
  const tema = useTheme();
  const marca = useCor('marca');
  const { bottom } = useSafeAreaInsets();
  const navegacao = useNavegacao();
  const { temAcesso, conhecido } = useModuloAccess();
  const { liberado } = useBrovelaBook();
  const [criando, setCriando] = useState(false);
  const ativa = activeTab === 'Agenda' && liberado ? 'Menu' : activeTab;

  return (
    <View
      role="tablist"
      style={[
        estilos.barra,
        shadow.md,
        {
          height: TAB_HEIGHT + bottom,
          paddingBottom: bottom,
          backgroundColor: tema.bgCard,
          borderTopColor: tema.border,
        },
      ]}
    >
      {ABAS_BARRA.map((item) => {
        if (item === CENTRO)
          return (
            <View key={item} style={estilos.vaga}>
              <Pressable
                ref={fabRef}
                role="button"
                aria-label="Criar novo"
                onPress={() => setCriando(true)}
                style={({ pressed }) => [estilos.mais, pressed && { opacity: 0.85 }]}
              >
                <Ico name="plus" size={30} color={palette.white} />
              </Pressable>
            </View>
          );
        const { id, icon, label, modulo, rede } = item;
        if (rede !== undefined && rede !== liberado) return null;
        // While the rights are on their way, the tab waits in its place.
        const esperando = modulo !== undefined && !conhecido;
        if (modulo && conhecido && !temAcesso(modulo)) return <View key={id} style={estilos.vaga} />;
        const selecionada = id === ativa;
        const cor = selecionada ? marca : tema.textMuted;
        return (
          <Pressable
            key={id}
            ref={id === 'Menu' ? menuRef : undefined}
            role="tab"
            aria-label={label}
            aria-selected={selecionada}
            disabled={esperando}
            onPress={() => goTab(navegacao, id)}
            style={[estilos.vaga, esperando && { opacity: 0.45 }]}
          >
            {selecionada && <View style={[estilos.capsula, { backgroundColor: `${tema.brand}18` }]} />}
            <Ico name={icon} size={19} color={cor} />
            <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={[estilos.rotulo, { color: cor }]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
      <CriarNovo aberto={criando} aoFechar={() => setCriando(false)} nosOrcamentos={activeTab === 'Orcamentos'} />
    </View>
  );
});

const estilos = StyleSheet.create({
  barra: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    flexDirection: 'row',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  vaga: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 7 },
  capsula: { position: 'absolute', top: 6, left: 10, right: 10, height: 30, borderRadius: 15 },
  rotulo: { fontSize: 9.5, fontWeight: '700' },
  mais: {
    width: 52,
    height: 52,
    marginTop: -44,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.brand,
    boxShadow: `0 6px 14px ${palette.brand}66`,
  },
});
