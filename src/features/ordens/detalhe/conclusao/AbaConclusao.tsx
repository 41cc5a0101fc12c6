import { buscarMensagem, confirmarVisita, type EtapaDoServico, type TipoDeMensagem } from '@/features/ordens/servico';
import { estadoExecucao } from '@/negocio/ordens/regras';
import { faltaVoltar } from '@/negocio/visitas/visita';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { fechaAtendimento, osEncerrada } from '@/registros/status/ordens';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import type { Leitura } from '@/ui/tela/useLeitura';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dobra } from '@/ui/widgets/Dobra';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import type { Ficha } from '../ficha';
import type { Execucao } from '../useExecucao';
import { type Etapa, etapasDaEntrega, resumoDaEntrega } from './etapas';

const MENSAGENS = [
  ['confirmar', 'Confirmar visita'],
  ['a_caminho', 'Estou a caminho'],
  ['concluido', 'Serviço concluído'],
] as const;

const TELAS = new Map<string, 'OSPhotos' | 'OSEquipamentos' | 'OSSignature' | 'OSPDF'>([
  ['fotos', 'OSPhotos'],
  ['equip', 'OSEquipamentos'],
  ['equipamentos', 'OSEquipamentos'],
  ['assin', 'OSSignature'],
  ['assinatura', 'OSSignature'],
  ['relatorio', 'OSPDF'],
]);

const RETORNO: Etapa = {
  chave: 'retorno',
  titulo: 'Retorno',
  detalhe: 'O cliente espera outra visita',
  feito: false,
  obrigatorio: true,
};

function LinhaDaEtapa({
  etapa: { titulo, detalhe, feito, obrigatorio, acao },
  aoAgir,
}: {
  etapa: Etapa;
  aoAgir: () => void;
}) {
  return (
    <Linha>
      <Linha
        flex
        gap="md"
        accessible
        role="group"
        aria-label={`${titulo}: ${feito ? 'feito' : 'pendente'}. ${detalhe}`}
      >
        <Ico
          name={feito ? 'check-circle' : 'alert-circle-outline'}
          size={26}
          color={feito ? 'sucesso' : obrigatorio ? 'perigo' : 'apagado'}
        />
        <Coluna flex gap={0}>
          <Texto peso="bold">{titulo}</Texto>
          <Texto tipo="legenda" cor={!feito && obrigatorio ? 'aviso' : 'secundario'}>
            {detalhe}
          </Texto>
          {!feito && !obrigatorio && (
            <Texto tipo="legenda" tamanho="xs" style={{ fontStyle: 'italic' }}>
              Recomendação
            </Texto>
          )}
        </Coluna>
      </Linha>
      {acao ? (
        <Button title={acao} rotulo={`${acao}: ${titulo}`} size="sm" variant="secondary" onPress={aoAgir} />
      ) : null}
    </Linha>
  );
}

type Props = { ficha: Ficha; entrega: Leitura<{ etapas?: EtapaDoServico[] }>; irParaExecucao: () => void };

export function AbaConclusao({ ficha, entrega, irParaExecucao }: Props) {
  const { id, server_id, status } = ficha.os;
  const abrir = useAbrir();
  const entregue = fechaAtendimento(status);
  const etapas = etapasDaEntrega(ficha, entrega.dados?.etapas);
  if (!entregue && faltaVoltar(ficha.visitas, ficha.pendencias)) etapas.unshift(RETORNO);
  const resumo = resumoDaEntrega(etapas, entregue);

  const mandarAoCliente = useAcao(
    async (tipo: TipoDeMensagem) => {
      if (!server_id) return;
      const { ok, whatsapp, texto } = await buscarMensagem(server_id, tipo);
      if (!ok) alertar('Mensagem', 'Modelo não encontrado.');
      else if (whatsapp) abrirLink(whatsapp);
      else alertar('Cliente sem telefone', texto);
    },
    { titulo: 'Sem conexão', mensagem: 'A mensagem é montada no servidor.', porLinha: (tipo) => tipo },
  );
  const confirmacao = useAcao(
    async () => {
      if (!server_id) return;
      const { ok, marcada } = await confirmarVisita(server_id);
      if (!ok) return;
      alertar('Agenda', marcada ? 'Visita marcada como confirmada pelo cliente.' : 'A visita já estava confirmada.');
      entrega.mudar(() => ({}));
    },
    { titulo: 'Sem conexão', mensagem: 'A confirmação é registrada no servidor.' },
  );
  function acaoEntrega(chave: string) {
    const tela = TELAS.get(chave);
    if (tela) abrir(tela, { id });
    if (chave === 'check') irParaExecucao();
    if (chave === 'a_caminho') void mandarAoCliente.executar('a_caminho');
    if (chave === 'avaliacao') void mandarAoCliente.executar('concluido');
    if (chave === 'confirmacao') void confirmacao.executar();
    if (chave === 'garantia')
      alertar('Garantia', 'Ela nasce ao concluir a OS, a partir dos equipamentos com prazo registrado.');
  }

  return (
    <>
      <Coluna gap="xs">
        <Texto role="heading" tipo="titulo">
          {entregue ? 'Serviço entregue' : 'Para entregar ao cliente'}
        </Texto>
        <Texto cor={resumo.cor}>{resumo.texto}</Texto>
      </Coluna>
      <Cartao>
        {etapas.map((etapa) => (
          <LinhaDaEtapa key={etapa.chave} etapa={etapa} aoAgir={() => acaoEntrega(etapa.chave)} />
        ))}
      </Cartao>
      {!osEncerrada(status) && <Relatorio id={id} />}
      {entrega.dados?.etapas && (
        <Dobra titulo="Mandar para o cliente" icone="whatsapp" abertaNoInicio>
          <Texto tipo="legenda">O texto abre pronto para você revisar antes de enviar.</Texto>
          {MENSAGENS.map(([tipo, rotulo]) => (
            <Button
              key={tipo}
              title={rotulo}
              variant="secondary"
              loading={mandarAoCliente.ocupadaEm(tipo)}
              onPress={() => mandarAoCliente.executar(tipo)}
            />
          ))}
        </Dobra>
      )}
    </>
  );
}

function Relatorio({ id, principal }: { id: number; principal?: boolean }) {
  const abrir = useAbrir();
  return (
    <Coluna gap="xs">
      <Button
        title="Gerar relatório em PDF"
        icone="file-pdf-box"
        variant={principal ? 'primary' : 'secondary'}
        size={principal ? 'lg' : 'md'}
        onPress={() => abrir('OSPDF', { id })}
      />
      <Texto tipo="legenda" centro>
        O relatório vai para o cliente com as fotos, os equipamentos e a assinatura.
      </Texto>
    </Coluna>
  );
}

/** The tab's main button. */
export function FecharOuRelatar({ ficha: { os, trechos }, execucao }: { ficha: Ficha; execucao: Execucao }) {
  if (osEncerrada(os.status)) return <Relatorio id={os.id} principal={fechaAtendimento(os.status)} />;
  const trabalhou = ['executando', 'pausado'].includes(estadoExecucao(os, trechos));
  return (
    <Button
      title="Finalizar serviço"
      icone="check"
      size="lg"
      disabled={execucao.ocupada}
      onPress={trabalhou ? execucao.finalizarServico : () => execucao.mudarStatus('concluida')}
    />
  );
}
