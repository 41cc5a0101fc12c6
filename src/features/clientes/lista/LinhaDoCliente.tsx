/*
 * Draws one client as a card: names, status, tags, contact and place, with shortcuts to call or to
 * open WhatsApp. The card's body and the shortcuts are separate touch areas, so pressing a
 * shortcut does not open the client. The exported row is the memoized form of Cliente, which
 * compares the client by content and the two callbacks by identity.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { STATUS_CLIENTE } from '@/registros/status/clientes';
import { doStatus } from '@/registros/status/tabela';
import type { Cor } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { juntar, pontuar } from '@/ui/textos/formatos';
import { linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { iniciais, nomeExibido, nomeSecundario, parseTags, TAGS } from '../regras';
import { SeloDoStatus } from '../SeloDoStatus';
import type { ClienteDaLista } from './consulta';

type Props = {
  /**
   * Compared as JSON text, so a changed field redraws the row even if it is not displayed.
   */
  cliente: ClienteDaLista;
  /**
   * Both callbacks must keep their identity between renders: a function made anew each time would
   * redraw every row.
   */
  aoAbrir: (cliente: ClienteDaLista) => void;
  aoPedirMenu: (cliente: ClienteDaLista) => void;
};

/** One client of the list. */
function Cliente({ cliente, aoAbrir, aoPedirMenu }: Props) {
  const { tipo, celular, celular_whatsapp, telefone, email, cidade, estado } = cliente;
  // Any type other than 'pj', an empty one included, is shown as PF.
  const empresa = tipo === 'pj';
  const nome = nomeExibido(cliente);
  const outroNome = nomeSecundario(cliente);
  // The cut to three comes before the lookup, and a tag without an entry in TAGS is dropped. With
  // one unknown tag among the first three, two known ones are looked up and a fourth does not move
  // up.
  const tags = parseTags(cliente.tags)
    .slice(0, 3)
    .flatMap((tag) => TAGS[tag] ?? []);
  // The mobile number comes first; an empty one gives way to the landline. With neither, the
  // column of shortcuts is left out.
  const numero = celular || telefone;
  const contato = juntar([pontuar(numero, 'phone'), email], '  ·  ');
  const lugar = juntar([cidade, estado]);

  // A status without an entry in the table gets the 'marca' colour. The WhatsApp shortcut needs
  // the mobile number itself along with its celular_whatsapp mark, so a landline gets the call
  // shortcut alone.
  return (
    <Cartao rente faixa={doStatus(STATUS_CLIENTE, cliente.status)?.cor ?? 'marca'} style={estilos.cartao}>
      <Toque
        rotulo={juntar([nome, contato, lugar], ', ')}
        onPress={() => aoAbrir(cliente)}
        onLongPress={() => aoPedirMenu(cliente)}
        style={estilos.corpo}
      >
        <Avatar tom="marca" size={44} letras={empresa ? '🏢' : iniciais(nome)} />
        <Coluna flex gap={3}>
          <Linha gap={6}>
            <Texto tipo="destaque" linhas={2} style={estilos.nome}>
              {nome}
            </Texto>
            <Badge size="sm" tom="neutro" label={empresa ? 'PJ' : 'PF'} />
          </Linha>
          <Detalhe texto={outroNome} />
          <Linha quebra gap="xs">
            <SeloDoStatus status={cliente.status} />
            {tags.map((tag) => (
              <Badge key={tag} size="sm" tom="neutro" label={tag} />
            ))}
          </Linha>
          <Detalhe texto={contato} />
          <Detalhe texto={lugar} />
        </Coluna>
      </Toque>
      {numero ? (
        <Coluna style={estilos.acoes}>
          <Atalho icone="phone" rotulo={`Ligar para ${nome}`} tom="marca" endereco={linkTelefone(numero)} />
          {celular && celular_whatsapp ? (
            <Atalho icone="whatsapp" rotulo={`WhatsApp de ${nome}`} tom="sucesso" endereco={linkWhatsApp(celular)} />
          ) : null}
        </Coluna>
      ) : null}
    </Cartao>
  );
}

/** Every search brings new records of the same clients: a row is drawn again only when something in it differs. */
export const LinhaDoCliente = memo(
  Cliente,
  (antes, depois) =>
    antes.aoAbrir === depois.aoAbrir &&
    antes.aoPedirMenu === depois.aoPedirMenu &&
    JSON.stringify(antes.cliente) === JSON.stringify(depois.cliente),
);

/**
 * Renders nothing for an empty text, so the column leaves no blank line or gap for it.
 */
const Detalhe = ({ texto }: { texto: string | null | undefined }) =>
  texto ? (
    <Texto tipo="legenda" linhas={1}>
      {texto}
    </Texto>
  ) : null;

type PropsDoAtalho = { icone: NomeIcone; rotulo: string; tom: Cor; endereco: string };

/**
 * The icon carries no words, so rotulo says what the shortcut does and for whom.
 */
const Atalho = ({ icone, rotulo, tom, endereco }: PropsDoAtalho) => (
  <Toque rotulo={rotulo} onPress={() => abrirLink(endereco)}>
    <Avatar icone={icone} tom={tom} />
  </Toque>
);

/**
 * The body takes the width that the shortcuts leave.
 */
const estilos = StyleSheet.create({
  cartao: { flexDirection: 'row', alignItems: 'center', marginHorizontal: spacing.lg, marginBottom: spacing.sm },
  corpo: { flex: 1, flexDirection: 'row', gap: spacing.md, padding: spacing.md, paddingLeft: spacing.lg },
  nome: { flexShrink: 1, minWidth: 0 }, // as on a phone, a long word leaves room for the badge in the browser too
  acoes: { paddingRight: spacing.md, paddingVertical: spacing.sm },
});
