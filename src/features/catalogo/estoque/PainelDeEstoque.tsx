import { useState } from 'react';
import { comoQuantidade, quantidadeDigitada } from '@/core/numeros';
import { useAppStore } from '@/core/session/estado';
import { Input } from '@/ui/campos/Input';
import { useCarga } from '@/ui/tela/useCarga';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../aspecto';
import type { FormDoItem } from '../item/campos';
import { loadHistorico, stockStatus } from './estoque';
import { LinhaDeMovimentacao, MovimentarEstoque } from './Movimentacao';

const SITUACOES = {
  empty: { cor: 'perigo', aviso: { icone: 'alert-circle-outline', texto: 'Sem estoque' } },
  low: { cor: CORES.alerta, aviso: { icone: 'alert-outline', texto: 'Abaixo do mínimo' } },
  ok: { cor: 'sucesso', aviso: null },
} as const;

type Props = FormDoItem & { itemId: number; saldo: number; aoMovimentar: () => void };

/** The editor's stock group. A movement is stored at once, whether or not the form is saved. */
export function PainelDeEstoque({ dados, campo, itemId, saldo, aoMovimentar }: Props) {
  const [movimentando, setMovimentando] = useState(false);
  const ultimoPull = useAppStore(({ lastSyncAt }) => lastSyncAt);
  const historico = useCarga((bd) => loadHistorico(bd, itemId, 10), { filtros: [String(ultimoPull)] });
  const estoque_minimo = quantidadeDigitada(dados.estoque_minimo) ?? 0;
  const { cor, aviso } = SITUACOES[stockStatus({ tipo: dados.tipo, estoque_atual: saldo, estoque_minimo }) ?? 'ok'];
  const { fundo } = useTom(cor);
  return (
    <>
      <Linha entre quebra style={{ padding: spacing.md, borderRadius: radius.md, backgroundColor: fundo }}>
        <Coluna gap={0}>
          <Texto tipo="rotulo">SALDO ATUAL</Texto>
          <Texto tipo="numero" cor={cor}>{`${comoQuantidade(saldo)} ${dados.unidade}`}</Texto>
          {aviso && (
            <Linha gap="xs">
              <Ico name={aviso.icone} color={cor} />
              <Texto tipo="legenda" cor={cor} peso="bold">
                {aviso.texto}
              </Texto>
            </Linha>
          )}
        </Coluna>
        <Button title="Movimentar" icone="swap-vertical" size="sm" onPress={() => setMovimentando(true)} />
      </Linha>
      <Input
        {...campo('estoque_minimo', `Estoque mínimo (${dados.unidade})`)}
        keyboardType="decimal-pad"
        helper="Alerta de estoque baixo quando atingir este valor."
      />
      {historico.dados?.length ? <Texto tipo="rotulo">ÚLTIMAS MOVIMENTAÇÕES</Texto> : null}
      {historico.dados?.map((movimentacao) => (
        <LinhaDeMovimentacao key={movimentacao.id} movimentacao={movimentacao} />
      ))}
      {movimentando && (
        <MovimentarEstoque
          item={{ id: itemId, descricao: dados.descricao, estoque_atual: saldo, unidade: dados.unidade }}
          aoFechar={() => setMovimentando(false)}
          aoMovimentar={() => {
            aoMovimentar();
            void historico.recarregar();
          }}
        />
      )}
    </>
  );
}
