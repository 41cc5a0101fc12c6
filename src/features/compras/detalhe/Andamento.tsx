import { StyleSheet, View } from 'react-native';
import { STATUS_PEDIDO_COMPRA } from '@/registros/status/compras';
import { useContorno } from '@/ui/tema/cores';
import { spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { aparenciaDoStatus, COR_DAS_COMPRAS } from '../regras';

const ETAPAS = Object.entries(STATUS_PEDIDO_COMPRA).flatMap(([chave, estado]) =>
  'etapa' in estado ? [[chave, estado.etapa] as const] : [],
);

/** How far the order has come. */
export function Andamento({ status }: { status: string }) {
  const tema = useTheme();
  const contorno = useContorno();
  const estado = aparenciaDoStatus(status);
  if ('fim' in estado) return <Aviso tom={estado.cor} icone={estado.icone} titulo={estado.fim} />;

  const atual = ETAPAS.findIndex(([chave]) => chave === status);
  return (
    <Cartao style={estilos.cartao}>
      <Linha topo gap={0} accessible role="img" aria-label={juntar(['Andamento', ETAPAS[atual]?.[1]], ': ')}>
        {ETAPAS.map(([chave, rotulo], i) => {
          const feita = i < atual;
          const alcancada = i <= atual;
          return (
            <Coluna key={chave} flex centro gap="xs">
              {i < ETAPAS.length - 1 && (
                <View style={[estilos.traco, { backgroundColor: feita ? COR_DAS_COMPRAS : contorno }]} />
              )}
              <View
                style={[
                  estilos.ponto,
                  { backgroundColor: feita ? COR_DAS_COMPRAS : tema.bgCard },
                  { borderColor: alcancada ? COR_DAS_COMPRAS : contorno, borderWidth: i === atual ? 3 : 2 },
                ]}
              >
                <Texto tamanho="xs" peso="bold" exata cor={feita ? 'branco' : alcancada ? COR_DAS_COMPRAS : 'apagado'}>
                  {feita ? '✓' : alcancada ? '●' : '·'}
                </Texto>
              </View>
              <Texto cor={alcancada ? 'acento' : 'secundario'} peso="semibold" linhas={1} style={estilos.rotulo}>
                {rotulo}
              </Texto>
            </Coluna>
          );
        })}
      </Linha>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  cartao: { paddingHorizontal: spacing.xs },
  traco: { position: 'absolute', top: 12, left: '50%', width: '100%', height: 2 },
  ponto: { width: 26, height: 26, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  rotulo: { fontSize: 9, letterSpacing: -0.3, maxWidth: 64, marginHorizontal: -6 },
});
