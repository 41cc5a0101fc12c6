/*
 * Edits one article, new or existing, and saves it. The plain fields live in one state and the
 * blocks in another, because the block editor works on keyed wrappers that abrirBlocos creates.
 * Saving unwraps them with fecharBlocos, joins both states and passes the article as it was opened
 * along, so that salvarArtigo can tell what the user changed. aoSalvar runs once that save has
 * succeeded.
 */
import { useState } from 'react';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { Pagina } from '@/ui/tela/Pagina';
import { Cartao } from '@/ui/widgets/Cartao';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeSalvar } from './BotaoDeSalvar';
import { type ArtigoEditavel, COLECAO_PADRAO, type Conteudo, salvarArtigo } from './conteudo';
import { EditorDeBlocos } from './EditorDeBlocos';
import { Foto } from './Foto';
import { abrirBlocos, fecharBlocos } from './rascunho';

type Props = { inicial: ArtigoEditavel; conteudo: Conteudo; aoSalvar: () => void };

export function FormularioDoArtigo({ inicial, conteudo, aoSalvar }: Props) {
  // Read from inicial on the first render alone: a later change of the prop does not reach an open
  // form.
  const [artigo, setArtigo] = useState(inicial);
  // Passed as a function so that the blocks are wrapped once. Each call of abrirBlocos hands out
  // new keys, and the editor finds its blocks by key.
  const [blocos, setBlocos] = useState(() => abrirBlocos(inicial.blocos));
  // Merges into the state as it is at that moment, not as it was when the handler was made. A
  // cover upload that ends late therefore keeps a title typed in the meantime.
  const mudar = (campos: Partial<ArtigoEditavel>) => setArtigo((antes) => ({ ...antes, ...campos }));
  // Shows null as an empty field and turns a number into text. Once edited, ordem is a string such
  // as '12'; salvarArtigo parses it back into a number.
  const campo = (nome: 'titulo' | 'resumo' | 'slug' | 'ordem', label: string) => ({
    label,
    value: String(artigo[nome] ?? ''),
    onChangeText: (texto: string) => mudar({ [nome]: texto }),
  });
  // artigo.blocos still holds the blocks as they were opened, so the save must overwrite it with
  // the edited ones, after the spread.
  return (
    <Pagina>
      <Cartao>
        <Input {...campo('titulo', 'Título')} maxLength={200} />
        <Input {...campo('resumo', 'Resumo (aparece na lista)')} maxLength={400} multiline />
        <Input {...campo('slug', 'Endereço (opcional, gerado do título)')} autoCapitalize="none" />
        <Foto
          rotulo="Imagem de capa (opcional)"
          nome="capa"
          perfil="midia"
          path={artigo.capa}
          url={artigo.capa_url}
          aoEnviar={({ path, url }) => mudar({ capa: path, capa_url: url })}
        />
        <Opcoes
          rotulo="Coleção (onde aparece na central)"
          opcoes={conteudo.colecoes.map(({ chave, titulo }) => [chave, titulo])}
          valor={artigo.colecao || COLECAO_PADRAO}
          aoMudar={(colecao) => mudar({ colecao })}
        />
        <Input {...campo('ordem', 'Ordem')} keyboardType="number-pad" />
        <LinhaDeInterruptor
          titulo="Publicado (visível a todos)"
          valor={Boolean(artigo.publicado)}
          aoMudar={(publicado) => mudar({ publicado })}
        />
      </Cartao>
      <Texto role="heading" tipo="titulo">
        Conteúdo
      </Texto>
      <EditorDeBlocos lista={blocos} conteudo={conteudo} alterar={setBlocos} />
      <BotaoDeSalvar
        titulo="Salvar artigo"
        salvar={() => salvarArtigo({ ...artigo, blocos: fecharBlocos(blocos) }, inicial).then(aoSalvar)}
      />
    </Pagina>
  );
}
