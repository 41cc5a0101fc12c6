import { useEffect, useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import { AGENDA_CONFIG_PADRAO, comPadroes, lerLinhaDaConfig } from '@/negocio/agenda/configuracao';
import { podeReagendar } from '@/negocio/operacao/acesso';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { useCarga } from '@/ui/tela/useCarga';
import { useDiaMostrado } from '@/ui/tela/useHoje';
import { limitesDoMes } from '../calendario';
import { capacidadePorDia } from '../capacidade';
import { carregarEventos, type Filtros, type Modo } from '../eventos';
import { lerMarcas } from '../mes/marcas';
import { carregarTecnicos } from '../tecnicos';
import { type Visao, visaoAoAbrir } from '../visoes';

async function lerBase(bd: Banco) {
  const linha = await lerLinhaDaConfig(bd);
  return { tecnicos: await carregarTecnicos(bd), config: linha && comPadroes(linha) };
}

/** What the agenda shows: the day, the view and the filters, with what all views read. */
export function useAgenda() {
  const { hoje, dia, setDia } = useDiaMostrado();
  const [escolhida, setVisao] = useState<Visao>();
  const [fonte, setFonte] = useState<Filtros['fonte']>('todos');
  const [tecnico, setTecnico] = useState<Filtros['tecnico']>('todos');
  /** Raised after every change: all that is on the screen is read again. */
  const [versao, setVersao] = useState(0);
  const acesso = useModuloAccess();
  const { sozinho, rota, visaoLida } = useModoOperacao();
  useEffect(() => {
    if (sozinho) setTecnico('todos');
  }, [sozinho]);

  const base = useCarga(lerBase, { filtros: [versao], soDoBanco: true }).dados;
  const aoAbrir = base && visaoAoAbrir(base.config?.vista_padrao);
  useEffect(() => setVisao((atual) => atual ?? aoAbrir), [aoAbrir]);
  const config = base?.config ?? AGENDA_CONFIG_PADRAO;

  const tecnicoId = tecnico === 'todos' ? undefined : tecnico;
  const [primeiro, ultimo] = limitesDoMes(dia);
  const marcas = useCarga((bd) => lerMarcas(bd, dia, hoje), {
    filtros: [primeiro, hoje, versao],
    soDoBanco: true,
  }).dados;
  const capacidade = useCarga((bd) => capacidadePorDia(bd, primeiro, ultimo, tecnicoId), {
    filtros: [primeiro, tecnicoId, versao],
    soDoBanco: true,
  }).dados;

  const filtros = [fonte, tecnico, versao];
  const lerEventos = async (bd: Banco, de: string, ate: string, modo: Modo = 'calendario') =>
    carregarEventos(bd, de, ate, modo, await carregarTecnicos(bd), { fonte, tecnico });
  const doDia = useCarga((bd) => lerEventos(bd, dia, dia), { filtros: [dia, ...filtros], soDoBanco: true });

  return {
    hoje,
    dia,
    setDia,
    setVisao,
    fonte,
    setFonte,
    tecnicoId,
    setTecnico,
    versao,
    acesso,
    sozinho,
    config,
    /** A view's own events: `filtros` is what they depend on. */
    lerEventos,
    filtros,
    visao: escolhida ?? aoAbrir ?? 'operacao',
    podeMover: podeReagendar(acesso, rota),
    /** Whether that is certain. */
    sabeSePodeMover: !acesso.loading && visaoLida,
    tecnicos: base?.tecnicos ?? [],
    /** What a new appointment begins with is known. */
    pronta: base !== undefined,
    /** The settings, where the company has any. */
    guardada: base?.config ?? null,
    primeiroDia: config.primeiro_dia_semana === 1 ? 1 : 0,
    marcas: marcas ?? {},
    capacidade: capacidade ?? {},
    doDia: doDia.dados ?? [],
    /** Until then, a day without events may have some. */
    baixou: doDia.baixou,
    recarregar: () => setVersao((antes) => antes + 1),
  };
}

export type Agenda = ReturnType<typeof useAgenda>;
