import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Divisa } from '@/ui/widgets/Arranjo';
import { Cartao as CartaoComum } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';

type Props = { titulo?: string; acao?: ReactNode; children: ReactNode };

/** A card of a calculator; hairlines separate what it holds. */
export const Cartao = ({ titulo, acao, children }: Props) => (
  <CartaoComum titulo={titulo} direita={acao}>
    {Children.map(Children.toArray(children), (filho, i) => (
      <Grupo>
        {i > 0 && <Divisa />}
        {filho}
      </Grupo>
    ))}
  </CartaoComum>
);

/** Controls without hairlines between them. */
export const Grupo = ({ children }: { children: ReactNode }) => <View style={estilos.grupo}>{children}</View>;

/** The small capital label above a control. */
export function Rotulo({ texto }: { texto: string }) {
  return <Texto tipo="rotulo">{texto.toUpperCase()}</Texto>;
}

/** What takes the result's place while data are missing. */
export function Aviso({ texto }: { texto: string }) {
  return (
    <Cartao>
      <Texto cor="secundario" centro style={estilos.aviso}>
        {texto}
      </Texto>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  grupo: { gap: spacing.md },
  aviso: { paddingVertical: spacing.md },
});
