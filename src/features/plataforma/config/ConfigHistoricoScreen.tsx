/*
 * Shows one platform setting's current value and the changes made to it, as a timeline. The
 * setting's key comes from the route and selects what is read; Relatorio receives the query and
 * passes the loaded data to the function that draws the content.
 */
import { View } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useContorno } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { formatDateTime, timeAgo } from '../formatos';
import { MONO, Ponto, Relatorio } from '../pecas';
import { buscarHistorico } from './config';

export function ConfigHistoricoScreen({ route }: PropsTela<'DevConfigHistorico'>) {
  const { chave } = route.params;
  // The key is both the argument and the subject of the query, which ties the loaded history to
  // the setting named in the subtitle.
  const consulta = useConsulta(() => buscarHistorico(chave), { assunto: [chave] });
  // Colours the connecting line and the dots after the first, which stands out in the brand
  // colour. Entries are drawn in the order received, so the highlight relies on the service's
  // order.
  const contorno = useContorno();
  // The dot column stretches to the height of its card, which gives the line room to grow, and the
  // negative margin carries it across the gap to the next dot. Each row but the last draws a line:
  // three changes give three dots and two lines. Only a null or undefined value reads '(vazio)',
  // and with no changes an empty state replaces the count.
  return (
    <Relatorio
      titulo={consulta.dados && !consulta.erro ? '⏱ Histórico' : 'Histórico'}
      subtitulo={chave}
      consulta={consulta}
    >
      {({ valor_atual, descricao, historico }) => (
        <>
          <Cartao titulo="Valor atual">
            <Texto tipo="titulo" selectable style={MONO}>
              {valor_atual ?? '(vazio)'}
            </Texto>
            {descricao ? <Texto tipo="legenda">{descricao}</Texto> : null}
          </Cartao>
          {historico.length > 0 ? (
            <Texto tipo="legenda">{plural(historico.length, 'alteração registrada', 'alterações registradas')}</Texto>
          ) : (
            <EmptyState
              icon="clipboard-text-outline"
              title="Nenhuma alteração registrada."
              description="As alterações feitas pelo painel do desenvolvedor aparecerão aqui."
            />
          )}
          {historico.map((mudanca, i) => (
            <Linha key={mudanca.id} topo>
              <Coluna centro gap="xs" style={{ alignSelf: 'stretch', paddingTop: spacing.lg }}>
                <Ponto cor={i === 0 ? 'marca' : contorno} />
                {i < historico.length - 1 && (
                  <View style={{ flex: 1, width: 2, marginBottom: -spacing.xl, backgroundColor: contorno }} />
                )}
              </Coluna>
              <Cartao style={{ flex: 1 }}>
                <Texto peso="medium">{mudanca.descricao}</Texto>
                <Texto tipo="legenda">
                  {`${juntar([mudanca.usuario_nome, mudanca.ip, timeAgo('config', mudanca.created_at)])}\n${formatDateTime(mudanca.created_at)}`}
                </Texto>
              </Cartao>
            </Linha>
          ))}
        </>
      )}
    </Relatorio>
  );
}
