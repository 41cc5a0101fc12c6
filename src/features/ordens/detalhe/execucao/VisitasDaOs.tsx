import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { motivoDaFalha } from '@/core/session/recusa';
import { registrarChegadaLocal } from '@/features/visitas/chegada';
import { ResultadoVisitaModal } from '@/features/visitas/ResultadoVisitaModal';
import { estadoExecucao } from '@/negocio/ordens/regras';
import { textoChegada } from '@/negocio/visitas/promessa';
import { lerResultado, rotuloVisita } from '@/negocio/visitas/visita';
import { visitaAberta } from '@/registros/status/agenda';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto } from '@/ui/widgets/Texto';
import type { Ficha, VisitaDaOs } from '../ficha';

const SITUACOES = {
  agendado: 'Agendada',
  confirmado: 'Confirmada',
  a_caminho: 'A caminho',
  em_execucao: 'Em execução',
  concluido: 'Concluída',
  cancelado: 'Cancelada',
};

export function VisitasDaOs({
  ficha: { os, trechos, visitas },
  recarregar,
}: {
  ficha: Ficha;
  recarregar: () => Promise<void>;
}) {
  const [encerrando, setEncerrando] = useState<VisitaDaOs & { os_local_id: number }>();
  const trabalhou = ['executando', 'pausado'].includes(estadoExecucao(os, trechos));
  const chegar = useAcao(async (id: number) => registrarChegadaLocal(await getDb(), id).finally(recarregar), {
    titulo: 'Chegada não registrada',
    mensagem: (erro) => motivoDaFalha(erro, 'Tente novamente.'),
  });
  const marcarVisita = (visita: VisitaDaOs, marca: 'checkin' | 'checkout') =>
    marca === 'checkin' ? chegar.executar(visita.id) : setEncerrando({ ...visita, os_local_id: os.id });
  return (
    <>
      <Dobra
        titulo={visitas.length > 1 ? `Visitas desta OS (${visitas.length})` : 'Visita'}
        icone="calendar-outline"
        abertaNoInicio
      >
        {visitas.length === 0 && (
          <Texto cor="secundario">Sem visita agendada. A OS está na fila "A agendar" da Agenda.</Texto>
        )}
        {visitas.map((visita) => {
          const { check_in_em: chegou, check_out_em: saiu } = visita;
          const aberta = visitaAberta(visita.status);
          const { observacao } = lerResultado(visita);
          return (
            <Coluna key={visita.id} style={!aberta && { opacity: 0.65 }}>
              <Linha topo gap="lg">
                <Coluna gap={0}>
                  <Texto peso="bold">{fmt.date(visita.data)}</Texto>
                  <Texto tipo="legenda">{textoChegada(visita)}</Texto>
                </Coluna>
                <Coluna flex gap={0}>
                  <Texto>{visita.tecnico_nome ?? 'Sem técnico'}</Texto>
                  <Texto tipo="legenda">
                    {juntar(
                      [
                        rotuloVisita(visita, SITUACOES),
                        chegou && `chegou ${fmt.hora(chegou)}`,
                        saiu && `saiu ${fmt.hora(saiu)}`,
                      ],
                      ', ',
                    )}
                  </Texto>
                </Coluna>
              </Linha>
              {observacao ? <Texto selectable>{observacao}</Texto> : null}
              {aberta && !chegou && !trabalhou && (
                <Button
                  title="Cheguei"
                  variant="secondary"
                  loading={chegar.ocupada}
                  onPress={() => marcarVisita(visita, 'checkin')}
                />
              )}
              {aberta && chegou && !saiu ? (
                <Button title="Encerrar visita" variant="secondary" onPress={() => marcarVisita(visita, 'checkout')} />
              ) : null}
            </Coluna>
          );
        })}
      </Dobra>
      {encerrando && (
        <ResultadoVisitaModal
          visible
          visita={encerrando}
          onClose={() => setEncerrando(undefined)}
          onSalvo={recarregar}
        />
      )}
    </>
  );
}
