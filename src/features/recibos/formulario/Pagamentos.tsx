import { useState } from 'react';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { CampoDeToque } from '@/ui/campos/Selecao';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { FORMAS_DE_PAGAMENTO } from '../pagamentos';
import { type LinhaDePagamento, novaLinha, somarLinhas } from './dados';

const FORMAS = FORMAS_DE_PAGAMENTO.map((forma) => ({ key: forma, label: forma }));
const PARCELAS = Array.from({ length: 12 }, (_, i) => i + 1);

type Props = { linhas: LinhaDePagamento[]; aoMudar: (linhas: LinhaDePagamento[]) => void };

export function Pagamentos({ linhas, aoMudar }: Props) {
  const [escolhendo, setEscolhendo] = useState<number>();
  const mudar = (posicao: number, campos: Partial<LinhaDePagamento>) =>
    aoMudar(linhas.map((linha, i) => (i === posicao ? { ...linha, ...campos } : linha)));
  const setLinhaForma = (posicao: number, forma: string) => mudar(posicao, { forma, parcelas: 1 });
  const setLinhaValor = (posicao: number, valor: LinhaDePagamento['valor']) => mudar(posicao, { valor });
  const setLinhaParcelas = (posicao: number, parcelas: number) => mudar(posicao, { parcelas });
  const removeLinha = (posicao: number) => aoMudar(linhas.filter((_, i) => i !== posicao));
  const addLinha = () => aoMudar([...linhas, novaLinha(linhas)]);
  return (
    <Cartao titulo="Meios de pagamento" icone="cash-multiple">
      {linhas.map((linha, i) => (
        <Coluna key={linha.chave}>
          <Linha>
            <CampoDeToque
              label={`Pagamento ${i + 1}`}
              texto={linha.forma}
              onPress={() => setEscolhendo(i)}
              containerStyle={{ flex: 1 }}
            />
            {linhas.length > 1 && (
              <BotaoDeIcone
                icone="close"
                cor="perigo"
                rotulo={`Remover pagamento ${i + 1}`}
                onPress={() => removeLinha(i)}
              />
            )}
          </Linha>
          <MoneyInput
            label="Valor (R$)"
            accessibilityLabel={`Valor do pagamento ${i + 1}`}
            dica="0,00"
            selectTextOnFocus
            value={linha.valor}
            onChangeValue={(valor) => setLinhaValor(i, valor)}
          />
          {linha.forma === 'Cartão de crédito' && (
            <GrupoDeChips rotulo="Parcelas:">
              {PARCELAS.map((parcelas) => (
                <Chip
                  key={parcelas}
                  label={`${parcelas}×`}
                  selected={parcelas === linha.parcelas}
                  onPress={() => setLinhaParcelas(i, parcelas)}
                />
              ))}
            </GrupoDeChips>
          )}
          <Divisa />
        </Coluna>
      ))}
      <Link texto="＋ Adicionar outro meio de pagamento" onPress={addLinha} />
      <Dado forte rotulo="Total a receber" valor={fmt.brl(somarLinhas(linhas))} cor="marca" />
      <EscolhaSheet
        visible={escolhendo !== undefined}
        titulo="Forma de pagamento"
        opcoes={FORMAS}
        selecionada={escolhendo === undefined ? undefined : linhas[escolhendo]?.forma}
        onClose={() => setEscolhendo(undefined)}
        onSelect={(forma) => {
          if (escolhendo !== undefined) setLinhaForma(escolhendo, forma);
          setEscolhendo(undefined);
        }}
      />
    </Cartao>
  );
}
