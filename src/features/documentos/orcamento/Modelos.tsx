import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { corNaBarra, LAYOUTS_LINK, TEMPLATES_DOCUMENTO } from '../templates';
import { ICONES_TEMPLATE } from './icones';

type Opcao = { key: string; nome: string; cor: string; rotulo: string; desenhar: (cor: string) => ReactNode };
type Props = { valor: string; aoMudar: (key: string) => void };

function Modelos({ opcoes, valor, aoMudar }: Props & { opcoes: readonly Opcao[] }) {
  return (
    <Linha role="radiogroup" gap="xs" style={estilos.fileira}>
      {opcoes.map(({ key, nome, rotulo, desenhar, ...opcao }) => {
        const atual = key === valor;
        const cor = atual ? corNaBarra(opcao.cor) : palette.neutral300;
        return (
          <Toque
            key={key}
            role="radio"
            aria-checked={atual}
            rotulo={rotulo}
            onPress={() => atual || aoMudar(key)}
            style={[estilos.chip, atual && { borderColor: cor, backgroundColor: `${cor}22` }]}
          >
            {desenhar(cor)}
            {atual && (
              <Texto cor={cor} exata tamanho="sm" peso="bold">
                {nome}
              </Texto>
            )}
          </Toque>
        );
      })}
    </Linha>
  );
}

const DO_PDF = TEMPLATES_DOCUMENTO.map((template): Opcao => {
  const Icone = ICONES_TEMPLATE[template.key];
  return { ...template, rotulo: template.nome, desenhar: (cor) => <Icone size={15} color={cor} /> };
});
const DO_LINK = LAYOUTS_LINK.map(
  (layout): Opcao => ({
    ...layout,
    rotulo: `${layout.nome}: ${layout.descricao}`,
    desenhar: (cor) => <Ico name={layout.icone} color={cor} />,
  }),
);

export const ModelosDoPdf = (props: Props) => <Modelos opcoes={DO_PDF} {...props} />;
export const ModelosDoLink = (props: Props) => <Modelos opcoes={DO_LINK} {...props} />;

const estilos = StyleSheet.create({
  fileira: { paddingHorizontal: spacing.md, paddingTop: spacing.sm },
  chip: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    height: 38,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
    borderWidth: 1,
    borderColor: palette.neutral700,
  },
});
