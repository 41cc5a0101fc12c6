import { useEffect, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { fraseDaFalha } from '@/core/session/recusa';
import { posicaoAtual } from '@/platform/localizacao';
import { Mapa } from '@/platform/mapa';
import type { ControleMapa, Ponto } from '@/platform/mapa.tipos';
import { Janela } from '@/ui/folhas/Janela';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useConsulta } from '@/ui/tela/useConsulta';
import { palette, spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { procurarEndereco, type Rota, tracarRota } from './rota';

type Props = {
  /** Without one, the address is looked up. */
  ponto: Ponto | null;
  titulo: string;
  endereco: string;
  onClose: () => void;
};

const AMBAR = '#b45309';
const SEM_DESTINO = {
  carregando: 'Procurando o endereço no mapa…',
  pronto: 'Não achamos este endereço no mapa. Edite o compromisso e use "Buscar no mapa".',
  falhou: 'Não foi possível procurar este endereço no mapa.',
};

const linhaDe = ({ pontos, aproximada }: Rota) =>
  aproximada
    ? { id: 'reta', pontos, cor: '#94a3b8', largura: 3, tracejada: true }
    : { id: 'rota', pontos, cor: palette.brand, largura: 5 };

/** Where an event takes place, and the way there from here. It only shows: no guidance begins. */
export function MapaRotaModal({ ponto, titulo, endereco, onClose }: Props) {
  const mapa = useRef<ControleMapa>(null);
  const [tentativa, setTentativa] = useState(0);
  const [pronto, setPronto] = useState(false);
  const [comPassos, setComPassos] = useState(false);

  const lugar = useConsulta(async () => ponto ?? procurarEndereco(endereco), { assunto: [tentativa] });
  const destino = ponto ?? lugar.dados;
  const aqui = useConsulta(() => posicaoAtual(), { assunto: [tentativa] }).dados;
  const origem = aqui?.ok ? { latitude: aqui.lat, longitude: aqui.lng } : undefined;
  const rota = useConsulta(async () => origem && destino && tracarRota(origem, destino), {
    assunto: [tentativa, JSON.stringify([origem, destino])],
  }).dados;
  useEffect(() => {
    if (pronto && rota?.pontos.length) mapa.current?.enquadrar(rota.pontos, { vertical: 70, horizontal: 50 });
  }, [rota, pronto]);

  const tracando = Boolean(origem && destino && !rota);
  const rodape = (
    <Linha>
      <Coluna flex gap={0}>
        {rota && (
          <>
            <Texto tipo="destaque" peso="bold">
              {juntar([rota.tempo, rota.dist])}
            </Texto>
            <Texto tipo="legenda" cor={rota.aproximada ? AMBAR : 'secundario'}>
              {rota.aproximada
                ? 'estimativa em linha reta — o Google não traçou o caminho'
                : 'pelo caminho mais rápido de carro'}
            </Texto>
          </>
        )}
        {aqui?.ok === false && <Texto cor={AMBAR}>Para traçar a rota, o app precisa da sua localização.</Texto>}
        {tracando && <Texto cor="secundario">Traçando a rota…</Texto>}
      </Coluna>
      {rota?.passos.length ? (
        <Button
          size="sm"
          title={comPassos ? 'Fechar' : 'Ver o caminho'}
          icone={comPassos ? 'chevron-down' : 'format-list-numbered'}
          onPress={() => setComPassos(!comPassos)}
        />
      ) : (
        <Button
          size="sm"
          title={tracando ? 'Traçando…' : 'Tentar de novo'}
          icone="refresh"
          disabled={tracando}
          onPress={() => setTentativa(tentativa + 1)}
        />
      )}
    </Linha>
  );

  return (
    <Janela visible animationType="slide" statusBarTranslucent navigationBarTranslucent onRequestClose={onClose}>
      <Tela titulo={titulo || 'Local do serviço'} subtitulo={endereco} voltar={onClose} rodape={rodape}>
        {destino ? (
          <View style={{ flex: 1 }}>
            <Mapa
              ref={mapa}
              centro={destino}
              minhaPosicao
              botaoDaPosicao
              aoFicarPronto={() => setPronto(true)}
              linhas={rota ? [linhaDe(rota)] : []}
              marcadores={[
                { ...destino, id: 'destino', titulo: titulo || 'Serviço', descricao: endereco, cor: palette.brand },
              ]}
            />
          </View>
        ) : (
          <EmptyState
            iconName="map-marker-off-outline"
            title={SEM_DESTINO[lugar.estado]}
            description={lugar.estado === 'falhou' ? fraseDaFalha(lugar.erro) : undefined}
          />
        )}
        {comPassos && rota && (
          <ScrollView
            style={{ maxHeight: 220, flexGrow: 0 }}
            contentContainerStyle={{ gap: spacing.md, padding: spacing.lg }}
          >
            {rota.passos
              .map((passo, i) => ({ ...passo, numero: i + 1 }))
              .map(({ numero, txt, dist }) => (
                <Linha key={numero} topo>
                  <Texto cor="marca" peso="bold">
                    {numero}
                  </Texto>
                  <Texto flex>{txt}</Texto>
                  <Texto tipo="legenda">{dist}</Texto>
                </Linha>
              ))}
          </ScrollView>
        )}
      </Tela>
    </Janela>
  );
}
