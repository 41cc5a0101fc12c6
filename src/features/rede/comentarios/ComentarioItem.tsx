/*
 * Draws one comment with its author, its actions and the replies under it, and carries out
 * editing, deleting and reporting. Each action goes to the server first and tells the parent
 * afterwards through a callback, since the parent owns the list and this component keeps nothing
 * but the text being edited. Failures are silent, so the row simply stays as it was.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { type Cor, useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { EM_SILENCIO } from '../constantes';
import { idade } from '../idade';
import { FotoAutor } from '../pessoas/FotoAutor';
import { Selo } from '../pessoas/Selo';
import { type Comentario, denunciarComentario, editarComentario, excluirComentario } from './comentarios';

const quando = ({ criado_em, editado }: Comentario) => juntar([idade(criado_em, 'comentario'), editado && 'editado']);

/**
 * aoEditar and aoExcluir are called after the server has accepted the change, so the parent just
 * has to update its own list. aoResponder sends nothing; it asks the parent to prepare an answer.
 */
type Props = {
  comentario: Comentario;
  aoResponder: () => void;
  aoEditar: (corpo: string) => void;
  aoExcluir: () => void;
};

/** A comment with its replies. */
export function ComentarioItem({ comentario, aoResponder, aoEditar, aoExcluir }: Props) {
  const abrir = useAbrir();
  const { borda } = useTom('marca');
  const { id, user_nome, user_cargo, corpo, replies = [] } = comentario;
  // Undefined means reading, any string means editing. An empty string is still editing, so the
  // check in the JSX compares with undefined; a plain truth test would close the editor when the
  // user clears the field.
  const [edicao, setEdicao] = useState<string>();

  const salvarEdicao = useAcao(async () => {
    const novo = edicao?.trim();
    // Blank text is not sent, and the editor stays open.
    if (!novo) return;
    // The order matters: if the request fails, the lines below are skipped, and the editor remains
    // open with what was typed. The trimmed text is both sent and handed to the parent, so "  oi "
    // shows as "oi" without a reload.
    await editarComentario(id, novo);
    aoEditar(novo);
    setEdicao(undefined);
  }, EM_SILENCIO);
  const handleDelete = useAcao(async () => {
    // Declining the confirmation ends the action before anything is sent.
    if (!(await confirmar('Excluir comentário', 'Tem certeza?', { sim: 'Excluir', destrutivo: true }))) return;
    await excluirComentario(id);
    // Comes last because the parent takes this comment out of its list here, and the row
    // disappears with it.
    aoExcluir();
  }, EM_SILENCIO);
  const handleDenunciar = useAcao(async () => {
    await denunciarComentario(id);
    // Reached when the request succeeded; thanking the user earlier would announce a report that
    // may not have gone out.
    alertar('Obrigado', 'Denúncia enviada.');
  }, EM_SILENCIO);

  const verPerfil = () => abrir('PerfilUsuario', { userId: comentario.user_id });
  // The flag meu decides between Edit and Delete on one side and Report on the other. Replies are
  // drawn inline rather than by this component again, so they have no actions and no further
  // level; an answer goes to the top comment.
  return (
    <Linha topo gap={10} style={estilos.comentario}>
      <Toque rotulo={`Perfil de ${user_nome}`} onPress={verPerfil}>
        <FotoAutor uri={comentario.user_foto_url} nome={user_nome} size={34} quadrado />
      </Toque>
      <Coluna flex gap="xs">
        <Linha topo>
          <Linha flex quebra gap="xs">
            <Texto peso="bold" onPress={verPerfil}>
              {user_nome}
            </Texto>
            <Selo selo={comentario.user_selo} />
            {user_cargo ? <Texto tipo="legenda">{`· ${user_cargo}`}</Texto> : null}
          </Linha>
          <Texto tipo="legenda">{quando(comentario)}</Texto>
        </Linha>
        {edicao === undefined ? (
          <>
            <Texto>{corpo}</Texto>
            <Linha gap="lg">
              <Acao texto="↩ Responder" cor="marca" onPress={aoResponder} />
              {comentario.meu ? (
                <>
                  <Acao texto="Editar" onPress={() => setEdicao(corpo)} />
                  <Acao texto="Excluir" cor="perigo" onPress={handleDelete.executar} />
                </>
              ) : (
                <Acao texto="Denunciar" onPress={handleDenunciar.executar} />
              )}
            </Linha>
          </>
        ) : (
          <>
            <Input
              accessibilityLabel="Editar comentário"
              multiline
              autoFocus
              maxLength={1000}
              value={edicao}
              onChangeText={setEdicao}
            />
            <Linha>
              <Button
                size="sm"
                title={salvarEdicao.ocupada ? 'Salvando…' : 'Salvar'}
                disabled={salvarEdicao.ocupada}
                onPress={salvarEdicao.executar}
              />
              <Button size="sm" variant="secondary" title="Cancelar" onPress={() => setEdicao(undefined)} />
            </Linha>
          </>
        )}
        {replies.length > 0 && (
          <Coluna gap="md" style={[estilos.respostas, { borderColor: borda }]}>
            {replies.map((resposta) => (
              <Linha key={resposta.id} topo>
                <FotoAutor uri={resposta.user_foto_url} nome={resposta.user_nome} size={26} quadrado />
                <Coluna flex gap={0}>
                  <Linha>
                    <Texto peso="bold" linhas={1} flex>
                      {resposta.user_nome}
                    </Texto>
                    <Texto tipo="legenda">{quando(resposta)}</Texto>
                  </Linha>
                  <Texto>{resposta.corpo}</Texto>
                </Coluna>
              </Linha>
            ))}
          </Coluna>
        )}
      </Coluna>
    </Linha>
  );
}

/**
 * A caption that acts as a button; the vertical padding enlarges its touch area beyond the small
 * text.
 */
const Acao = ({ texto, cor, onPress }: { texto: string; cor?: Cor; onPress: () => void }) => (
  <Toque onPress={onPress} style={estilos.acao}>
    <Texto tipo="legenda" peso="bold" cor={cor}>
      {texto}
    </Texto>
  </Toque>
);

const estilos = StyleSheet.create({
  comentario: { paddingHorizontal: spacing.lg, paddingVertical: spacing.sm },
  acao: { paddingVertical: spacing.xs },
  respostas: { marginTop: spacing.xs, paddingLeft: 10, borderLeftWidth: 2 },
});
