/*
 * Edits the title and text of one page of the site, and can save, publish, take down or delete it.
 * The form keeps the values from when it opened beside the typed ones, and both go to
 * `salvarPagina`, which needs them to tell what the user changed. Saving and deleting are separate
 * actions that close the screen only after the service has taken the request.
 */
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { EnderecoCopiavel } from '../pecas';
import {
  type EdicaoDaPagina,
  estaPublicada,
  excluirPagina,
  faltaRevisar,
  type PaginaSite,
  salvarPagina,
} from './paginas';

/** @param aoFechar A stable function. */
export function EditorDaPagina({ pagina, aoFechar }: { pagina: PaginaSite; aoFechar: () => void }) {
  // A page without text opens as an empty string, so the value at opening and the typed one are
  // both strings and can be compared.
  const { dados, aoAbrir, campo } = useFormulario({ titulo: pagina.titulo, conteudo: pagina.conteudo ?? '' });
  const publicada = estaPublicada(pagina);
  useBotaoVoltar(aoFechar);

  // The button chooses the status: 'publicada' puts the page on air, 'rascunho' takes it down, and
  // undefined names no status in the save.
  const salvar = useAcao(
    async (status: EdicaoDaPagina['status']) => {
      // A title of only spaces stops here, before any request. The screen stays open with the
      // typed text.
      if (!dados.titulo.trim()) return alertar('Falta o título', 'Dê um nome à página.');
      // Must be awaited before closing: if it throws, `aoFechar` is not reached and what was typed
      // is still on the screen for another try.
      await salvarPagina(pagina.id, { ...dados, status }, aoAbrir);
      aoFechar();
    },
    { titulo: 'Não foi possível salvar', mensagem: 'Verifique a conexão e tente de novo.' },
  );

  // Asks first, and a refusal ends the action with the page and the screen as they were. The
  // question names the saved title, not the one being typed.
  const excluir = useAcao(
    async () => {
      const texto = 'Os links para esta página deixarão de funcionar.';
      if (!(await confirmar(`Excluir "${pagina.titulo}"?`, texto, { sim: 'Excluir', destrutivo: true }))) return;
      await excluirPagina(pagina.id);
      aoFechar();
    },
    { titulo: 'Não foi possível excluir.', mensagem: '' },
  );
  // Shared by all the buttons and links below, so that a save and a deletion of the same page
  // cannot be started over each other.
  const disabled = salvar.ocupada || excluir.ocupada;

  return (
    <Tela titulo={pagina.titulo} subtitulo={publicada ? 'Publicada' : 'Rascunho'} barra="marca" voltar={aoFechar}>
      <Pagina>
        {faltaRevisar(pagina) && (
          <Aviso
            tom="aviso"
            titulo="Texto de modelo, ainda não revisado."
            texto="Foi preenchido com os dados da sua empresa, mas é um ponto de partida — não um documento jurídico. Leia inteiro, complete os trechos entre colchetes e, em política ou termos, vale passar por um advogado."
          />
        )}
        <Input {...campo('titulo', 'Título')} maxLength={160} />
        <Input
          {...campo('conteudo', 'Texto')}
          multiline
          maxLength={40_000}
          style={{ minHeight: 320 }}
          dica="Use ## no começo da linha para um título de seção, **texto** para negrito e - para listas."
        />
        <Texto tipo="legenda">
          <Marca texto="## " />
          título de seção · <Marca texto="**negrito**" /> · <Marca texto="- " />
          item de lista. Deixe uma linha em branco entre parágrafos.
        </Texto>
        {pagina.url ? <EnderecoCopiavel url={pagina.url} aviso="O endereço da página foi copiado." /> : null}
        <Linha quebra>
          <Button
            title="Salvar rascunho"
            variant="outline"
            disabled={disabled}
            style={{ flexGrow: 1 }}
            onPress={() => salvar.executar(undefined)}
          />
          <Button
            title={publicada ? 'Republicar' : 'Publicar'}
            disabled={disabled}
            style={{ flexGrow: 1 }}
            onPress={() => salvar.executar('publicada')}
          />
        </Linha>
        {publicada && (
          <Link
            texto="Tirar do ar (voltar a rascunho)"
            disabled={disabled}
            onPress={() => salvar.executar('rascunho')}
          />
        )}
        <Link texto="Excluir página" cor="perigo" disabled={disabled} onPress={excluir.executar} />
      </Pagina>
    </Tela>
  );
}

/**
 * Shows the formatting signs in bold inside the hint. They pass as a string because JSX would trim
 * the space at the end of "## " at a line break.
 */
const Marca = ({ texto }: { texto: string }) => <Trecho peso="bold">{texto}</Trecho>;
