import { useIsFocused } from '@react-navigation/native';
import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Formulario } from '@/ui/campos/Formulario';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';

type Botao = ComponentProps<typeof Button>;

type Props = {
  titulo: string;
  subtitulo?: string;
  aoFechar: () => void;
  /** Something was typed: whatever closes the sheet, except "Cancelar", asks first. */
  mudou?: boolean;
  /** Beneath the title: a badge. */
  selo?: ReactNode;
  /** Between the head and what scrolls. */
  fixo?: ReactNode;
  /** "baixa" is as high as its content; a "lista" scrolls by itself. */
  tipo?: 'formulario' | 'baixa' | 'lista';
  /** In the foot, before its buttons. */
  nota?: string;
  /** The foot, from the left; the last button is the main one. */
  botoes: readonly (Botao | false)[];
  children: ReactNode;
};

export const cancelar = (onPress: () => void): Botao => ({ title: 'Cancelar', onPress });

/** The frame of the editor's sheets. One that leads to another screen waits, hidden, for the user's return. */
export function FolhaDoEditor({
  tipo = 'formulario',
  mudou = false,
  aoFechar,
  botoes,
  selo,
  fixo,
  nota,
  children,
  ...cabecalho
}: Props) {
  const fechar = fecharComPergunta(mudou, aoFechar);
  const corpo = (
    <Coluna gap="md" style={estilos.corpo}>
      {children}
    </Coluna>
  );
  const presentes = botoes.filter((botao) => botao !== false);
  return (
    <Folha visible={useIsFocused()} onClose={fechar} veuFecha={false} alta={tipo !== 'baixa'}>
      <CabecalhoDaFolha {...cabecalho} aoFechar={fechar}>
        {selo}
      </CabecalhoDaFolha>
      {fixo}
      {tipo === 'formulario' && <Formulario>{corpo}</Formulario>}
      {tipo === 'baixa' && <ScrollView keyboardShouldPersistTaps="handled">{corpo}</ScrollView>}
      {tipo === 'lista' && children}
      <Linha quebra gap="xs" style={estilos.pe}>
        {nota ? (
          <Texto cor="secundario" flex>
            {nota}
          </Texto>
        ) : null}
        {presentes.map((botao, i) => {
          const principal = i === presentes.length - 1;
          const style = principal ? !nota && estilos.principal : estilos.outro;
          return <Button key={botao.title} variant={principal ? 'primary' : 'ghost'} style={style} {...botao} />;
        })}
      </Linha>
    </Folha>
  );
}

const estilos = StyleSheet.create({
  corpo: { paddingVertical: spacing.sm },
  pe: { paddingTop: spacing.sm },
  principal: { flexGrow: 1 },
  outro: { paddingHorizontal: spacing.md },
});
