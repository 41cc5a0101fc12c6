import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { temCoordenada } from '@/core/distancias';
import { criarEpoca } from '@/core/epoca';
import { useDialogo } from '@/ui/folhas/useDialogo';
import { useEstavel } from '@/ui/tela/useEstavel';
import { fmtMin } from '@/ui/textos/duracoes';
import type { ParadaRota } from '../paradas';
import { avisoOutroDia } from '../visitaCanonica';
import {
  agendamentoOutroDia,
  atrasoAConfirmar,
  chaveDaConta,
  diaLocal,
  memoriaNavegacao,
  posicaoInicial,
} from './memoria';
import { NavegacaoRotaView } from './NavegacaoRotaView';
import type { Destino } from './percurso';

type Opcoes = {
  /** The stops carry the service's ids already. */
  idsRemotos: boolean;
  /** The user is the one who travels. */
  rotaPropria: boolean;
  podeOs: boolean;
  tecnicoNome: string | null;
  podeReagendar: boolean;
  temAgenda: boolean;
  /** Gets the stop as it was given. */
  onRevisar: (parada: ParadaRota) => void;
  onVerHoje: () => void;
  onAbrirOs: (osLocalId: number) => void;
  onFechar: () => void;
  /** What the screen shows. When it changes, whatever is pending is cancelled. */
  contexto: string;
};

/** The stop by the service's ids. What has not been sent yet has none. */
export async function comIdsRemotos<P extends ParadaRota>(bd: Banco, parada: P): Promise<P> {
  const ids = await bd.getFirstAsync<{ os: number | null; visita: number | null }>(
    'SELECT (SELECT server_id FROM os WHERE id = ?) AS os, (SELECT server_id FROM agenda_visitas WHERE id = ?) AS visita',
    [parada.os_id ?? null, parada.visita_id ?? null],
  );
  return { ...parada, os_id: ids?.os ?? null, visita_id: ids?.visita ?? undefined };
}

/**
 * How a screen starts the guidance. While there is a `tela`, the screen shows that and nothing else; otherwise it draws
 * `elementos`, and asks its own questions with `perguntar`.
 */
export function useNavegacaoAtendimento(opcoes: Opcoes) {
  const { dialogo, perguntar, fechar } = useDialogo();
  const [abertas, setAbertas] = useState<Destino[] | null>(null);
  const [epoca] = useState(criarEpoca);
  const ocupado = useRef(false);
  const atuais = useEstavel(() => opcoes);

  const cancelar = useCallback(() => {
    epoca.avancar();
    ocupado.current = false;
    fechar();
  }, [epoca, fechar]);
  useFocusEffect(useCallback(() => cancelar, [cancelar]));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another context cancels what was begun in this one
  useEffect(() => cancelar, [cancelar, opcoes.contexto]);

  /** Whether the trip may begin; else where the user wants to go instead. */
  async function conferir(parada: ParadaRota) {
    const { podeReagendar, temAgenda } = atuais();
    if (agendamentoOutroDia(parada))
      return perguntar(avisoOutroDia(String(parada.data), diaLocal(), podeReagendar, temAgenda));
    const atraso = atrasoAConfirmar(parada);
    if (atraso === 0) return 'no_horario';
    return perguntar({
      titulo: 'Horário combinado já passou',
      mensagem: `O atendimento está ${fmtMin(atraso)} depois do combinado. Confirme se ainda vai atendê-lo hoje.`,
      acoes: [
        { rotulo: 'Revisar atendimento', valor: 'revisar' },
        { rotulo: 'Continuar atendimento', valor: 'seguir', estilo: 'principal' },
      ],
    });
  }

  const iniciar = useEstavel(async (dadas: readonly ParadaRota[]) => {
    const paradas = dadas.filter((parada) => temCoordenada(parada));
    if (paradas.length === 0 || ocupado.current) return;
    ocupado.current = true;
    const marca = epoca.iniciar();
    try {
      const bd = await getDb();
      const remotas = opcoes.idsRemotos
        ? paradas
        : await Promise.all(paradas.map((parada) => comIdsRemotos(bd, parada)));
      const destinos = opcoes.podeOs ? remotas : remotas.map((parada) => ({ ...parada, os_id: null }));
      const posicao = posicaoInicial(destinos);
      const destino = destinos[posicao];
      const original = paradas[posicao];
      if (!epoca.valida(marca) || !destino || !original) return;

      const resposta = await conferir(destino);
      if (!epoca.valida(marca)) return;
      if (resposta === 'reagendar' || resposta === 'revisar') atuais().onRevisar(original);
      if (resposta === 'hoje') atuais().onVerHoje();
      if (resposta === 'seguir') memoriaNavegacao.aceitarAtraso(chaveDaConta(destino));
      if (resposta === 'seguir' || resposta === 'no_horario') setAbertas(destinos);
    } finally {
      if (epoca.valida(marca)) ocupado.current = false;
    }
  });

  const tela = abertas && (
    <NavegacaoRotaView
      paradas={abertas}
      vincularOs={opcoes.rotaPropria && opcoes.podeOs}
      tecnicoNome={opcoes.tecnicoNome}
      onClose={() => {
        setAbertas(null);
        opcoes.onFechar();
      }}
      onAbrirOs={(osLocalId) => {
        setAbertas(null);
        opcoes.onAbrirOs(osLocalId);
      }}
    />
  );
  return { iniciar, tela, elementos: dialogo, perguntar, cancelar, navegando: abertas !== null };
}
