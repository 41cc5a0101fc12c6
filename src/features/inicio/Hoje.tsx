import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import type { DadosPainel } from './numeros';

/** The service orders that are planned for today. */
export function Hoje({ painel }: { painel: DadosPainel | undefined }) {
  const { navigate } = useNavegacao();
  const ordens = painel?.hojeOS.slice(0, 4) ?? [];
  const emAndamento = painel?.kpiOSAndamento ?? 0;
  return (
    <Cartao rente titulo="Hoje" direita={<Link texto="Ver agenda →" onPress={() => navigate('Agenda')} />}>
      {ordens.map(({ id, numero, cliente_nome }) => (
        <Fragment key={id}>
          <Divisa />
          <Toque onPress={() => navigate('OS', { screen: 'OSDetail', params: { id } })} style={estilos.ordem}>
            <Texto tamanho="sm" peso="bold" cor="marca">
              {numero}
            </Texto>
            <Texto flex linhas={1}>
              {cliente_nome}
            </Texto>
            <Ico name="chevron-right" size={18} color="apagado" />
          </Toque>
        </Fragment>
      ))}
      {ordens.length === 0 && (
        <Linha gap="md" style={estilos.vazio}>
          <Ico name="calendar-blank-outline" size={28} color="apagado" />
          <Coluna flex gap={2}>
            <Texto tipo="destaque">Nenhuma visita marcada para hoje</Texto>
            <Texto tipo="legenda">
              {emAndamento > 0
                ? `${emAndamento} ordem(ns) segue(m) em andamento sem data definida.`
                : 'Nada agendado e nada em andamento.'}
            </Texto>
          </Coluna>
        </Linha>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  ordem: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingHorizontal: spacing.lg },
  vazio: { padding: spacing.lg, paddingTop: 0 },
});
