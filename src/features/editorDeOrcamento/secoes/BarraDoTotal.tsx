import { PixelRatio, ScrollView } from 'react-native';
import { useTaxasCartao } from '@/features/empresa/taxas/useTaxasCartao';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
import { rolagemLateral } from '@/platform/rolagemLateral';
import { comLargura } from '@/ui/campos/LadoALado';
import { confirmar } from '@/ui/folhas/confirmar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { useEditor, useEstado, useGravacao } from '../estado/contexto';

const avisar = (titulo: string, texto: string) =>
  aguardarPessoa(
    new Promise<void>((lido) => alertar(titulo, texto, [{ texto: 'OK', aoPressionar: () => lido() }], lido)),
  );

const contarAvanco = () =>
  avisar('Orçamento salvo!', 'O status foi atualizado para "Aguardando aprovação" pois o orçamento está completo.');

const citar = (titulos: readonly string[]) => titulos.map((titulo) => `"${titulo}"`).join(', ');

/** Their amounts were of another total, and only the fee of their card machine would give the new ones. */
const contarSemValores = (condicoes: readonly string[]) =>
  avisar(
    'Condições sem valores',
    `O preço mudou, e este aparelho não tem a taxa da maquininha de ${citar(condicoes)}. Abra cada condição e salve de novo, para que volte a ter valores.`,
  );

const contarClausulas = (clausulas: readonly string[]) =>
  avisar(
    'Confira as cláusulas',
    `O texto das cláusulas não muda com o orçamento. Ainda há o cliente, o valor ou a validade de antes em: ${citar(clausulas)}.`,
  );

const perguntarPelaCategoria = (categoria: string) =>
  confirmar(
    'Sugestão de categoria',
    `A maioria dos itens é de "${categoria}". Deseja usar essa categoria para este orçamento?`,
    { sim: 'Usar categoria', nao: 'Não, obrigado' },
  );

function Totais() {
  const { total, versoes } = useEstado(({ totais }) => totais);
  const colunas = versoes.length > 0 ? versoes : [{ id: 0, nome: 'Total', total }];
  return (
    <ScrollView ref={rolagemLateral} horizontal contentContainerStyle={{ gap: spacing.md }} style={comLargura(150)}>
      {colunas.map((coluna) => (
        <Coluna key={coluna.id} gap={0}>
          <Texto tipo="rotulo" linhas={1} style={{ maxWidth: 110 * PixelRatio.getFontScale() }}>
            {coluna.nome}
          </Texto>
          <Texto cor="marca" peso="extrabold" tamanho={colunas.length > 1 ? 'base' : '2xl'}>
            {fmt.brl(coluna.total)}
          </Texto>
        </Coluna>
      ))}
    </ScrollView>
  );
}

export function BarraDoTotal() {
  const editor = useEditor();
  const navegacao = useNavegacao();
  const { taxas } = useTaxasCartao();
  async function doNav(avancou: boolean) {
    if (avancou) await contarAvanco();
    navegacao.goBack();
  }
  const handleSave = useGravacao(async () => {
    const { categoria, avancou, semValores, clausulasDeAntes } = await editor.salvar(taxas);
    if (semValores.length > 0) await contarSemValores(semValores);
    if (clausulasDeAntes.length > 0) await contarClausulas(clausulasDeAntes);
    if (categoria && (await perguntarPelaCategoria(categoria)))
      await editor.usarCategoria(categoria).catch(() => undefined); // the quote itself is saved
    await doNav(avancou);
  });
  return (
    <Linha quebra>
      <Totais />
      <Button
        title="Salvar"
        loading={handleSave.ocupada}
        onPress={handleSave.executar}
        style={{ marginLeft: 'auto' }}
      />
    </Linha>
  );
}
