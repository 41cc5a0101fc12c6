import { useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { motivoDaFalha } from '@/core/session/recusa';
import type { Integrante, Ordem } from '@/negocio/ordens/registros';
import { Input } from '@/ui/campos/Input';
import type { Perguntar } from '@/ui/folhas/controleDialogo';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { contem } from '@/ui/textos/semAcento';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { CorpoDaFolha } from '../CorpoDaFolha';
import { _addTecnico, faltaVinculo, listarCandidatos, membrosDa, tirarDaEquipe } from './equipe';
import { QUEM_VINCULA } from './vinculo';

type Props = {
  os: Ordem;
  equipe: Integrante[];
  perguntar: Perguntar;
  recarregar: () => Promise<void>;
  onClose: () => void;
};

/** Who works on the order; for those who manage orders. */
export function EquipeOsSheet({ os, equipe, perguntar, recarregar, onClose }: Props) {
  const pessoas = useCarga((bd) => listarCandidatos(bd, os), { filtros: [os.id, equipe.length] }).dados;
  const semVinculo = useCarga(faltaVinculo).dados;
  const [filtro, setFiltro] = useState('');
  const membros = membrosDa(os, equipe);
  const { executar: executarEquipe, ocupada } = useAcao(
    async (tarefa: (bd: Banco) => Promise<unknown>) => {
      await tarefa(await getDb());
      await recarregar();
    },
    {
      aoFalhar: (erro) =>
        void perguntar({ titulo: 'Equipe não atualizada', mensagem: motivoDaFalha(erro, 'Tente novamente.') }),
    },
  );
  const removerTecnico = (id: number) =>
    executarEquipe(async (bd) => {
      const integrante = equipe.find((linha) => linha.id === id);
      if (!integrante) return;
      onClose();
      const resposta = await perguntar({
        titulo: 'Remover integrante',
        mensagem: `Remover ${integrante.usuario_nome} da equipe desta OS?`,
        acoes: [{ rotulo: 'Cancelar' }, { rotulo: 'Remover', valor: 'remover', estilo: 'perigo' }],
      });
      if (resposta === 'remover') await tirarDaEquipe(bd, integrante);
    });

  return (
    <Folha visible onClose={() => ocupada || onClose()}>
      <Linha topo>
        <Coluna flex gap={2}>
          <Texto tipo="titulo" role="heading">
            Equipe do atendimento
          </Texto>
          <Texto cor="secundario">Responsáveis por esta ordem de serviço</Texto>
        </Coluna>
        <BotaoDeIcone icone="close" rotulo="Fechar equipe" disabled={ocupada} onPress={onClose} />
      </Linha>
      <CorpoDaFolha>
        {membros.map(({ id, usuario_nome, funcao }) => (
          <Linha key={id} gap="md">
            <Ico name="account-outline" size={24} color="secundario" />
            <Coluna flex gap={0}>
              <Texto tipo="destaque">{usuario_nome}</Texto>
              <Texto tipo="legenda">{funcao === 'responsavel' ? 'Responsável' : 'Executor'}</Texto>
            </Coluna>
            {id !== 0 && (
              <BotaoDeIcone
                icone="account-minus-outline"
                cor="perigo"
                rotulo={`Remover ${usuario_nome}`}
                disabled={ocupada}
                onPress={() => removerTecnico(id)}
              />
            )}
          </Linha>
        ))}
        {membros.length === 0 && <Texto cor="secundario">Nenhum integrante adicional.</Texto>}
        <Input label="Adicionar à equipe" value={filtro} onChangeText={setFiltro} />
        {pessoas
          ?.filter(({ nome }) => contem(nome, filtro))
          .map((pessoa) => (
            <Toque
              key={pessoa.id}
              disabled={ocupada}
              onPress={() => executarEquipe((bd) => _addTecnico(bd, os.id, pessoa))}
            >
              <Linha gap="md" style={{ minHeight: ALVO }}>
                <Ico name="account-plus-outline" size={24} color="acento" />
                <Texto tipo="destaque" flex>
                  {pessoa.nome}
                </Texto>
              </Linha>
            </Toque>
          ))}
        {pessoas?.length === 0 && <Texto cor="secundario">Nenhum outro profissional disponível.</Texto>}
        {pessoas?.length === 0 && semVinculo && (
          <Texto tipo="legenda">Quem não tem um profissional vinculado não aparece aqui. {QUEM_VINCULA}</Texto>
        )}
      </CorpoDaFolha>
    </Folha>
  );
}
