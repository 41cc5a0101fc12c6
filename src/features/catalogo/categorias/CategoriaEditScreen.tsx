/*
 * Edits one category: its name, description, parent, menu highlight and search texts. The screen
 * reads the category by the id in the route and hands it to an inner editor, which holds the form
 * and feeds the same values to the fields and the search preview. Saving writes to the local
 * database and then goes back.
 */
import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { useFormulario } from '@/ui/campos/useFormulario';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { PaginaNaBusca } from '../PaginaNaBusca';
import { useAberto } from '../useAberto';
import { abrirCategoria, salvarCategoria, slugificar } from './categorias';
import { EscolhaDoPai } from './EscolhaDoPai';

/**
 * The type follows what abrirCategoria returns, without the null case, which the screen filters
 * out before the editor is built.
 */
type Props = { id: number; aberta: NonNullable<Awaited<ReturnType<typeof abrirCategoria>>> };

function Editor({ id, aberta }: Props) {
  const navegacao = useNavegacao();
  // Held in state so the choices stay as they were on opening, even if the category is read again.
  // No list means the category has children of its own and cannot go under another; a text then
  // replaces the choice.
  const [pais] = useState(aberta.pais);
  const { dados, aoAbrir, mudar, campo } = useFormulario(aberta.dados);
  const salvar = useAcao(async () => {
    // Stops before the database is touched; spaces alone count as no name.
    if (!dados.nome.trim()) return alertar('Informe o nome da categoria');
    await salvarCategoria(await getDb(), id, dados, aoAbrir);
    // Reached after the save has finished; if it throws, the editor stays open with what was
    // typed.
    navegacao.goBack();
  });
  // The preview falls back step by step: the search title, then the name, then a fixed text. The
  // path does likewise, so with both slug and name blank it reads "/c/categoria".
  return (
    <>
      <Pagina>
        <Cartao>
          <Input {...campo('nome', 'Nome *')} maxLength={120} />
          <Input
            {...campo('descricao', 'Descrição')}
            multiline
            maxLength={2000}
            helper="Aparece no topo da página desta categoria no seu site."
          />
          <Texto tipo="rotulo">Subcategoria de</Texto>
          {pais ? (
            <EscolhaDoPai pais={pais} valor={dados.id_pai} aoMudar={(id_pai) => mudar({ id_pai })} />
          ) : (
            <Texto cor="secundario">Esta categoria tem subcategorias, então ela é uma categoria principal.</Texto>
          )}
          <LinhaDeInterruptor
            titulo="Destacar no menu do site"
            dica="Categoria de organização interna não precisa virar vitrine."
            valor={dados.destaque_menu}
            aoMudar={(destaque_menu) => mudar({ destaque_menu })}
          />
        </Cartao>
        <Cartao titulo="Google / Busca">
          <PaginaNaBusca
            dados={dados}
            campo={campo}
            deQuantos="de 200"
            titulo={dados.seo_titulo.trim() || dados.nome.trim() || 'Título da página'}
            caminho={`/c/${dados.seo_slug.trim() || slugificar(dados.nome) || 'categoria'}`}
          />
        </Cartao>
      </Pagina>
      <Rodape>
        <Button title="Salvar alterações" loading={salvar.ocupada} onPress={salvar.executar} />
      </Rodape>
    </>
  );
}

/**
 * The key on the editor makes another id mount a new one; otherwise the form would keep the former
 * category's values. Where the reading finds no category, the body stays empty.
 */
export function CategoriaEditScreen({ route: { params } }: PropsTela<'CategoriaEdit'>) {
  const carga = useAberto((bd) => abrirCategoria(bd, params.id), { assunto: [params.id] });
  return (
    <Tela titulo="Editar categoria" voltar>
      <Carga carga={carga}>{(aberta) => aberta && <Editor key={params.id} id={params.id} aberta={aberta} />}</Carga>
    </Tela>
  );
}
