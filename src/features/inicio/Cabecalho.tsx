import { LinearGradient } from 'expo-linear-gradient';
import { memo, type Ref } from 'react';
import { StyleSheet, type View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppStore } from '@/core/session/estado';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { BarraDeStatus } from '@/ui/tela/BarraDeStatus';
import { BellButton } from '@/ui/tela/BellButton';
import { useHora } from '@/ui/tela/useHoje';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { LogoEmpresa } from '@/ui/widgets/LogoEmpresa';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { saudar } from './regras';

const DEGRADE = ['#0e7490', palette.brandDark] as const;
const ALTURA_DA_LOGO = 34;

/** How far the cards reach into the band. */
export const SOBREPOSICAO = 44;

type Props = { logo: string | null | undefined; empresaRef: Ref<View> };

/** The band with the greeting, the bell and the company's logo. */
export const Cabecalho = memo(({ logo, empresaRef }: Props) => {
  const { navigate } = useNavegacao();
  const { top } = useSafeAreaInsets();
  const user = useAppStore((estado) => estado.user);
  useHora(); // the greeting and the date follow it
  const { primeira, segunda } = saudar(new Date(), user?.nome, user?.empresa_nome);
  return (
    <LinearGradient colors={DEGRADE} style={[estilos.faixa, { paddingTop: top + spacing.lg }]}>
      <BarraDeStatus style="light" />
      <Linha>
        <Texto role="heading" tipo="titulo" tamanho="2xl" cor="branco" linhas={1} flex>
          {primeira}
        </Texto>
        <BellButton cor="branco" borda={palette.brandDark} />
        <Toque ref={empresaRef} rotulo="Dados da empresa" onPress={() => navigate('EmpresaConfig')}>
          {logo ? (
            <LogoEmpresa uri={logo} altura={ALTURA_DA_LOGO} maxLargura={62} estilo={estilos.logo} acessivel={false} />
          ) : (
            <Coluna centro style={estilos.semLogo}>
              <Ico name="domain" size={20} color="branco" />
            </Coluna>
          )}
        </Toque>
      </Linha>
      <Texto tamanho="sm" cor="branco" linhas={1} style={estilos.segunda}>
        {segunda}
      </Texto>
    </LinearGradient>
  );
});

const estilos = StyleSheet.create({
  faixa: {
    paddingHorizontal: spacing.lg,
    paddingBottom: SOBREPOSICAO + spacing.lg,
    borderBottomLeftRadius: radius.xxl,
    borderBottomRightRadius: radius.xxl,
  },
  segunda: { marginTop: -2, opacity: 0.92 },
  logo: { borderRadius: radius.sm, backgroundColor: palette.white },
  semLogo: {
    width: ALTURA_DA_LOGO,
    height: ALTURA_DA_LOGO,
    justifyContent: 'center',
    borderRadius: radius.sm,
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
});
