import { isAxiosError } from 'axios';
import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { foiRecusado, getErrorMessage } from '@/core/session/api';
import { emitirSyncConcluido } from '@/core/sync/eventos';
import { alertar } from '@/platform/alertas';
import { novaChave } from '@/platform/chave';
import { DateInput } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { irAoPrimeiroErro } from '@/ui/campos/percurso';
import { useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { CampoDeId, StatusDoEquipamento, TipoDeEquipamento } from './campos';
import { clienteNoServico, fichaDe, queixaDasDatas, removerEquipamento, salvarEquipamento } from './equipamentos';

const SEM_CLIENTE = [
  'Cliente ainda não enviado',
  'Este cliente ainda não chegou ao servidor. Sincronize o aplicativo e tente de novo.',
] as const;

/** What to tell when the service did not take the record. */
function explicarFalha(erro: unknown): readonly [titulo: string, texto: string] {
  const resposta = isAxiosError<{ errors?: Record<string, string[]> }>(erro) ? erro.response : undefined;
  if (resposta?.status === 422)
    return ['Atenção', Object.values(resposta.data.errors ?? {}).flat()[0] ?? 'Verifique os dados.'];
  if (foiRecusado(erro)) return ['Atenção', getErrorMessage(erro)];
  return ['Sem conexão', 'Não foi possível salvar. Verifique sua internet.'];
}

export function EquipamentoFormScreen({ navigation, route }: PropsTela<'EquipamentoForm'>) {
  const { clienteId, clienteNome, equipamento } = route.params;
  const id = equipamento?.id;
  const { dados: ficha, aoAbrir, alterado, mudar, campo, conferir } = useFormulario(() => fichaDe(equipamento));
  const [chave] = useState(novaChave);
  const dia = (nome: 'data_instalacao' | 'garantia_ate', label: string) => ({
    label,
    value: ficha[nome],
    onChangeValue: (valido: string, digitado: string) => mudar({ [nome]: valido || digitado }),
    containerStyle: comLargura(150),
  });

  /** Whoever did not wait for the answer is already at the page that lists it. */
  const voltar = () => {
    if (navigation.isFocused()) navigation.goBack();
    else emitirSyncConcluido();
  };

  const salvar = useAcao(
    async () => {
      if (!conferir({ modelo: !ficha.modelo.trim() && 'Preencha este campo.' }))
        return alertar('Campo obrigatório', 'Informe o modelo do equipamento.');
      const queixa = queixaDasDatas(ficha);
      if (queixa) {
        irAoPrimeiroErro();
        return alertar('Atenção', queixa);
      }
      const bd = await getDb();
      const cliente = await clienteNoServico(bd, clienteId);
      if (!cliente) alertar(...SEM_CLIENTE);
      else if (await salvarEquipamento(bd, { clienteId, cliente, id, chave }, ficha, aoAbrir)) voltar();
      else alertar('Erro', 'Não foi possível salvar o equipamento.');
    },
    { aoFalhar: (erro) => alertar(...explicarFalha(erro)) },
  );

  const remover = useAcao(
    async (registro: number) => {
      const texto = `Marcar "${ficha.modelo}" como removido?`;
      if (!(await confirmar('Marcar como removido', texto, { sim: 'Remover', destrutivo: true }))) return;
      const bd = await getDb();
      const cliente = await clienteNoServico(bd, clienteId);
      if (!cliente) return alertar(...SEM_CLIENTE);
      await removerEquipamento(bd, cliente, registro);
      voltar();
    },
    { mensagem: 'Não foi possível remover o equipamento.' },
  );
  useSairSemSalvar(alterado && !salvar.ocupada && !remover.ocupada);

  return (
    <Tela
      titulo={id ? 'Editar Equipamento' : 'Novo Equipamento'}
      subtitulo={clienteNome}
      voltar
      acoes={
        id ? (
          <BotaoDaBarra rotulo="Remover" cor="perigo" loading={remover.ocupada} onPress={() => remover.executar(id)} />
        ) : null
      }
    >
      <Pagina>
        <Cartao titulo="Identificação" icone="barcode">
          <TipoDeEquipamento escolhido={ficha.tipo} aoEscolher={(tipo) => mudar({ tipo })} />
          <Input {...campo('modelo', 'Modelo *')} maxLength={200} />
          <Input {...campo('fabricante', 'Fabricante')} maxLength={100} />
          <Input {...campo('numero_serie', 'Número de Série')} maxLength={100} autoCapitalize="characters" />
        </Cartao>
        <Cartao titulo="Instalação" icone="map-marker-outline">
          <Input {...campo('local_instalacao', 'Local de Instalação')} maxLength={300} />
          <LadoALado>
            <DateInput {...dia('data_instalacao', 'Data de Instalação')} />
            <DateInput {...dia('garantia_ate', 'Garantia até')} />
          </LadoALado>
          <Input {...campo('tecnico_nome', 'Técnico Responsável')} maxLength={100} autoCapitalize="words" />
        </Cartao>
        <Cartao titulo="Status" icone="list-status">
          <StatusDoEquipamento escolhido={ficha.status} aoEscolher={(status) => mudar({ status })} />
        </Cartao>
        <Cartao titulo="Vínculos (opcional)" icone="link-variant">
          <Texto cor="secundario">Conecte este equipamento a uma OS ou orçamento existente para rastreabilidade.</Texto>
          <LadoALado>
            <CampoDeId label="ID da OS" valor={ficha.id_os} mudar={(id_os) => mudar({ id_os })} />
            <CampoDeId
              label="ID do Orçamento"
              valor={ficha.id_orcamento}
              mudar={(id_orcamento) => mudar({ id_orcamento })}
            />
          </LadoALado>
        </Cartao>
        <Cartao titulo="Observações" icone="note-text-outline">
          <Input
            {...campo('observacoes', '')}
            maxLength={5000}
            accessibilityLabel="Observações"
            multiline
            numberOfLines={4}
          />
        </Cartao>
        <Button
          title={id ? 'Salvar alterações' : '+ Registrar equipamento'}
          size="lg"
          fullWidth
          loading={salvar.ocupada}
          onPress={salvar.executar}
        />
      </Pagina>
    </Tela>
  );
}
