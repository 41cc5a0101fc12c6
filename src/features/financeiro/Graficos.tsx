import { StyleSheet, View } from 'react-native';
import type { Cor } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';

type Barra = { altura: number; cor: string; texto: string; rotulo: string };

/** Twelve figures share the screen's width. */
const MAIOR_LETRA = 1.2;

/** Bars by month; the last is the current one. */
export const BarrasPorMes = ({ meses }: { meses: readonly { label: string; barras: readonly Barra[] }[] }) => (
  <Linha gap={2} style={estilos.base}>
    {meses.map(({ label, barras }, i) => {
      const atual = i === meses.length - 1;
      return (
        <Coluna
          key={label}
          flex
          centro
          gap="xs"
          accessible
          aria-label={`${label}: ${barras.map(({ rotulo }) => rotulo).join(', ')}`}
        >
          <Linha gap={2} style={estilos.base}>
            {barras.map(({ altura, cor, texto }) => (
              <Coluna key={cor} centro gap={2}>
                {texto ? (
                  <Texto tamanho="xs" cor="secundario" maxFontSizeMultiplier={MAIOR_LETRA}>
                    {texto}
                  </Texto>
                ) : null}
                <View
                  style={[
                    estilos.barra,
                    { width: 28 / barras.length, height: altura, backgroundColor: cor, opacity: atual ? 1 : 0.45 },
                  ]}
                />
              </Coluna>
            ))}
          </Linha>
          <Texto
            tamanho="sm"
            cor={atual ? 'texto' : 'secundario'}
            peso={atual ? 'bold' : undefined}
            maxFontSizeMultiplier={MAIOR_LETRA}
          >
            {label}
          </Texto>
        </Coluna>
      );
    })}
  </Linha>
);

export const Legenda = ({ cor, texto }: { cor: Cor; texto: string }) => (
  <Linha gap="xs">
    <Ico name="circle" size={10} color={cor} />
    <Texto tipo="legenda">{texto}</Texto>
  </Linha>
);

const estilos = StyleSheet.create({
  base: { alignItems: 'flex-end' },
  barra: { borderTopLeftRadius: 4, borderTopRightRadius: 4 },
});
