import { useEffect } from 'react';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { Input } from '@/ui/campos/Input';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { soDigitos } from '@/ui/textos/mascaras';
import { Linha } from '@/ui/widgets/Arranjo';
import { Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { useEditor, useGravacao } from '../estado/contexto';
import { FORMAS_DE_PAGAMENTO, FORMAS_DE_PARCELAS, NUMEROS_DE_PARCELAS } from '../opcoes';
import { comoOpcoes } from '../pecas/campos';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Moldura } from '../pecas/Moldura';
import { useCampos } from '../pecas/useCampos';
import { acompanharPreco } from '../somas';
import { type CondicaoGuardada, saveCondicao } from './condicoes';
import { CONDICAO_NOVA, type FormDaCondicao, formDaCondicao, registroDaCondicao } from './formulario';
import { TaxaDoCartao } from './TaxaDoCartao';
import { usePrecos } from './usePrecos';

const TIPOS = [
  { key: 'avista', label: 'À vista' },
  { key: 'sinal', label: 'Sinal + restante' },
  { key: 'parcelado', label: 'Parcelado' },
] as const;

const MODOS_DO_SINAL = [
  { key: 'pct', label: '%' },
  { key: 'brl', label: 'R$' },
] as const;

const RESTANTES = [
  { key: 'conclusao', label: 'Na conclusão' },
  { key: 'parcelas', label: 'Em parcelas' },
] as const;

type Form = ReturnType<typeof useCampos<FormDaCondicao>>;

function Parcelas({ campos, mudar, aoMudar, doRestante }: Form & { doRestante?: boolean }) {
  const [vezes, forma] = doRestante
    ? (['numParcelasRestante', 'formaParcelasRestante'] as const)
    : (['numParcelas', 'formaParcelas'] as const);
  return (
    <>
      <Opcoes
        rotulo={doRestante ? undefined : 'Quantas parcelas?'}
        opcoes={comoOpcoes(NUMEROS_DE_PARCELAS, '×')}
        valor={campos[vezes]}
        aoMudar={aoMudar(vezes)}
      />
      <Input
        label={doRestante ? 'Número de parcelas' : 'Outro número de parcelas'}
        keyboardType="number-pad"
        value={campos[vezes]}
        onChangeText={(texto) => aoMudar(vezes)(soDigitos(texto))}
      />
      <Opcoes
        rotulo={doRestante ? 'Forma das parcelas' : 'Forma de pagamento'}
        opcoes={comoOpcoes(FORMAS_DE_PARCELAS)}
        valor={campos[forma]}
        aoMudar={(nova) => mudar({ [forma]: nova, taxaAplicada: false })}
      />
    </>
  );
}

function SinalERestante(form: Form) {
  const { campos, aoMudar } = form;
  return (
    <>
      <Moldura>
        <Segmentos
          rotulo="SINAL (ENTRADA)"
          opcoes={MODOS_DO_SINAL}
          valor={campos.sinalModo}
          aoMudar={aoMudar('sinalModo')}
        />
        {campos.sinalModo === 'pct' ? (
          <>
            <Opcoes
              opcoes={comoOpcoes(['30', '40', '50', '60'], '%')}
              valor={campos.sinalPct}
              aoMudar={aoMudar('sinalPct')}
            />
            <DecimalInput label="Outro percentual" value={campos.sinalPct} onChangeValue={aoMudar('sinalPct')} />
          </>
        ) : (
          <MoneyInput
            label="Valor do sinal R$"
            vazioEhVazio
            selectTextOnFocus
            value={campos.sinalValor}
            onChangeValue={aoMudar('sinalValor')}
          />
        )}
        <Opcoes
          rotulo="Forma do sinal"
          opcoes={comoOpcoes(FORMAS_DE_PAGAMENTO)}
          valor={campos.formaSinal}
          aoMudar={aoMudar('formaSinal')}
        />
      </Moldura>
      <Moldura>
        <Segmentos
          rotulo="VALOR RESTANTE"
          opcoes={RESTANTES}
          valor={campos.restanteModo}
          aoMudar={aoMudar('restanteModo')}
        />
        {campos.restanteModo === 'parcelas' && <Parcelas {...form} doRestante />}
      </Moldura>
    </>
  );
}

export function FolhaDaCondicao({ editada, aoFechar }: { editada?: CondicaoGuardada; aoFechar: () => void }) {
  const { gravar, loja } = useEditor();
  const precos = usePrecos();
  const form = useCampos(() => (editada ? formDaCondicao(editada, precos.maquininhas) : CONDICAO_NOVA));
  const { campos, mudar, aoMudar } = form;
  const { maquininhaIdx } = campos;
  useEffect(() => loja.setState({ maquininhaIdx }), [loja, maquininhaIdx]);
  const condicao = registroDaCondicao(campos, precos);
  const salvar = useGravacao(async () => {
    await gravar(async (tx, orcamento) => {
      await saveCondicao(tx, orcamento, condicao, editada);
      await acompanharPreco(tx, orcamento);
    });
    aoFechar();
  });
  return (
    <FolhaDoEditor
      titulo={editada ? 'Editar condição' : 'Nova condição de pagamento'}
      mudou={form.mudou}
      aoFechar={aoFechar}
      botoes={[
        cancelar(aoFechar),
        { title: editada ? 'Salvar alterações' : 'Salvar condição', loading: salvar.ocupada, onPress: salvar.executar },
      ]}
    >
      <Segmentos
        rotulo="Como o cliente vai pagar?"
        opcoes={TIPOS}
        valor={campos.tipoCondicao}
        aoMudar={aoMudar('tipoCondicao')}
      />
      {campos.tipoCondicao === 'avista' && (
        <Opcoes
          rotulo="Forma de pagamento"
          opcoes={comoOpcoes(FORMAS_DE_PAGAMENTO)}
          valor={campos.formaAvista}
          aoMudar={(formaAvista) => mudar({ formaAvista, taxaAplicada: false })}
        />
      )}
      {campos.tipoCondicao === 'sinal' && <SinalERestante {...form} />}
      {campos.tipoCondicao === 'parcelado' && <Parcelas {...form} />}
      {!editada && <TaxaDoCartao form={campos} mudar={mudar} precos={precos} />}
      <Linha>
        <Ico name="credit-card-outline" size={20} color="marca" />
        <Texto tipo="destaque" flex>
          {condicao.titulo}
        </Texto>
      </Linha>
      <Input label="Notas (opcional)" multiline value={campos.notas} onChangeText={aoMudar('notas')} />
      {precos.totais.total > 0 && condicao.descricao ? (
        <Nota>
          <Texto tipo="rotulo">Preview no PDF</Texto>
          <Texto>{condicao.descricao.replace(/^/gm, '• ')}</Texto>
        </Nota>
      ) : null}
    </FolhaDoEditor>
  );
}
