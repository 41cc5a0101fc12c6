import { View } from 'react-native';
import { DateInput } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { LinhaDeOpcao } from '@/ui/folhas/EscolhaSheet';
import { spacing } from '@/ui/tema/tema';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { ETAPAS, PRIORIDADES, type ProximaEtapa } from './etapas';

type Props = { etapa: ProximaEtapa; mudar: (mudanca: Partial<ProximaEtapa>) => void };

/** What happens with the job next, and what that needs to know. */
export function EscolhaDaEtapa({ etapa, mudar }: Props) {
  return (
    <View style={{ gap: spacing.md }}>
      {ETAPAS.map((opcao) => (
        <LinhaDeOpcao
          key={opcao.key}
          opcao={opcao}
          escolhida={opcao.key === etapa.etapa}
          onPress={() => mudar({ etapa: opcao.key })}
        />
      ))}
      {etapa.etapa === 'os' && (
        <>
          <DateInput
            label="Data prevista da OS *"
            value={etapa.data_prevista}
            onChangeValue={(data_prevista) => mudar({ data_prevista })}
          />
          <Opcoes
            rotulo="PRIORIDADE"
            opcoes={PRIORIDADES}
            valor={etapa.prioridade}
            aoMudar={(prioridade) => mudar({ prioridade })}
          />
        </>
      )}
      {etapa.etapa === 'concluido' && (
        <DateInput
          label="Data de conclusão"
          value={etapa.data_conclusao}
          onChangeValue={(dia, digitado) => mudar({ data_conclusao: dia || digitado })}
        />
      )}
      {etapa.etapa !== 'arquivar' && (
        <Input
          label={etapa.etapa === 'os' ? 'Descrição (opcional)' : 'Observações'}
          value={etapa.descricao}
          onChangeText={(descricao) => mudar({ descricao })}
          multiline={etapa.etapa === 'concluido'}
        />
      )}
      {etapa.etapa === 'concluido' && (
        <Texto cor="secundario">A data e estas observações saem impressas no certificado que o cliente recebe.</Texto>
      )}
    </View>
  );
}
