/*
 * Manages the two-level tree of service categories: adding, reordering, editing and removing. The
 * tree is read from the local database and is the shared source for both the rows and the parent
 * choices in the adding card. Adding, moving and removing each write first and then reload the
 * tree, so what is shown comes from storage rather than from a local guess. Editing leaves for its
 * own screen.
 */
import { Fragment, useState } from 'react';
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { comLargura } from '@/ui/campos/LadoALado';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { adicionarCategoria, arvoreDeCategorias, moverCategoria, type Ramo, removerCategoria } from './categorias';
import { EscolhaDoPai } from './EscolhaDoPai';

/**
 * Keeps the typed text and chosen parent itself, and takes the tree from the screen to offer
 * parents.
 */
function NovaCategoria({ arvore, aoCriar }: { arvore: readonly Ramo[]; aoCriar: () => unknown }) {
  const [texto, setTexto] = useState('');
  // By name: a new category's id changes when the service names it.
  const [nomeDoPai, setNomeDoPai] = useState<string>();
  // Offering main categories alone keeps the tree at two levels: a subcategory cannot receive
  // children here.
  const pais = arvore.filter(({ nivel }) => nivel === 0);
  // Looked up from the name on each render, so it follows an id that has changed. With no choice,
  // or when the chosen parent has gone from the tree, it is null and the new category becomes a
  // main one.
  const pai = pais.find(({ nome }) => nome === nomeDoPai)?.id ?? null;
  const nome = texto.trim();
  const adicionar = useAcao(async () => {
    // Needed although the button is disabled for a blank name: the keyboard's done key runs this
    // same action.
    if (!nome) return;
    // A false result means the name is taken. The alert ends the action here, so the text stays in
    // the field to be corrected.
    if (!(await adicionarCategoria(await getDb(), nome, pai)))
      return alertar('Categoria já existe', `"${nome}" já está na sua lista.`);
    // The fields are cleared once the category is stored, then the tree is reloaded, which also
    // offers a new main category as a parent.
    setTexto('');
    setNomeDoPai(undefined);
    await aoCriar();
  });
  return (
    <Cartao>
      <Linha>
        <Input
          label="Nova categoria"
          value={texto}
          onChangeText={setTexto}
          maxLength={60}
          returnKeyType="done"
          onSubmitEditing={adicionar.executar}
          containerStyle={{ flex: 1 }}
        />
        <Button
          title=""
          icone="plus"
          rotulo="Adicionar categoria"
          disabled={!nome}
          loading={adicionar.ocupada}
          onPress={adicionar.executar}
        />
      </Linha>
      {pais.length > 0 && (
        <>
          <Texto tipo="rotulo">Criar dentro de</Texto>
          <EscolhaDoPai
            pais={pais}
            valor={pai}
            aoMudar={(novo) => setNomeDoPai(pais.find(({ id }) => id === novo)?.nome)}
          />
        </>
      )}
    </Cartao>
  );
}

export function CategoriasScreen({ navigation }: PropsTela<'Categorias'>) {
  const carga = useCarga(arvoreDeCategorias);
  // The step is -1 for up and 1 for down. What happens at either end of the list is left to
  // moverCategoria.
  const mover = useAcao(async (id: number, passo: -1 | 1) => {
    await moverCategoria(await getDb(), id, passo);
    await carga.recarregar();
  });
  // Takes the whole branch because the question needs the name and the removal needs the id.
  // Declining ends it before the database is opened.
  const remover = useAcao(async ({ id, nome }: Ramo) => {
    const pergunta = `Remover "${nome}"? Itens do catálogo que usam esta categoria não serão afetados.`;
    if (!(await confirmar('Remover categoria', pergunta, { sim: 'Remover', destrutivo: true }))) return;
    await removerCategoria(await getDb(), id);
    await carga.recarregar();
  });

  // Passed straight to map, which supplies the position; the first row, at 0, gets no divider. The
  // name is the React key because a new category's id can change, which would remount its row. The
  // arrow of a subcategory takes precedence over the star, so a highlighted subcategory shows no
  // star.
  function linha(ramo: Ramo, posicao: number) {
    const { id, nome, nivel, destaque_menu } = ramo;
    // Puts the category name into each label, as in "Subir Pintura", so that the same four icons
    // can be told apart from row to row by a screen reader.
    const botao = (acao: string, onPress: () => void) => ({
      rotulo: `${acao} ${nome}`,
      onPress,
      tamanho: 20,
    });
    return (
      <Fragment key={nome}>
        {posicao > 0 && <Divisa />}
        <Linha quebra gap={0} style={[estilos.linha, nivel === 1 && { paddingLeft: spacing['3xl'] }]}>
          <Ico name="circle" size={8} color={nivel === 0 ? 'marca' : 'apagado'} />
          <Texto linhas={1} peso={nivel === 0 ? 'semibold' : 'regular'} style={[comLargura(110), estilos.nome]}>
            {nivel === 1 ? '↳ ' : destaque_menu ? '★ ' : ''}
            {nome}
          </Texto>
          <Linha gap={0} style={estilos.botoes}>
            <BotaoDeIcone icone="chevron-up" {...botao('Subir', () => mover.executar(id, -1))} />
            <BotaoDeIcone icone="chevron-down" {...botao('Descer', () => mover.executar(id, 1))} />
            <BotaoDeIcone
              icone="pencil-outline"
              {...botao('Editar', () => navigation.navigate('CategoriaEdit', { id }))}
            />
            <BotaoDeIcone icone="close" cor="perigo" {...botao('Remover', () => remover.executar(ramo))} />
          </Linha>
        </Linha>
      </Fragment>
    );
  }

  // The adding card stands outside the loading wrapper, so typed text survives a reload. Before
  // the first reading it gets an empty tree and therefore offers no parent choice.
  return (
    <Tela titulo="CATEGORIAS DE SERVIÇO" icone="tag-outline" voltar>
      <Pagina>
        <NovaCategoria arvore={carga.dados ?? []} aoCriar={carga.recarregar} />
        <Carga carga={carga}>
          {(arvore) =>
            arvore.length > 0 ? (
              <Cartao rente>{arvore.map(linha)}</Cartao>
            ) : (
              <EmptyState
                iconName="tag-outline"
                title="Nenhuma categoria cadastrada."
                description="Adicione acima ou volte para o onboarding."
              />
            )
          }
        </Carga>
      </Pagina>
    </Tela>
  );
}

/**
 * The automatic left margin takes up the free width and pushes the buttons to the right edge,
 * whatever the length of the name.
 */
const estilos = StyleSheet.create({
  linha: { paddingLeft: spacing.md, paddingRight: spacing.xs, paddingVertical: 2 },
  nome: { marginLeft: spacing.sm },
  botoes: { marginLeft: 'auto' },
});
