import { StyleSheet, View } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { linkEmail, linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Cliente } from '../clientes';
import type { HistoricoDoCliente } from '../historico';
import { iniciais, nomeSecundario, ORIGENS, parseTags, TAGS, TIPOS, whatsappDe } from '../regras';
import { SeloDoStatus } from '../SeloDoStatus';

/** Who the client is and how to reach them. */
export function Cabecalho({ cliente, nome }: { cliente: Cliente; nome: string }) {
  const empresa = cliente.tipo === 'pj';
  const outroNome = nomeSecundario(cliente);
  const selos = [
    TIPOS[empresa ? 'pj' : 'pf'],
    ORIGENS[cliente.origem ?? ''],
    ...parseTags(cliente.tags).map((tag) => TAGS[tag]),
  ];
  const lugar = juntar([cliente.cidade, cliente.estado], ' — ');
  return (
    <Cartao style={estilos.cartao}>
      <Avatar tom="marca" size={64} letras={empresa ? '🏢' : iniciais(nome)} />
      <Texto tamanho="2xl" peso="bold" centro role="heading" style={estilos.nome}>
        {nome}
      </Texto>
      {outroNome ? (
        <Texto cor="secundario" centro>
          {outroNome}
        </Texto>
      ) : null}
      <View style={estilos.selos}>
        <SeloDoStatus status={cliente.status} />
        {selos.map((selo) => selo && <Badge key={selo} size="sm" label={selo} tom="neutro" />)}
      </View>
      {lugar ? (
        <Texto cor="secundario" centro>
          {lugar}
        </Texto>
      ) : null}
      <Contatos cliente={cliente} />
    </Cartao>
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
  return (
    <Toque
      rotulo={rotulo}
      onPress={() => abrirLink(endereco)}
      style={[estilos.contato, { backgroundColor: useTom('marca').fundo }]}
    >
      <Ico name={icone} size={20} color="marca" />
      <Texto tipo="legenda" peso="bold" cor="marca" linhas={1}>
        {rotulo}
      </Texto>
    </Toque>
  );
}

export const Contagens = ({ cntOS, cntOrc, cntRec }: HistoricoDoCliente) => (
  <Quadros>
    <Quadro porLinha={3} rotulo="OS" valor={cntOS.n} />
    <Quadro porLinha={3} rotulo="Orçamentos" valor={cntOrc.n} />
    <Quadro porLinha={3} rotulo="Recibos" valor={cntRec.n} />
  </Quadros>
);

const estilos = StyleSheet.create({
  cartao: { alignItems: 'center', gap: spacing.sm },
  nome: { maxWidth: '100%' }, // as on a phone, a long word breaks in the browser too
  selos: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', alignItems: 'center', gap: spacing.sm },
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
});
