/*
 * Shows one quote with everything that hangs on it: its versions, order, pre-reservation, payment
 * account, photos and history. The screen loads a single detalhe object by the id in the route and
 * hands it to Conteudo along with the function that reloads it. Conteudo settles which version is
 * in view, derives vista from it and passes both to the cards, so the totals on the page agree.
 * Actions go through useAcoes, which receives the same reload function.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { Orcamento } from '@/negocio/orcamentos/tipos';
import { versaoAprovada, versaoEmVigor } from '@/negocio/orcamentos/totais';
import { ehAprovado } from '@/registros/status/orcamentos';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useCarga } from '@/ui/tela/useCarga';
import { tomDe } from '@/ui/tema/cores';
import { juntar } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { Agendar } from './detalhe/Agendar';
import { AposAprovar } from './detalhe/AposAprovar';
import { BarraDeAcoes } from './detalhe/BarraDeAcoes';
import { CartaoDaAprovacao } from './detalhe/CartaoDaAprovacao';
import { HERO } from './detalhe/cores';
import { type DetalheOrcamento, emVista, lerDetalhe, statusCfg } from './detalhe/detalhe';
import { CartaoDaOs, CartaoDaPreReserva } from './detalhe/Execucao';
import { Hero } from './detalhe/Hero';
import { Historico } from './detalhe/Historico';
import { Itens } from './detalhe/Itens';
import { Ofertas } from './detalhe/Ofertas';
import { PainelDaProposta } from './detalhe/PainelDaProposta';
import { Sanfona, useSanfona } from './detalhe/Secao';
import { Condicoes, DadosDePagamento, Fotos } from './detalhe/Termos';
import { useAcoes } from './detalhe/useAcoes';
import { aindaNaoComecou } from './ordens';

export function OrcamentoDetailScreen({ navigation, route }: PropsTela<'OrcamentoDetail'>) {
  const { id, fromGarantias } = route.params;
  const abrir = useAbrir();
  const carga = useCarga((bd) => lerDetalhe(bd, id), { assunto: [id] });
  // Undefined while loading and also when no quote was found; in both cases the title stays
  // without a number, and the edit button and status line are left out.
  const orcamento = carga.dados?.orcamento;
  const voltar = () => {
    if (fromGarantias) abrir('Garantias');
    // The list that lies beneath keeps its filters and its place.
    const lista = navigation.getState().routes.find(({ name }) => name === 'OrcamentosList');
    // The reset drops the other routes of this stack. Passing the key of the list already there
    // makes the navigator treat it as the same screen instead of mounting a new one. If there is
    // no list in the stack, the key is undefined and a fresh one is created.
    navigation.reset({ routes: [{ name: 'OrcamentosList', key: lista?.key }] });
  };
  return (
    <Tela
      titulo={juntar(['Orçamento', orcamento?.numero], ' ')}
      barra={HERO.tinta}
      voltar={voltar}
      acoes={
        orcamento && (
          <BotaoDaBarra
            icone="pencil-outline"
            rotulo="Editar orçamento"
            onPress={() => abrir('OrcamentoEdit', { id })}
          />
        )
      }
      naBarra={orcamento && <Situacao orcamento={orcamento} />}
    >
      <Carga carga={carga}>
        {(detalhe) =>
          detalhe ? (
            <Conteudo key={id} detalhe={detalhe} recarregar={carga.recarregar} />
          ) : (
            <EmptyState
              iconName="file-question-outline"
              title="Orçamento não encontrado."
              actionLabel="Voltar"
              onAction={voltar}
            />
          )
        }
      </Carga>
    </Tela>
  );
}

function Situacao({ orcamento: { status, usuario_criador_nome, referencia } }: { orcamento: Orcamento }) {
  // The badge takes its label and colours from the status alone; the seller and the reference are
  // optional parts of the text beside it.
  const { label, cor, fundo } = statusCfg(status);
  return (
    <Linha style={{ marginTop: -12 }}>
      <Badge label={label} bg={fundo} color={tomDe(cor, true).texto} />
      <Texto tipo="legenda" cor={HERO.apagado} exata linhas={1} flex>
        {juntar([usuario_criador_nome && `Vendedor ${usuario_criador_nome}`, referencia && `Ref. ${referencia}`])}
      </Texto>
    </Linha>
  );
}

/** The version in view: the one that was tapped while it exists, but after every reload the approved one. */
function useVersao(detalhe: DetalheOrcamento) {
  const { versoes, orcamento } = detalhe;
  // The tap is stored with the detalhe object it was made on. A reload brings a new object, so
  // comparing the two tells whether the tap came before or after the latest load.
  const [toque, setToque] = useState<{ id: number; em: DetalheOrcamento }>();
  // Take versions 1, 2 and 3 with 2 approved. A tap on 3 holds while detalhe is the same object;
  // after a reload the comparison fails, an approved version exists, and the tap is ignored. Had
  // none been approved, version 3 would stay in view across reloads. With fewer than two versions
  // there is nothing to choose, so a tap never counts.
  const vale = versoes.length > 1 && (toque?.em === detalhe || !versaoAprovada(versoes, orcamento));
  // A tapped version that has since disappeared is not found, and the choice falls back to the
  // version in force.
  const versao = versoes.find(({ id }) => vale && id === toque?.id) ?? versaoEmVigor(versoes, orcamento);
  return [versao, (id: number) => setToque({ id, em: detalhe })] as const;
}

