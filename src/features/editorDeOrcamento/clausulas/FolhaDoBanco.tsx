import { Fragment, type ReactNode, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useAbrir } from '@/ui/navegacao/abrir';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { useEditor, useValor } from '../estado/contexto';
import { CATEGORIAS_DE_CLAUSULA } from '../opcoes';
import { comoOpcoes } from '../pecas/campos';
import { FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { catLabel, lerBiblioteca, lerClausulasDaEmpresa, porCategoria } from './banco';
import { lerEmpresaDaClausula, toggleClausulaFromBanco } from './contexto';
import { carregarSugestoesIa, type Sugestoes } from './ia';
import { LinhaDeClausula } from './LinhaDeClausula';
import type { Clausula } from './modelos';

/** They last as long as the editor, so whoever holds them outlives the sheet. */
export function useSugestoes() {
  const { loja } = useEditor();
  const [resposta, setResposta] = useState<Sugestoes>();
  const pedido = useAcao(async () => setResposta(await carregarSugestoesIa(await getDb(), loja.getState().orcamento)));
  return { lista: resposta?.lista, erro: resposta?.erro, carregando: pedido.ocupada, carregar: pedido.executar };
}

type Desenhar = (chave: string, clausula: Clausula, subtitulo?: string, destacado?: boolean) => ReactNode;

function Biblioteca({ renderLinhaBanco }: { renderLinhaBanco: Desenhar }) {
  const { dados: todas = [], estado } = useCarga(lerBiblioteca);
  const [busca, setBusca] = useState('');
  const [filtro, setFiltro] = useState('Todas');
  const filtroDe = (categoria: string) => (CATEGORIAS_DE_CLAUSULA.includes(categoria) ? 'Gerais' : categoria);
  const filtros = new Set(['Todas', 'Gerais', ...todas.map(({ categoria }) => filtroDe(catLabel(categoria)))]);
  const grupos = porCategoria(todas, busca).filter(
    ({ categoria }) => filtro === 'Todas' || filtro === filtroDe(categoria),
  );
  return (
    <>
      <EntradaDeBusca placeholder="Buscar cláusula..." value={busca} onChangeText={setBusca} />
      <Opcoes opcoes={comoOpcoes([...filtros])} valor={filtro} aoMudar={setFiltro} />
      {estado !== 'carregando' && grupos.length === 0 && <Texto centro>Nenhuma cláusula encontrada.</Texto>}
      {grupos.map(({ categoria, clausulas }) => (
        <Fragment key={categoria}>
          <Texto tipo="rotulo">
            {categoria} ({clausulas.length})
          </Texto>
          {clausulas.map((clausula) => renderLinhaBanco(`b${clausula.id}`, clausula))}
        </Fragment>
      ))}
    </>
  );
}

type Props = { sugestoes: ReturnType<typeof useSugestoes>; aoFechar: () => void };

function DaIa({
  lista = [],
  erro,
  carregando,
  carregar,
  renderLinhaBanco,
}: Props['sugestoes'] & { renderLinhaBanco: Desenhar }) {
  if (carregando)
    return (
      <>
        <Loading />
        <Texto centro>Analisando os itens do orçamento…</Texto>
      </>
    );
  if (erro) return <EmptyState iconName="creation" title={erro} actionLabel="Tentar de novo" onAction={carregar} />;
  return (
    <>
      <Texto cor="secundario">A IA analisou os itens deste orçamento. Revise e adicione o que fizer sentido.</Texto>
      {lista.map((sugestao, i) => {
        const escrita = sugestao.origem === 'ia';
        return renderLinhaBanco(
          `i${i}`,
          sugestao,
          escrita ? 'Escrita pela IA para este orçamento' : 'Da biblioteca',
          escrita,
        );
      })}
    </>
  );
}

export function FolhaDoBanco({ sugestoes, aoFechar }: Props) {
  const editor = useEditor();
  const abrir = useAbrir();
  const [doOrcamento] = useValor('clausulas');
  const [aba, setAba] = useState<'minhas' | 'prontas' | 'ia'>('prontas');
  const [inteira, setInteira] = useState('');
  const minhas = (useCarga(lerClausulasDaEmpresa).dados ?? []).filter(({ ativo }) => ativo);
  const empresa = useCarga((bd) => lerEmpresaDaClausula(bd, useAppStore.getState().user?.empresa_nome)).dados;

  const renderLinhaBanco: Desenhar = (chave, clausula, subtitulo, destacado) => (
    <LinhaDeClausula
      key={chave}
      clausula={clausula}
      inteira={inteira === chave}
      aoAlternar={() => setInteira(inteira === chave ? '' : chave)}
    >
      <Linha style={{ minHeight: 36 }}>
        <Texto tipo="legenda" cor={destacado ? 'marca' : 'secundario'} flex>
          {subtitulo}
        </Texto>
        {doOrcamento.some(({ titulo }) => titulo === clausula.titulo) ? (
          <Badge tom="sucesso" icone="check" label="Adicionada" />
        ) : (
          <Button
            title="Adicionar"
            rotulo={`Adicionar ${clausula.titulo}`}
            icone="plus"
            variant="outline"
            size="sm"
            onPress={() => toggleClausulaFromBanco(editor, clausula, empresa)}
          />
        )}
      </Linha>
    </LinhaDeClausula>
  );

  return (
    <FolhaDoEditor
      titulo="Banco de Cláusulas"
      subtitulo="Toque em Adicionar para incluir no orçamento."
      aoFechar={aoFechar}
      fixo={
        <Segmentos
          opcoes={[
            { key: 'minhas', label: 'Minhas', contagem: minhas.length },
            { key: 'prontas', label: 'Biblioteca' },
            { key: 'ia', label: 'Sugestões da IA' },
          ]}
          valor={aba}
          aoMudar={(nova) => {
            setAba(nova);
            if (nova === 'ia' && !sugestoes.lista) void sugestoes.carregar();
          }}
        />
      }
      nota={`${plural(doOrcamento.length, 'cláusula')} no orçamento`}
      botoes={[{ title: 'Concluir', onPress: aoFechar }]}
    >
      {aba === 'prontas' && <Biblioteca renderLinhaBanco={renderLinhaBanco} />}
      {aba === 'ia' && <DaIa {...sugestoes} renderLinhaBanco={renderLinhaBanco} />}
      {aba === 'minhas' && (
        <>
          <Link icone="cog-outline" texto="Gerenciar minhas cláusulas" onPress={() => abrir('ClausulasBanco')} />
          {minhas.length === 0 && (
            <EmptyState title="Nenhuma cláusula salva." description='Crie as suas em "Gerenciar minhas cláusulas".' />
          )}
          {minhas.map((clausula) => renderLinhaBanco(`m${clausula.id}`, clausula, clausula.categoria))}
        </>
      )}
    </FolhaDoEditor>
  );
}
