import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { fontSize, fontWeight, palette, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { Badge } from '@/ui/widgets/Badge';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Retrato } from '../Retrato';
import { iniciais, nomeExibido, nomeSecundario, parseTags, STATUS, TAGS } from '../regras';
import type { ClienteDaLista } from './consulta';

type Props = {
  cliente: ClienteDaLista;
  aoAbrir: (cliente: ClienteDaLista) => void;
  aoPedirMenu: (cliente: ClienteDaLista) => void;
};

/** One client of the list. */
function Linha({ cliente, aoAbrir, aoPedirMenu }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  const { tipo, celular, celular_whatsapp, telefone, email, cidade, estado } = cliente;
  const empresa = tipo === 'pj';
  const nome = nomeExibido(cliente);
  const outroNome = nomeSecundario(cliente);
  const status = STATUS[cliente.status ?? ''];
  const tags = parseTags(cliente.tags).slice(0, 3);
  const numero = celular || telefone;
  const contato = juntar([numero, email], '  ·  ');
  const lugar = juntar([cidade, estado]);
  const detalhe = [estilos.detalhe, { color: tema.textSecond }];

  return (
    <View style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      <View style={[estilos.faixa, { backgroundColor: status?.cor ?? palette.brand }]} />
      <Pressable
        role="button"
        aria-label={juntar([nome, contato, lugar], ', ')}
        onPress={() => aoAbrir(cliente)}
        onLongPress={() => aoPedirMenu(cliente)}
        style={({ pressed }) => [estilos.corpo, pressed && { opacity: 0.6 }]}
      >
        <Retrato texto={empresa ? '🏢' : iniciais(nome)} />
        <View style={estilos.textos}>
          <View style={estilos.linha}>
            <Text numberOfLines={2} style={[estilos.nome, { color: tema.text }]}>
              {nome}
            </Text>
            <Badge size="sm" label={empresa ? 'PJ' : 'PF'} bg={tema.bgMuted} color={tema.textSecond} />
          </View>
          {outroNome ? (
            <Text numberOfLines={1} style={detalhe}>
              {outroNome}
            </Text>
          ) : null}
          {status || tags.length > 0 ? (
            <View style={[estilos.linha, estilos.selos]}>
              {status && (
                <View style={estilos.linha}>
                  <View style={[estilos.ponto, { backgroundColor: status.cor }]} />
                  <Text style={[estilos.status, { color: escuro ? status.cor : status.texto }]}>{status.rotulo}</Text>
                </View>
              )}
              {tags.map((tag) => {
                const rotulo = TAGS[tag];
                return rotulo && <Badge key={tag} size="sm" label={rotulo} bg={tema.bgMuted} color={tema.text} />;
              })}
            </View>
          ) : null}
          {contato ? (
            <Text numberOfLines={1} style={detalhe}>
              {contato}
            </Text>
          ) : null}
          {lugar ? (
            <Text numberOfLines={1} style={detalhe}>
              {lugar}
            </Text>
          ) : null}
        </View>
      </Pressable>
      {numero ? (
        <View style={estilos.acoes}>
          <Atalho icone="phone" rotulo={`Ligar para ${nome}`} cor={palette.brand} endereco={linkTelefone(numero)} />
          {celular && celular_whatsapp ? (
            <Atalho icone="whatsapp" rotulo={`WhatsApp de ${nome}`} cor="#25D366" endereco={linkWhatsApp(celular)} />
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

/** Every search brings new records of the same clients: a row is drawn again only when something in it differs. */
export const LinhaDoCliente = memo(
  Linha,
  (antes, depois) =>
    antes.aoAbrir === depois.aoAbrir &&
    antes.aoPedirMenu === depois.aoPedirMenu &&
    JSON.stringify(antes.cliente) === JSON.stringify(depois.cliente),
);

type PropsDoAtalho = { icone: NomeIcone; rotulo: string; cor: string; endereco: string };

const Atalho = ({ icone, rotulo, cor, endereco }: PropsDoAtalho) => (
  <Pressable
    role="button"
    aria-label={rotulo}
    onPress={() => abrirLink(endereco)}
    style={({ pressed }) => [estilos.atalho, { backgroundColor: `${cor}1f` }, pressed && { opacity: 0.6 }]}
  >
    <Ico name={icone} size={20} color={cor} />
  </Pressable>
);

const estilos = StyleSheet.create({
  cartao: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: spacing.md,
    marginBottom: spacing.sm,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.md,
    overflow: 'hidden',
  },
  faixa: { alignSelf: 'stretch', width: 4 },
  corpo: { flex: 1, flexDirection: 'row', gap: spacing.md, padding: spacing.md },
  textos: { flex: 1, gap: 3 },
  linha: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  selos: { flexWrap: 'wrap', rowGap: 4 },
  nome: { flexShrink: 1, fontSize: fontSize.md, fontWeight: fontWeight.bold },
  detalhe: { fontSize: fontSize.sm, lineHeight: 17 },
  ponto: { width: 8, height: 8, borderRadius: 4 },
  status: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold },
  acoes: { gap: spacing.sm, paddingRight: spacing.md, paddingVertical: spacing.sm },
  atalho: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});
