import { getCurrentPositionAsync, requestForegroundPermissionsAsync } from 'expo-location';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Modal, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { Mapa } from '@/platform/mapa';
import type { ControleMapa, Ponto } from '@/platform/mapa.tipos';
import { AppBar } from '@/ui/tela/AppBar';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';

/** What the service finds at a point; any part of it may be missing. */
export type EnderecoDoMapa = Ponto & {
  logradouro?: string;
  numero?: string;
  bairro?: string;
  cidade?: string;
  estado?: string;
  cep?: string;
};

async function geocodeReverso({ latitude, longitude }: Ponto): Promise<Partial<EnderecoDoMapa> | undefined> {
  const consulta = { params: { lat: latitude, lng: longitude } };
  const { data } = await api.get<{ ok?: boolean; endereco?: Partial<EnderecoDoMapa> }>('/geo/reverso', consulta);
  return data.ok ? data.endereco : undefined;
}

const BRASILIA: Ponto = { latitude: -15.7801, longitude: -47.9292 };
const VAO_DO_PAIS = 20;
const VAO_DA_RUA = 0.005;
const SEM_CONEXAO = 'Sem conexão: o mapa e a busca do endereço precisam de internet.';

type Props = { visible: boolean; onClose: () => void; onConfirm: (endereco: EnderecoDoMapa) => void };

/** An address by a pin on the map. The pin stays for the next opening. */
export function MapaEnderecoModal({ visible, onClose, onConfirm }: Props) {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const semConexao = useAppStore((estado) => estado.syncEstado.semConexao);
  const mapa = useRef<ControleMapa>(null);
  const [pino, setPino] = useState<Ponto>();
  const [localizando, setLocalizando] = useState(false);
  const [confirmando, setConfirmando] = useState(false);

  /** Changes when the map closes and when the pin moves: the address that is on its way is of no use then. */
  const pedido = useRef(0);
  const esquecerPedido = useCallback(() => {
    pedido.current += 1;
    setConfirmando(false);
  }, []);
  useEffect(() => (visible ? esquecerPedido : undefined), [visible, esquecerPedido]);

  const marcar = (ponto: Ponto) => {
    esquecerPedido();
    setPino(ponto);
    mapa.current?.irPara(ponto, VAO_DA_RUA);
  };
  const usarMinhaLocalizacao = async () => {
    setLocalizando(true);
    try {
      if ((await requestForegroundPermissionsAsync()).granted) {
        const { latitude, longitude } = (await getCurrentPositionAsync()).coords;
        marcar({ latitude, longitude });
      }
    } catch {
      // Without a position the user places the pin.
    }
    setLocalizando(false);
  };
  const handleConfirmar = async () => {
    if (!pino) return;
    const meu = pedido.current;
    setConfirmando(true);
    const endereco = await geocodeReverso(pino).catch(() => undefined);
    if (meu !== pedido.current) return;
    if (endereco) onConfirm({ ...endereco, ...pino });
    onClose();
  };

  const dica = pino ? 'Arraste o pino para ajustar a posição exata' : 'Toque no mapa para marcar o endereço';
  return (
    <Modal
      visible={visible}
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <View style={{ flex: 1, backgroundColor: tema.bg }}>
        <AppBar
          title="Escolher no mapa"
          rightAction={<Button title="Cancelar" variant="ghost" size="sm" onPress={onClose} />}
        />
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
            <Text accessibilityLiveRegion="polite" style={[estilos.textoDaDica, { color: tema.text }]}>
              {semConexao ? SEM_CONEXAO : dica}
            </Text>
          </View>
        </View>
        <View style={[estilos.rodape, { backgroundColor: tema.bgCard, paddingBottom: bottom + spacing.md }]}>
          <Button
            title="Minha localização"
            variant="outline"
            fullWidth
            loading={localizando}
            onPress={usarMinhaLocalizacao}
          />
          <Button
            title="Usar este endereço"
            fullWidth
            loading={confirmando}
            disabled={!pino}
            onPress={handleConfirmar}
          />
        </View>
      </View>
    </Modal>
  );
}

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
  textoDaDica: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, textAlign: 'center' },
  rodape: { gap: spacing.sm, paddingTop: spacing.md, paddingHorizontal: spacing.lg },
});
