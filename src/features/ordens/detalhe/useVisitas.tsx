import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { diaCivilISO } from '@/core/datas';
import { ReagendarVisitaSheet } from '@/features/agenda/remarcar/ReagendarVisitaSheet';
import { abrirRota } from '@/features/deslocamentos/abrirRota';
import { useNavegacaoAtendimento } from '@/features/deslocamentos/navegacao/useNavegacaoAtendimento';
import { promessaDaVisita } from '@/features/deslocamentos/paradas';
import { resolverVisitaCanonica } from '@/features/deslocamentos/visitaCanonica';
import { podeReagendar } from '@/negocio/operacao/acesso';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { dataPorExtenso, enderecoExecucaoOs } from '@/negocio/ordens/regras';
import { hm } from '@/negocio/visitas/visita';
import { osEncerrada } from '@/registros/status/ordens';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fmt } from '@/ui/textos/formatos';
import { usePapeis } from '../useOrdem';
import type { Ficha, VisitaDaOs } from './ficha';

const horaDe = (visita: VisitaDaOs) => (visita.dia_inteiro ? '' : hm(visita.janela_inicio));

/** From an order to its visit: in the agenda, to another day, or on the road. */
export function useVisitas({ os, visitas }: Ficha, recarregar: () => Promise<void>) {
  const navigation = useNavegacao();
  const abrir = useAbrir();
  const { acesso, autor } = usePapeis();
  const { rota, tecnicoLocal } = useModoOperacao();
  const temAgenda = acesso.temAcesso('agenda');
  const reagenda = podeReagendar(acesso, rota);
  const [remarcando, setRemarcando] = useState(false);
  const [escolha, setEscolha] = useState<{ editar: boolean; opcoes: VisitaDaOs[] }>();
  const fechar = useCallback(() => {
    setEscolha(undefined);
    setRemarcando(false);
  }, []);
  useFocusEffect(useCallback(() => fechar, [fechar]));

  const naAgenda = (editarVisita: boolean, visita?: VisitaDaOs) =>
    abrir('Agenda', {
      diaRota: (visita?.data || os.data_prevista || diaCivilISO()).slice(0, 10),
      ...(visita ? { abrirVisita: visita.id, visitaLocal: true } : { abrirOs: os.id }),
      editarVisita,
      retornarOs: editarVisita ? os.id : undefined,
    });

  /** The visits that may be meant. Those that are over can still be looked at. */
  function visitasPara(editar: boolean): VisitaDaOs[] {
    const achada = resolverVisitaCanonica(visitas, diaCivilISO());
    if (achada.tipo === 'escolher') return achada.opcoes;
    if (achada.tipo === 'visita') return [achada.visita];
    return editar ? [] : visitas;
  }

  function abrirAgendaAtendimento(editar: boolean) {
    if (editar && !reagenda) return;
    // Without the agenda, only the order's own day and time move.
    if (!temAgenda) return setRemarcando(editar);
    const opcoes = visitasPara(editar);
    if (opcoes.length > 1) setEscolha({ editar, opcoes });
    else naAgenda(editar, opcoes[0]);
  }

  const abrirReagendar = () => abrirAgendaAtendimento(true);

  const { iniciar, perguntar, tela, elementos } = useNavegacaoAtendimento({
    idsRemotos: false,
    rotaPropria: tecnicoLocal !== null && [os, ...visitas].some(({ tecnico_id }) => tecnico_id === tecnicoLocal),
    podeOs: true,
    tecnicoNome: autor.nome ?? null,
    podeReagendar: reagenda,
    temAgenda,
    contexto: String(os.id),
    onRevisar: ({ visita_id, data }) =>
      visita_id && temAgenda
        ? abrir('Agenda', { abrirVisita: visita_id, visitaLocal: true, diaRota: data })
        : abrirReagendar(),
    onVerHoje: () => abrir('RotaDia'),
    onAbrirOs: (id) => navigation.setParams({ id }),
    onFechar: recarregar,
  });

  async function qualVisita(opcoes: VisitaDaOs[]) {
    const resposta = await perguntar({
      titulo: 'Qual atendimento?',
      mensagem: 'Esta OS tem mais de uma visita aberta. Escolha a que você vai atender.',
      acoes: [
        ...opcoes.slice(0, 6).map((visita) => ({
          rotulo: `${fmt.date(visita.data)} · ${horaDe(visita) || 'a qualquer hora'}`,
          valor: String(visita.id),
        })),
        { rotulo: 'Cancelar' },
      ],
    });
    return opcoes.find(({ id }) => String(id) === resposta);
  }

  async function tracarRota() {
    if (osEncerrada(os.status))
      return void perguntar({
        titulo: 'OS encerrada',
        mensagem: 'Não há deslocamento a iniciar para uma OS concluída ou cancelada.',
      });
    const achada = resolverVisitaCanonica(visitas, diaCivilISO());
    let visita = achada.tipo === 'visita' ? achada.visita : undefined;
    if (achada.tipo === 'escolher') {
      visita = await qualVisita(achada.opcoes);
      if (!visita) return;
    }
    const { latitude: lat, longitude: lng, status } = visita ?? os;
    const endereco = enderecoExecucaoOs(os);
    if (!lat || !lng) {
      const resposta = await perguntar({
        titulo: 'Atendimento sem localização no mapa',
        mensagem: 'Confira o endereço de atendimento da OS. Enquanto isso, você pode abrir o endereço no Google Maps.',
        acoes: [{ rotulo: 'Fechar' }, { rotulo: 'Abrir no Google Maps', valor: 'mapa', estilo: 'principal' }],
      });
      if (resposta) abrirRota(null, null, endereco, true);
      return;
    }
    const hora = visita ? horaDe(visita) : hm(os.hora_prevista);
    await iniciar([
      {
        os_id: os.id,
        visita_id: visita?.id,
        numero: os.numero,
        cliente: os.cliente_nome,
        titulo: os.titulo,
        data: (visita?.data ?? os.data_prevista)?.slice(0, 10),
        hora: hora || null,
        lat,
        lng,
        endereco,
        status,
        promessa: promessaDaVisita(visita ?? { dia_inteiro: 0, janela_inicio: hora || null, chegada_ate: null }),
        duracao_min: (visita ?? os).duracao_prevista_min ?? 0,
      },
    ]);
  }

  const folhas = (
    <>
      {elementos}
      {remarcando && (
        <ReagendarVisitaSheet
          visita={{
            id: os.id,
            os_only: true,
            data: os.data_prevista ?? diaCivilISO(),
            titulo: os.titulo,
            janela_inicio: os.hora_prevista,
            duracao_prevista_min: os.duracao_prevista_min,
          }}
          onClose={fechar}
          onSaved={recarregar}
        />
      )}
      {escolha && (
        <EscolhaSheet
          visible
          titulo="Escolher atendimento"
          subtitulo="Esta OS tem mais de uma visita."
          opcoes={escolha.opcoes.map(({ id, data, janela_inicio, titulo }) => ({
            key: id,
            label: `${dataPorExtenso(data)} · ${hm(janela_inicio) || 'A qualquer hora'}`,
            descricao: titulo,
          }))}
          onSelect={(key) => {
            fechar();
            naAgenda(
              escolha.editar,
              escolha.opcoes.find(({ id }) => id === key),
            );
          }}
          onClose={fechar}
        />
      )}
    </>
  );
  return { reagenda, temAgenda, abrirAgendaAtendimento, abrirReagendar, tracarRota, tela, folhas };
}

export type Visitas = ReturnType<typeof useVisitas>;
