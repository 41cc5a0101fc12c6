import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import type { Tarefa } from '@/negocio/ordens/registros';
import { CORES } from '@/negocio/ordens/regras';
import { Input } from '@/ui/campos/Input';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { falhaAoSalvar } from '../useOrdem';
import { adicionarTarefa } from './tarefas';

export const RISCADO = { textDecorationLine: 'line-through' } as const;

export const Marca = ({ feita }: { feita: boolean }) => (
  <Ico
    name={feita ? 'checkbox-marked' : 'checkbox-blank-outline'}
    size={28}
    color={feita ? CORES.feito : 'secundario'}
  />
);

type Props = { tarefa: Tarefa; onPress: () => void; onLongPress?: () => void };

export function LinhaDaTarefa({ tarefa, ...toque }: Props) {
  const feita = Boolean(tarefa.concluido);
  return (
    <Toque {...toque} role="checkbox" aria-checked={feita} style={{ flexGrow: 1, flexShrink: 1 }}>
      <Linha gap="md" style={{ minHeight: 44, paddingVertical: spacing.xs }}>
        <Marca feita={feita} />
        <Coluna flex gap="xs">
          <Texto tamanho="md" linhas={2} cor={feita ? 'secundario' : 'texto'} style={feita && RISCADO}>
            {tarefa.item}
          </Texto>
          {tarefa.obrigatorio ? <Badge size="sm" tom="aviso" label="OBRIGATÓRIO" /> : null}
        </Coluna>
      </Linha>
    </Toque>
  );
}

export function NovaTarefa({ osId, aoAdicionar }: { osId: number; aoAdicionar: () => Promise<void> }) {
  const [texto, setTexto] = useState('');
  const addCheckItem = useAcao(
    async () => {
      await adicionarTarefa(await getDb(), osId, texto);
      setTexto((atual) => (atual === texto ? '' : atual));
      await aoAdicionar();
    },
    { mensagem: falhaAoSalvar },
  );
  return (
    <Linha>
      <Input
        aria-label="Novo item do checklist"
        placeholder="Adicionar item ao checklist…"
        value={texto}
        onChangeText={setTexto}
        returnKeyType="done"
        submitBehavior="submit"
        onSubmitEditing={() => addCheckItem.executar()}
        containerStyle={{ flex: 1 }}
      />
      <BotaoDeIcone
        icone="plus-circle"
        cor="acento"
        tamanho={36}
        rotulo="Adicionar item"
        onPress={() => addCheckItem.executar()}
      />
    </Linha>
  );
}
