import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { Pessoa } from '@/negocio/operacao/equipe';
import { alertar } from '@/platform/alertas';
import { DateInput } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import type { EstadoDoFormulario } from '@/ui/campos/useFormulario';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Ico } from '@/ui/widgets/Ico';
import { Toque } from '@/ui/widgets/Toque';
import { importarDoContato } from '../contatos/importarDoContato';
import { type DadosDoCliente, digitarDocumento, trocarNumero } from '../formulario';
import { TAGS } from '../regras';

// The fields that the new-client form and the edit form have in common.

export type FormDoCliente = EstadoDoFormulario<DadosDoCliente>;

type Identificacao = FormDoCliente & { queixa?: string; consultando?: ReactNode };

/** Who the client is: a person's or a company's fields. */
export function CamposDeIdentificacao({ dados, mudar, campo, queixa, consultando }: Identificacao) {
  const empresa = dados.tipo === 'pj';
  const nome = <Input {...campo('nome', empresa ? 'Razão social *' : 'Nome completo *')} autoCapitalize="words" />;
  const documento = (
    <Input
      label={empresa ? 'CNPJ' : 'CPF'}
      value={dados.cpf_cnpj}
      keyboardType="number-pad"
      error={queixa}
      rightIcon={consultando}
      onChangeText={(texto) => mudar(({ cpf_cnpj, tipo }) => ({ cpf_cnpj: digitarDocumento(texto, cpf_cnpj, tipo) }))}
    />
  );
  if (!empresa)
    return (
      <>
        {nome}
        {documento}
        <DateInput
          label="Data de nascimento"
          value={dados.nascimento}
          onChangeValue={(dia, digitado) => mudar({ nascimento: dia || digitado })}
        />
      </>
    );
  return (
    <>
      {documento}
      {nome}
      <Input {...campo('nome_fantasia', 'Nome fantasia')} autoCapitalize="words" />
      <LadoALado>
        <Input {...campo('ie', 'IE')} containerStyle={comLargura(100)} />
        <Input {...campo('im', 'IM')} containerStyle={comLargura(100)} />
      </LadoALado>
    </>
  );
}

type PropsDaEscolha = {
  rotulo?: string;
  opcoes: Readonly<Record<string, string | undefined>>;
  escolhida: string;
  aoEscolher: (chave: string) => void;
};

/** One of a few labelled keys. */
export const Escolha = ({ rotulo, opcoes, escolhida, aoEscolher }: PropsDaEscolha) => (
  <GrupoDeChips rotulo={rotulo}>
    {Object.entries(opcoes).map(([chave, texto = chave]) => (
      <Chip key={chave} label={texto} selected={chave === escolhida} onPress={() => aoEscolher(chave)} />
    ))}
  </GrupoDeChips>
);

/** Hidden in a company without sellers. */
export function EscolhaDoVendedor({ dados, mudar, vendedores }: FormDoCliente & { vendedores: readonly Pessoa[] }) {
  if (vendedores.length === 0) return null;
  return (
    <GrupoDeChips rotulo="VENDEDOR RESPONSÁVEL">
      {[{ id: null, nome: 'Não definido' }, ...vendedores].map(({ id, nome }) => (
        <Chip key={id} label={nome} selected={id === dados.vendedor_id} onPress={() => mudar({ vendedor_id: id })} />
      ))}
    </GrupoDeChips>
  );
}

/** Tags keep the order in which they were chosen. */
export const EscolhaDeTags = ({ dados, mudar, ...grupo }: FormDoCliente & { rotulo?: string; dica?: string }) => (
  <GrupoDeChips {...grupo}>
    {Object.entries(TAGS).map(([tag, texto = tag]) => (
      <Chip
        key={tag}
        role="checkbox"
        label={texto}
        selected={dados.tags.includes(tag)}
        onPress={() =>
          mudar(({ tags }) => ({ tags: tags.includes(tag) ? tags.filter((outra) => outra !== tag) : [...tags, tag] }))
        }
      />
    ))}
  </GrupoDeChips>
);

type Celular = FormDoCliente & {
  /** What else a contact of the phone fills. */
  aoImportar?: (nome: string) => void;
  containerStyle?: StyleProp<ViewStyle>;
};

export const CampoDoCelular = ({ mudar, campo, aoImportar, containerStyle }: Celular) => (
  <Input
    {...campo('celular', 'Celular')}
    onChangeText={(celular) => mudar((antes) => trocarNumero(antes, { celular }))}
    keyboardType="phone-pad"
    containerStyle={containerStyle}
    rightIcon={
      <BotaoDaAgenda
        aplicar={(celular, nome) => {
          mudar((antes) => trocarNumero(antes, { celular }));
          aoImportar?.(nome);
        }}
      />
    }
  />
);

/** Takes a number from the phone's contacts. */
export const BotaoDaAgenda = ({ aplicar }: { aplicar: (numero: string, nome: string) => void }) => (
  <Toque
    rotulo="Importar da agenda"
    onPress={() => importarDoContato(aplicar).catch(() => alertar('Erro', 'Não foi possível acessar a agenda.'))}
    style={estilos.agenda}
  >
    <Ico name="card-account-phone-outline" size={22} color="marca" />
  </Toque>
);

/** Whether the client takes WhatsApp. */
export const LinhaDoWhatsapp = ({ dados, mudar, ...textos }: FormDoCliente & { titulo: string; dica?: string }) => (
  <LinhaDeInterruptor
    {...textos}
    icone={<Ico name="whatsapp" size={22} color="sucesso" />}
    valor={dados.whatsapp}
    aoMudar={(whatsapp) => mudar({ whatsapp })}
  />
);

const estilos = StyleSheet.create({
  agenda: { width: 32, height: 44, alignItems: 'center', justifyContent: 'center' },
});
