import { useCallback, useState } from 'react';
import { ActivityIndicator, Keyboard, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { Formulario, useRolagem } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { AppBar } from '@/ui/tela/AppBar';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { useRodapeSeguro } from '@/ui/tela/useRodapeSeguro';
import { fontSize, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { CartoesDeTipo } from './cadastro/CartoesDeTipo';
import {
  CampoDoCelular,
  CamposDeIdentificacao,
  Escolha,
  EscolhaDeTags,
  EscolhaDoVendedor,
  type FormDoCliente,
  LinhaDoWhatsapp,
} from './cadastro/campos';
import { criarCliente, listarVendedores } from './clientes';
import { useAoCompletar, useCnpj } from './endereco/consultas';
import { EnderecoForm } from './endereco/EnderecoForm';
import {
  CLIENTE_NOVO,
  type DadosDoCliente,
  faltaNascimento,
  paraEnviar,
  paraGuardar,
  queixaDoDocumento,
} from './formulario';
import { Retrato } from './Retrato';
import { iniciaisDoCadastro, ORIGENS_DO_CADASTRO, rotulosDeStatus, TIPOS } from './regras';

/** Fills what the company registry knows; a name that was typed stays. */
function useRegistroDaEmpresa({ dados, mudar }: FormDoCliente) {
  const { buscar, loading, erro } = useCnpj();
  const cnpj = dados.tipo === 'pj' ? dados.cpf_cnpj : '';
  useAoCompletar(cnpj, 14, async (sinal) => {
    const empresa = await buscar(cnpj, sinal);
    if (!empresa) return;
    mudar((antes) => ({
      nome: antes.nome || empresa.razao_social || empresa.nome_fantasia || '',
      nome_fantasia: empresa.nome_fantasia || antes.nome_fantasia,
      cidade: empresa.cidade || antes.cidade,
    }));
  });
  return { loading, erro: cnpj && erro };
}

export function ClienteCreateScreen({ navigation, route }: PropsTela<'ClienteCreate'>) {
  const tema = useTheme();
  const { contato, voltarPara } = route.params ?? {};
  const form = useFormulario<DadosDoCliente>(() => ({ ...CLIENTE_NOVO, ...contato }));
  const { dados, mudar, campo } = form;
  const [salvando, setSalvando] = useState(false);
  const { rolagem, irAoTopo } = useRolagem();
  const registro = useRegistroDaEmpresa(form);
  const carga = useCarga(listarVendedores);
  const vendedores = carga.estado === 'pronto' ? carga.dados : [];
  const empresa = dados.tipo === 'pj';

  const voltarALista = useCallback(
    () => navigation.reset({ index: 0, routes: [{ name: 'ClientesList' }] }),
    [navigation],
  );
  const perguntarSeDescarta = useCallback(
    () =>
      alertar(
        'Descartar cliente?',
        'Os dados preenchidos serão perdidos.',
        [
          { texto: 'Continuar editando', estilo: 'cancelar' },
          { texto: 'Descartar', estilo: 'destrutivo', aoPressionar: voltarALista },
        ],
        () => undefined,
      ),
    [voltarALista],
  );
  useBotaoVoltar(perguntarSeDescarta);

  const handleSave = async () => {
    if (!dados.nome.trim())
      return alertar('Campo obrigatório', empresa ? 'Informe a razão social.' : 'Informe o nome completo.');
    if (faltaNascimento(dados)) {
      Keyboard.dismiss(); // a field complains once it is left
      return irAoTopo();
    }
    setSalvando(true);
    try {
      const id = await criarCliente(await getDb(), paraGuardar(dados, vendedores), paraEnviar(dados));
      if (voltarPara === 'Agenda') {
        navigation.navigate('Agenda', { clienteNovoId: id });
        voltarALista(); // the filled form would still be here on the next visit
      } else navigation.replace('ClienteDetail', { id });
    } catch (erro) {
      alertar('Erro', getErrorMessage(erro) || 'Não foi possível salvar.');
    } finally {
      setSalvando(false);
    }
  };

  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <AppBar
        title="Novo Cliente"
        subtitle={TIPOS[dados.tipo]}
        onBackPress={perguntarSeDescarta}
        rightAction={<Retrato tamanho={40} texto={iniciaisDoCadastro(dados.nome, dados.tipo)} />}
      />
      <Formulario
        ref={rolagem}
        contentContainerStyle={{ padding: spacing.lg }}
        rodape={<Rodape nome={dados.nome} salvando={salvando} aoSalvar={handleSave} />}
      >
        <View style={{ gap: spacing.lg }}>
          <CartoesDeTipo
            escolhido={dados.tipo}
            aoEscolher={(tipo) => mudar({ tipo, cpf_cnpj: '', nome_fantasia: '' })}
          />
          <Escolha
            opcoes={rotulosDeStatus('novo_lead', 'ativo', 'inativo')}
            escolhida={dados.status}
            aoEscolher={(status) => mudar({ status })}
          />
          <Cartao
            titulo={empresa ? 'Dados da empresa' : 'Sobre o cliente'}
            icone={empresa ? 'domain' : 'account-outline'}
          >
            <CamposDeIdentificacao
              {...form}
              queixa={queixaDoDocumento(dados.cpf_cnpj, dados.tipo) ?? registro.erro}
              consultando={registro.loading && <ActivityIndicator size="small" color={tema.brand} />}
            />
            <Escolha
              rotulo="ORIGEM"
              opcoes={ORIGENS_DO_CADASTRO}
              escolhida={dados.origem}
              aoEscolher={(origem) => mudar({ origem: origem === dados.origem ? '' : origem })}
            />
            <EscolhaDoVendedor {...form} vendedores={vendedores} />
          </Cartao>
          <Cartao titulo="Contato" icone="phone-outline">
            <Input {...campo('email', 'E-mail')} keyboardType="email-address" autoCapitalize="none" />
            <CampoDoCelular
              {...form}
              aoImportar={(nome) => mudar((antes) => (antes.nome.trim() || antes.tipo === 'pj' ? {} : { nome }))}
            />
            <LinhaDoWhatsapp {...form} titulo="Este número tem WhatsApp" />
            <Input {...campo('whatsapp_numero', 'WhatsApp (número, opcional)')} keyboardType="phone-pad" />
            <Input {...campo('telefone', 'Telefone fixo')} keyboardType="phone-pad" />
          </Cartao>
          <EnderecoForm value={dados} onChange={(campo, texto) => mudar({ [campo]: texto })} />
          <Cartao titulo="Tags" icone="tag-outline">
            <EscolhaDeTags {...form} dica="Classifique o cliente para facilitar filtros e relatórios." />
          </Cartao>
          <Cartao titulo="Anotações internas" icone="note-text-outline">
            <Input {...campo('observacoes', 'Notas internas, visíveis só para a equipe')} multiline numberOfLines={4} />
          </Cartao>
        </View>
      </Formulario>
    </View>
  );
}

function Rodape({ nome, salvando, aoSalvar }: { nome: string; salvando: boolean; aoSalvar: () => void }) {
  const tema = useTheme();
  const margem = useRodapeSeguro();
  const [primeiroNome] = nome.trim().split(/\s+/);
  return (
    <View
      style={{
        padding: spacing.md,
        paddingBottom: spacing.md + margem,
        backgroundColor: tema.bgCard,
        borderTopWidth: 1,
        borderTopColor: tema.border,
      }}
    >
      <Button
        title={salvando ? 'Salvando…' : `✓  Salvar${primeiroNome ? ` · ${primeiroNome}` : ' cliente'}`}
        disabled={salvando}
        fullWidth
        onPress={aoSalvar}
        textStyle={{ fontSize: fontSize.lg }}
      />
    </View>
  );
}
