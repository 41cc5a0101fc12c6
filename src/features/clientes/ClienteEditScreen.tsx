import { useEffect, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { type Pessoa, usuariosAtivos } from '@/negocio/operacao/equipe';
import { alertar } from '@/platform/alertas';
import { enderecoDoCliente } from '@/registros/endereco';
import { CamposDeTexto } from '@/ui/campos/CamposDeTexto';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { maskCEP } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import {
  CampoDoCelular,
  CamposDeIdentificacao,
  Escolha,
  EscolhaDeTags,
  EscolhaDoVendedor,
  type FormDoCliente,
  LinhaDoWhatsapp,
} from './cadastro/campos';
import { conferirCliente } from './cadastro/conferir';
import { buscarCliente, type Cliente, salvarCliente } from './clientes';
import { CartaoDoEndereco } from './endereco/CartaoDoEndereco';
import {
  abrirFormulario,
  baseDaEdicao,
  type DadosDoCliente,
  paraEnviar,
  paraGuardar,
  queixaDoDocumento,
  trocarNumero,
} from './formulario';
import { ORIGENS, rotulosDeStatus, TIPOS } from './regras';

export function ClienteEditScreen({ navigation, route }: PropsTela<'ClienteEdit'>) {
  const { id } = route.params;
  const carga = useCarga(
    async (bd) => ({ cliente: await buscarCliente(bd, id), vendedores: await usuariosAtivos(bd) }),
    { assunto: [id] },
  );
  const sumiu = carga.estado === 'pronto' && !carga.dados.cliente;
  useEffect(() => {
    if (sumiu) navigation.goBack();
  }, [sumiu, navigation]);

  return (
    <Tela titulo="Editar Cliente" voltar>
      <Carga carga={carga}>
        {({ cliente, vendedores }) =>
          cliente && <Edicao key={id} cliente={cliente} vendedores={vendedores} aoSalvar={navigation.goBack} />
        }
      </Carga>
    </Tela>
  );
}

type Props = { cliente: Cliente; vendedores: readonly Pessoa[]; aoSalvar: () => void };

function Edicao({ cliente, vendedores, aoSalvar }: Props) {
  /** As it was when the form was opened: what came since then is no edit of this user. */
  const [antes] = useState(cliente);
  const form = useFormulario<DadosDoCliente>(() => abrirFormulario(antes));
  const { dados, mudar, campo } = form;
  const documentoMudou = dados.cpf_cnpj !== abrirFormulario(antes).cpf_cnpj;

  const salvar = useAcao(
    async () => {
      if (!conferirCliente(form, () => alertar('Informe o nome'))) return;
      await salvarCliente(await getDb(), antes.id, {
        antes: baseDaEdicao(antes),
        cliente: paraGuardar(dados, vendedores, antes),
        enviado: paraEnviar(dados),
      });
      aoSalvar();
    },
    { mensagem: (erro) => getErrorMessage(erro) || 'Não foi possível salvar.' },
  );

  return (
    <Pagina>
      <Cartao titulo="Identificação" icone="account-outline">
        <Escolha
          rotulo="TIPO DE PESSOA"
          opcoes={TIPOS}
          escolhida={dados.tipo}
          aoEscolher={(tipo) => mudar({ tipo: tipo === 'pj' ? 'pj' : 'pf' })}
        />
        <CamposDeIdentificacao
          {...form}
          queixa={documentoMudou ? queixaDoDocumento(dados.cpf_cnpj, dados.tipo) : undefined}
        />
        <Escolha
          rotulo="ORIGEM"
          opcoes={{ '': 'Não informado', ...ORIGENS }}
          escolhida={dados.origem}
          aoEscolher={(origem) => mudar({ origem })}
        />
      </Cartao>
      <Cartao titulo="Classificação" icone="tag-outline">
        <Escolha
          rotulo="STATUS"
          opcoes={{ ...rotulosDeStatus('ativo', 'novo_lead', 'inativo'), novo_lead: 'Lead' }}
          escolhida={dados.status}
          aoEscolher={(status) => mudar({ status })}
        />
        <EscolhaDeTags rotulo="TAGS" {...form} />
        <EscolhaDoVendedor {...form} vendedores={vendedores} />
      </Cartao>
      <Contato {...form} />
      <Endereco {...form} />
      <Cartao titulo="Observações" icone="note-text-outline">
        <Input {...campo('observacoes', 'Notas internas, visíveis só para a equipe')} multiline numberOfLines={3} />
      </Cartao>
      <Button title="Salvar alterações" size="lg" fullWidth loading={salvar.ocupada} onPress={salvar.executar} />
    </Pagina>
  );
}

function Contato(form: FormDoCliente) {
  const { campo, mudar } = form;
  return (
    <Cartao titulo="Contato" icone="phone-outline">
      <Input {...campo('whatsapp_numero', 'WhatsApp (número, opcional)')} keyboardType="phone-pad" />
      <Input {...campo('email', 'E-mail')} keyboardType="email-address" autoCapitalize="none" />
      <LadoALado>
        <Input
          {...campo('telefone', 'Telefone')}
          onChangeText={(telefone) => mudar((antes) => trocarNumero(antes, { telefone }))}
          keyboardType="phone-pad"
          containerStyle={comLargura(130)}
        />
        <CampoDoCelular {...form} containerStyle={comLargura(185)} />
      </LadoALado>
      <LinhaDoWhatsapp {...form} titulo="Tem WhatsApp" dica="Ativa botão de contato rápido" />
    </Cartao>
  );
}

/** The state stands beside the postal code. */
const { estado: _, ...SEM_ESTADO } = enderecoDoCliente.nomes;

const Endereco = ({ dados, mudar, campo }: FormDoCliente) => (
  <CartaoDoEndereco aoEscolherNoMapa={mudar}>
    <LadoALado>
      <Input
        label="CEP"
        value={dados.cep}
        keyboardType="number-pad"
        containerStyle={comLargura(110)}
        onChangeText={(cep) => mudar({ cep: maskCEP(cep) })}
      />
      <Input
        label="Estado (UF)"
        value={dados.estado}
        autoCapitalize="characters"
        maxLength={2}
        containerStyle={comLargura(110)}
        onChangeText={(estado) => mudar({ estado: estado.toUpperCase() })}
      />
    </LadoALado>
    <CamposDeTexto
      nomes={SEM_ESTADO}
      campo={campo}
      detalhes={{
        endereco: { autoCapitalize: 'words' },
        numero: { keyboardType: 'number-pad', largura: 110 },
        complemento: { largura: 110, aoLado: true },
        bairro: { autoCapitalize: 'words', largura: 110 },
        cidade: { autoCapitalize: 'words', largura: 110, aoLado: true },
      }}
    />
  </CartaoDoEndereco>
);
