import { diaCivilISO } from '@/core/datas';
import { useAppStore } from '@/core/session/estado';
import { podeReagendar } from '@/negocio/operacao/acesso';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { abrirOsRemota } from '../abrirOsRemota';
import { buscarMensagem } from '../navegacao/servico';
import { useNavegacaoAtendimento } from '../navegacao/useNavegacaoAtendimento';
import { type ParadaRota, paradaAberta, paradasNavegaveis } from '../paradas';
import { destinosDoCronograma } from '../planejar/plano';
import { avisoOutroDia } from '../visitaCanonica';
import type { Plano } from './usePlano';
import type { RotaDoDia } from './useRotaDoDia';

/** What leads away from the day's route: to the agenda, an order, the client's chat, the guidance. */
export function useAcoesDaRota(dia: RotaDoDia, plano: Plano, escolherTecnico: () => void) {
  const abrir = useAbrir();
  const tecnicoNome = useAppStore((estado) => estado.user?.nome ?? null);
  const { data, tecnicoId, proprioId, veEquipe, alcance } = dia.pedido;
  const temAgenda = alcance.podeAgenda;
  const reagenda = podeReagendar(dia.acesso, dia.operacao.rota);
  /** Everybody's day at once: to be looked at, not planned or driven. */
  const consultaDaEquipe = dia.operacao.modo === 'independente' && !tecnicoId && veEquipe;
  const proxima = plano.paradas.find(paradaAberta);

  const abrirOs = (id: number) => abrir('OSDetail', { id });
  const abrirAgenda = () => abrir('Agenda', { diaRota: data, tecnicoRota: tecnicoId ?? null });
  const verHoje = () => dia.setData(diaCivilISO());
  const abrirParada = useAcao(async ({ compromisso_id, visita_id, os_id }: ParadaRota): Promise<void> => {
    if (compromisso_id && temAgenda) abrir('Agenda', { abrirCompromisso: compromisso_id });
    else if (visita_id && temAgenda) abrir('Agenda', { abrirVisita: visita_id, visitaLocal: !plano.ids_remotos });
    else if (os_id && plano.ids_remotos) await abrirOsRemota(os_id, abrirOs, navegacao.perguntar);
    else if (os_id) abrirOs(os_id);
  }).executar;

  const navegacao = useNavegacaoAtendimento({
    idsRemotos: plano.ids_remotos,
    podeOs: alcance.podeOs,
    tecnicoNome,
    temAgenda,
    podeReagendar: reagenda,
    rotaPropria: Boolean(proprioId) && (tecnicoId ? tecnicoId === proprioId : !veEquipe),
    onRevisar: abrirParada,
    onAbrirOs: abrirOs,
    onFechar: dia.recarregar,
    onVerHoje: verHoje,
    contexto: dia.assunto,
  });
  const { perguntar, iniciar } = navegacao;

  const avisarAtraso = useAcao(
    async (parada: ParadaRota, eta: string) => {
      if (!parada.os_id) return abrirParada(parada);
      const { whatsapp } = await buscarMensagem(parada.os_id, 'atraso', eta);
      if (!whatsapp) throw new Error('O cliente não tem telefone.');
      await tentarAbrirLink(whatsapp);
    },
    {
      aoFalhar: () =>
        perguntar({
          titulo: 'Não foi possível abrir a mensagem',
          mensagem: 'Abra o atendimento para conferir o contato do cliente.',
        }),
    },
  ).executar;

  function revisarDia() {
    const parada = proxima ?? plano.rota?.sem_coordenada[0];
    if (temAgenda) abrirAgenda();
    else if (parada) void abrirParada(parada);
  }

  const iniciarNavegacao = useAcao(async () => {
    if (data !== diaCivilISO()) {
      const resposta = await perguntar(avisoOutroDia(data, diaCivilISO(), reagenda, temAgenda));
      if (resposta === 'reagendar') revisarDia();
      if (resposta === 'hoje') verHoje();
    } else if (plano.vendoSugestao)
      await perguntar({
        titulo: 'Você está vendo uma prévia',
        mensagem: 'Volte à sequência atual para iniciar. A sugestão ainda não foi aplicada.',
      });
    else if (consultaDaEquipe) escolherTecnico();
    else
      await iniciar(
        paradasNavegaveis(
          plano.plano ? destinosDoCronograma(plano.plano) : plano.paradas.map((parada) => ({ ...parada, data })),
        ),
      );
  }).executar;

  const navegarAte = useAcao(async (parada: ParadaRota) => {
    const destinos = paradasNavegaveis([{ ...parada, data }]);
    if (destinos.length > 0) return iniciar(destinos);
    await perguntar({
      titulo: 'Parada indisponível',
      mensagem: 'Este atendimento foi encerrado ou não possui coordenadas válidas.',
    });
  }).executar;

  return {
    navegacao,
    proxima,
    temAgenda,
    reagenda,
    consultaDaEquipe,
    abrirAgenda,
    abrirParada,
    avisarAtraso,
    iniciarNavegacao,
    navegarAte,
  };
}

export type AcoesDaRota = ReturnType<typeof useAcoesDaRota>;
