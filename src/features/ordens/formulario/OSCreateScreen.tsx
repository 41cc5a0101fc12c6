import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { mostraEquipe } from '@/features/agenda/capacidade';
import { ClientePicker } from '@/features/clientes/picker/ClientePicker';
import { PRIORIDADES, TIPOS_DE_OS } from '@/negocio/ordens/regras';
import { alertar } from '@/platform/alertas';
import { DateInput, recusarData } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { useFormulario } from '@/ui/campos/useFormulario';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { tecnicosAtivos } from '../equipe/equipe';
import { sairDasOrdens } from '../sair';
import { falhaAoSalvar } from '../useOrdem';
import { CamposDoCliente, CamposDoEndereco } from './campos';
import { handleClienteChange, NOVA_OS, type NovaOs, paraGuardar } from './formulario';
import { criarOs, lerCliente } from './salvar';

type Tecnico = NonNullable<NovaOs['tecnico']>;

function Responsavel({
  tecnicos,
  escolhido,
  aoMudar,
}: {
  tecnicos: Tecnico[];
  escolhido: Tecnico | null;
  aoMudar: (tecnico: Tecnico | null) => void;
}) {
  const [escolhendo, setEscolhendo] = useState(false);
  const selecionarTecnico = () =>
    tecnicos.length > 0 ? setEscolhendo(true) : alertar('Nenhum técnico', 'Sincronize para carregar a equipe.');
  return (
    <Cartao titulo="Técnico responsável" icone="account-hard-hat-outline">
      <Linha>
        <Toque onPress={selecionarTecnico} style={{ flex: 1 }}>
          <Linha style={{ minHeight: ALVO }}>
            <Ico name="hard-hat" size={22} color="secundario" />
            <Texto flex tamanho="md" cor={escolhido ? 'texto' : 'secundario'}>
              {escolhido?.nome ?? 'Toque para selecionar o técnico…'}
            </Texto>
            {!escolhido && <Ico name="chevron-right" size={22} color="secundario" />}
          </Linha>
        </Toque>
        {escolhido && (
          <BotaoDeIcone icone="close" cor="perigo" rotulo="Tirar o técnico" onPress={() => aoMudar(null)} />
        )}
      </Linha>
      <Texto tipo="legenda">Opcional. Você pode adicionar mais técnicos depois na OS.</Texto>
      <EscolhaSheet
        visible={escolhendo}
        titulo="Técnico responsável"
        subtitulo="Selecione quem vai executar esta OS"
        opcoes={tecnicos.map(({ id, nome }) => ({ key: id, label: nome }))}
        selecionada={escolhido?.id}
        onSelect={(id) => {
          aoMudar(tecnicos.find((tecnico) => tecnico.id === id) ?? null);
          setEscolhendo(false);
        }}
        onClose={() => setEscolhendo(false)}
      />
    </Cartao>
  );
}

type Props = { inicial: NovaOs; tecnicos: Tecnico[]; comEquipe: boolean; aoCriar: (id: number) => void };

function Cadastro({ inicial, tecnicos, comEquipe, aoCriar }: Props) {
  const { dados, mudar, campo } = useFormulario(inicial);
  const handleSave = useAcao(
    async () => {
      const { titulo, cliente_nome } = paraGuardar(dados);
      if (!titulo) return alertar('Informe o título da OS');
      if (!cliente_nome) return alertar('Informe o cliente');
      if (recusarData(dados.data_prevista)) return;
      aoCriar(await criarOs(await getDb(), dados, useAppStore.getState().user?.empresa_id ?? 0));
    },
    { mensagem: falhaAoSalvar },
  );
  return (
    <>
      <Pagina>
        <Cartao titulo="Identificação" icone="clipboard-text-outline">
          <Input {...campo('titulo', 'Título *')} />
          <Opcoes rotulo="TIPO" opcoes={TIPOS_DE_OS} valor={dados.tipo} aoMudar={(tipo) => mudar({ tipo })} />
          <Opcoes
            rotulo="PRIORIDADE"
            opcoes={PRIORIDADES}
            valor={dados.prioridade}
            aoMudar={(prioridade) => mudar({ prioridade })}
          />
          <LadoALado>
            <DateInput
              label="Data prevista"
              value={dados.data_prevista}
              onChangeValue={(dia, digitado) => mudar({ data_prevista: dia || digitado })}
              containerStyle={comLargura(130)}
            />
            <MoneyInput
              label="Valor estimado (R$)"
              value={dados.valor}
              onChangeValue={(valor) => mudar({ valor })}
              containerStyle={comLargura(170)}
            />
          </LadoALado>
        </Cartao>
        <Cartao titulo="Cliente" icone="account-outline">
          <ClientePicker
            label="SELECIONAR CLIENTE CADASTRADO"
            value={dados.cliente}
            onChange={(cliente) => mudar((antes) => handleClienteChange(antes, cliente))}
          />
          <CamposDoCliente campo={campo} />
        </Cartao>
        <Cartao titulo="Endereço de atendimento" icone="map-marker-outline">
          <Texto tipo="legenda">Pode ser diferente do endereço do cliente.</Texto>
          <CamposDoEndereco campo={campo} />
        </Cartao>
        {comEquipe && (
          <Responsavel tecnicos={tecnicos} escolhido={dados.tecnico} aoMudar={(tecnico) => mudar({ tecnico })} />
        )}
        <Cartao titulo="Descrição e observações" icone="text">
          <Input {...campo('descricao', 'Descrição do serviço')} multiline numberOfLines={3} />
          <Input {...campo('obs_interna', 'Observações internas')} multiline numberOfLines={2} />
          <Input {...campo('obs_cliente', 'Observações para o cliente')} multiline numberOfLines={2} />
        </Cartao>
      </Pagina>
      <Rodape>
        <Button title="Criar Ordem de Serviço" size="lg" loading={handleSave.ocupada} onPress={handleSave.executar} />
      </Rodape>
    </>
  );
}

export function OSCreateScreen({ navigation, route }: PropsTela<'OSCreate'>) {
  const { cliente_id, cliente_nome = '' } = route.params ?? {};
  const carga = useCarga(
    async (bd) => {
      const tecnicos = await tecnicosAtivos(bd);
      const cliente = cliente_id ? await lerCliente(bd, cliente_id) : null;
      const tecnico = (tecnicos.length === 1 && tecnicos[0]) || null;
      const inicial = { ...NOVA_OS, tecnico, cliente_nome, ...handleClienteChange(NOVA_OS, cliente) };
      return { inicial, tecnicos, comEquipe: await mostraEquipe(bd) };
    },
    { assunto: [cliente_id, cliente_nome] },
  );
  return (
    <Tela
      titulo="Nova Ordem de Serviço"
      acoes={<BotaoDaBarra icone="close" rotulo="Fechar" onPress={() => sairDasOrdens(navigation)} />}
    >
      <Carga carga={carga}>
        {(lido) => <Cadastro {...lido} aoCriar={(id) => navigation.replace('OSDetail', { id })} />}
      </Carga>
    </Tela>
  );
}
