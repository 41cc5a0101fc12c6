import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { RIGORES_ROTA, type RigorRota } from '@/negocio/operacao/configuracao';
import { useTom } from '@/ui/tema/cores';
import { palette, spacing } from '@/ui/tema/tema';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

type Props = { value: string | undefined; onChange: (rigor: RigorRota) => void; disabled?: boolean; titulo?: string };

/** What happens when a technician would arrive after the agreed window. */
export function RigorRotaField({ value, onChange, disabled = false, titulo = 'Quando o técnico se atrasa' }: Props) {
  return (
    <Coluna role="radiogroup" aria-label={titulo} gap="xs">
      <Texto role="heading" tipo="destaque">
        {titulo}
      </Texto>
      {RIGORES_ROTA.map(({ v, t, d }, i) => {
        const escolhido = v === value;
        return (
          <Fragment key={v}>
            {i > 0 && <Divisa />}
            <Toque
              role="radio"
              rotulo={`${t}. ${d}`}
              aria-checked={escolhido}
              disabled={disabled}
              onPress={() => onChange(v)}
              style={estilos.opcao}
            >
              <Ico
                name={escolhido ? 'radiobox-marked' : 'radiobox-blank'}
                size={24}
                color={escolhido ? 'marca' : 'secundario'}
              />
              <Coluna flex gap={2}>
                <Linha entre>
                  <Texto peso={escolhido ? 'bold' : 'medium'}>{t}</Texto>
                  <Regua rigor={v} acesa={escolhido} />
                </Linha>
                <Texto tipo="legenda">{d}</Texto>
              </Coluna>
            </Toque>
          </Fragment>
        );
      })}
      <Texto tipo="legenda">A barra é a janela de chegada combinada com o cliente.</Texto>
    </Coluna>
  );
}

/** The window, and what lies behind it: a stop, some tolerance, or an open end. */
function Regua({ rigor, acesa }: { rigor: RigorRota; acesa: boolean }) {
  const tinta = { backgroundColor: useTom(acesa ? 'marca' : 'apagado').cor };
  return (
    <Linha gap={2} style={estilos.regua}>
      <View style={[estilos.janela, tinta]} />
      {rigor === 'rigido' ? (
        <View style={estilos.pare} />
      ) : (
        [1, 2, 3, 4].map((n) => <View key={n} style={[estilos[rigor], tinta]} />)
      )}
    </Linha>
  );
}

const estilos = StyleSheet.create({
  opcao: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.sm },
  regua: { width: 72 },
  janela: { width: 40, height: 8, borderRadius: 2 },
  pare: { width: 3, height: 16, borderRadius: 1, backgroundColor: palette.red },
  flexivel: { width: 6, height: 8, borderRadius: 1, opacity: 0.4 },
  avisar: { width: 4, height: 4, marginLeft: 2, borderRadius: 2 },
});
