import { Input } from '@/ui/campos/Input';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { useGravacao } from '../estado/contexto';
import { Recusa } from '../estado/orcamento';
import { CATEGORIAS_DE_CLAUSULA } from '../opcoes';
import { comoOpcoes } from '../pecas/campos';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { useCampos } from '../pecas/useCampos';
import type { Clausula } from './modelos';

type Props<C> = { nova: boolean; inicial: C; aoSalvar: (clausula: C) => unknown; aoFechar: () => void };

/** The form of a quote's clause, and of the company's, which has a category too. */
export function FolhaDaClausula<C extends Clausula & { categoria?: string }>({
  nova,
  inicial,
  aoSalvar,
  aoFechar,
}: Props<C>) {
  const { campos, mudou, aoMudar } = useCampos({
    titulo: inicial.titulo,
    texto: inicial.texto,
    categoria: inicial.categoria,
  });
  const { categoria } = campos;
  const salvarEdicaoClausula = useGravacao(async () => {
    const titulo = campos.titulo.trim();
    const texto = campos.texto.trim();
    if (!titulo || !texto) throw new Recusa('Atenção', 'Título e texto são obrigatórios.');
    await aoSalvar({ ...inicial, titulo, texto, ...(categoria && { categoria }) });
    aoFechar();
  });
  return (
    <FolhaDoEditor
      titulo={nova ? '+ Nova Cláusula' : 'Editar Cláusula'}
      mudou={mudou}
      aoFechar={aoFechar}
      botoes={[
        cancelar(aoFechar),
        { title: 'Salvar', loading: salvarEdicaoClausula.ocupada, onPress: salvarEdicaoClausula.executar },
      ]}
    >
      <Input label="Título *" autoFocus={nova} maxLength={160} value={campos.titulo} onChangeText={aoMudar('titulo')} />
      {categoria !== undefined && (
        <Opcoes
          rotulo="Categoria"
          opcoes={comoOpcoes(CATEGORIAS_DE_CLAUSULA)}
          valor={categoria}
          aoMudar={aoMudar('categoria')}
        />
      )}
      <Input
        label="Texto da Cláusula *"
        multiline
        style={{ minHeight: 180 }}
        value={campos.texto}
        onChangeText={aoMudar('texto')}
      />
    </FolhaDoEditor>
  );
}
