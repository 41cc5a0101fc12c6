import type { ReactNode } from 'react';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type ContaBancaria, linhaDoBanco, rotuloDoTipo } from './regras';

type Props = { conta: ContaBancaria; onPress: () => void; acoes?: ReactNode };

export const CartaoDaConta = ({ conta, onPress, acoes }: Props) => (
  <Cartao faixa={conta.padrao ? 'marca' : undefined}>
    <Toque onPress={onPress}>
      <Coluna gap="xs">
        <Linha topo>
          <Texto tipo="destaque" flex>
            {conta.apelido || linhaDoBanco(conta)}
          </Texto>
          {conta.padrao && <Badge label="Padrão" tom="marca" />}
        </Linha>
        {conta.apelido ? <Texto cor="secundario">{linhaDoBanco(conta)}</Texto> : null}
        <Texto tipo="legenda">
          {juntar([
            conta.agencia && `Ag: ${conta.agencia}`,
            conta.conta && `Cc: ${conta.conta}`,
            rotuloDoTipo(conta.tipo_conta),
          ])}
        </Texto>
        {conta.chave_pix ? (
          <Linha>
            <Badge label="PIX" tom="sucesso" />
            <Texto peso="semibold" linhas={1} flex>
              {conta.chave_pix}
            </Texto>
          </Linha>
        ) : null}
      </Coluna>
    </Toque>
    {acoes ? (
      <>
        <Divisa />
        <Linha gap="lg" quebra>
          {acoes}
        </Linha>
      </>
    ) : null}
  </Cartao>
);
