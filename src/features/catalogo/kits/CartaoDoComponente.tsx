import { comVirgula } from '@/core/numeros';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { CORES, textoDoPreco } from '../aspecto';
import type { AjusteDoComponente, Componente } from './kits';
import { limitarDesconto, precoBaseComponente } from './precos';

const MODOS = [
  { key: 'catalogo', label: 'Catálogo' },
  { key: 'desconto', label: 'Desconto %' },
  { key: 'customizado', label: 'Fixo' },
] as const;

const METADE = comLargura(110);

type Props = {
  componente: Componente;
  /** Its unit price under the kit's policy. */
  unitario: number;
  podeVerValores: boolean;
  aoAlterar: (ajuste: AjusteDoComponente) => void;
  aoRemover: () => void;
};

function Preco({ componente, podeVerValores, aoAlterar }: Props) {
  const { modo_preco, desconto_percent, preco_unit, preco_catalogo } = componente;
  if (podeVerValores && modo_preco === 'desconto')
    return (
      <DecimalInput
        label="DESCONTO %"
        maxLength={'100,00'.length}
        value={String(desconto_percent || '')}
        onChangeValue={(valor) => aoAlterar({ desconto_percent: limitarDesconto(Number(valor)) })}
        containerStyle={METADE}
      />
    );
  if (podeVerValores && modo_preco === 'customizado')
    return (
      <MoneyInput
        label="PREÇO UN."
        value={String(preco_unit ?? preco_catalogo ?? 0)}
        onChangeValue={(valor) => aoAlterar({ preco_unit: Number(valor) })}
        containerStyle={METADE}
      />
    );
  return (
    <Coluna gap={0} style={[METADE, { justifyContent: 'center' }]}>
      {podeVerValores && <Texto tipo="legenda">PREÇO DO CATÁLOGO</Texto>}
      <Texto tamanho="md">{textoDoPreco(preco_catalogo, podeVerValores)}</Texto>
    </Coluna>
  );
}

function Conta({ componente }: Pick<Props, 'componente'>) {
  const { modo_preco, preco_catalogo, desconto_percent, unidade, quantidade } = componente;
  if (modo_preco !== 'customizado' && preco_catalogo === null)
    return (
      <Texto tipo="legenda" cor={CORES.alerta}>
        Este item não tem preço no catálogo — vai entrar como R$ 0,00.
      </Texto>
    );
  if (modo_preco !== 'desconto' || preco_catalogo === null) return null;
  const desconto = `${fmt.brl(preco_catalogo)} − ${comVirgula(desconto_percent ?? 0)}% =`;
  return (
    <Texto tipo="legenda">
      {`${desconto} ${fmt.brl(precoBaseComponente(componente))} por ${unidade} × ${comVirgula(quantidade)}`}
    </Texto>
  );
}

export function CartaoDoComponente(props: Props) {
  const { componente, unitario, podeVerValores, aoAlterar, aoRemover } = props;
  const { descricao, quantidade, unidade, modo_preco } = componente;
  return (
    <Cartao style={{ gap: 10 }}>
      <Linha>
        <TextoCortado tipo="destaque" linhas={2} flex>
          {descricao}
        </TextoCortado>
        <BotaoDeIcone
          icone="trash-can-outline"
          rotulo={`Remover ${descricao}`}
          cor="perigo"
          onPress={aoRemover}
          style={{ margin: -10, marginLeft: 0 }}
        />
      </Linha>
      {podeVerValores && (
        <Segmentos opcoes={MODOS} valor={modo_preco} aoMudar={(modo) => aoAlterar({ modo_preco: modo })} />
      )}
      <LadoALado>
        <DecimalInput
          label={`QTD (${unidade})`}
          dica="1"
          value={String(quantidade || '')}
          onChangeValue={(valor) => aoAlterar({ quantidade: Number(valor) })}
          containerStyle={METADE}
        />
        <Preco {...props} />
      </LadoALado>
      {podeVerValores && <Conta componente={componente} />}
      <Linha entre>
        <Texto tipo="rotulo">SUBTOTAL</Texto>
        <Texto tipo="destaque">{textoDoPreco(unitario * quantidade, podeVerValores)}</Texto>
      </Linha>
    </Cartao>
  );
}
