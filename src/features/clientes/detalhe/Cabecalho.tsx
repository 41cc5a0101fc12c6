import { Pressable, StyleSheet, Text, View } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { fontSize, fontWeight, radius, shadow, spacing, useEscuro, useMarca, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { linkEmail, linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';
import { Badge } from '@/ui/widgets/Badge';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import type { Cliente } from '../clientes';
import type { HistoricoDoCliente } from '../historico';
import { Retrato } from '../Retrato';
import { iniciais, nomeSecundario, ORIGENS, parseTags, STATUS, TAGS, TIPOS, whatsappDe } from '../regras';

/** Who the client is and how to reach them. */
export function Cabecalho({ cliente, nome }: { cliente: Cliente; nome: string }) {
  const tema = useTheme();
  const escuro = useEscuro();
  const empresa = cliente.tipo === 'pj';
  const outroNome = nomeSecundario(cliente);
  const status = STATUS[cliente.status ?? ''];
  const selos = [
    TIPOS[empresa ? 'pj' : 'pf'],
    ORIGENS[cliente.origem ?? ''],
    ...parseTags(cliente.tags).map((tag) => TAGS[tag]),
  ];
  const lugar = juntar([cliente.cidade, cliente.estado], ' — ');
  return (
    <View style={[estilos.cartao, shadow.sm, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      <Retrato tamanho={64} texto={empresa ? '🏢' : iniciais(nome)} />
      <Text role="heading" style={[estilos.nome, { color: tema.text }]}>
        {nome}
      </Text>
      {outroNome ? <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{outroNome}</Text> : null}
      <View style={estilos.selos}>
        {status && (
          <View style={estilos.status}>
            <View style={[estilos.ponto, { backgroundColor: status.cor }]} />
            <Text style={[estilos.rotulo, { color: escuro ? status.cor : status.texto }]}>{status.rotulo}</Text>
          </View>
        )}
        {selos.map((selo) => selo && <Badge key={selo} size="sm" label={selo} bg={tema.bgMuted} color={tema.text} />)}
      </View>
      {lugar ? <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{lugar}</Text> : null}
      <Contatos cliente={cliente} />
    </View>
  );
}

function Contatos({ cliente }: { cliente: Cliente }) {
  const whatsapp = whatsappDe(cliente);
  const { telefone, email } = cliente;
  if (!soDigitos(telefone) && !soDigitos(whatsapp) && !email) return null;
  return (
    <View style={estilos.contatos}>
      {soDigitos(telefone) && <Contato icone="phone" rotulo="Ligar" endereco={linkTelefone(telefone ?? '')} />}
      {soDigitos(whatsapp) && <Contato icone="whatsapp" rotulo="WhatsApp" endereco={linkWhatsApp(whatsapp ?? '')} />}
      {email ? <Contato icone="email-outline" rotulo="E-mail" endereco={linkEmail(email)} /> : null}
    </View>
  );
}

function Contato({ icone, rotulo, endereco }: { icone: NomeIcone; rotulo: string; endereco: string }) {
  const marca = useMarca();
  return (
    <Pressable
      role="button"
      aria-label={rotulo}
      onPress={() => abrirLink(endereco)}
      style={({ pressed }) => [estilos.contato, { backgroundColor: `${marca}1a` }, pressed && { opacity: 0.6 }]}
    >
      <Ico name={icone} size={20} color={marca} />
      <Text numberOfLines={1} style={[estilos.rotulo, { color: marca }]}>
        {rotulo}
      </Text>
    </Pressable>
  );
}

export function Contagens({ cntOS, cntOrc, cntRec }: HistoricoDoCliente) {
  return (
    <Quadros
      valores={[
        { rotulo: 'OS', valor: cntOS.n },
        { rotulo: 'Orçamentos', valor: cntOrc.n },
        { rotulo: 'Recibos', valor: cntRec.n },
      ]}
    />
  );
}

/** A few numbers side by side. */
export function Quadros({ valores }: { valores: { rotulo: string; valor: string | number }[] }) {
  const tema = useTheme();
  return (
    <View style={estilos.quadros}>
      {valores.map(({ rotulo, valor }) => (
        <View key={rotulo} style={[estilos.quadro, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
          <Text style={[estilos.numero, { color: tema.text }]}>{valor}</Text>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={[estilos.detalhe, { color: tema.textSecond }]}>
            {rotulo}
          </Text>
        </View>
      ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: {
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.xl,
  },
  nome: { fontSize: fontSize['2xl'], fontWeight: fontWeight.bold, textAlign: 'center' },
  detalhe: { fontSize: fontSize.base, textAlign: 'center' },
  selos: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', alignItems: 'center', gap: spacing.sm },
  status: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  ponto: { width: 8, height: 8, borderRadius: 4 },
  rotulo: { fontSize: fontSize.sm, fontWeight: fontWeight.bold },
  contatos: { flexDirection: 'row', alignSelf: 'stretch', gap: spacing.sm, marginTop: spacing.xs },
  contato: {
    flex: 1,
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
  },
  quadros: { flexDirection: 'row', gap: spacing.sm },
  quadro: {
    flex: 1,
    alignItems: 'center',
    gap: 2,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.lg,
  },
  numero: { fontSize: fontSize['2xl'], fontWeight: fontWeight.extrabold },
});
