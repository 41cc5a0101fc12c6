import { Pressable, StyleSheet, Text } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { fontSize, fontWeight, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { linkEmail, linkTelefone, linkWhatsApp } from '@/ui/textos/links';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Cartao } from '@/ui/widgets/Cartao';
import type { Cliente } from '../clientes';
import { whatsappDe } from '../regras';

type Item = { rotulo: string; valor: string | null; endereco?: string | null };

export function DadosCadastrais({ cliente }: { cliente: Cliente }) {
  const { telefone, celular, email } = cliente;
  const whatsapp = whatsappDe(cliente);
  const doTipo: Item[] =
    cliente.tipo === 'pj'
      ? [
          { rotulo: 'CNPJ', valor: cliente.cpf_cnpj },
          { rotulo: 'Insc. Estadual', valor: cliente.ie },
          { rotulo: 'Insc. Municipal', valor: cliente.im },
        ]
      : [
          { rotulo: 'CPF', valor: cliente.cpf_cnpj },
          { rotulo: 'Nascimento', valor: diaOuTexto(cliente.nascimento) },
        ];
  const itens: Item[] = [
    ...doTipo,
    { rotulo: 'Telefone', valor: telefone, endereco: telefone && linkTelefone(telefone) },
    {
      rotulo: cliente.celular_whatsapp ? 'Celular / WhatsApp' : 'Celular',
      valor: celular,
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

function InfoItem({ rotulo, valor, endereco }: Item) {
  const tema = useTheme();
  const marca = useMarca();
  return (
    <Pressable
      role={endereco ? 'link' : undefined}
      disabled={!endereco}
      hitSlop={4}
      onPress={() => endereco && abrirLink(endereco)}
      style={estilos.item}
    >
      <Text style={[estilos.rotulo, { color: tema.textSecond }]}>{rotulo}</Text>
      <Text selectable={!endereco} style={[estilos.valor, { color: endereco ? marca : tema.text }]}>
        {valor}
      </Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  item: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.md, rowGap: 2 },
  rotulo: { fontSize: fontSize.base },
  valor: { flexShrink: 1, maxWidth: '100%', fontSize: fontSize.base, fontWeight: fontWeight.semibold },
});
