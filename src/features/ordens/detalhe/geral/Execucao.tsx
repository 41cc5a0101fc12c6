import { useEffect, useState } from 'react';
import { segundosDesde } from '@/core/datas';
import { doisDigitos } from '@/core/numeros';
import { MapaTrajetoModal } from '@/features/deslocamentos/trajeto/MapaTrajetoModal';
import { usePapeis } from '@/features/ordens/useOrdem';
import { CORES, ehDeslocamento, estadoExecucao } from '@/negocio/ordens/regras';
import { nomeDaOs } from '@/registros/numeros';
import { osEncerrada } from '@/registros/status/ordens';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { Ficha } from '../ficha';
import type { Execucao } from '../useExecucao';

function Cronometro({ inicio }: { inicio: string }) {
  const [agora, setAgora] = useState(Date.now);
  useEffect(() => {
    const relogio = setInterval(() => setAgora(Date.now()), 1000);
    return () => clearInterval(relogio);
  }, []);
  const segundos = segundosDesde(inicio, agora);
  return (
    <Texto role="timer" tipo="numero" style={{ fontSize: 44, fontVariant: ['tabular-nums'] }}>
      {[Math.floor(segundos / 3600), Math.floor(segundos / 60) % 60, segundos % 60].map(doisDigitos).join(':')}
    </Texto>
  );
}

/** The running clock. It stays on an order that was finished elsewhere, until its record is closed. */
export function CartaoDaExecucao({ ficha, rastreando }: { ficha: Ficha; rastreando: boolean }) {
  const { os, trechos } = ficha;
  const { acesso } = usePapeis();
  const [noMapa, setNoMapa] = useState(false);
  const aberto = trechos.find(({ fim }) => !fim);
  if (!aberto)
    return estadoExecucao(os, trechos) === 'pausado' ? (
      <Cartao faixa="aviso">
        <Texto tipo="titulo" centro>
          Serviço pausado
        </Texto>
      </Cartao>
    ) : null;

  const viajando = ehDeslocamento(aberto);
  const cor = viajando ? CORES.ciano : CORES.laranja;
  const trajeto = acesso.veDeslocamentoDaEquipe
    ? trechos.find((trecho) => ehDeslocamento(trecho) && trecho.server_id)
    : undefined;
  return (
    <Cartao faixa={cor}>
      <Coluna centro gap="xs">
        <Cronometro key={aberto.id} inicio={aberto.inicio} />
        <Texto tipo="destaque" cor={cor}>
          {viajando ? 'A caminho do local' : 'Serviço em andamento'}
        </Texto>
        {ficha.minhaViagem && (
          <Texto tipo="legenda" centro cor={rastreando ? 'sucesso' : 'secundario'}>
            {rastreando
              ? 'Localização ativa: compartilhando durante o deslocamento desta OS.'
              : 'Sem localização: o trajeto não será registrado.'}
          </Texto>
        )}
        {trajeto && (
          <Link
            icone="map-marker-path"
            texto={trajeto.fim ? 'Ver trajeto' : 'Acompanhar localização'}
            onPress={() => setNoMapa(true)}
            style={{ alignSelf: 'center' }}
          />
        )}
      </Coluna>
      {noMapa && (
        <MapaTrajetoModal
          visible
          apontamentoId={trajeto?.server_id}
          destino={os.latitude && os.longitude ? { lat: os.latitude, lng: os.longitude } : null}
          titulo={`Deslocamento · ${nomeDaOs(os.numero)}`.trim()}
          subtitulo={os.cliente_nome}
          onClose={() => setNoMapa(false)}
        />
      )}
    </Cartao>
  );
}

/** The one thing to do next, under the thumb. */
export function ProximoPasso({ ficha: { os, trechos }, execucao }: { ficha: Ficha; execucao: Execucao }) {
  const estado = estadoExecucao({ status: null }, trechos);
  const { lendoPosicao, iniciarServico } = execucao;
  const botao = { size: 'lg', disabled: execucao.ocupada } as const;
  const metade = { ...botao, style: { flexGrow: 1, paddingHorizontal: spacing.md } };

  if (estado === 'nao_iniciado')
    return (
      <Coluna>
        <Button
          {...botao}
          icone="car"
          title="Iniciar deslocamento"
          loading={lendoPosicao}
          onPress={execucao.iniciarDeslocamento}
        />
        <Link
          texto="Já estou no local, iniciar serviço"
          disabled={execucao.ocupada}
          onPress={iniciarServico}
          style={{ alignSelf: 'center' }}
        />
      </Coluna>
    );
  if (estado === 'em_deslocamento')
    return (
      <Button
        {...botao}
        icone="map-marker-check"
        title={lendoPosicao ? 'Obtendo localização…' : 'Cheguei ao local'}
        onPress={execucao.chegueiAoLocal}
      />
    );
  // Pausing or finishing would change the status of an order that is over.
  if (osEncerrada(os.status))
    return <Button {...botao} icone="stop" title="Encerrar trecho em aberto" onPress={execucao.encerrarTrecho} />;
  if (estado === 'no_local') return <Button {...botao} icone="play" title="Iniciar serviço" onPress={iniciarServico} />;
  const pausado = estado === 'pausado';
  return (
    <Linha quebra>
      {pausado ? (
        <Button {...metade} icone="play" title="Retomar serviço" onPress={iniciarServico} />
      ) : (
        <Button {...metade} icone="pause" title="Pausar" variant="secondary" onPress={execucao.pausarServico} />
      )}
      <Button
        {...metade}
        icone={pausado ? undefined : 'check'}
        title="Finalizar"
        variant={pausado ? 'secondary' : 'primary'}
        onPress={execucao.finalizarServico}
      />
    </Linha>
  );
}
