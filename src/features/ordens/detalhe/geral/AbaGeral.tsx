import { copiarLink } from '@/features/ordens/copiar';
import { type Briefing, linkDeAvaliacao } from '@/features/ordens/servico';
import { usePapeis } from '@/features/ordens/useOrdem';
import type { Ordem } from '@/negocio/ordens/registros';
import { MOTIVOS_DE_PENDENCIA, pendenciaAtiva, rotuloDe } from '@/negocio/ordens/regras';
import { abrirLink } from '@/platform/abrirLink';
import { fechaAtendimento } from '@/registros/status/ordens';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useTom } from '@/ui/tema/cores';
import { fmt } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Dado } from '@/ui/widgets/Dado';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { Ficha } from '../ficha';
import type { FolhaDaOs } from '../useExecucao';
import type { Visitas } from '../useVisitas';
import { LevarNoCarro, NesteCliente, Prazo } from './Briefing';
import { Cabecalho } from './Cabecalho';
import { Cadastro } from './Cadastro';
import { CartaoDaExecucao } from './Execucao';

function Pagamento({ ficha: { os, recebido }, aoEditar }: { ficha: Ficha; aoEditar: () => void }) {
  const verde = useTom('sucesso').cheio;
  const via = recebido > (os.valor_recebido ?? 0) ? 'recibo' : os.forma_pagamento?.replace('_', ' ');
  return (
    <Dobra titulo="Pagamento" icone="cash" abertaNoInicio>
      {recebido > 0 ? (
        <>
          <Dado forte rotulo="Valor recebido" valor={fmt.brl(recebido)} cor="sucesso" />
          {via ? <Texto cor="secundario">via {via}</Texto> : null}
          <Link texto="Editar pagamento" onPress={aoEditar} />
        </>
      ) : (
        <>
          <Texto cor="secundario">Nenhum pagamento registrado</Texto>
          <Button title="Registrar pagamento" onPress={aoEditar} style={{ backgroundColor: verde }} />
        </>
      )}
    </Dobra>
  );
}

const copiarLinkAvaliacao = (link: string) =>
  copiarLink(link, 'Link copiado!', `Envie para o cliente pelo WhatsApp ou e-mail.\n\n${link}`);

function Avaliacao({ avaliacao_nota: nota, avaliacao_comentario, avaliacao_hash, cliente_telefone }: Ordem) {
  const link = avaliacao_hash && linkDeAvaliacao(avaliacao_hash);
  return (
    <Dobra titulo="Avaliação do cliente" icone="star-outline" abertaNoInicio>
      {nota ? (
        <>
          <Texto tamanho="xl" aria-label={`${nota} de 5 estrelas`}>
            {[1, 2, 3, 4, 5].map((n) => (n <= nota ? '⭐' : '☆')).join(' ')}
          </Texto>
          {avaliacao_comentario ? <Texto style={{ fontStyle: 'italic' }}>{`"${avaliacao_comentario}"`}</Texto> : null}
        </>
      ) : link ? (
        <>
          <Texto cor="secundario">Cliente ainda não avaliou. Compartilhe o link:</Texto>
          <Button
            title="Copiar link de avaliação"
            icone="content-copy"
            variant="secondary"
            onPress={() => copiarLinkAvaliacao(link)}
          />
          <Button
            title="Enviar via WhatsApp"
            icone="whatsapp"
            variant="secondary"
            onPress={() =>
              abrirLink(
                linkWhatsApp(
                  cliente_telefone ?? '',
                  `Olá! Gostaríamos de saber como foi o serviço. Avalie em: ${link}`,
                ),
              )
            }
          />
        </>
      ) : (
        <Texto cor="secundario">Sincronize para gerar o link de avaliação.</Texto>
      )}
    </Dobra>
  );
}

type Props = {
  ficha: Ficha;
  briefing?: Briefing;
  visitas: Visitas;
  rastreando: boolean;
  mostrar: (folha: FolhaDaOs) => void;
};

export function AbaGeral({ ficha, briefing, visitas, rastreando, mostrar }: Props) {
  const { os } = ficha;
  const abrir = useAbrir();
  const { administra, gerencia } = usePapeis();
  const fechada = fechaAtendimento(os.status);
  return (
    <>
      <Cabecalho os={os} comValor={administra} />
      <Prazo {...briefing} />
      <CartaoDaExecucao ficha={ficha} rastreando={rastreando} />
      {os.pendencia_motivo && pendenciaAtiva(os.pendencia_motivo, ficha.pendencias) ? (
        <Aviso
          tom="aviso"
          titulo={`Serviço não concluído: ${rotuloDe(MOTIVOS_DE_PENDENCIA, os.pendencia_motivo)}`}
          texto={os.pendencia_obs ?? undefined}
        >
          {os.retorno_necessario ? (
            <Texto cor="aviso" peso="bold">
              Precisa de retorno
            </Texto>
          ) : null}
        </Aviso>
      ) : null}
      <Cadastro ficha={ficha} visitas={visitas} adicionarTecnico={gerencia ? () => mostrar('equipe') : undefined} />
      <LevarNoCarro {...briefing} />
      <NesteCliente {...briefing} />
      <Dobra titulo="Preparar atendimento" icone="clipboard-list-outline">
        <Link texto="Triagem, cliente e biblioteca →" onPress={() => abrir('OSPreparacao', { id: os.id })} />
      </Dobra>
      {os.descricao || os.obs_interna || os.obs_cliente ? (
        <Dobra titulo="Observações" icone="text">
          <Dado empilhado rotulo="Descrição" valor={os.descricao} />
          <Dado empilhado rotulo="Observações internas" valor={os.obs_interna} />
          <Dado empilhado rotulo="Observações ao cliente" valor={os.obs_cliente} />
        </Dobra>
      ) : null}
      {fechada && administra && <Pagamento ficha={ficha} aoEditar={() => mostrar('pagamento')} />}
      {fechada && <Avaliacao {...os} />}
    </>
  );
}
