import { StyleSheet } from 'react-native';
import { comLargura } from '@/ui/campos/LadoALado';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { MODELOS } from './regras';

type Props = { valor: string; dica: 'noDetalhe' | 'noDocumento'; aoMudar: (modelo: string) => void };

export function EscolhaDoModelo({ valor, dica, aoMudar }: Props) {
  const tema = useTheme();
  const { cheio } = useTom('marca');
  return (
    <Linha role="radiogroup" aria-label="Modelo" quebra gap="xs" style={{ alignItems: 'stretch' }}>
      {MODELOS.map((modelo) => {
        const escolhido = modelo.key === valor;
        return (
          <Toque
            key={modelo.key}
            role="radio"
            aria-checked={escolhido}
            onPress={() => !escolhido && aoMudar(modelo.key)}
            style={[estilos.modelo, comLargura(80), { backgroundColor: escolhido ? cheio : tema.bgMuted }]}
          >
            <Texto centro tamanho="sm" peso="bold" cor={escolhido ? 'branco' : 'texto'}>
              {modelo.label}
            </Texto>
            <Texto centro tamanho="xs" cor={escolhido ? 'branco' : 'secundario'}>
              {modelo[dica]}
            </Texto>
          </Toque>
        );
      })}
    </Linha>
  );
}

const estilos = StyleSheet.create({
  modelo: { gap: 2, paddingVertical: spacing.sm, paddingHorizontal: 2, borderRadius: radius.md },
});
