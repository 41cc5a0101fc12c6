import { type ReactNode, useEffect, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { horaValida } from '@/core/horas';
import { DURACOES_COMPROMISSO } from '@/features/agenda/tipos';
import type { EnderecoDoMapa } from '@/features/clientes/endereco/consultas';
import { MapaEnderecoModal } from '@/features/clientes/endereco/MapaEnderecoModal';
import { ClientePicker } from '@/features/clientes/picker/ClientePicker';
import { diferenca } from '@/negocio/ordens/campos';
import type { Ordem } from '@/negocio/ordens/registros';
import { AVISO_SEM_FINALIZAR, PRIORIDADES, TIPOS_DE_OS } from '@/negocio/ordens/regras';
import { alertar } from '@/platform/alertas';
import { nomeDaOs } from '@/registros/numeros';
import { SITUACOES_DA_OS } from '@/registros/status/ordens';
import { DateInput, recusarData } from '@/ui/campos/DateInput';
import { HoraInput } from '@/ui/campos/HoraInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { type EstadoDoFormulario, useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { SelosDaBarra } from '@/ui/tela/AppBar';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { avisoDeEspera } from '../fechamento/fechamento';
import { soltandoRastreio } from '../rastreio';
import { ComOrdem, falhaAoSalvar, useOrdem, usePapeis } from '../useOrdem';
import { CamposDoCliente, CamposDoEndereco } from './campos';
import { abrirEdicao, comCliente, type Edicao, edicaoParaGuardar, usarEnderecoDoCliente } from './formulario';
import { lerCliente, salvarOs } from './salvar';

const Secao = ({ num, titulo, desc, children }: { num: string; titulo: string; desc: string; children: ReactNode }) => (
  <Cartao titulo={`${num} · ${titulo}`}>
    <Texto tipo="legenda">{desc}</Texto>
    {children}
  </Cartao>
);

function Local({ dados, mudar, campo }: EstadoDoFormulario<Edicao>) {
  const [noMapa, setNoMapa] = useState(false);
  const doCliente = useAcao(
    async () => {
      if (!dados.cliente?.id) return alertar('Endereço', 'Escolha o cliente primeiro.');
      const cliente = await lerCliente(await getDb(), dados.cliente.id);
      if (cliente?.endereco) mudar(usarEnderecoDoCliente(cliente));
      else alertar('Endereço', 'Este cliente não tem endereço cadastrado.');
    },
    { titulo: 'Endereço', mensagem: 'Não foi possível ler o cadastro do cliente neste aparelho.' },
  );
  const doMapa = ({ logradouro, numero, bairro, cidade, estado, latitude, longitude }: EnderecoDoMapa) => {
    setNoMapa(false);
    mudar((antes) => ({
      endereco: logradouro || antes.endereco,
      exec_numero: numero || antes.exec_numero,
      bairro: bairro || antes.bairro,
      cidade: cidade || antes.cidade,
      estado: estado || antes.estado,
      ...(latitude && longitude ? { latitude, longitude } : null),
    }));
  };
  return (
    <Secao num="05" titulo="Local do atendimento" desc="Endereço usado na rota e no documento.">
      <Linha quebra>
        <Chip
          role="button"
          icone="account-outline"
          label="Usar endereço do cliente"
          selected={false}
          onPress={() => doCliente.executar()}
        />
        <Chip
          role="button"
          icone="map-marker-outline"
          label={dados.latitude && dados.longitude ? 'Ponto no mapa ✓' : 'Buscar no mapa'}
          selected={false}
          onPress={() => setNoMapa(true)}
        />
      </Linha>
      <CamposDoEndereco campo={campo} />
      <MapaEnderecoModal visible={noMapa} onClose={() => setNoMapa(false)} onConfirm={doMapa} />
    </Secao>
  );
}

function Formulario({
  os,
  nomeNoCadastro,
  aoSalvar,
}: {
  os: Ordem;
  nomeNoCadastro?: string | null;
  aoSalvar: () => void;
}) {
  const papeis = usePapeis();
  // The edit is told from the order as it was opened, whatever a synchronisation brings meanwhile.
  const [aberta] = useState(() => ({ carregada: os, inicial: abrirEdicao(os, nomeNoCadastro) }));
  const form = useFormulario(aberta.inicial);
  const { dados, mudar, campo } = form;
  const alterado = Object.keys(diferenca(edicaoParaGuardar(aberta.inicial), edicaoParaGuardar(dados)).dados).length > 0;
  const { liberar } = useSairSemSalvar(alterado, {
    texto: 'Você editou esta OS e ainda não salvou. Sair agora descarta o que mudou.',
  });

  const handleSave = useAcao(
    async () => {
      if (!dados.titulo.trim()) return alertar('Informe o título da OS');
      if (recusarData(dados.data_prevista)) return;
      const { hora_prevista } = dados;
      if (hora_prevista && hora_prevista !== aberta.inicial.hora_prevista && !horaValida(hora_prevista))
        return alertar('Confira o horário previsto', 'Escreva a hora como 14:30 ou apague o campo.');
      const bd = await getDb();
      const aviso = papeis.finaliza && (await avisoDeEspera(bd, os, dados.status));
      if (aviso && !(await confirmar('Alterar status', `${aviso} Salvar mesmo assim?`, { sim: 'Salvar' }))) return;
      if (!(await soltandoRastreio(bd, () => salvarOs(bd, os.id, { ...aberta, dados }, papeis))))
        return alertar('Conclusão não registrada', AVISO_SEM_FINALIZAR);
      liberar();
      aoSalvar();
    },
    { mensagem: falhaAoSalvar },
  );

  return (
    <>
      <Pagina>
        <Secao num="01" titulo="Identificação" desc="Como esta OS aparece na lista e no PDF.">
          <Input {...campo('titulo', 'Título do serviço')} />
          <Opcoes rotulo="Tipo" opcoes={TIPOS_DE_OS} valor={dados.tipo} aoMudar={(tipo) => mudar({ tipo })} />
          <Opcoes
            rotulo="Prioridade"
            opcoes={PRIORIDADES}
            valor={dados.prioridade}
            aoMudar={(prioridade) => mudar({ prioridade })}
          />
          <Opcoes
            rotulo="Status"
            opcoes={SITUACOES_DA_OS}
            valor={dados.status}
            aoMudar={(status) => mudar({ status })}
          />
        </Secao>
        <Secao num="02" titulo="Agendamento" desc="Quando a equipe vai e quanto tempo reservar.">
          <LadoALado>
            <DateInput
              label="Data prevista"
              value={dados.data_prevista}
              onChangeValue={(dia, digitado) => mudar({ data_prevista: dia || digitado })}
              containerStyle={comLargura(140)}
            />
            <HoraInput
              label="Horário previsto"
              value={dados.hora_prevista}
              onChangeValue={(hora_prevista) => mudar({ hora_prevista })}
              containerStyle={comLargura(140)}
            />
          </LadoALado>
          <Input {...campo('duracao_prevista_min', 'Duração prevista (min)')} maxLength={4} keyboardType="number-pad" />
          <Opcoes
            opcoes={DURACOES_COMPROMISSO}
            valor={Number(dados.duracao_prevista_min)}
            aoMudar={(minutos) => mudar({ duracao_prevista_min: String(minutos) })}
          />
        </Secao>
        <Secao num="03" titulo="Cliente" desc="Para quem o serviço está sendo feito.">
          <ClientePicker
            label="Selecionar cliente cadastrado"
            value={dados.cliente}
            onChange={(cliente) => mudar(comCliente(cliente))}
          />
          <CamposDoCliente campo={campo} />
        </Secao>
        <Secao num="04" titulo="Contato no local" desc="Quem recebe a equipe quando ela chegar.">
          <LadoALado>
            <Input {...campo('contato_nome', 'Nome do contato')} containerStyle={comLargura(190)} />
            <Input
              {...campo('contato_telefone', 'Telefone')}
              keyboardType="phone-pad"
              containerStyle={comLargura(150)}
            />
          </LadoALado>
        </Secao>
        <Local {...form} />
        <Secao num="06" titulo="Serviço" desc="O que será feito e o que cada lado enxerga.">
          <Input {...campo('descricao', 'Descrição do serviço')} multiline numberOfLines={3} />
          <Input
            {...campo('obs_cliente', 'Observação para o cliente')}
            helper="Sai no PDF e no que o cliente recebe."
            multiline
            numberOfLines={2}
          />
          <Input {...campo('obs_interna', 'Observação interna')} helper="Só a equipe vê." multiline numberOfLines={2} />
        </Secao>
        <Secao num="07" titulo="Financeiro" desc="Estimativa combinada e o que foi cobrado no fim.">
          <LadoALado>
            <MoneyInput
              label="Valor estimado (R$)"
              value={dados.valor}
              onChangeValue={(valor) => mudar({ valor })}
              containerStyle={comLargura(160)}
            />
            {papeis.administra && (
              <MoneyInput
                label="Valor final (R$)"
                value={dados.valor_final}
                onChangeValue={(valor_final) => mudar({ valor_final })}
                containerStyle={comLargura(140)}
              />
            )}
          </LadoALado>
        </Secao>
      </Pagina>
      <Rodape>
        <Button title="Salvar alterações" size="lg" loading={handleSave.ocupada} onPress={handleSave.executar} />
      </Rodape>
    </>
  );
}

export function OSEditScreen({ navigation, route }: PropsTela<'OSEdit'>) {
  const carga = useOrdem(route.params.id, async (bd, { cliente_id }) => ({
    nomeNoCadastro: cliente_id ? (await lerCliente(bd, cliente_id))?.nome : null,
  }));
  const ausente = carga.dados === null;
  useEffect(() => {
    if (ausente && navigation.canGoBack()) navigation.goBack();
  }, [ausente, navigation]);
  const numero = carga.dados?.os.numero;
  return (
    <Tela
      titulo="Editar dados"
      subtitulo="Revise o que muda e salve no fim."
      voltar
      acoes={
        numero ? (
          <SelosDaBarra>
            <Badge tom="marca" label={nomeDaOs(numero)} />
          </SelosDaBarra>
        ) : null
      }
    >
      <ComOrdem carga={carga}>{(lido) => <Formulario {...lido} aoSalvar={navigation.goBack} />}</ComOrdem>
    </Tela>
  );
}
