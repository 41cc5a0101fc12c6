import { useDrawerStatus } from '@react-navigation/drawer';
import { useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppStore } from '@/core/session/estado';
import { useCor } from '@/ui/tema/cores';
import { fontSize, fontWeight, palette, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { primeirasLetras } from '@/ui/textos/nomes';
import { Ico } from '@/ui/widgets/Ico';
import type { Entrada, EntradaDaConta } from './menu';
import { useSair } from './useSair';

type Props = {
  entradas: EntradaDaConta[];
  rotaAtual: string | undefined;
  aoAbrir: (entrada: Pick<Entrada, 'rota'>) => void;
};

/** Who is signed in, at the foot of the menu, with the shortcuts of their account and the way out. */
export function ContaNoMenu({ entradas, rotaAtual, aoAbrir }: Props) {
  const tema = useTheme();
  const marca = useCor('marca');
  const { bottom } = useSafeAreaInsets();
  const user = useAppStore((estado) => estado.user);
  const [aberto, setAberto] = useState(false);
  const { saindo, sair } = useSair(() => aoAbrir({ rota: 'Sync' }));
  // Next time the menu opens as usual, without these shortcuts.
  const menuFechado = useDrawerStatus() === 'closed';
  useEffect(() => {
    if (menuFechado) setAberto(false);
  }, [menuFechado]);

  return (
    <>
      {aberto && (
        <Pressable aria-label="Fechar menu da conta" onPress={() => setAberto(false)} style={StyleSheet.absoluteFill} />
      )}
      <View>
        {aberto && (
          <View
            role="menu"
            style={[estilos.menu, shadow.lg, { backgroundColor: tema.bgCard, borderColor: tema.border }]}
          >
            {entradas.map(({ rotulo, rota, icone, separada }, i) => (
              <View key={rotulo}>
                {separada && i > 0 && <Separador />}
                <Opcao
                  rotulo={rotulo}
                  icone={icone}
                  cor={rota === rotaAtual ? marca : tema.text}
                  onPress={() => aoAbrir({ rota })}
                />
              </View>
            ))}
            {entradas.length > 0 && <Separador />}
            {/* The menu stays open: signing out takes a while, and this entry tells so. */}
            <Opcao
              rotulo={saindo ? 'Saindo...' : 'Sair da conta'}
              icone="logout-variant"
              cor={palette.red}
              ocupada={saindo}
              onPress={sair}
            />
          </View>
        )}
        <Pressable
          role="button"
          aria-label={`Conta de ${user?.nome ?? 'usuário'}: abrir atalhos`}
          aria-expanded={aberto}
          onPress={() => setAberto(!aberto)}
          style={[estilos.conta, { borderTopColor: tema.border, paddingBottom: bottom + spacing.sm }]}
        >
          <View style={[estilos.inicial, { backgroundColor: tema.brand }]}>
            <Text style={estilos.letra}>{primeirasLetras(user?.nome)}</Text>
          </View>
          <View style={{ flex: 1 }}>
            <Text numberOfLines={1} style={[estilos.nome, { color: tema.text }]}>
              {user?.nome || 'Usuário'}
            </Text>
            <Text numberOfLines={1} style={{ color: tema.textSecond, fontSize: fontSize.sm }}>
              {user?.cargo || 'Usuário'}
            </Text>
          </View>
          <Ico name={aberto ? 'chevron-down' : 'chevron-up'} size={20} color={tema.textSecond} />
        </Pressable>
      </View>
    </>
  );
}

function Separador() {
  return <View style={[estilos.separador, { backgroundColor: useTheme().border }]} />;
}

type PropsOpcao = Pick<Entrada, 'rotulo' | 'icone'> & { cor: string; ocupada?: boolean; onPress: () => void };

function Opcao({ rotulo, icone, cor, ocupada = false, onPress }: PropsOpcao) {
  const tema = useTheme();
  return (
    <Pressable
      role="menuitem"
      aria-label={rotulo}
      disabled={ocupada}
      onPress={onPress}
      style={({ pressed }) => [estilos.opcao, pressed && { backgroundColor: tema.bgMuted }]}
    >
      {ocupada ? <ActivityIndicator size="small" color={cor} /> : <Ico name={icone} size={19} color={cor} />}
      <Text style={{ color: cor, fontSize: fontSize.base }}>{rotulo}</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  menu: {
    position: 'absolute',
    left: spacing.md,
    right: spacing.md,
    bottom: '100%',
    marginBottom: spacing.sm,
    paddingVertical: spacing.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.lg,
  },
  opcao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 46,
    paddingHorizontal: spacing.lg,
  },
  separador: { height: StyleSheet.hairlineWidth, marginVertical: spacing.xs },
  conta: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingTop: spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  inicial: { width: 40, height: 40, borderRadius: radius.md, alignItems: 'center', justifyContent: 'center' },
  letra: { color: palette.white, fontSize: fontSize.lg, fontWeight: fontWeight.extrabold },
  nome: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
});
