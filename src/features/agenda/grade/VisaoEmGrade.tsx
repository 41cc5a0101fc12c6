import { useState } from 'react';
import { comoHora } from '@/core/horas';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { capacidadePorTecnico } from '../capacidade';
import type { Acoes } from '../tela/useAcoes';
import type { Agenda } from '../tela/useAgenda';
import { type ColunaGrade, colunasGrade, diasDaGrade } from './colunas';
import { GradeHorarios, type SlotMarcado } from './GradeHorarios';

/** The week, three days, one day, or one day by technician. */
export function VisaoEmGrade({ agenda, acoes }: { agenda: Agenda; acoes: Acoes }) {
  const { dia, hoje, visao, filtros, tecnicos } = agenda;
  const despacho = visao === 'despacho';
  const { refreshControl } = useAtualizar(agenda.recarregar);
  const [marcado, setMarcado] = useState<SlotMarcado | null>(null);

  const dias = diasDaGrade(dia, visao, agenda.primeiroDia, Boolean(agenda.config.mostrar_fds));
  const [de, ate] = [dias[0] ?? dia, dias.at(-1) ?? dia];
  const eventos = useCarga((bd) => agenda.lerEventos(bd, de, ate), { assunto: [de, ate], filtros }).dados ?? [];
  const porTecnico = useCarga(async (bd) => (despacho ? capacidadePorTecnico(bd, dia) : {}), {
    filtros: [despacho, dia, agenda.versao],
  }).dados;

  /** The first tap marks a time, the second one books it. */
  const tocarVazio = (coluna: ColunaGrade, min: number) => {
    if (marcado?.col !== coluna.chave || marcado.min !== min) return setMarcado({ col: coluna.chave, min });
    setMarcado(null);
    if (coluna.dia) agenda.setDia(coluna.dia);
    acoes.abrirFolha({ qual: 'compromisso', horaInicial: comoHora(min), tecnicoInicial: coluna.tecnicoId });
  };

  return (
    <GradeHorarios
      colunas={colunasGrade(dias, eventos, {
        visao,
        hoje,
        tecnicos,
        porDia: agenda.capacidade,
        porTecnico: porTecnico ?? {},
      })}
      config={agenda.guardada}
      caberTudo={visao === 'semana'}
      vazioTxt={
        despacho
          ? 'Nenhum técnico cadastrado. Cadastre a equipe para distribuir o dia entre as pessoas.'
          : 'Nada para mostrar.'
      }
      refreshControl={refreshControl}
      slotMarcado={marcado}
      onPressEvento={acoes.openEvent}
      onPressVazio={tocarVazio}
    />
  );
}
