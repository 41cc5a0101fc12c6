import { Fragment } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { corTexto, fontSize, fontWeight, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import type { Equipamento } from './equipamentos';
import { passou, simboloDe, statusDe } from './regras';

type Props = {
  cliente: { id: number; nome: string };
  equipamentos: readonly Equipamento[];
};

/** The part of a client's page that lists what is installed there. */
export function EquipamentosDoCliente({ cliente, equipamentos }: Props) {
  const tema = useTheme();
  const { navigate } = useNavegacao();
  const abrir = (equipamento?: Equipamento) =>
    navigate('EquipamentoForm', { clienteId: cliente.id, clienteNome: cliente.nome, equipamento });
  const total = equipamentos.length;
  return (
    <Cartao
      titulo="Equipamentos Instalados"
      icone="cctv"
      direita={<Button title="+ Adicionar" size="sm" variant="outline" onPress={() => abrir()} />}
    >
      {total > 0 ? (
        <View>
          <Text style={[estilos.detalhe, estilos.total, { color: tema.textSecond }]}>
            {total} {total === 1 ? 'equipamento ativo' : 'equipamentos ativos'}
          </Text>
          {equipamentos.map((equipamento) => (
            <LinhaDoEquipamento key={equipamento.id} equipamento={equipamento} onPress={() => abrir(equipamento)} />
          ))}
        </View>
      ) : (
        <View style={estilos.vazio}>
          <Ico name="power-plug-outline" size={36} color={tema.textMuted} />
          <Text style={[estilos.nome, { color: tema.text }]}>Sem equipamentos cadastrados</Text>
          <Text style={[estilos.detalhe, { color: tema.textSecond, textAlign: 'center' }]}>
            {'Registre câmeras, DVRs, alarmes e outros\nequipamentos instalados neste cliente.'}
          </Text>
        </View>
      )}
    </Cartao>
  );
}

function LinhaDoEquipamento({ equipamento, onPress }: { equipamento: Equipamento; onPress: () => void }) {
  const tema = useTheme();
  const escuro = useEscuro();
  const { modelo, fabricante, numero_serie, local_instalacao, data_instalacao } = equipamento;
  const { proxima_manutencao, garantia_ate } = equipamento;
  const status = statusDe(equipamento.status);
  const cor = corTexto(status.cor, escuro);
  const alerta = { color: corTexto('#dc2626', escuro) };
  const detalhes = [
    numero_serie && { texto: `SN: ${numero_serie}` },
    local_instalacao && { texto: local_instalacao },
    data_instalacao && { texto: diaOuTexto(data_instalacao) },
    proxima_manutencao && {
      texto: `Próxima manutenção ${diaOuTexto(proxima_manutencao)}`,
      estilo: passou(proxima_manutencao) && alerta,
    },
    garantia_ate &&
      (passou(garantia_ate)
        ? { texto: 'Garantia expirada', estilo: alerta }
        : { texto: `Garantia até ${diaOuTexto(garantia_ate)}` }),
  ].filter((detalhe) => typeof detalhe === 'object' && detalhe !== null);
  return (
    <Pressable
      role="button"
      aria-label={juntar([modelo, fabricante, status.rotulo], ', ')}
      onPress={onPress}
      style={({ pressed }) => [estilos.linha, { borderTopColor: tema.border }, pressed && { opacity: 0.7 }]}
    >
      <View style={[estilos.simbolo, { backgroundColor: tema.bgMuted }]}>
        <Text aria-hidden allowFontScaling={false} style={estilos.emoji}>
          {simboloDe(equipamento.tipo)}
        </Text>
      </View>
      <View style={estilos.textos}>
        <View style={estilos.topo}>
          <Text numberOfLines={1} style={[estilos.nome, { color: tema.text }]}>
            {modelo}
          </Text>
          <View>
            <Badge size="sm" label={status.rotulo} bg={`${cor}22`} color={cor} />
          </View>
        </View>
        {fabricante ? <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{fabricante}</Text> : null}
        {detalhes.length > 0 && (
          <Text style={[estilos.detalhe, { color: tema.textSecond }]}>
            {detalhes.map(({ texto, estilo }, i) => (
              <Fragment key={texto}>
                <Text style={estilo}>{texto}</Text>
                {i < detalhes.length - 1 && ' · '}
              </Fragment>
            ))}
          </Text>
        )}
      </View>
      <Ico name="chevron-right" size={20} color={tema.textMuted} />
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  vazio: { alignItems: 'center', gap: spacing.xs, paddingVertical: spacing.md },
  total: { marginBottom: spacing.sm },
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 60,
    paddingVertical: spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  simbolo: { width: 40, height: 40, borderRadius: radius.md, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 20 },
  textos: { flex: 1, gap: 2 },
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  nome: { flexShrink: 1, fontSize: fontSize.md, fontWeight: fontWeight.semibold },
  detalhe: { fontSize: fontSize.sm, lineHeight: 18 },
});
