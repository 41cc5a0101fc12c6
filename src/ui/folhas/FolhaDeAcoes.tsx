import { Fragment, type ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { type Cor, useCor } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { CabecalhoDaFolha } from './CabecalhoDaFolha';
import { Folha } from './Folha';

export type Entrada = {
  icon: NomeIcone;
  label: string;
  descricao?: string;
  cor?: Cor;
  /** A line above it sets it off. */
  separada?: boolean;
  ocupada?: boolean;
  run: () => unknown;
};

/** An entry that does not apply is `false`. */
export type Entradas = readonly (Entrada | false)[];

type Props = {
  visible: boolean;
  titulo: string;
  subtitulo?: string;
  entradas: Entradas;
  /** Milliseconds between the sheet's closing and the entry's action. */
  espera?: number;
  onClose: () => void;
  /** Beneath the entries. */
  children?: ReactNode;
};

/** What can be done with a record. Choosing closes the sheet. */
export function FolhaDeAcoes({ visible, titulo, subtitulo, entradas, espera = 0, onClose, children }: Props) {
  const { height } = useWindowDimensions();
  const marca = useCor('marca');
  const escolher = ({ run }: Entrada) => {
    if (!visible) return; // a second tap, while the sheet fades
    onClose();
    setTimeout(run, espera);
  };
  return (
    <Folha visible={visible} onClose={onClose}>
      <CabecalhoDaFolha titulo={titulo} subtitulo={subtitulo} aoFechar={onClose} />
      <ScrollView style={[estilos.lista, { maxHeight: height * 0.75 - 130 }]}>
        {entradas
          .filter((entrada) => entrada !== false)
          .map((entrada) => (
            <Fragment key={entrada.label}>
              {entrada.separada && <Divisa />}
              <Toque onPress={() => escolher(entrada)} style={estilos.entrada}>
                {entrada.ocupada ? (
                  <ActivityIndicator color={marca} />
                ) : (
                  <Ico name={entrada.icon} size={22} color={entrada.cor ?? 'secundario'} />
                )}
                <Coluna flex gap={0}>
                  <Texto tipo="destaque" cor={entrada.cor}>
                    {entrada.label}
                  </Texto>
                  {entrada.descricao ? <Texto tipo="legenda">{entrada.descricao}</Texto> : null}
                </Coluna>
              </Toque>
            </Fragment>
          ))}
      </ScrollView>
      {children}
    </Folha>
  );
}

const estilos = StyleSheet.create({
  lista: { flexShrink: 1, marginBottom: spacing.sm },
  entrada: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingVertical: spacing.sm },
});
