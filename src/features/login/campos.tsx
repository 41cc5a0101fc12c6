import { StyleSheet } from 'react-native';
import { Input, type InputProps } from '@/ui/campos/Input';
import { fontSize, fontWeight, palette } from '@/ui/tema/tema';
import { soDigitos } from '@/ui/textos/mascaras';
import { Ico } from '@/ui/widgets/Ico';
import { Toque } from '@/ui/widgets/Toque';
import { noite } from './moldura';

type PropsSenha = InputProps & { mostrar: boolean; aoAlternar: () => void };

/** A password on the dark screens, with the eye that shows it. */
export const CampoSenha = ({ mostrar, aoAlternar, ...campo }: PropsSenha) => (
  <Input
    escuro
    secureTextEntry={!mostrar}
    autoCapitalize="none"
    autoCorrect={false}
    rightIcon={
      <Toque rotulo={mostrar ? 'Ocultar senha' : 'Mostrar senha'} onPress={aoAlternar} style={estilos.olho}>
        <Ico name={mostrar ? 'eye-off-outline' : 'eye-outline'} size={22} color={noite.segundo} />
      </Toque>
    }
    {...campo}
  />
);

type PropsCodigo = InputProps & { comErro?: boolean };

/** The six digits of a mailed code; the phone offers the one that has just arrived. */
export const CampoCodigo = ({ comErro, onChangeText, ...campo }: PropsCodigo) => (
  <Input
    placeholder="000000"
    keyboardType="number-pad"
    autoComplete="one-time-code"
    // No `maxLength`: it would cut a pasted " 123 456" before its blanks are gone.
    onChangeText={(texto) => onChangeText?.(soDigitos(texto).slice(0, 6))}
    rowStyle={comErro ? estilos.comErro : undefined}
    style={estilos.codigo}
    {...campo}
  />
);

const estilos = StyleSheet.create({
  olho: { width: 44, height: 44, marginRight: -8, alignItems: 'center', justifyContent: 'center' },
  comErro: { borderColor: palette.red },
  codigo: { fontSize: fontSize['2xl'], fontWeight: fontWeight.bold, letterSpacing: 6, textAlign: 'center' },
});
