import { getDb } from '@/core/db/conexao';
import { type Kit, listarKits } from '@/features/catalogo/kits/kits';
import type { TipoDeItem } from '@/features/catalogo/regras';
import { useAutor } from '@/features/catalogo/useAutor';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import { useAbrir } from '@/ui/navegacao/abrir';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { useEditor, useGravacao, useValor } from '../estado/contexto';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { Moldura } from '../pecas/Moldura';
import { useCampos } from '../pecas/useCampos';
import { secaoDe } from './item';
import { itensDoKit, saveKit } from './kits';

type Props = { tipo: TipoDeItem; aoFechar: () => void };

const contar = (n: number, tipo: TipoDeItem) => `${n} ${tipo === 'servico' ? 'serviço(s)' : 'produto(s)'}`;

export function FolhaDeKits({ tipo, aoFechar }: Props) {
  const { adicionarItens } = useEditor();
  const abrir = useAbrir();
  const { dados = [], estado } = useCarga(listarKits);
  const kits = dados.filter((kit) => kit.tipo === tipo);
  const applyKit = useGravacao(
    async (kit: Kit) => {
      const itens = await itensDoKit(await getDb(), kit);
      adicionarItens(itens);
      aoFechar();
      alertar('Kit aplicado!', `"${kit.nome}": ${contar(itens.length, tipo)} adicionados.`);
    },
    { fixa: 'Não foi possível aplicar o kit.' },
  );
  const gerenciar = () => {
    aoFechar();
    abrir('KitsList');
  };
  return (
    <FolhaDoEditor
      tipo="baixa"
      titulo={tipo === 'servico' ? 'Kits de Serviços' : 'Kits de Produtos'}
      subtitulo="Selecione um kit para adicionar os itens ao orçamento."
      aoFechar={aoFechar}
      botoes={[
        { title: 'Gerenciar kits', onPress: gerenciar },
        { title: 'Fechar', variant: 'secondary', onPress: aoFechar },
      ]}
    >
      {estado === 'carregando' && <Texto cor="secundario">Carregando kits…</Texto>}
      {estado !== 'carregando' && kits.length === 0 && (
        <EmptyState title="Nenhum kit cadastrado." description="Salve seus itens como kit para reutilizá-los!" />
      )}
      {kits.map((kit) => (
        <Toque key={kit.id} onPress={() => applyKit.executar(kit)}>
          <Moldura>
            <Linha>
              <Coluna flex gap={0}>
                <Texto tipo="destaque">{kit.nome}</Texto>
                {kit.descricao ? (
                  <Texto tipo="legenda" linhas={1}>
                    {kit.descricao}
                  </Texto>
                ) : null}
              </Coluna>
              <Texto cor="marca" peso="bold">
                Aplicar →
              </Texto>
            </Linha>
          </Moldura>
        </Toque>
      ))}
    </FolhaDoEditor>
  );
}

export function FolhaDeNovoKit({ tipo, aoFechar }: Props) {
  const { empresaId } = useAutor();
  const itens = useValor('items')[0].filter((item) => secaoDe(item) === tipo);
  const { campos, mudou, aoMudar } = useCampos({ nome: '', descricao: '', fixarPrecos: false });
  const salvar = useGravacao(
    async () => {
      await saveKit(await getDb(), { ...campos, tipo }, itens, empresaId);
      aoFechar();
      alertar('Kit salvo!', `"${campos.nome}" foi salvo com ${itens.length} item(ns).`);
    },
    { padrao: 'Não foi possível salvar o kit.' },
  );
  return (
    <FolhaDoEditor
      tipo="baixa"
      titulo="Salvar como kit"
      mudou={mudou}
      aoFechar={aoFechar}
      botoes={[cancelar(aoFechar), { title: 'Salvar kit', loading: salvar.ocupada, onPress: salvar.executar }]}
    >
      <Input label="Nome do kit" autoFocus value={campos.nome} onChangeText={aoMudar('nome')} />
      <Input label="Descrição (opcional)" value={campos.descricao} onChangeText={aoMudar('descricao')} />
      <Marcacao
        titulo="Fixar preços (usar preços atuais do orçamento)"
        valor={campos.fixarPrecos}
        aoMudar={aoMudar('fixarPrecos')}
      />
      <Texto tipo="legenda">Serão salvos os {contar(itens.length, tipo)} desta seção.</Texto>
    </FolhaDoEditor>
  );
}
