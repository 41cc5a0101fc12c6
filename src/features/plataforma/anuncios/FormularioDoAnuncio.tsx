/*
 * Edits a new or an existing announcement in a dialog. All fields live in one form object, which
 * the inputs change piece by piece and the save hands over whole, together with the announcement
 * as it was opened. The dialog does not close itself: it calls aoSalvar after a successful save
 * and leaves the rest to its parent.
 */
import { useState } from 'react';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { Dialogo } from '@/ui/folhas/Dialogo';
import { useAcao } from '@/ui/tela/useAcao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { type Anuncio, abrirFormulario, CATEGORIAS, salvarAnuncio } from './anuncios';

type Props = { anuncio?: Anuncio; aoFechar: () => void; aoSalvar: () => void };

export function FormularioDoAnuncio({ anuncio, aoFechar, aoSalvar }: Props) {
  // Filled once, at mount. A later change of the anuncio prop does not overwrite what the user has
  // typed, so a different announcement needs a fresh mount.
  const [form, setForm] = useState(() => abrirFormulario(anuncio));
  // Merges into the previous state, so changes to two fields in quick succession are both kept.
  const mudar = (mudanca: Partial<typeof form>) => setForm((antes) => ({ ...antes, ...mudanca }));
  // Builds the props that tie a text input to one field: for 'resumo' it shows form.resumo and
  // writes back only that key. The category and the switch call mudar directly.
  const campo = (nome: 'titulo' | 'resumo' | 'conteudo' | 'url_destino', label: string) => ({
    label,
    value: form[nome],
    onChangeText: (texto: string) => mudar({ [nome]: texto }),
  });
  const salvar = useAcao(async () => {
    // The title is trimmed for the test, so one made of spaces is refused too. The early return
    // leaves the dialog open and sends nothing.
    if (!form.titulo.trim()) return alertar('Campo obrigatório', 'O título não pode ficar vazio.');
    await salvarAnuncio(anuncio, form);
    // Reached only when the save did not throw; after a failure the dialog stays open with its
    // text.
    aoSalvar();
  });
  return (
    <Dialogo
      titulo={anuncio ? 'Editar anúncio' : 'Novo anúncio'}
      botao={{ title: 'Salvar', loading: salvar.ocupada, onPress: salvar.executar }}
      aoFechar={aoFechar}
    >
      <Input {...campo('titulo', 'Título *')} maxLength={200} />
      <Input {...campo('resumo', 'Resumo')} maxLength={300} />
      <GrupoDeChips rotulo="Categoria *">
        {CATEGORIAS.map(({ key, label, icone, tom }) => (
          <Chip
            key={key}
            label={label}
            icone={icone}
            cor={tom}
            selected={form.categoria === key}
            onPress={() => mudar({ categoria: key })}
          />
        ))}
      </GrupoDeChips>
      <Input {...campo('conteudo', 'Conteúdo completo')} multiline numberOfLines={6} />
      <Input {...campo('url_destino', 'URL destino')} maxLength={500} autoCapitalize="none" keyboardType="url" />
      <LinhaDeInterruptor
        titulo="Publicar imediatamente"
        dica={
          form.publicado
            ? 'Visível para todos os usuários da plataforma'
            : 'Salvar como rascunho — não aparece para ninguém'
        }
        valor={form.publicado}
        aoMudar={(publicado) => mudar({ publicado })}
      />
    </Dialogo>
  );
}
