import { Fragment, memo } from 'react';
import { StyleSheet } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { SeVazio } from '@/ui/tela/SeVazio';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import type { Numeros } from './useInicio';

type Props = { numeros: Numeros | undefined; baixou: boolean; falhou: boolean };

/** The open service orders that are planned for today. */
export const Hoje = memo(({ numeros, baixou, falhou }: Props) => {
  const { navigate } = useNavegacao();
  const { hojeOS = [], kpiOSAndamento = 0 } = numeros?.painel ?? {};
  const { agendaHoje = 0 } = numeros?.extras ?? {};
  return (
    <Cartao rente titulo="Hoje" direita={<Link texto="Ver agenda →" onPress={() => navigate('Agenda')} />}>
      {hojeOS.slice(0, 4).map(({ id, numero, cliente_nome }) => (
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
      {hojeOS.length === 0 && (
        <Linha gap="md" style={estilos.vazio}>
          <Ico name="calendar-blank-outline" size={28} color="apagado" />
          {numeros ? (
            <SeVazio baixou={baixou}>
              <Coluna flex gap={2}>
                <Texto tipo="destaque">
                  {agendaHoje > 0
                    ? `${plural(agendaHoje, 'compromisso')} na agenda`
                    : 'Nenhuma visita marcada para hoje'}
                </Texto>
                <Texto tipo="legenda">
                  {kpiOSAndamento > 0
                    ? `${kpiOSAndamento} ordem(ns) segue(m) em andamento sem data definida.`
                    : agendaHoje > 0
                      ? 'Toque em "Ver agenda".'
                      : 'Nada agendado e nada em andamento.'}
                </Texto>
              </Coluna>
            </SeVazio>
          ) : (
            <Texto cor="secundario">{falhou ? 'Não foi possível carregar.' : 'Carregando…'}</Texto>
          )}
        </Linha>
      )}
    </Cartao>
  );
});

const estilos = StyleSheet.create({
  ordem: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingHorizontal: spacing.lg },
  vazio: { padding: spacing.lg, paddingTop: 0 },
});
