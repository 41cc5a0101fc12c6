import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { alertar } from '@/platform/alertas';
import { ehAprovado } from '@/registros/status/orcamentos';
import { confirmar } from '@/ui/folhas/confirmar';
import { useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { seEditavel, useEditor, useEstado, useGravacao } from '../estado/contexto';
import { FieldLabel } from '../pecas/campos';
import { Moldura } from '../pecas/Moldura';
import { acompanharPreco } from '../somas';
import {
  aplicarCondicaoFavorita,
  type CondicaoGuardada,
  deleteCondicao,
  favoritarCondicao,
  removerCondicaoFavorita,
} from './condicoes';
import { FolhaDaCondicao } from './FolhaDaCondicao';
import { refazerCondicao } from './formulario';
import { usePrecos } from './usePrecos';

function Favoritas() {
  const { gravar, gravarMesmoAprovado } = useEditor();
  const precos = usePrecos();
  const favoritas = useEstado((estado) => estado.favoritas);
  const aplicar = useGravacao(
    (favorita: CondicaoGuardada) =>
      gravar(async (tx, orcamento) => {
        await aplicarCondicaoFavorita(tx, orcamento, favorita, precos);
        await acompanharPreco(tx, orcamento);
      }),
    { fixa: 'Não foi possível adicionar esta condição.' },
  );
  const remover = useGravacao(async (favorita: CondicaoGuardada) => {
    const texto = 'Essa condição não vai mais aparecer como atalho em novos orçamentos.';
    if (await confirmar('Remover favorita', texto, { sim: 'Remover', destrutivo: true }))
      await gravarMesmoAprovado((tx) => removerCondicaoFavorita(tx, favorita));
  });
  if (favoritas.length === 0) return null;
  return (
    <Coluna gap={0}>
      <Texto tipo="legenda">Favoritas — toque para adicionar</Texto>
      <Linha quebra gap={0}>
        {favoritas.map((favorita) => (
          <Toque
            key={favorita.id}
            onPress={() => aplicar.executar(favorita)}
            onLongPress={() => remover.executar(favorita)}
            style={estilos.favorita}
          >
            <Badge tom="aviso" icone="star" label={favorita.titulo ?? ''} />
          </Toque>
        ))}
      </Linha>
    </Coluna>
  );
}

type PropsDoCartao = {
  condicao: CondicaoGuardada;
  descricao: CondicaoGuardada['descricao'];
  posicao: number;
  aoEditar: () => void;
};

function CartaoDaCondicao({ condicao, descricao, posicao, aoEditar }: PropsDoCartao) {
  const editor = useEditor();
  const marca = useTom('marca');
  const favoritar = useGravacao(
    async () => {
      const empresaId = useAppStore.getState().user?.empresa_id ?? 0;
      await editor.gravarMesmoAprovado((tx) => favoritarCondicao(tx, condicao, empresaId));
      alertar('Favoritada!', 'Essa condição vai aparecer pronta em novos orçamentos.');
    },
    { fixa: 'Não foi possível favoritar esta condição.' },
  );
  const excluir = useGravacao(async () => {
    if (
      await confirmar('Excluir condição', 'Excluir esta condição de pagamento?', { sim: 'Excluir', destrutivo: true })
    )
      await editor.gravar((tx) => deleteCondicao(tx, condicao));
  });
  return (
    <Moldura style={[estilos.cartao, condicao.taxa_modo ? { borderLeftWidth: 3, borderLeftColor: marca.cor } : null]}>
      <Linha>
        <Avatar letras={String(posicao)} tom="marca" size={28} />
        <Texto peso="bold" linhas={2} flex>
          {condicao.titulo}
        </Texto>
      </Linha>
      {descricao ? <Texto tipo="legenda">{descricao}</Texto> : null}
      <Linha gap={2}>
        <Linha flex>{condicao.taxa_modo ? <Badge size="sm" tom="marca" label="taxa embutida" /> : null}</Linha>
        <BotaoDeIcone
          icone="star-outline"
          cor="aviso"
          rotulo="Favoritar esta condição de pagamento"
          onPress={() => favoritar.executar()}
        />
        <Link texto="Editar" onPress={aoEditar} />
        <BotaoDeIcone
          icone="close"
          cor="perigo"
          rotulo="Excluir esta condição de pagamento"
          onPress={() => seEditavel(editor, excluir.executar)}
        />
      </Linha>
    </Moldura>
  );
}

export function BlocoDeCondicoes() {
  const editor = useEditor();
  const condicoes = useEstado((estado) => estado.condicoes);
  const aprovado = useEstado(({ orcamento }) => ehAprovado(orcamento.status));
  const precos = usePrecos();
  /** The stored text follows the price when the quote is saved, and stays once the client has approved it. */
  const descricaoDe = (condicao: CondicaoGuardada) =>
    (!aprovado && refazerCondicao(condicao, precos)) || condicao.descricao;
  const [aberta, setAberta] = useState<{ editada?: CondicaoGuardada } | null>(null);
  const openCondModalEdit = (editada: CondicaoGuardada) => seEditavel(editor, () => setAberta({ editada }));
  return (
    <>
      <FieldLabel label="CONDIÇÕES DE PAGAMENTO" />
      <Favoritas />
      {condicoes.map((condicao, i) => (
        <CartaoDaCondicao
          key={condicao.id}
          condicao={condicao}
          descricao={descricaoDe(condicao)}
          posicao={i + 1}
          aoEditar={() => openCondModalEdit(condicao)}
        />
      ))}
      {condicoes.length === 0 && <Texto cor="secundario">Nenhuma condição definida.</Texto>}
      <Button
        title="+ Nova condição de pagamento"
        variant="outline"
        size="sm"
        onPress={() => seEditavel(editor, () => setAberta({}))}
      />
      {aberta && <FolhaDaCondicao {...aberta} aoFechar={() => setAberta(null)} />}
    </>
  );
}

const estilos = StyleSheet.create({
  favorita: { maxWidth: '100%', paddingVertical: 6, paddingRight: 6 },
  cartao: { gap: 4, paddingBottom: 0 },
});
