import { type ReactNode, useState } from 'react';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import type { EstadoDoFormulario } from '@/ui/campos/useFormulario';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import type { DadosDoItem } from '../formulario';
import { limitarMargem, MARGEM_MAX, precoPorMargem, unidadesPara } from '../regras';

// What the form of a new item and the editor share.

export type FormDoItem = EstadoDoFormulario<DadosDoItem>;

export function LinkDeCadastros() {
  const navegacao = useNavegacao();
  return (
    <Toque role="link" onPress={() => navegacao.navigate('Cadastros')}>
      <Texto tipo="legenda">
        Renomear, juntar duplicadas ou remover:{' '}
        <Trecho cor="marca" peso="bold">
          gerenciar cadastros
        </Trecho>
      </Texto>
    </Toque>
  );
}

export function Unidades({ dados: { tipo, unidade }, mudar, campo }: FormDoItem) {
  const unidades = unidadesPara(tipo);
  // Chosen by hand, the field stays while its text passes through a listed unit, as "m" on the way to "ml".
  const [digitando, setDigitando] = useState(false);
  const outra = digitando || !unidades.includes(unidade);
  const escolher = (nova: string) => () => {
    setDigitando(false);
    mudar({ unidade: nova });
  };
  return (
    <>
      <GrupoDeChips rotulo="UNIDADE">
        {unidades.map((uma) => (
          <Chip key={uma} label={uma} selected={!outra && uma === unidade} onPress={escolher(uma)} />
        ))}
        <Chip label="outra…" selected={outra} onPress={escolher('')} />
      </GrupoDeChips>
      {outra && (
        <Input {...campo('unidade', 'Outra unidade')} autoCapitalize="none" onFocus={() => setDigitando(true)} />
      )}
    </>
  );
}

/** Cost, margin and price; `children` stand before the price. */
export const CamposDePreco = ({ dados, mudar, campo, children }: FormDoItem & { children?: ReactNode }) => (
  <>
    <LadoALado>
      <MoneyInput
        label="Custo (R$)"
        value={dados.custo}
        onChangeValue={(custo) => mudar({ custo })}
        containerStyle={comLargura(110)}
      />
      <Input
        {...campo('markup_percent', `Margem (%) · max ${MARGEM_MAX}`, limitarMargem)}
        keyboardType="decimal-pad"
        containerStyle={comLargura(180)}
      />
    </LadoALado>
    {children}
    <MoneyInput label="Preço de venda (R$) *" value={dados.preco} onChangeValue={(preco) => mudar({ preco })} />
    <Link
      icone="calculator-variant-outline"
      texto="Calcular pela margem"
      onPress={() => mudar({ preco: precoPorMargem(dados.custo, dados.markup_percent) ?? dados.preco })}
    />
  </>
);

export const TermosDePesquisa = ({ campo }: FormDoItem) => (
  <Input {...campo('termos_busca', 'Termos de pesquisa')} helper="Como você procura este item na hora do orçamento." />
);
