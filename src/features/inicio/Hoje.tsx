import { CommonActions } from '@react-navigation/native';
import { Fragment, memo } from 'react';
import { StyleSheet } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { SeVazio } from '@/ui/tela/SeVazio';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import type { DiaDoInicio } from './dia';

const LINHAS = 4;

type Props = { dia: DiaDoInicio | null | undefined; falhou: boolean; baixou: boolean; emAndamento: number };

/** The visits that are still to be made today. */
export const Hoje = memo(({ dia, falhou, baixou, emAndamento }: Props) => {
  const { dispatch, navigate } = useNavegacao();
  const mais = (dia?.hoje.length ?? 0) - LINHAS;
  return (
    <Cartao
      rente
      titulo="Hoje"
      direita={
        <Link texto={mais > 0 ? `Mais ${mais} na agenda →` : 'Ver agenda →'} onPress={() => navigate('Agenda')} />
      }
    >
      {dia?.hoje.slice(0, LINHAS).map(({ id, marca, titulo, destino }) => (
        <Fragment key={id}>
          <Divisa />
          <Toque onPress={() => dispatch(CommonActions.navigate(destino.tela, destino.params))} style={estilos.visita}>
            <Texto tamanho="sm" peso="bold" cor="marca">
              {marca}
            </Texto>
            <Texto flex linhas={1}>
              {titulo}
            </Texto>
            <Ico name="chevron-right" size={18} color="apagado" />
          </Toque>
        </Fragment>
      ))}
      {!dia?.hoje.length && (
        <Linha gap="md" style={estilos.vazio}>
          <Ico name="calendar-blank-outline" size={28} color="apagado" />
          {dia ? (
            <SeVazio baixou={baixou}>
              <Nada dia={dia} emAndamento={emAndamento} />
            </SeVazio>
          ) : (
            <Texto cor="secundario" flex>
              {falhou ? 'Não foi possível ler as visitas de hoje neste aparelho.' : 'Carregando…'}
            </Texto>
          )}
        </Linha>
      )}
    </Cartao>
  );
});

const Nada = ({ dia, emAndamento }: { dia: DiaDoInicio; emAndamento: number }) => (
  <Coluna flex gap={2}>
    <Texto tipo="destaque">
      {dia.feitas > 0 ? 'As visitas de hoje terminaram' : 'Nenhuma visita marcada para hoje'}
    </Texto>
    <Texto tipo="legenda">
      {emAndamento > 0
        ? `${emAndamento} ordem(ns) segue(m) em andamento sem data definida.`
        : 'Nada agendado e nada em andamento.'}
    </Texto>
  </Coluna>
);

const estilos = StyleSheet.create({
  visita: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingHorizontal: spacing.lg },
  vazio: { padding: spacing.lg, paddingTop: 0 },
});
