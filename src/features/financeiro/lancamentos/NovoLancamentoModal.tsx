import { ScrollView } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { DateInput, recusarData } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { CORES } from '../regras';
import { CATEGORIAS } from './categorias';
import { criarLancamento, estaCompleto, lancamentoEmBranco } from './lancamentos';

const TIPOS = [
  { key: 'despesa', label: 'Despesa' },
  { key: 'receita', label: 'Receita' },
] as const;
const FORMAS = ['Dinheiro', 'PIX', 'Cartão', 'Transferência', 'Boleto'];

type Props = { onClose: () => void; onSaved: () => void };

/** Every opening starts with fresh fields. */
export const NovoLancamentoModal = ({ visible, ...props }: Props & { visible: boolean }) =>
  visible && <Lancamento {...props} />;

function Lancamento({ onClose, onSaved }: Props) {
  const { dados, mudar, campo } = useFormulario(lancamentoEmBranco);
  const cor = dados.tipo === 'despesa' ? CORES.saida : CORES.entrada;
  const { cheio } = useTom(cor);
  const salvar = useAcao(async () => {
    if (recusarData(dados.data)) return;
    await criarLancamento(await getDb(), dados);
    onSaved();
    onClose();
  });
  const handleClose = useAcao(async () => {
    const respostas = { sim: 'Descartar', nao: 'Continuar editando', destrutivo: true };
    const vazio = !dados.descricao.trim() && !dados.valor;
    if (vazio || (await confirmar('Descartar lançamento?', 'Os dados preenchidos serão perdidos.', respostas)))
      onClose();
  });
  return (
    <Folha visible titulo="Novo Lançamento" onClose={handleClose.executar}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ gap: spacing.md, paddingVertical: spacing.sm }}
      >
        <Segmentos opcoes={TIPOS} valor={dados.tipo} cor={cor} aoMudar={(tipo) => mudar({ tipo, categoria: '' })} />
        <MoneyInput
          label="Valor (R$)"
          dica="0,00"
          value={dados.valor}
          onChangeValue={(valor) => mudar({ valor })}
          rowStyle={{ borderColor: cor }}
        />
        <Opcoes
          rotulo="CATEGORIA"
          opcoes={CATEGORIAS[dados.tipo]}
          valor={dados.categoria}
          aoMudar={(categoria) => mudar({ categoria })}
        />
        <Input {...campo('descricao', 'Descrição')} />
        <DateInput
          label="DATA"
          value={dados.data}
          onChangeValue={(dia, digitado) => mudar({ data: dia || digitado })}
        />
        <GrupoDeChips rotulo="FORMA DE PAGAMENTO">
          {FORMAS.map((forma) => (
            <Chip key={forma} label={forma} selected={forma === dados.forma} onPress={() => mudar({ forma })} />
          ))}
        </GrupoDeChips>
      </ScrollView>
      <Linha>
        <Button title="Cancelar" variant="secondary" onPress={onClose} style={{ flex: 1 }} />
        <Button
          title={salvar.ocupada ? 'Salvando…' : 'Salvar'}
          disabled={salvar.ocupada || !estaCompleto(dados)}
          onPress={salvar.executar}
          style={{ flex: 1, backgroundColor: cheio }}
        />
      </Linha>
    </Folha>
  );
}
