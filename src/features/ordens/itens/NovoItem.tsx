import { ActivityIndicator } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { CORES } from '@/negocio/ordens/regras';
import { alertar } from '@/platform/alertas';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { useDebounce } from '@/ui/campos/useDebounce';
import { useFormulario } from '@/ui/campos/useFormulario';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { fmt } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Texto } from '@/ui/widgets/Texto';
import { falhaAoSalvar } from '../useOrdem';
import { adicionarItem, ehMaterial, type ItemDigitado, type Sugestao, sugerirDoCatalogo, valoresDe } from './itens';

const UNIDADES = ['un', 'm', 'm²', 'm³', 'kg', 'l', 'h', 'dias', 'meses'];
const EM_BRANCO = { descricao: '', quantidade: '1', preco: '', doCatalogo: undefined };

type Props = {
  osId: number;
  aberto: boolean;
  verValores: boolean;
  aoFechar: () => void;
  aoAdicionar: () => Promise<void>;
};

/** The form for a new item. Closed, it keeps what was typed. */
export function NovoItem({ osId, aberto, verValores, aoFechar, aoAdicionar }: Props) {
  const { dados, mudar } = useFormulario<ItemDigitado>({ ...EM_BRANCO, tipo: 'servico', unidade: 'un' });
  useSairSemSalvar(aberto && dados.descricao.trim() !== '', { texto: 'O item digitado ainda não foi adicionado.' });
  const procurado = useDebounce(dados.descricao, 280);
  const busca = useCarga(async (bd) => ({ procurado, achados: await sugerirDoCatalogo(bd, procurado) }), {
    filtros: [procurado],
  });
  const buscando = busca.estado === 'pronto' && busca.dados.procurado !== procurado;
  const sugestoes = dados.descricao && dados.descricao !== dados.doCatalogo?.descricao ? busca.dados?.achados : [];

  const selecionarSugestao = (item: Sugestao) =>
    mudar({
      doCatalogo: item,
      descricao: item.descricao,
      tipo: ehMaterial(item) ? 'material' : 'servico',
      preco: item.preco ? String(item.preco) : dados.preco,
      unidade: item.unidade || dados.unidade,
    });
  const addItem = useAcao(
    async () => {
      if (!dados.descricao.trim()) return alertar('Informe a descrição do item');
      await adicionarItem(await getDb(), osId, verValores ? dados : { ...dados, preco: '' });
      mudar(EM_BRANCO);
      aoFechar();
      await aoAdicionar();
    },
    { mensagem: falhaAoSalvar },
  );

  if (!aberto) return null;
  return (
    <Cartao>
      <Linha>
        <Chip label="🔧 Serviço" selected={dados.tipo === 'servico'} onPress={() => mudar({ tipo: 'servico' })} />
        <Chip
          label="📦 Material"
          cor={CORES.laranja}
          selected={dados.tipo === 'material'}
          onPress={() => mudar({ tipo: 'material' })}
        />
      </Linha>
      <Input
        aria-label="Descrição do item"
        placeholder="Descrição do item…"
        autoCorrect={false}
        value={dados.descricao}
        onChangeText={(descricao) => mudar({ descricao })}
        rightIcon={buscando ? <ActivityIndicator /> : undefined}
      />
      {sugestoes?.map((item) => (
        <ItemDeLista
          key={item.id}
          titulo={item.descricao}
          subtitulo={item.unidade ?? undefined}
          direita={verValores && item.preco ? <Texto peso="bold">{fmt.brl(item.preco)}</Texto> : null}
          onPress={() => selecionarSugestao(item)}
        />
      ))}
      <LadoALado>
        <DecimalInput
          label="QTDE"
          dica="1,00"
          value={dados.quantidade}
          onChangeValue={(quantidade) => mudar({ quantidade })}
          containerStyle={comLargura(100)}
        />
        {verValores && (
          <MoneyInput
            label="PREÇO UNIT."
            dica="0,00"
            vazioEhVazio
            value={dados.preco}
            onChangeValue={(preco) => mudar({ preco })}
            containerStyle={comLargura(120)}
          />
        )}
      </LadoALado>
      <Texto tipo="rotulo">UNIDADE</Texto>
      <Fileira>
        {UNIDADES.map((unidade) => (
          <Chip key={unidade} label={unidade} selected={unidade === dados.unidade} onPress={() => mudar({ unidade })} />
        ))}
      </Fileira>
      {verValores && dados.quantidade && dados.preco ? (
        <Texto tipo="destaque">Total: {fmt.brl(valoresDe(dados).total)}</Texto>
      ) : null}
      <Linha quebra>
        <Button title="Cancelar" variant="secondary" onPress={aoFechar} style={{ flexGrow: 1 }} />
        <Button
          title="＋ Adicionar item"
          loading={addItem.ocupada}
          onPress={addItem.executar}
          style={{ flexGrow: 2 }}
        />
      </Linha>
    </Cartao>
  );
}
