import { type ReactNode, useState } from 'react';
import type { EnderecoDoMapa } from '@/features/clientes/endereco/consultas';
import { MapaEnderecoModal } from '@/features/clientes/endereco/MapaEnderecoModal';
import { Input } from '@/ui/campos/Input';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useCarga } from '@/ui/tela/useCarga';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { buscarCliente, lerCliente, lerOrcamento, type Orcamento, searchOrcamentosModal } from './consultas';
import { type Dados, doCliente, escolherCliente } from './formulario';

// The client, the quote and the place of an appointment.

type Props = { dados: Dados; mudar: (mudanca: Partial<Dados>) => void };

const Escolhido = ({ texto, rotulo, aoLimpar }: { texto: string; rotulo: string; aoLimpar: () => void }) => (
  <Nota style={{ paddingVertical: 0, paddingRight: 0 }}>
    <Linha>
      <Texto peso="semibold" flex>
        {texto}
      </Texto>
      <BotaoDeIcone icone="close" rotulo={rotulo} onPress={aoLimpar} />
    </Linha>
  </Nota>
);

const Achado = ({ onPress, children }: { onPress: () => void; children: ReactNode }) => (
  <Toque onPress={onPress} style={{ minHeight: ALVO, justifyContent: 'center' }}>
    {children}
  </Toque>
);

export function CampoDoCliente({ dados, mudar }: Props) {
  const abrir = useAbrir();
  const [texto, setTexto] = useState('');
  const clientes = useCarga((bd) => buscarCliente(bd, texto), { filtros: [texto] }).dados ?? [];
  const { clienteId } = dados;
  const escolhido = useCarga(async (bd) => (clienteId ? lerCliente(bd, clienteId) : undefined), {
    assunto: [clienteId],
  }).dados;
  const tirar = () =>
    mudar({ clienteId: null, clienteNome: '', ...(escolhido && { doAnterior: doCliente(dados, escolhido) }) });
  const dica = 'Buscar por nome ou telefone…';
  return (
    <Coluna>
      <Texto tipo="rotulo">CLIENTE (opcional)</Texto>
      {dados.clienteNome ? (
        <Escolhido texto={dados.clienteNome} rotulo="Tirar o cliente" aoLimpar={tirar} />
      ) : (
        <>
          <Input placeholder={dica} accessibilityLabel={dica} value={texto} onChangeText={setTexto} />
          {clientes.map((cliente) => (
            <Achado
              key={cliente.id}
              onPress={() => {
                mudar(escolherCliente(dados, cliente));
                setTexto('');
              }}
            >
              <Texto peso="semibold">{cliente.nome_fantasia || cliente.nome}</Texto>
              <Texto tipo="legenda" linhas={1}>
                {juntar([
                  cliente.telefone || cliente.celular,
                  juntar([cliente.endereco, cliente.numero, cliente.bairro], ', '),
                ]) || 'sem telefone'}
              </Texto>
            </Achado>
          ))}
          <Link
            texto="Cadastrar novo cliente"
            icone="account-plus-outline"
            onPress={() => abrir('ClienteCreate', { voltarPara: 'Agenda' })}
          />
        </>
      )}
    </Coluna>
  );
}

const nomeDoOrcamento = ({ id, numero, cliente_nome }: Orcamento) =>
  cliente_nome ? juntar([cliente_nome, numero && `#${numero}`]) : `Orçamento #${numero || id}`;

export function CampoDoOrcamento({ dados: { orcamentoId }, mudar }: Props) {
  const [texto, setTexto] = useState<string>();
  const achados = useCarga(async (bd) => (texto === undefined ? [] : searchOrcamentosModal(bd, texto)), {
    filtros: [texto],
  });
  const ligado = useCarga(async (bd) => (orcamentoId ? lerOrcamento(bd, orcamentoId) : null), {
    assunto: [orcamentoId],
  });
  const dica = 'Buscar por cliente ou número…';
  return (
    <Coluna>
      <Texto tipo="rotulo">ORÇAMENTO (opcional)</Texto>
      {orcamentoId ? (
        <Escolhido
          texto={ligado.dados ? nomeDoOrcamento(ligado.dados) : ''}
          rotulo="Tirar o orçamento"
          aoLimpar={() => mudar({ orcamentoId: null })}
        />
      ) : (
        <>
          <Input placeholder={dica} accessibilityLabel={dica} value={texto ?? ''} onChangeText={setTexto} />
          {achados.dados?.map((orcamento) => (
            <Achado
              key={orcamento.id}
              onPress={() => {
                mudar({ orcamentoId: orcamento.id });
                setTexto(undefined);
              }}
            >
              <Texto>{nomeDoOrcamento(orcamento)}</Texto>
            </Achado>
          ))}
        </>
      )}
    </Coluna>
  );
}

export function CampoDoLocal({ dados, mudar }: Props) {
  const [noMapa, setNoMapa] = useState(false);
  const marcado = dados.latitude !== null && dados.longitude !== null;
  const marcar = ({ logradouro, numero, bairro, cidade, latitude, longitude }: EnderecoDoMapa) =>
    mudar({ local: juntar([logradouro, numero, bairro, cidade], ', ') || dados.local, latitude, longitude });
  return (
    <Coluna gap={2}>
      <Input label="Local (opcional)" value={dados.local} onChangeText={(local) => mudar({ local })} />
      <Linha entre quebra>
        <Link
          texto={marcado ? 'Trocar no mapa' : 'Buscar no mapa'}
          icone="map-search-outline"
          onPress={() => setNoMapa(true)}
        />
        {marcado && (
          <Texto tipo="legenda" cor="sucesso">
            Ponto marcado no mapa
          </Texto>
        )}
      </Linha>
      <MapaEnderecoModal visible={noMapa} onClose={() => setNoMapa(false)} onConfirm={marcar} />
    </Coluna>
  );
}
