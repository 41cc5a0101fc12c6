import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { ResultadoVisitaModal } from '../ResultadoVisitaModal';
import { nomesDe } from './apresentacao';
import type { Jornada } from './useJornada';

/** The sheets and questions over the day, whichever of its views is open. */
export function FolhasDaJornada({ jornada }: { jornada: Jornada }) {
  const { carga, aEncerrar, encerrar, comAcoes, mostrarAcoes } = jornada;
  return (
    <>
      <ResultadoVisitaModal
        visible={!!aEncerrar}
        visita={aEncerrar}
        onClose={() => encerrar(null)}
        onSalvo={carga.recarregar}
      />
      {jornada.navegacao.elementos}
      {carga.dados && comAcoes && (
        <EscolhaSheet
          visible
          titulo="Ações do atendimento"
          subtitulo={nomesDe(comAcoes, carga.dados).titulo}
          opcoes={jornada.opcoes(comAcoes)}
          onSelect={(acao) => {
            mostrarAcoes(null);
            jornada.agir(comAcoes, acao);
          }}
          onClose={() => mostrarAcoes(null)}
        />
      )}
    </>
  );
}
