import { useState } from 'react';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { CampoDeToque } from '@/ui/campos/Selecao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Chip } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { passaDoLimite } from '../alcada';
import { useEditor, useEstado, useValor } from '../estado/contexto';
import { FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Moldura } from '../pecas/Moldura';
import { Secao } from '../pecas/Secao';
import { useCampos } from '../pecas/useCampos';
import { numero } from '../textos';
import { useAlcadaDesconto } from '../useAlcadaDesconto';

const BLOCOS = {
  Serviços: { campos: ['dsrvTipo', 'dsrvValor'], base: 'subServ', desconto: 'descServ' },
  Produtos: { campos: ['dprdTipo', 'dprdValor'], base: 'subProd', desconto: 'descProd' },
} as const;

const TIPOS = [
  { key: 'percentual', label: '%' },
  { key: 'valor', label: 'R$' },
] as const;

function DescontoBloco({ titulo, tetoPct }: { titulo: keyof typeof BLOCOS; tetoPct: number | null }) {
  const { campos, base, desconto } = BLOCOS[titulo];
  const [tipo, setTipo] = useValor(campos[0]);
  const [valor, setValor] = useValor(campos[1]);
  const totais = useEstado((estado) => estado.totais);
  const subtotalRef = totais[base];
  const pct = tipo === 'percentual' ? numero(valor) : (totais[desconto] / subtotalRef) * 100 || 0;
  const rapidos = ['5', '10'].filter((rapido) => !passaDoLimite(Number(rapido), tetoPct));
  const previas = totais.versoes.length > 0 ? totais.versoes : [{ ...totais, id: 0, nome: '' }];
  return (
    <Moldura style={comLargura(200)}>
      <Linha>
        <Texto tipo="destaque" flex>
          {titulo}
        </Texto>
        <Coluna style={{ width: 110 }}>
          <Segmentos opcoes={TIPOS} valor={tipo} aoMudar={setTipo} />
        </Coluna>
      </Linha>
      <Linha gap={6}>
        {rapidos.map((rapido) => {
          const ativo = tipo === 'percentual' && valor === rapido;
          const alternar = () => {
            setTipo(ativo ? 'valor' : 'percentual');
            setValor(ativo ? '' : rapido);
          };
          return <Chip key={rapido} label={`${rapido}%`} selected={ativo} onPress={alternar} />;
        })}
        <Coluna flex>
          {tipo === 'valor' ? (
            <MoneyInput label="Outro R$" selectTextOnFocus value={valor} onChangeValue={setValor} />
          ) : (
            <DecimalInput label="Outro %" value={valor} onChangeValue={setValor} />
          )}
        </Coluna>
      </Linha>
      {passaDoLimite(pct, tetoPct) && (
        <Texto tipo="legenda" cor="perigo" role="alert">
          Acima do seu limite de {tetoPct}% — este orçamento não vai ser salvo.
        </Texto>
      )}
      {totais[desconto] > 0 &&
        previas.map((previa) => (
          <Coluna key={previa.id} gap={2}>
            {previa.nome ? (
              <Texto tipo="rotulo" linhas={1}>
                {previa.nome}
              </Texto>
            ) : null}
            <Dado rotulo="Subtotal" valor={fmt.brl(previa[base])} />
            <Dado rotulo="Desconto" valor={`− ${fmt.brl(previa[desconto])}`} cor="sucesso" />
            <Dado rotulo="c/ desc." valor={fmt.brl(previa[base] - previa[desconto])} cor="sucesso" />
          </Coluna>
        ))}
    </Moldura>
  );
}

function FolhaDeOutrasTaxas({ aoFechar }: { aoFechar: () => void }) {
  const editor = useEditor();
  const { campos, mudou, aoMudar } = useCampos(() => {
    const { outrasTaxas, taxaDescricao } = editor.loja.getState().form;
    return { outrasTaxas, taxaDescricao };
  });
  const aplicar = (valores: typeof campos) => () => {
    editor.mudar(valores);
    aoFechar();
  };
  return (
    <FolhaDoEditor
      tipo="baixa"
      titulo="Outras taxas"
      mudou={mudou}
      aoFechar={aoFechar}
      botoes={[
        { title: 'Limpar', onPress: aplicar({ outrasTaxas: '0', taxaDescricao: '' }) },
        { title: 'Aplicar', onPress: aplicar(campos) },
      ]}
    >
      <MoneyInput
        label="Valor da taxa"
        dica="0,00"
        autoFocus
        selectTextOnFocus
        value={campos.outrasTaxas}
        onChangeValue={aoMudar('outrasTaxas')}
      />
      <Input
        label="Descrição da taxa (opcional)"
        maxLength={200}
        value={campos.taxaDescricao}
        onChangeText={aoMudar('taxaDescricao')}
      />
    </FolhaDoEditor>
  );
}

function Conteudo() {
  const { maximoPct } = useAlcadaDesconto().alcada;
  const [soAVista, setSoAVista] = useValor('descontoAvista');
  const [entrega, setEntrega] = useValor('taxaEntrega');
  const [descricao] = useValor('taxaDescricao');
  const outras = useEstado(({ totais }) => totais.outrasTaxas);
  const [editando, setEditando] = useState(false);
  return (
    <>
      <LadoALado>
        <DescontoBloco titulo="Serviços" tetoPct={maximoPct} />
        <DescontoBloco titulo="Produtos" tetoPct={maximoPct} />
      </LadoALado>
      <LinhaDeInterruptor
        titulo="Desconto válido somente para pagamento à vista"
        valor={soAVista}
        aoMudar={setSoAVista}
      />
      <MoneyInput
        label="TAXA DE ENTREGA (R$)"
        dica="0,00"
        selectTextOnFocus
        value={entrega}
        onChangeValue={setEntrega}
      />
      <CampoDeToque
        label="OUTRAS TAXAS"
        icone="pencil-outline"
        placeholder="Nenhuma taxa adicional"
        texto={outras > 0 ? juntar([fmt.brl(outras), descricao], ' — ') : null}
        onPress={() => setEditando(true)}
      />
      {editando && <FolhaDeOutrasTaxas aoFechar={() => setEditando(false)} />}
    </>
  );
}

export function DescontoETaxas() {
  const emUso = useEstado(({ totais }) => totais.desconto > 0 || totais.taxaEntrega > 0 || totais.outrasTaxas > 0);
  return (
    <Secao titulo="Desconto e taxas" icone="cash-remove" defaultOpen={false} dotColor={emUso && 'sucesso'}>
      <Conteudo />
    </Secao>
  );
}
