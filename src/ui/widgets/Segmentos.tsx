import { StyleSheet, View } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { radius, useTheme } from '@/ui/tema/tema';
import type { PropsDeEscolha } from './Abas';
import { Coluna, letrasGrandes } from './Arranjo';
import { Ico } from './Ico';
import { Texto } from './Texto';
import { Toque } from './Toque';

type Props<K> = PropsDeEscolha<K> & { rotulo?: string; cor?: Cor; disabled?: boolean; linhas?: number };

/** One of a few, all in sight. */
export function Segmentos<K extends string | number>({
  rotulo,
  opcoes,
  valor,
  aoMudar,
  cor,
  disabled,
  linhas,
}: Props<K>) {
  const tema = useTheme();
  const { cheio } = useTom(cor);
  return (
    <Coluna>
      {rotulo ? <Texto tipo="rotulo">{rotulo}</Texto> : null}
      <View
        role="radiogroup"
        aria-label={rotulo}
        style={[estilos.trilho, letrasGrandes() && { flexWrap: 'wrap' }, { backgroundColor: tema.bgMuted }]}
      >
        {opcoes.map(({ key, label, icone, contagem }) => {
          const escolhida = key === valor;
          const letra = escolhida ? 'branco' : 'texto';
          return (
            <Toque
              key={key}
              role="radio"
              aria-checked={escolhida}
              disabled={disabled}
              onPress={() => aoMudar(key)}
              style={[estilos.segmento, escolhida && { backgroundColor: cheio }]}
            >
              {icone && <Ico name={icone} size={16} color={letra} />}
              <Texto
                cor={letra}
                tamanho="sm"
                peso={escolhida ? 'bold' : 'semibold'}
                centro
                linhas={linhas}
                style={{ flexShrink: 1 }}
              >
                {contagem === undefined ? label : `${label} (${contagem})`}
              </Texto>
            </Toque>
          );
        })}
      </View>
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  trilho: { flexDirection: 'row', padding: 3, borderRadius: radius.md },
  segmento: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    minHeight: 38,
    paddingHorizontal: 6,
    paddingVertical: 4,
    borderRadius: radius.md - 3,
  },
});
