import { StyleSheet, View } from 'react-native';
import type { AgendaConfig } from '@/negocio/agenda/configuracao';
import { useContorno } from '@/ui/tema/cores';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';
import type { EventoAgenda } from '../eventos';
import { meiasHoras } from './colunas';

type Props = {
  eventos: readonly EventoAgenda[];
  cfg: AgendaConfig | null;
  onEscolher: (hora: string) => void;
  onAbrirEvento: (evento: EventoAgenda) => void;
};

/** One day, half hour by half hour. */
export function GradeDoDia({ eventos, cfg, onEscolher, onAbrirEvento }: Props) {
  const { bgMuted } = useTheme();
  const linha = [estilos.linha, { borderColor: useContorno() }];
  return (
    <Cartao rente>
      {meiasHoras(eventos, cfg).map(({ hora, evento, fechada }) => {
        if (evento)
          return (
            <Toque key={hora} onPress={() => onAbrirEvento(evento)} style={linha}>
              <Hora hora={hora} />
              <Texto peso="semibold" cor={evento.cor} linhas={1} flex>
                {evento.titulo}
              </Texto>
              <Ico name="chevron-right" size={20} color="apagado" />
            </Toque>
          );
        return fechada ? (
          <View key={hora} style={[linha, { minHeight: 30, backgroundColor: bgMuted }]}>
            <Hora hora={hora} />
            <Texto tipo="legenda">{fechada}</Texto>
          </View>
        ) : (
          <Toque key={hora} onPress={() => onEscolher(hora)} style={linha}>
            <Hora hora={hora} />
            <Texto cor="secundario" flex>
              Livre
            </Texto>
            <Texto tamanho="sm" peso="bold" cor="marca">
              + agendar
            </Texto>
          </Toque>
        );
      })}
    </Cartao>
  );
}

const Hora = ({ hora }: { hora: string }) => (
  <Texto tipo="legenda" peso="bold" style={estilos.hora}>
    {hora}
  </Texto>
);

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: ALVO,
    paddingHorizontal: spacing.md,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  hora: { minWidth: 42 },
});
