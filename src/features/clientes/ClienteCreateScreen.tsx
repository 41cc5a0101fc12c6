import { useCallback } from 'react';
import { ActivityIndicator } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { usuariosAtivos } from '@/negocio/operacao/equipe';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { podeDescartar } from '@/ui/tela/useSairSemSalvar';
import { useTheme } from '@/ui/tema/tema';
import { primeiroNome } from '@/ui/textos/nomes';
import { Avatar } from '@/ui/widgets/Avatar';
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
import { conferirCliente } from './cadastro/conferir';
import { criarCliente } from './clientes';
import { useAoCompletar, useCnpj } from './endereco/consultas';
import { EnderecoForm } from './endereco/EnderecoForm';
import { CLIENTE_NOVO, type DadosDoCliente, paraEnviar, paraGuardar, queixaDoDocumento } from './formulario';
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
  const registro = useRegistroDaEmpresa(form);
  const vendedores = useCarga(usuariosAtivos).dados ?? [];
  const empresa = dados.tipo === 'pj';

  const voltarALista = useCallback(
    () => navigation.reset({ index: 0, routes: [{ name: 'ClientesList' }] }),
    [navigation],
  );
  const sair = useAcao(async () => {
    if (await podeDescartar({ titulo: 'Descartar cliente?' })) voltarALista();
  }).executar;
  useBotaoVoltar(sair);

  const salvar = useAcao(
    async () => {
      const avisar = () =>
        alertar('Campo obrigatório', empresa ? 'Informe a razão social.' : 'Informe o nome completo.');
      if (!conferirCliente(form, avisar)) return;
      const id = await criarCliente(await getDb(), paraGuardar(dados, vendedores), paraEnviar(dados));
      if (voltarPara === 'Agenda') {
        navigation.navigate('Agenda', { clienteNovoId: id });
        voltarALista(); // the filled form would still be here on the next visit
      } else navigation.replace('ClienteDetail', { id });
    },
    { mensagem: (erro) => getErrorMessage(erro) || 'Não foi possível salvar.' },
  );
  const nome = primeiroNome(dados.nome);

  return (
    <Tela
      titulo="Novo Cliente"
      subtitulo={TIPOS[dados.tipo]}
      voltar={sair}
      acoes={<Avatar tom="marca" letras={iniciaisDoCadastro(dados.nome, dados.tipo)} />}
      rodape={
        <Button
          title={salvar.ocupada ? 'Salvando…' : `✓  Salvar${nome ? ` · ${nome}` : ' cliente'}`}
          disabled={salvar.ocupada}
          onPress={salvar.executar}
        />
      }
    >
      <Pagina>
        <CartoesDeTipo escolhido={dados.tipo} aoEscolher={(tipo) => mudar({ tipo, cpf_cnpj: '', nome_fantasia: '' })} />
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
      </Pagina>
    </Tela>
  );
}
