import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Equipamento } from './equipamentos';
import { passou, simboloDe, statusDe } from './regras';

type Props = {
  cliente: { id: number; nome: string };
  equipamentos: readonly Equipamento[];
};

/** The part of a client's page that lists what is installed there. */
export function EquipamentosDoCliente({ cliente, equipamentos }: Props) {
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
          <Texto tipo="legenda" style={estilos.total}>
            {total} {total === 1 ? 'equipamento ativo' : 'equipamentos ativos'}
          </Texto>
          {equipamentos.map((equipamento) => (
            <LinhaDoEquipamento key={equipamento.id} equipamento={equipamento} onPress={() => abrir(equipamento)} />
          ))}
        </View>
      ) : (
        <View style={estilos.vazio}>
          <Ico name="power-plug-outline" size={36} color="apagado" />
          <Texto tipo="destaque" style={estilos.nome}>
            Sem equipamentos cadastrados
          </Texto>
          <Texto tipo="legenda" centro>
            {'Registre câmeras, DVRs, alarmes e outros\nequipamentos instalados neste cliente.'}
          </Texto>
        </View>
      )}
    </Cartao>
  );
}

function LinhaDoEquipamento({ equipamento, onPress }: { equipamento: Equipamento; onPress: () => void }) {
  const tema = useTheme();
  const { modelo, fabricante, numero_serie, local_instalacao, data_instalacao } = equipamento;
  const { proxima_manutencao, garantia_ate } = equipamento;
  const status = statusDe(equipamento.status);
  const detalhes = [
    numero_serie && { texto: `SN: ${numero_serie}` },
    local_instalacao && { texto: local_instalacao },
    data_instalacao && { texto: diaOuTexto(data_instalacao) },
    proxima_manutencao && {
      texto: `Próxima manutenção ${diaOuTexto(proxima_manutencao)}`,
      vencido: passou(proxima_manutencao),
    },
    garantia_ate &&
      (passou(garantia_ate)
        ? { texto: 'Garantia expirada', vencido: true }
        : { texto: `Garantia até ${diaOuTexto(garantia_ate)}` }),
  ].filter((detalhe) => typeof detalhe === 'object' && detalhe !== null);
  return (
    <Toque
      rotulo={juntar([modelo, fabricante, status.rotulo], ', ')}
      onPress={onPress}
      style={[estilos.linha, { borderTopColor: tema.border }]}
    >
      <Avatar quadrado tom="neutro" size={44} letras={simboloDe(equipamento.tipo)} />
      <View style={estilos.textos}>
        <View style={estilos.topo}>
          <Texto tipo="destaque" linhas={1} style={estilos.nome}>
            {modelo}
          </Texto>
          <View>
            <Badge size="sm" label={status.rotulo} tom={status.cor} />
          </View>
        </View>
        {fabricante ? <Texto tipo="legenda">{fabricante}</Texto> : null}
        {detalhes.length > 0 && (
          <Texto tipo="legenda">
            {detalhes.map(({ texto, vencido }, i) => (
              <Fragment key={texto}>
                <Trecho cor={vencido ? 'perigo' : undefined}>{texto}</Trecho>
                {i < detalhes.length - 1 && ' · '}
              </Fragment>
            ))}
          </Texto>
        )}
      </View>
      <Ico name="chevron-right" size={20} color="apagado" />
    </Toque>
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
  textos: { flex: 1, gap: 2 },
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  nome: { flexShrink: 1 },
});
