import { useEffect, useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { useCarga } from '@/ui/tela/useCarga';
import { useHoje } from '@/ui/tela/useHoje';
import { etapaDe, foneDe, opcoesContato } from './apresentacao';
import { carregarJornada, type VisitaDaJornada } from './jornada';

/** Draws again each minute: what the client was promised runs out. */
function useRelogio() {
  const [agora, setAgora] = useState(() => new Date());
  useEffect(() => {
    const relogio = setInterval(() => setAgora(new Date()), 60_000);
    return () => clearInterval(relogio);
  }, []);
  return agora;
}

/** The technician's day as this phone knows it, and what each of its visits asks for. */
export function useDiaDaJornada() {
  const acesso = useModuloAccess();
  const operacao = useModoOperacao();
  const usuarioId = useAppStore((estado) => estado.user?.id);
  const agora = useRelogio();
  const hoje = useHoje();
  const podeOs = acesso.temAcesso('os');
  const escopoOs = acesso.escopoDe('os');
  const carga = useCarga(
    async (bd) => (acesso.loading ? null : carregarJornada(bd, hoje, { usuarioId, podeOs, escopoOs })),
    { assunto: [usuarioId], filtros: [hoje, acesso.loading, podeOs, escopoOs] },
  );
  const dia = carga.dados;

  const achar = (id: number | null) => dia && [...dia.lista, ...dia.anteriores].find((visita) => visita.id === id);
  const etapa = (visita: VisitaDaJornada) => etapaDe(visita, dia?.aCaminho?.os);
  const fone = (visita: VisitaDaJornada) => (dia ? foneDe(visita, dia) : null);
  const opcoes = (visita: VisitaDaJornada) => opcoesContato(visita, etapa(visita), fone(visita), agora);

  return { acesso, operacao, hoje, carga, achar, etapa, fone, opcoes };
}

export type DiaDaJornada = ReturnType<typeof useDiaDaJornada>;
