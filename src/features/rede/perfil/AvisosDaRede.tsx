/*
 * Shows a switch for each kind of notice and saves every change at once. `dados` holds what the
 * service has confirmed, `pedidos` what was last asked for, and a switch shows the latter while
 * its own save runs. As each save sends the full set, saves wait for one another through
 * `emCurso`.
 */
import { useRef, useState } from 'react';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Aviso } from '@/ui/widgets/Aviso';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { Secao } from '../edicao';
import { type Avisos, buscarAvisos, salvarAvisos } from './formulario';

/**
 * The keys are the names sent to the service. A key without a value shows as on, since only an
 * explicit `false` turns a switch off.
 */
const GRUPOS = Object.entries({
  comentarios: 'Comentários e respostas',
  reacoes: 'Reações nas minhas publicações',
  seguidores: 'Novos seguidores',
  mensagens: 'Mensagens',
});

/** The switches are sent as a whole, so they stay locked until the service has said how they stand. */
export function AvisosDaRede() {
  const { dados, estado, mudar, recarregar } = useConsulta(buscarAvisos);
  const [pedidos, setPedidos] = useState<Avisos>({});
  // One change after the other, each upon what the last one left.
  const emCurso = useRef<Promise<Avisos>>(undefined);

  const mudarAviso = useAcao(
    async (grupo: string, ligado: boolean) => {
      setPedidos((antes) => ({ ...antes, [grupo]: ligado }));
      const anterior = emCurso.current ?? Promise.resolve(dados ?? {});
      const envio = anterior.then(async (confirmados) => {
        // Switching off `comentarios` and then quickly `reacoes`, starting from {}, sends first
        // {comentarios: false} and then both as false; built on `dados` alone, the second could
        // turn the first back on.
        const novos = { ...confirmados, [grupo]: ligado };
        await salvarAvisos(novos);
        mudar(() => novos);
        return novos;
      });
      // After a failure the next change builds on the last confirmed set, so one failed save does
      // not make those behind it fail.
      const meu = envio.catch(() => anterior);
      emCurso.current = meu;
      // Waits on `envio` and not on `meu`, so that a failure still reaches `useAcao`.
      await envio.finally(() => {
        // Only the newest save clears the queue; an earlier one finishing must leave those behind
        // it in place.
        if (emCurso.current === meu) emCurso.current = undefined;
      });
    },
    { titulo: 'Não foi possível salvar', mensagem: 'Tente de novo.', porLinha: (...[grupo]) => grupo },
  );

  return (
    <Secao
      icone="bell-outline"
      titulo="Avisos do BrovelaBook"
      descricao="Valem para o sino e as notificações. Salvam na hora."
    >
      {estado === 'falhou' && (
        <Aviso tom="aviso" texto="Não foi possível carregar os seus avisos.">
          <Link texto="Tentar de novo" onPress={recarregar} />
        </Aviso>
      )}
      {GRUPOS.map(([grupo, titulo]) => (
        <LinhaDeInterruptor
          key={grupo}
          titulo={titulo}
          valor={(mudarAviso.ocupadaEm(grupo) ? pedidos : dados)?.[grupo] !== false}
          disabled={!dados}
          aoMudar={(ligado) => mudarAviso.executar(grupo, ligado)}
        />
      ))}
      <Texto tipo="legenda">Avisos de moderação (conteúdo ocultado) sempre chegam.</Texto>
    </Secao>
  );
}
