import { useRef } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerRascunho, type Rascunho, useRascunho } from '@/negocio/ordens/rascunho';
import type { Tarefa } from '@/negocio/ordens/registros';
import { CORES } from '@/negocio/ordens/regras';
import { Input } from '@/ui/campos/Input';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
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

type Digitada = { texto: string };
type PropsDaNova = { osId: number; aoAdicionar: () => Promise<void> };

/** Its text outlives the screen and the app. `onde` tells apart the two screens that have the field: each keeps its own. */
export function NovaTarefa({ onde, ...props }: PropsDaNova & { onde: 'atendimento' | 'checklist' }) {
  const rascunho = useCarga((bd) => lerRascunho<Digitada>(bd, `tarefa_${onde}`, props.osId), { assunto: [props.osId] });
  return rascunho.dados ? <CampoDaTarefa {...props} rascunho={rascunho.dados} /> : null;
}

function CampoDaTarefa({ osId, aoAdicionar, rascunho }: PropsDaNova & { rascunho: Rascunho<Digitada> }) {
  const { valor, mudar } = useRascunho<Digitada>(
    rascunho,
    () => ({ texto: '' }),
    ({ texto }) => texto.trim() !== '',
  );
  const { texto } = valor;
  const noCampo = useRef(texto);
  noCampo.current = texto;
  const addCheckItem = useAcao(
    async () => {
      await adicionarTarefa(await getDb(), osId, texto);
      if (noCampo.current === texto) mudar({ texto: '' });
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
        onChangeText={(digitado) => mudar({ texto: digitado })}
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
