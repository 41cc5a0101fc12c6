import { useState } from 'react';
import { FORMAS_DE_PAGAMENTO } from '@/sync-rules/recibos';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { CampoDeToque } from '@/ui/campos/Selecao';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { type LinhaDePagamento, novaLinha, somarLinhas } from './dados';

const FORMAS = FORMAS_DE_PAGAMENTO.map((forma) => ({ key: forma, label: forma }));
const PARCELAS = Array.from({ length: 12 }, (_, i) => i + 1);

type Props = { linhas: LinhaDePagamento[]; aoMudar: (linhas: LinhaDePagamento[]) => void };

export function Pagamentos({ linhas, aoMudar }: Props) {
  const [escolhendo, setEscolhendo] = useState<LinhaDePagamento>();
  const mudar = (chave: number | undefined, campos: Partial<LinhaDePagamento>) =>
    aoMudar(linhas.map((linha) => (linha.chave === chave ? { ...linha, ...campos } : linha)));
  return (
    <Cartao titulo="Meios de pagamento" icone="cash-multiple">
      {linhas.map((linha, i) => (
        <Coluna key={linha.chave}>
          <Linha>
            <CampoDeToque
              label={`Pagamento ${i + 1}`}
              texto={linha.forma}
              onPress={() => setEscolhendo(linha)}
              containerStyle={{ flex: 1 }}
            />
            {linhas.length > 1 && (
              <BotaoDeIcone
                icone="close"
                cor="perigo"
                rotulo={`Remover pagamento ${i + 1}`}
                onPress={() => aoMudar(linhas.filter((outra) => outra !== linha))}
              />
            )}
          </Linha>
          <MoneyInput
            label="Valor (R$)"
            accessibilityLabel={`Valor do pagamento ${i + 1}`}
            dica="0,00"
            selectTextOnFocus
            value={linha.valor}
            onChangeValue={(valor) => mudar(linha.chave, { valor })}
          />
          {linha.forma === 'Cartão de crédito' && (
            <GrupoDeChips rotulo="Parcelas:">
              {PARCELAS.map((parcelas) => (
                <Chip
                  key={parcelas}
                  label={`${parcelas}×`}
                  selected={parcelas === linha.parcelas}
                  onPress={() => mudar(linha.chave, { parcelas })}
                />
              ))}
            </GrupoDeChips>
          )}
          <Divisa />
        </Coluna>
      ))}
      <Link texto="＋ Adicionar outro meio de pagamento" onPress={() => aoMudar([...linhas, novaLinha(linhas)])} />
      <Dado forte rotulo="Total a receber" valor={fmt.brl(somarLinhas(linhas))} cor="marca" />
      <EscolhaSheet
        visible={escolhendo !== undefined}
        titulo="Forma de pagamento"
        opcoes={FORMAS}
        selecionada={escolhendo?.forma}
        onClose={() => setEscolhendo(undefined)}
        onSelect={(forma) => {
          mudar(escolhendo?.chave, { forma, parcelas: 1 });
          setEscolhendo(undefined);
        }}
      />
    </Cartao>
  );
}
