/*
 * Shows one order from the site over the whole screen: who asked, what holds it up, its items, and
 * the way to its quote. It fetches nothing itself: the order, the two progress flags and the
 * actions come from the parent, while `tipos` turns the order's counts and flags into words. The
 * order may arrive before its items, so the card of items has to make sense with an empty list.
 */
import { abrirLink } from '@/platform/abrirLink';
import { comLargura } from '@/ui/campos/LadoALado';
import { Janela } from '@/ui/folhas/Janela';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { fmt, juntar } from '@/ui/textos/formatos';
import { linkEmail, linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { Coluna, Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { type ItemPedidoSite, type PedidoAberto, PONTO, quantidadeDoItem, travasDoItem, travasDoPedido } from './tipos';

/**
 * `carregando` concerns the items alone and `criando` the quote; the rest of the order is drawn in
 * either case.
 */
type Props = {
  pedido: PedidoAberto;
  carregando: boolean;
  criando: boolean;
  criarOrcamento: () => void;
  abrirOrcamento: () => void;
  aoFechar: () => void;
};

/**
 * The look shared by the contact buttons. `as const` keeps 'sm' and 'outline' as literal types,
 * which the button's props can accept after the spread.
 */
const CONTATO = { size: 'sm', variant: 'outline', style: { flexGrow: 1 } } as const;

/**
 * The card of items counts the lines when there are any, else it falls back to the order's own
 * `itens`: an order of 3 whose lines have not come still reads "(3)". `id_orcamento` decides the
 * last button, so an order that has a quote offers to open it and not to make another. The
 * window's close request and the header's back button both call `aoFechar`.
 */
export function DetalheDoPedido({ pedido, carregando, criando, criarOrcamento, abrirOrcamento, aoFechar }: Props) {
  const { telefone, email, itens_lista } = pedido;
  // Drawn in the long wording, one line for each kind of hold-up. The texts differ by kind, so
  // they can serve as keys, and an order without hold-ups gets no card.
  const travas = travasDoPedido(pedido);
  // Used only while `itens_lista` is empty: a spinner during the load, and afterwards a text
  // saying that the items need the internet.
  const semItens = carregando ? (
    <Loading />
  ) : (
    <Texto cor="secundario">Os itens precisam de internet para carregar. O resto do pedido está acima.</Texto>
  );
  return (
    <Janela animationType="slide" statusBarTranslucent navigationBarTranslucent onRequestClose={aoFechar}>
      <Tela titulo={pedido.nome} subtitulo={pedido.situacao} barra="marca" voltar={aoFechar}>
        <Pagina>
          <Cartao titulo="QUEM PEDIU" icone="account-outline">
            <Coluna gap={2}>
              <Texto tipo="titulo">{pedido.nome}</Texto>
              <Texto tipo="legenda">
                {juntar([fmt.datetime(pedido.created_at), pedido.tem_conta && 'tem conta na área do cliente'], PONTO)}
              </Texto>
            </Coluna>
            {pedido.mensagem ? (
              <Nota faixa="marca">
                <Texto>{pedido.mensagem}</Texto>
              </Nota>
            ) : null}
            <Linha quebra>
              {telefone ? (
                <>
                  <Button
                    {...CONTATO}
                    title="Ligar"
                    icone="phone-outline"
                    onPress={() => abrirLink(linkTelefone(telefone))}
                  />
                  <Button
                    {...CONTATO}
                    title="WhatsApp"
                    icone="whatsapp"
                    onPress={() => abrirLink(linkWhatsApp(telefone))}
                  />
                </>
              ) : null}
              {email ? (
                <Button {...CONTATO} title="E-mail" icone="email-outline" onPress={() => abrirLink(linkEmail(email))} />
              ) : null}
            </Linha>
          </Cartao>
          {travas.length > 0 && (
            <Cartao titulo="O QUE TRAVA ESTE PEDIDO" icone="alert-outline" cor="aviso" faixa="aviso">
              {travas.map(({ longa }) => (
                <Texto key={longa}>{longa}</Texto>
              ))}
            </Cartao>
          )}
          <Cartao titulo={`O QUE PEDIU (${itens_lista.length || pedido.itens})`} icone="cart-outline">
            {itens_lista.length === 0 && semItens}
            {itens_lista.map((item, i) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the lines have no id, and never move
              <Item key={i} item={item} />
            ))}
          </Cartao>
          {pedido.id_orcamento ? (
            <Button title={juntar(['Abrir orçamento', pedido.numero], ' ')} size="lg" onPress={abrirOrcamento} />
          ) : (
            <Button title="Criar orçamento" size="lg" loading={criando} onPress={criarOrcamento} />
          )}
          <Texto tipo="legenda" centro>
            O orçamento nasce quando você decide atender — por isso o pedido não vira documento sozinho.
          </Texto>
        </Pagina>
      </Tela>
    </Janela>
  );
}

/**
 * One line of the order. A missing subtotal, null or undefined, shows a dash, while zero is a real
 * value and is shown as money. The automatic left margin pushes the amount to the right edge, also
 * when large letters make the row wrap.
 */
function Item({ item }: { item: ItemPedidoSite }) {
  // An empty result draws no warning line.
  const travas = travasDoItem(item);
  return (
    <Linha gap="md" quebra={letrasGrandes()}>
      <Avatar uri={item.imagem} name={item.nome} icone="package-variant" tom="neutro" quadrado />
      <Coluna gap={0} style={comLargura(120)}>
        <TextoCortado peso="semibold" linhas={2}>
          {item.nome}
        </TextoCortado>
        <Texto tipo="legenda">{quantidadeDoItem(item)}</Texto>
        {travas ? (
          <Texto tipo="legenda" cor="aviso" peso="semibold">
            {travas}
          </Texto>
        ) : null}
      </Coluna>
      <Texto peso="bold" style={{ marginLeft: 'auto' }}>
        {item.subtotal == null ? '—' : fmt.brl(item.subtotal)}
      </Texto>
    </Linha>
  );
}
