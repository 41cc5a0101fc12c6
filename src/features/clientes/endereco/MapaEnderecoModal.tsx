/*
 * Lets the user mark a point on a map and turns it into an address. A tap, a drag and the device's
 * location all end in the same function, which stores the pin and moves the map there. Confirming
 * asks the service for the address at the pin, hands it to the parent and closes the window. Since
 * that answer can come late, a counter in a ref tells whether it still belongs to the current pin
 * and opening.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { posicaoAtual } from '@/platform/localizacao';
import { Mapa } from '@/platform/mapa';
import type { ControleMapa, Ponto } from '@/platform/mapa.tipos';
import { Janela } from '@/ui/folhas/Janela';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { type EnderecoDoMapa, geocodeReverso } from './consultas';

const BRASILIA: Ponto = { latitude: -15.7801, longitude: -47.9292 };
/**
 * The wide span goes with the default centre while there is no pin; the narrow one is used once a
 * pin exists.
 */
const VAO_DO_PAIS = 20;
const VAO_DA_RUA = 0.005;
const SEM_CONEXAO = 'Sem conexão: o mapa e a busca do endereço precisam de internet.';

type Props = { visible: boolean; onClose: () => void; onConfirm: (endereco: EnderecoDoMapa) => void };

/** An address by a pin on the map. The pin stays for the next opening. */
export function MapaEnderecoModal({ visible, onClose, onConfirm }: Props) {
  const tema = useTheme();
  const semConexao = useAppStore((estado) => estado.syncEstado.semConexao);
  const mapa = useRef<ControleMapa>(null);
  const [pino, setPino] = useState<Ponto>();
  const [confirmando, setConfirmando] = useState(false);

  /** Changes when the map closes and when the pin moves: the address that is on its way is of no use then. */
  const pedido = useRef(0);
  // Its identity must not change between renders, because the effect below depends on it. With a
  // new function each time, the render caused by setConfirmando(true) would run the cleanup and
  // discard the request just started.
  const esquecerPedido = useCallback(() => {
    pedido.current += 1;
    setConfirmando(false);
  }, []);
  // Nothing happens on opening; the returned cleanup runs when the window is hidden or unmounted.
  // It also stops the button's spinner after a successful confirmation, which does not reset it
  // itself.
  useEffect(() => (visible ? esquecerPedido : undefined), [visible, esquecerPedido]);

  const marcar = (ponto: Ponto) => {
    esquecerPedido();
    setPino(ponto);
    mapa.current?.irPara(ponto, VAO_DA_RUA);
  };
  const localizar = useAcao(async () => {
    const posicao = await posicaoAtual();
    // Without a position the user places the pin.
    if (posicao.ok) marcar({ latitude: posicao.lat, longitude: posicao.lng });
  });
  const handleConfirmar = async () => {
    if (!pino) return;
    // Read before the wait. If the counter is 3 here and the pin is dragged meanwhile, it becomes
    // 4, and the answer for the old point is dropped below.
    const meu = pedido.current;
    setConfirmando(true);
    // Without an address the map closes all the same, and the fields are typed by hand.
    const endereco = await geocodeReverso(pino).catch(() => undefined);
    // This must precede both callbacks: a late answer would otherwise fill the form with the wrong
    // address or close a window that was opened again.
    if (meu !== pedido.current) return;
    // The pin is spread last, so its coordinates win over any that the service returns.
    if (endereco) onConfirm({ ...endereco, ...pino });
    onClose();
  };

  const dica = pino ? 'Arraste o pino para ajustar a posição exata' : 'Toque no mapa para marcar o endereço';
  return (
    <Janela
      visible={visible}
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <Tela titulo="Escolher no mapa" acoes={<BotaoDaBarra rotulo="Cancelar" onPress={onClose} />}>
        <View style={{ flex: 1 }}>
          <Mapa
            ref={mapa}
            centro={pino ?? BRASILIA}
            vao={pino ? VAO_DA_RUA : VAO_DO_PAIS}
            minhaPosicao
            marcadores={pino && [{ ...pino, id: 'pino', titulo: 'Pino do endereço', aoSoltar: marcar }]}
            aoPressionar={marcar}
          />
          <View style={[estilos.dica, shadow.md, { backgroundColor: tema.bgCard }]}>
            <Texto peso="semibold" centro anuncia>
              {semConexao ? SEM_CONEXAO : dica}
            </Texto>
          </View>
        </View>
        <Rodape>
          <Button
            title="Minha localização"
            variant="outline"
            fullWidth
            loading={localizar.ocupada}
            onPress={localizar.executar}
          />
          <Button
            title="Usar este endereço"
            fullWidth
            loading={confirmando}
            disabled={!pino}
            onPress={handleConfirmar}
          />
        </Rodape>
      </Tela>
    </Janela>
  );
}

/**
 * The hint floats over the map, and without pointerEvents 'none' it would swallow taps meant for
 * the map beneath it.
 */
const estilos = StyleSheet.create({
  dica: {
    position: 'absolute',
    top: spacing.md,
    alignSelf: 'center',
    maxWidth: '92%',
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    borderRadius: radius.full,
    pointerEvents: 'none',
  },
});
