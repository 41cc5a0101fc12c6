import { useRef, useState } from 'react';
import { textoDoPreco } from '@/negocio/orcamentos/precos';
import { Input } from '@/ui/campos/Input';
import { useDebounce } from '@/ui/campos/useDebounce';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { type OrcamentoEscolhido, procurarOrcamentos } from '../consultas';

type Props = {
  value: OrcamentoEscolhido | null;
  onChange: (orcamento: OrcamentoEscolhido | null) => void;
  placeholder?: string;
};

/** The quote that a record belongs to: one of the newest, or found by number or client. */
export function OrcamentoPicker({ value, onChange, placeholder = 'Buscar por número ou cliente…' }: Props) {
  if (!value) return <Busca placeholder={placeholder} aoEscolher={onChange} />;
  const detalhe = juntar([value.cliente_nome, value.preco && value.preco.max > 0 && textoDoPreco(value.preco)]);
  return (
    <Nota faixa="marca">
      <Linha>
        <Coluna flex gap={2}>
          <Texto tipo="destaque">{value.numero ? `Orç. #${value.numero}` : 'Orçamento vinculado'}</Texto>
          {detalhe ? (
            <Texto tipo="legenda" linhas={1}>
              {detalhe}
            </Texto>
          ) : null}
        </Coluna>
        <BotaoDeIcone icone="close" rotulo="Remover orçamento" onPress={() => onChange(null)} />
      </Linha>
    </Nota>
  );
}

function Busca({ placeholder, aoEscolher }: { placeholder: string; aoEscolher: Props['onChange'] }) {
  const [texto, setTexto] = useState('');
  const [aberta, setAberta] = useState(false);
  const fechando = useRef<ReturnType<typeof setTimeout>>(undefined);
  const procurado = useDebounce(texto, 280);
  const manter = () => clearTimeout(fechando.current);
  return (
    <>
      <Input
        accessibilityLabel="Buscar orçamento"
        placeholder={placeholder}
        value={texto}
        onChangeText={setTexto}
        autoCorrect={false}
        onFocus={() => {
          manter();
          setAberta(true);
        }}
        // A tap on a result takes the focus first, and must still land.
        onBlur={() => {
          fechando.current = setTimeout(() => setAberta(false), 200);
        }}
        leftIcon={<Ico name="magnify" size={20} color="secundario" />}
        rightIcon={texto ? <BotaoDeIcone icone="close" rotulo="Limpar busca" onPress={() => setTexto('')} /> : null}
      />
      {aberta && <Achados procurado={procurado} aoTocar={manter} aoEscolher={aoEscolher} />}
    </>
  );
}

type PropsDosAchados = { procurado: string; aoTocar: () => void; aoEscolher: Props['onChange'] };

function Achados({ procurado, aoTocar, aoEscolher }: PropsDosAchados) {
  const { dados, estado } = useCarga((bd) => procurarOrcamentos(bd, procurado), { filtros: [procurado] });
  if (estado === 'falhou') return <Texto cor="perigo">Não foi possível buscar os orçamentos.</Texto>;
  if (!dados?.length) return <Texto cor="secundario">{dados ? 'Nenhum orçamento encontrado.' : 'Carregando…'}</Texto>;
  return dados.map((orcamento) => (
    <Toque key={orcamento.id} onPressIn={aoTocar} onPress={() => aoEscolher(orcamento)} style={{ gap: spacing.xs }}>
      <Linha entre quebra>
        <Texto peso="bold">#{orcamento.numero}</Texto>
        <Texto peso="bold" cor="marca">
          {textoDoPreco(orcamento.preco)}
        </Texto>
      </Linha>
      {orcamento.cliente_nome ? (
        <Texto tipo="legenda" linhas={1}>
          {orcamento.cliente_nome}
        </Texto>
      ) : null}
      <Divisa />
    </Toque>
  ));
}
