/*
 * Offers the actions on a post: sharing for everybody, editing and deleting for its owner,
 * reporting and blocking for others. Deleting and blocking first ask, then call the service, and
 * only then tell the parent to drop the post through `onDelete`. Editing opens a dialog beside the
 * sheet, not inside it, so it can stay open after the sheet closes. Its result goes back through
 * `mudar` as a set of changed fields.
 */
import { useState } from 'react';
import { alertar } from '@/platform/alertas';
import { compartilharTexto } from '@/platform/documentos';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { Dialogo } from '@/ui/folhas/Dialogo';
import { escolher } from '@/ui/folhas/escolher';
import { FolhaDeAcoes } from '@/ui/folhas/FolhaDeAcoes';
import { useAcao } from '@/ui/tela/useAcao';
import { primeiroNome } from '@/ui/textos/nomes';
import { EM_SILENCIO } from '../constantes';
import { bloquear } from '../pessoas/pessoas';
import { denunciarPost, editarPost, excluirPost, falhaDaEdicao, type Post, textoParaCompartilhar } from './post';

/**
 * These texts are both the choices on screen and the `motivo` sent to the service, so a new
 * wording changes what is sent.
 */
const MOTIVOS = ['Conteúdo inapropriado', 'Spam', 'Informação falsa'];

type Props = {
  post: Post;
  visible: boolean;
  onClose: () => void;
  mudar: (campos: Partial<Post>) => void;
  onDelete: (id: number) => void;
};

/** The sheet behind "Mais", and what its entries lead to. */
export function AcoesDoPost({ post, visible, onClose, mudar, onDelete }: Props) {
  const [editando, setEditando] = useState(false);
  const compartilhar = useAcao(() => compartilharTexto(textoParaCompartilhar(post)), EM_SILENCIO);

  const confirmarDelete = useAcao(async () => {
    const texto = 'Tem certeza? Esta ação não pode ser desfeita.';
    // A refusal ends the action before any request is made.
    if (!(await confirmar('Excluir post', texto, { sim: 'Excluir', destrutivo: true }))) return;
    await excluirPost(post.id);
    // Comes after the awaited request: if that fails, this line is not reached and the post stays
    // in its list.
    onDelete(post.id);
  }, EM_SILENCIO);

  // The thanks appear only once the report has been accepted; a failed request skips them.
  const enviarDenuncia = useAcao(async (motivo: string) => {
    await denunciarPost(post.id, motivo);
    alertar('Obrigado', 'Denúncia enviada. Vamos analisar em breve.');
  }, EM_SILENCIO);
  // Only asks for the reason, so it is a plain function. The request starts in `enviarDenuncia`
  // when a reason is pressed, and "Cancelar" carries no action.
  const confirmarDenuncia = () =>
    escolher('Denunciar', 'Motivo da denúncia?', [
      ...MOTIVOS.map((texto) => ({ texto, aoPressionar: () => enviarDenuncia.executar(texto) })),
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  const bloquearAutor = useAcao(async () => {
    const texto = `${post.user_nome} não verá o seu perfil nem os seus posts. Vocês deixam de se seguir.`;
    if (!(await confirmar('Bloquear', texto, { sim: 'Bloquear', destrutivo: true }))) return;
    // The block is on the author's `user_id`, while the parent is told the id of this post.
    await bloquear(post.user_id);
    onDelete(post.id);
  }, EM_SILENCIO);

  // A missing `meu_post` counts as somebody else's post. The entries that do not apply become
  // `false` in the list: the owner is left with share, edit and delete, others with share, report
  // and block.
  const meu = Boolean(post.meu_post);
  const bloqueio = `Bloquear ${primeiroNome(post.user_nome)}`;
  return (
    <>
      <FolhaDeAcoes
        visible={visible}
        titulo="Publicação"
        onClose={onClose}
        entradas={[
          { icon: 'share-variant-outline', label: 'Compartilhar', run: compartilhar.executar },
          meu && { icon: 'pencil-outline', label: 'Editar post', run: () => setEditando(true) },
          meu && { icon: 'trash-can-outline', label: 'Excluir', cor: 'perigo', run: confirmarDelete.executar },
          !meu && { icon: 'flag-outline', label: 'Denunciar', run: confirmarDenuncia },
          !meu && { icon: 'account-cancel-outline', label: bloqueio, cor: 'perigo', run: bloquearAutor.executar },
        ]}
      />
      {editando && <Edicao post={post} mudar={mudar} aoFechar={() => setEditando(false)} />}
    </>
  );
}

/**
 * Mounted only while editing, so each opening starts from the post's current text and a cancelled
 * draft is not kept.
 */
function Edicao({ post, mudar, aoFechar }: Pick<Props, 'post' | 'mudar'> & { aoFechar: () => void }) {
  const [corpo, setCorpo] = useState(post.corpo ?? '');
  const salvarEdicao = useAcao(
    async () => {
      const editado = await editarPost(post.id, corpo);
      // The answer may come without a post; the dialog then closes with the card unchanged. When
      // the request fails neither this nor the closing runs, so the typed text remains for another
      // try.
      if (editado) mudar(editado);
      aoFechar();
    },
    { titulo: 'Editar post', mensagem: falhaDaEdicao },
  );
  // While `ocupada` the button is disabled and reads "Salvando", which stops a second press from
  // sending the edit twice.
  const { ocupada, executar } = salvarEdicao;
  return (
    <Dialogo
      titulo="Publicação"
      aoFechar={aoFechar}
      botao={{ title: ocupada ? 'Salvando' : 'Salvar', disabled: ocupada, onPress: executar }}
    >
      <Input
        label="Editar post"
        multiline
        numberOfLines={5}
        autoFocus
        maxLength={2000}
        value={corpo}
        onChangeText={setCorpo}
      />
    </Dialogo>
  );
}
