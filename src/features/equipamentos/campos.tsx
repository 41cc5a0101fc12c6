import { View } from 'react-native';
import { STATUS_EQUIPAMENTO } from '@/registros/status/clientes';
import { doStatus } from '@/registros/status/tabela';
import { Input } from '@/ui/campos/Input';
import { comLargura } from '@/ui/campos/LadoALado';
import { spacing } from '@/ui/tema/tema';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { TIPOS } from './regras';

type PropsDaEscolha = { escolhido: string; aoEscolher: (chave: string) => void };

export function TipoDeEquipamento({ escolhido, aoEscolher }: PropsDaEscolha) {
  return (
    <View role="group" aria-label="Tipo de Equipamento" style={{ gap: spacing.sm }}>
      <Texto tipo="rotulo">Tipo de Equipamento</Texto>
      <Fileira>
        {Object.entries(TIPOS).map(([tipo, { rotulo = tipo } = {}]) => (
          <Chip
            key={tipo}
            label={rotulo}
            selected={tipo === escolhido}
            onPress={() => aoEscolher(tipo === escolhido ? '' : tipo)}
          />
        ))}
      </Fileira>
    </View>
  );
}

const SITUACOES = Object.entries(STATUS_EQUIPAMENTO).map(([key, { rotulo }]) => ({ key, label: rotulo }));

export const StatusDoEquipamento = ({ escolhido, aoEscolher }: PropsDaEscolha) => (
  <Segmentos
    opcoes={SITUACOES}
    valor={escolhido}
    aoMudar={aoEscolher}
    cor={doStatus(STATUS_EQUIPAMENTO, escolhido)?.cor}
  />
);

type PropsDoId = { label: string; valor: number | null; mudar: (id: number | null) => void };

/** A record named by its number at the service. */
export const CampoDeId = ({ label, valor, mudar }: PropsDoId) => (
  <Input
    label={label}
    value={valor === null ? '' : String(valor)}
    keyboardType="number-pad"
    containerStyle={comLargura(150)}
    onChangeText={(texto) => mudar(Number.parseInt(texto, 10) || null)}
  />
);
