import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useCarga } from '@/ui/tela/useCarga';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Button } from '@/ui/widgets/Button';
import { buscarCliente, buscarOrcamento, buscarRecibo, lerOrigem, type OrcamentoEscolhido } from './consultas';
import { CamposDoRecibo } from './formulario/CamposDoRecibo';
import { abrirRecibo, type DadosDoRecibo } from './formulario/dados';
import { preencherEdicao } from './formulario/preenchimento';
import { useSalvar } from './formulario/useSalvar';
import { salvarRecibo } from './recibos';

async function lerParaEditar(bd: Banco, id: number) {
  const lido = await buscarRecibo(bd, id);
  if (!lido) return null;
  const { recibo, pagamentos } = lido;
  const cliente = await buscarCliente(bd, recibo.cliente_id);
  const orcamento = await buscarOrcamento(bd, recibo.id_orcamento);
  return { numero: recibo.numero, inicio: abrirRecibo(recibo, pagamentos, cliente, orcamento) };
}

export function ReciboEditScreen({ navigation, route }: PropsTela<'ReciboEdit'>) {
  const { id } = route.params;
  const carga = useCarga((bd) => lerParaEditar(bd, id), { assunto: [id] });
  return (
    <Tela titulo="Editar Recibo" subtitulo={carga.dados?.numero ? `#${carga.dados.numero}` : undefined} voltar>
      <Carga carga={carga}>
        {(lido) =>
          lido ? (
            <Edicao id={id} inicio={lido.inicio} aoSalvar={navigation.goBack} />
          ) : (
            <EmptyState iconName="receipt-text" title="Recibo não encontrado." />
          )
        }
      </Carga>
    </Tela>
  );
}

/** Filled once: coming back from the quote editor renews only what the quote's card shows. */
function Edicao({ id, inicio, aoSalvar }: { id: number; inicio: DadosDoRecibo; aoSalvar: () => void }) {
  const { dados, aoAbrir, alterado, mudar } = useFormulario(inicio);
  const { liberar } = useSairSemSalvar(alterado);
  const ligado = dados.orcamento?.id ?? null;
  const atual = useCarga((bd) => buscarOrcamento(bd, ligado), { assunto: [ligado] }).dados;

  const handleOrcamentoChange = async (orcamento: OrcamentoEscolhido | null) => {
    mudar({ orcamento });
    // Only a help: whatever it could not read can be typed.
    const origem = orcamento && (await lerOrigem(await getDb(), orcamento.id).catch(() => undefined));
    if (origem) mudar((antes) => preencherEdicao(antes, origem));
  };
  const salvar = useSalvar(dados, async (bd) => {
    await salvarRecibo(bd, id, dados, aoAbrir);
    liberar();
    aoSalvar();
  });

  return (
    <Pagina>
      <CamposDoRecibo
        dados={{ ...dados, orcamento: atual ?? dados.orcamento }}
        mudar={mudar}
        orcamento="opcional"
        aoEscolherOrcamento={handleOrcamentoChange}
      />
      <Button title="Salvar alterações" size="lg" fullWidth loading={salvar.ocupada} onPress={salvar.executar} />
    </Pagina>
  );
}
