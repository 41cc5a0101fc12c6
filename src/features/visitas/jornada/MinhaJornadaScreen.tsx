import { useState } from 'react';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { AcessoOperacao } from '../acesso/AcessoOperacao';
import { DetalheDaVisita } from './DetalheDaVisita';
import { FolhasDaJornada } from './FolhasDaJornada';
import { LinhaDoTempo } from './LinhaDoTempo';
import { useJornada } from './useJornada';

/** A technician's own day: one visit in focus, and one button that leads through it. */
export function MinhaJornadaScreen({ navigation }: PropsTela<'MinhaJornada'>) {
  const jornada = useJornada();
  const [abertaId, abrir] = useState<number | null>(null);
  const [comHistorico, setComHistorico] = useState(false);
  // While the guidance runs, it is all that the screen shows.
  if (jornada.navegacao.tela) return jornada.navegacao.tela;

  const dia = jornada.carga.dados;
  const aberta = jornada.achar(abertaId);
  const acesso = <AcessoOperacao acesso={jornada.acesso} operacao={jornada.operacao} nav={navigation} />;
  return (
    <>
      {dia && aberta ? (
        <DetalheDaVisita
          key={aberta.id}
          jornada={jornada}
          dia={dia}
          acesso={acesso}
          comHistorico={comHistorico}
          visita={aberta}
          alternarHistorico={() => setComHistorico(!comHistorico)}
          voltar={() => abrir(null)}
        />
      ) : (
        <LinhaDoTempo jornada={jornada} acesso={acesso} abrir={abrir} />
      )}
      <FolhasDaJornada jornada={jornada} />
    </>
  );
}
