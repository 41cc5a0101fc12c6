import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Input, type InputProps } from '@/ui/campos/Input';
import { palette } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';

type Props = {
  titulo: string;
  icone: NomeIcone;
  /** Without it there is no dot. */
  preenchida?: boolean;
  edicao?: { aberta: boolean; alternar: () => void };
  children: ReactNode;
};

export function Secao({ titulo, icone, preenchida, edicao, children }: Props) {
  const verbo = edicao?.aberta ? 'Concluir' : 'Editar';
  return (
    <Cartao>
      <Linha>
        <Avatar icone={icone} tom="marca" size={32} />
        <Linha flex gap="xs">
          <Texto role="heading" tipo="destaque" style={estilos.titulo}>
            {titulo}
          </Texto>
          {preenchida !== undefined && (
            <Ico name="circle" size={9} color={preenchida ? palette.green : palette.yellow} />
          )}
        </Linha>
        {edicao && <Link texto={verbo} rotulo={`${verbo} ${titulo}`} onPress={edicao.alternar} />}
      </Linha>
      {children}
    </Cartao>
  );
}

/** A field of a section: plain text until the section is opened for editing. */
export const Campo = ({ aberto, ...campo }: InputProps & { label: string; aberto: boolean }) =>
  aberto ? (
    <Input {...campo} />
  ) : (
    <View style={campo.containerStyle}>
      <Dado empilhado rotulo={campo.label} valor={campo.value || '—'} cor={campo.value ? undefined : 'apagado'} />
    </View>
  );

const estilos = StyleSheet.create({ titulo: { flexShrink: 1 } });
