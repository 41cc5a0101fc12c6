import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { type Carga as Leitura, useCarga } from '@/ui/tela/useCarga';
import { palette, SempreEscuro, spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Link } from '@/ui/widgets/Toque';
import { type Documento, lerDocumento } from './documento';

export type CargaDoDocumento = Leitura<Documento | null>;
type Props = { id: number; titulo: string; children: (documento: Documento, carga: CargaDoDocumento) => ReactNode };

/** The desk on which a quote's document lies: dark in both appearances. */
export function TelaDoDocumento({ id, titulo, children }: Props) {
  const navegacao = useNavegacao();
  const carga = useCarga((bd) => lerDocumento(bd, id), { assunto: [id] });
  return (
    <SempreEscuro value>
      <Tela
        titulo={titulo}
        barra={palette.neutral900}
        fundo={<View style={[StyleSheet.absoluteFill, estilos.mesa]} />}
        antesDoTitulo={<Link texto="Cancelar" cor="perigo" style={estilos.cancelar} onPress={navegacao.goBack} />}
      >
        <Carga carga={carga}>
          {(documento) =>
            documento ? (
              children(documento, carga)
            ) : (
              <EmptyState iconName="file-hidden" title="Orçamento não encontrado" />
            )
          }
        </Carga>
      </Tela>
    </SempreEscuro>
  );
}

export const Ferramentas = ({ children }: { children: ReactNode }) => (
  <Linha entre style={estilos.ferramentas}>
    {children}
  </Linha>
);

const estilos = StyleSheet.create({
  mesa: { backgroundColor: palette.neutral900 },
  cancelar: { marginRight: spacing.sm },
  ferramentas: { paddingHorizontal: spacing.md, paddingVertical: spacing.xs },
});
