/*
 * Shows a client's registration data as one card. The component first builds a list of labelled
 * values: the client's type picks the opening entries, and contact data and the registration date
 * follow for both types. Entries without a value are dropped on rendering, and one that carries a
 * link target becomes pressable and opens it through abrirLink.
 */
import { abrirLink } from '@/platform/abrirLink';
import { fmt, pontuar } from '@/ui/textos/formatos';
import { linkEmail, linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Toque } from '@/ui/widgets/Toque';
import type { Cliente } from '../clientes';
import { whatsappDe } from '../regras';

type Item = { rotulo: string; valor: string | null | undefined; endereco?: string | null };

export function DadosCadastrais({ cliente }: { cliente: Cliente }) {
  const { telefone, celular, email } = cliente;
  // The link of the mobile entry depends on this result, not on the number shown there: when it is
  // empty, the mobile number is plain text.
  const whatsapp = whatsappDe(cliente);
  // Labels double as React keys below, so a label must stay unique across these entries and the
  // shared ones.
  const doTipo: Item[] =
    cliente.tipo === 'pj'
      ? [
          { rotulo: 'CNPJ', valor: pontuar(cliente.cpf_cnpj, 'cpfCnpj') },
          { rotulo: 'Insc. Estadual', valor: cliente.ie },
          { rotulo: 'Insc. Municipal', valor: cliente.im },
        ]
      : [
          { rotulo: 'CPF', valor: pontuar(cliente.cpf_cnpj, 'cpfCnpj') },
          { rotulo: 'Nascimento', valor: diaOuTexto(cliente.nascimento) },
        ];
  const itens: Item[] = [
    ...doTipo,
    { rotulo: 'Telefone', valor: pontuar(telefone, 'phone'), endereco: telefone && linkTelefone(telefone) },
    {
      rotulo: cliente.celular_whatsapp ? 'Celular / WhatsApp' : 'Celular',
      valor: pontuar(celular, 'phone'),
      endereco: whatsapp && linkWhatsApp(whatsapp),
    },
    { rotulo: 'E-mail', valor: email, endereco: email && linkEmail(email) },
    { rotulo: 'Cadastrado em', valor: fmt.date(cliente.criado_em) },
  ];
  return (
    <Cartao titulo="Dados cadastrais" icone="card-account-details-outline">
      {itens.map((item) => item.valor && <InfoItem key={item.rotulo} {...item} />)}
    </Cartao>
  );
}

/**
 * A null, undefined or empty target gives the plain variant, without the link role or the brand
 * colour.
 */
const InfoItem = ({ rotulo, valor, endereco }: Item) =>
  endereco ? (
    <Toque role="link" onPress={() => abrirLink(endereco)}>
      <Dado rotulo={rotulo} valor={valor} cor="marca" />
    </Toque>
  ) : (
    <Dado rotulo={rotulo} valor={valor} />
  );