function Conteudo({ detalhe, recarregar }: { detalhe: DetalheOrcamento; recarregar: () => Promise<void> }) {
  const { orcamento, os, preReserva, conta, fotos, historico, edicaoRecusada } = detalhe;
  const abrir = useAbrir();
  const acoes = useAcoes(detalhe, recarregar);
  // One object serves the whole page: it is the context value for the sections, holds the scroll
  // ref of the page, and holds the ref of an empty view pinned to the top of the content. That
  // view sets collapsable to false because Android could otherwise drop it from the native tree,
  // leaving nothing to measure.
  const sanfona = useSanfona();
  const [versao, escolherVersao] = useVersao(detalhe);
  // Kept in memory only: putting off the scheduling hides the card while this component lives, and
  // a quote opened anew offers it again.
  const [adiado, setAdiado] = useState(false);
  // The one source of the total: the action bar and the step after approval take vista.total, and
  // the hero and the items receive the same vista. Computing it separately in one of them could
  // show the amounts of two versions at once.
  const vista = emVista(detalhe, versao?.id);
  const aprovado = ehAprovado(orcamento.status);
  // A refused approval can coexist with a status that still counts as approved. The warning with
  // its undo link then takes the place of the approval card, while the offers stay hidden because
  // they look at the status alone.
  const recusa = detalhe.naFila?.recusa;
  return (
    <Sanfona value={sanfona}>
      <Pagina ref={sanfona.rolagem}>
        <View ref={sanfona.inicio} collapsable={false} style={{ position: 'absolute', top: 0 }} />
        {recusa ? (
          <Aviso tom="perigo" titulo="O servidor não registrou a aprovação" texto={recusa}>
            <Link texto="Desfazer aprovação" cor="perigo" onPress={acoes.desfazerAprovacao} />
          </Aviso>
        ) : null}
        {edicaoRecusada ? (
          <Aviso tom="perigo" titulo="O servidor recusou alterações deste orçamento" texto={edicaoRecusada}>
            <Link texto="Ver alterações pendentes" cor="perigo" onPress={() => abrir('Sync')} />
          </Aviso>
        ) : null}
        {aprovado && os && !os.data_prevista && aindaNaoComecou(os) && !adiado && (
          <Agendar key={os.id} os={os} recarregar={recarregar} adiar={() => setAdiado(true)} />
        )}
        <Hero detalhe={detalhe} vista={vista} versao={versao?.nome} acoes={acoes} />
        {os && <CartaoDaOs os={os} />}
        {preReserva && <CartaoDaPreReserva reserva={preReserva} orcamentoId={orcamento.id} />}
        {aprovado && !recusa && <CartaoDaAprovacao orcamento={orcamento} />}
        {!aprovado && <Ofertas detalhe={detalhe} recarregar={recarregar} />}
        <Itens detalhe={detalhe} vista={vista} versaoId={versao?.id} escolher={escolherVersao} />
        <Condicoes detalhe={detalhe} />
        {conta && <DadosDePagamento conta={conta} />}
        <PainelDaProposta orcamento={orcamento} />
        {fotos.length > 0 && <Fotos fotos={fotos} />}
        {historico.length > 0 && <Historico historico={historico} />}
      </Pagina>
      <Rodape>
        <BarraDeAcoes detalhe={detalhe} total={vista.total} acoes={acoes} />
      </Rodape>
      <AposAprovar detalhe={detalhe} total={vista.total} recarregar={recarregar} />
    </Sanfona>
  );
}
