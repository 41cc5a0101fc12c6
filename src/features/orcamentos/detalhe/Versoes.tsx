import { useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { acertarOrcamento } from '@/features/editorDeOrcamento/somas';
import { lerTaxas } from '@/features/empresa/taxas/useTaxasCartao';
import type { Versao } from '@/negocio/orcamentos/tipos';
import { excluirOpcao, marcarRecomendada, salvarNovaOpcao } from '@/negocio/orcamentos/versoes';
import { Input } from '@/ui/campos/Input';
import { Caixa } from '@/ui/folhas/Caixa';
import { confirmar } from '@/ui/folhas/confirmar';
import { LinhaDeOpcao } from '@/ui/folhas/EscolhaSheet';
import { FolhaDeAcoes } from '@/ui/folhas/FolhaDeAcoes';
import { useAcao } from '@/ui/tela/useAcao';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { DetalheOrcamento } from './detalhe';

type Props = { detalhe: DetalheOrcamento; recarregar: () => Promise<void> };

/** The alternatives between which the client chooses. */
export function Versoes({ detalhe: { orcamento, versoes, itens }, recarregar }: Props) {
  const [folha, setFolha] = useState<'nova' | 'versao'>();
  const [emFoco, setEmFoco] = useState<Versao>();
  const fechar = () => setFolha(undefined);
  const quantosEm = (versaoId: number | null) =>
    itens.filter(({ pacote_id }) => (pacote_id || null) === versaoId).length;

  const gravar = async (mudar: (bd: Banco) => Promise<unknown>) => {
    await mudar(await getDb());
    await recarregar();
  };
  const criar = useAcao(
    (nome: string) => {
      fechar();
      return gravar((bd) => salvarNovaOpcao(bd, orcamento.id, nome));
    },
    { mensagem: 'Não foi possível criar a versão.' },
  );
  const recomendar = useAcao(({ id, recomendado }: Versao) => gravar((bd) => marcarRecomendada(bd, id, !recomendado)), {
    mensagem: 'Não foi possível atualizar a versão.',
  });
  const excluir = useAcao(
    async ({ id, nome }: Versao) => {
      const aviso = 'Os itens exclusivos dela voltam a valer para todas as versões. Não dá para desfazer.';
      if (await confirmar(`Excluir "${nome}"?`, aviso, { sim: 'Excluir', destrutivo: true }))
        await gravar(async (bd) => {
          await excluirOpcao(bd, id);
          await acertarOrcamento(bd, orcamento, { maquininhas: await lerTaxas() });
        });
    },
    { mensagem: 'Não foi possível excluir a versão.' },
  );
  const gerenciarOpcao = (versao: Versao) => {
    setEmFoco(versao);
    setFolha('versao');
  };

  return (
    <Coluna>
      <Texto tipo="rotulo">VERSÕES PARA ESCOLHER</Texto>
      <Texto tipo="legenda">
        Ofereça 2 ou 3 versões do serviço pedido. Itens sem versão definida valem para todas.
      </Texto>
      {versoes.map((versao) => {
        const { id, nome, recomendado } = versao;
        const seus = quantosEm(id);
        const opcao = {
          key: id,
          label: `${nome}${recomendado ? '  · RECOMENDADA' : ''}`,
          descricao: seus ? plural(seus, 'item exclusivo', 'itens exclusivos') : 'Nenhum item exclusivo',
          cor: recomendado ? 'marca' : undefined,
        };
        return <LinhaDeOpcao key={id} opcao={opcao} escolhida={false} onPress={() => gerenciarOpcao(versao)} />;
      })}
      <Link texto="+ Nova versão" onPress={() => setFolha('nova')} />
      {versoes.length === 1 && (
        <Aviso tom="aviso" texto="Crie pelo menos duas versões — com uma só, o bloco não aparece no link." />
      )}

      {folha === 'nova' && <NovaVersao aoCriar={criar.executar} onClose={fechar} />}
      {emFoco && (
        <FolhaDeAcoes
          visible={folha === 'versao'}
          titulo={emFoco.nome ?? ''}
          subtitulo={`${quantosEm(emFoco.id)} item(ns) só desta versão · ${quantosEm(null)} em todas`}
          onClose={fechar}
          entradas={[
            { ...(emFoco.recomendado ? DESTACADA : SEM_DESTAQUE), run: () => recomendar.executar(emFoco) },
            {
              icon: 'trash-can-outline',
              label: 'Excluir versão',
              descricao: 'Os itens exclusivos voltam a valer para todas',
              cor: 'perigo',
              run: () => excluir.executar(emFoco),
            },
          ]}
        />
      )}
    </Coluna>
  );
}

const SEM_DESTAQUE = {
  icon: 'star-outline',
  label: 'Marcar como recomendada',
  descricao: 'Vem marcada para o cliente e abre primeiro no PDF',
} as const;
const DESTACADA = {
  icon: 'star-off-outline',
  label: 'Remover destaque',
  descricao: 'Deixa de vir marcada para o cliente',
} as const;

function NovaVersao({ aoCriar, onClose }: { aoCriar: (nome: string) => void; onClose: () => void }) {
  const [nome, setNome] = useState('');
  const criar = () => nome.trim() && aoCriar(nome.trim());
  return (
    <Caixa onClose={onClose}>
      <Coluna gap={2}>
        <Texto role="heading" tipo="titulo">
          Nova versão
        </Texto>
        <Texto cor="secundario">O cliente escolhe uma delas no link.</Texto>
      </Coluna>
      <Input
        label="Nome da versão"
        autoFocus
        maxLength={60}
        returnKeyType="done"
        value={nome}
        onChangeText={setNome}
        onSubmitEditing={criar}
      />
      <Linha>
        <Button title="Cancelar" variant="secondary" onPress={onClose} style={{ flex: 1 }} />
        <Button title="Criar" onPress={criar} style={{ flex: 1 }} />
      </Linha>
    </Caixa>
  );
}
