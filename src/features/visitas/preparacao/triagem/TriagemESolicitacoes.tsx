import { useState } from 'react';
import { lerRegistro } from '@/core/json';
import { useRascunho } from '@/negocio/ordens/rascunho';
import { novaChave } from '@/platform/chave';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { comecarEnvio, enviarTriagensPendentes } from '../envio';
import { Botao, Campo, Entrada, Frase, Opcoes } from '../pecas';
import type { InteracaoAtendimento } from '../tipos';
import type { PropsDoCartao } from '../usePreparacao';
import { guardarTriagem, PERGUNTAS, rotuloDoTipo, rotuloDoValor, type Triagem } from './triagem';

const DE_OUTROS_CARTOES = ['diagnostico', 'comunicacao', 'entrega_publica'];

/** After a save the answers stay, for the next triage. */
const triagemVazia = (anterior?: Triagem): Triagem => ({
  sistema: 'nao_sei',
  alcance: 'nao_sei',
  energia: 'nao_sei',
  contato_presente: 'nao_sei',
  ...anterior,
  mensagem: '',
});

export function TriagemESolicitacoes({ preparacao, local, gestor, aberto, abrir }: PropsDoCartao) {
  const { osId, carga, executar, atualizar, mudar } = preparacao;
  const {
    valor: triagem,
    mudar: responder,
    entregar,
  } = useRascunho(local.triagem, triagemVazia, ({ mensagem }) => mensagem !== '');

  const salvar = () =>
    executar(async (vale) => {
      await entregar((tx) => guardarTriagem(tx, osId, novaChave(), triagem));
      if (!vale()) return undefined;
      abrir(null);
      await carga.recarregar();
      comecarEnvio();
      return 'Triagem salva.';
    });
  const tentarEnviar = () => executar(() => enviarTriagensPendentes().then(carga.recarregar));

  const interacoes = local.interacoes.filter(({ tipo }) => !DE_OUTROS_CARTOES.includes(tipo)).reverse();
  const pendentes = local.pendentes
    .map((linha) => ({ ...linha, dados: lerRegistro<Triagem & { tipo: string }>(linha.payload) }))
    .filter(({ dados }) => dados.tipo !== 'diagnostico');
  return (
    <Cartao titulo="Triagem e solicitações" icone="comment-question-outline">
      {local.interacoes.length + local.pendentes.length === 0 && (
        <Texto cor="secundario">
          Ainda não há respostas neste aparelho. Atualize para consultar informações novas.
        </Texto>
      )}
      {interacoes.map((interacao) => (
        <Interacao
          key={interacao.id}
          interacao={interacao}
          decidir={gestor ? (status, decisao) => mudar(`solicitacoes/${interacao.id}`, { status, decisao }) : undefined}
        />
      ))}
      {pendentes.map(({ uuid, erro, recebido, dados }) => (
        <Entrada key={uuid}>
          <Texto tipo="destaque">Triagem salva no aparelho</Texto>
          <Texto tipo="legenda" cor={recebido ? 'sucesso' : 'aviso'}>
            {erro || 'Envio pendente'}
          </Texto>
          <Texto>{dados.mensagem || 'Respostas preenchidas'}</Texto>
          <Botao
            title={recebido ? 'Atualizar resposta' : 'Tentar enviar'}
            onPress={recebido ? atualizar : tentarEnviar}
          />
        </Entrada>
      ))}
      <Botao
        title={aberto === 'triagem' ? 'Fechar formulário' : 'Registrar triagem'}
        onPress={() => abrir(aberto === 'triagem' ? null : 'triagem')}
      />
      {aberto === 'triagem' && (
        <>
          <Texto tipo="legenda">
            Sem tocar em fiação, desmontar equipamentos ou informar senhas. Escolha Não sei quando não puder verificar.
          </Texto>
          {PERGUNTAS.map(({ chave, pergunta, opcoes }) => (
            <Opcoes<string>
              key={chave}
              rotulo={pergunta}
              opcoes={opcoes.map((opcao) => [opcao, rotuloDoValor(opcao)])}
              valor={triagem[chave]}
              aoMudar={(opcao) => responder({ [chave]: opcao })}
            />
          ))}
          <Campo
            rotulo="Detalhes do problema"
            maxLength={2000}
            valor={triagem.mensagem}
            aoMudar={(mensagem) => responder({ mensagem })}
          />
          <Botao title="Salvar triagem" variant="primary" onPress={salvar} />
        </>
      )}
    </Cartao>
  );
}

type Props = { interacao: InteracaoAtendimento; decidir?: (status: string, decisao: string) => void };

function Interacao({ interacao: { tipo, status, origem, dados_json, decisao }, decidir }: Props) {
  const [resposta, setResposta] = useState('');
  const dados = lerRegistro<Triagem>(dados_json);
  const emAberto = status === 'recebida' || status === 'em_analise';
  return (
    <Entrada>
      <Linha>
        <Texto tipo="destaque" role="heading" flex>
          {rotuloDoTipo(tipo)}
        </Texto>
        <Badge size="sm" tom={emAberto ? 'aviso' : 'neutro'} label={rotuloDoValor(status)} />
      </Linha>
      <Texto tipo="legenda">{origem === 'cliente' ? 'Informado pelo cliente' : 'Informado pela equipe'}</Texto>
      {PERGUNTAS.map(({ chave, rotulo }) => (
        <Frase key={chave} antes={`${rotulo}: `} valor={rotuloDoValor(dados[chave] ?? '')} />
      ))}
      <Frase valor={dados.mensagem} />
      {decisao ? (
        <Nota faixa="marca">
          <Texto>{decisao}</Texto>
        </Nota>
      ) : null}
      {decidir && emAberto && (
        <>
          <Campo
            rotulo="Resposta ao cliente / próxima providência"
            maxLength={2000}
            valor={resposta}
            aoMudar={setResposta}
          />
          <Linha quebra>
            {['em_analise', 'encaminhada', 'recusada'].map((novo) => (
              <Botao
                key={novo}
                title={rotuloDoValor(novo)}
                style={{ flexGrow: 1 }}
                onPress={() => decidir(novo, resposta)}
              />
            ))}
          </Linha>
        </>
      )}
    </Entrada>
  );
}
