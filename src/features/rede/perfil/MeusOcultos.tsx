/*
 * Loads the user's hidden posts and comments and draws them as a card, or draws nothing when there
 * are none. Each row offers a button until the item carries a date of request, and then a plain
 * text takes its place. That date comes from the service, so a request is followed by a reload of
 * the list instead of a local change.
 */
import { alertar } from '@/platform/alertas';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { buscarOcultos, type Oculto, pedirRevisao } from './perfil';

/**
 * Joins kind and id, giving for instance 'post 7', so that a post and a comment with the same
 * number stay apart. It serves both as the React key and as the key by which the action tells
 * which row is busy.
 */
const chave = ({ tipo, id }: Oculto) => `${tipo} ${id}`;

/** What reports have hidden of the user's own, each with a request for review. */
export function MeusOcultos() {
  const { dados: itens = [], recarregar } = useConsulta(buscarOcultos);
  const revisao = useAcao(
    async (item: Oculto) => {
      // The list is reloaded whether the request succeeds or fails, and without waiting for it. A
      // failure still passes through finally, so the thanks below are skipped and the action's own
      // message applies.
      await pedirRevisao(item).finally(() => void recarregar());
      alertar('Pedido enviado', 'Nossa equipe vai revisar e pode devolver o item.');
    },
    { titulo: 'Não foi possível', mensagem: 'Tente de novo mais tarde.', porLinha: chave },
  );
  // The list is also empty while there is no data yet, so the card appears only once there is
  // something to show.
  if (itens.length === 0) return null;
  return (
    <Cartao
      titulo={`Ocultado por denúncias (${itens.length})`}
      icone="eye-off-outline"
      cor="aviso"
      style={{ margin: spacing.lg, marginBottom: 0 }}
    >
      <Texto tipo="legenda">
        Estes itens ficaram invisíveis para os outros. Se foi engano, peça uma revisão: nossa equipe confere e pode
        devolver o item.
      </Texto>
      {itens.map((item) => (
        <Linha key={chave(item)}>
          <Coluna flex gap={0}>
            <Texto tipo="rotulo">{item.tipo === 'post' ? 'PUBLICAÇÃO' : 'COMENTÁRIO'}</Texto>
            <Texto linhas={3}>{item.resumo || '(sem texto)'}</Texto>
          </Coluna>
          {item.revisao_pedida_em ? (
            <Texto tipo="legenda">Revisão pedida</Texto>
          ) : (
            <Button
              size="sm"
              variant="secondary"
              title="Pedir revisão"
              rotulo="Pedir revisão deste item"
              loading={revisao.ocupadaEm(chave(item))}
              onPress={() => revisao.executar(item)}
            />
          )}
        </Linha>
      ))}
    </Cartao>
  );
}
