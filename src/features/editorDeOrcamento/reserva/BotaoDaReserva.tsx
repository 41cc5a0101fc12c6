import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';
import { useEstado } from '../estado/contexto';
import { Ponto } from '../pecas/Secao';
import { FolhaDaReserva } from './FolhaDaReserva';

const PONTOS: Readonly<Record<string, string>> = {
  concluido: 'sucesso',
  agendado: 'info',
  convertido: CORES.convertido,
  cancelado: 'neutro',
};

export function BotaoDaReserva() {
  const status = useEstado(({ reserva }) => reserva?.status);
  const [aberta, setAberta] = useState(false);
  return (
    <View>
      <BotaoDeIcone
        icone="calendar-clock-outline"
        rotulo="Agendar visita"
        cor="marca"
        onPress={() => setAberta(true)}
      />
      {status ? (
        <View style={estilos.ponto}>
          <Ponto cor={PONTOS[status] ?? 'aviso'} />
        </View>
      ) : null}
      {aberta && <FolhaDaReserva aoFechar={() => setAberta(false)} />}
    </View>
  );
}

const estilos = StyleSheet.create({ ponto: { position: 'absolute', top: 7, right: 7, pointerEvents: 'none' } });
