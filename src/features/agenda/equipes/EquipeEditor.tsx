import { useState } from 'react';
import { View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Interruptor } from '@/ui/campos/Interruptor';
import { confirmar } from '@/ui/folhas/confirmar';
import { Janela } from '@/ui/folhas/Janela';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { palette, spacing } from '@/ui/tema/tema';
import { iniciais } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { EscolhaDeCor } from '../campos/EscolhaDeCor';
import { depois } from '../depois';
import { CORES_EQUIPE, type Equipe, LARANJA, type Pessoa } from './equipes';
import { erroDe, excluirEquipe, salvarEquipe } from './mudancas';

/** Without `equipe`, a new one; `incluir` is a technician to put into it. */
export type PedidoDeEdicao = { equipe?: Equipe; incluir?: number };

type Props = PedidoDeEdicao & {
  equipes: readonly Equipe[];
  tecnicos: readonly Pessoa[];
  onClose: () => void;
  onSalvo: () => unknown;
};

const ROSTO = 34;

const corLivre = (equipes: readonly Equipe[]) =>
  (CORES_EQUIPE.find(({ cor }) => !equipes.some((equipe) => equipe.cor === cor)) ?? CORES_EQUIPE[0]).cor;

export function EquipeEditor({ equipe, incluir, equipes, tecnicos, onClose, onSalvo }: Props) {
  const [aoAbrir] = useState(equipe);
  const [nome, setNome] = useState(equipe?.nome ?? `Equipe ${String.fromCharCode(65 + Math.min(equipes.length, 25))}`);
  const [cor, setCor] = useState(equipe?.cor ?? corLivre(equipes));
  const [membros, setMembros] = useState([
    ...new Set([...(equipe?.membros.map(({ id }) => id) ?? []), ...(incluir ? [incluir] : [])]),
  ]);
  const [escolhido, setEscolhido] = useState(equipe?.responsavel_id ?? incluir);
  const lider = membros.find((id) => id === escolhido) ?? membros[0] ?? null;

  const salvar = useAcao(
    async () => {
      if (!nome.trim()) return alertar('Nome da equipe', 'Dê um nome para a equipe.');
      if (membros.length === 0) return alertar('Quem faz parte', 'Ligue pelo menos uma pessoa na equipe.');
      await salvarEquipe(await getDb(), aoAbrir, { nome: nome.trim(), cor, membros, responsavel_id: lider });
      await depois(onSalvo);
    },
    { titulo: 'Equipe não salva', mensagem: (erro) => erroDe(erro, 'Não foi possível salvar a equipe.') },
  );
  const excluir = useAcao(
    async (esta: Equipe) => {
      const texto = 'As pessoas voltam a atender sozinhas. Visitas já marcadas continuam com quem estava.';
      if (!(await confirmar(`Excluir ${esta.nome}?`, texto, { sim: 'Excluir equipe', destrutivo: true }))) return;
      await excluirEquipe(await getDb(), esta.id);
      await depois(onSalvo);
    },
    { titulo: 'Equipe não excluída', mensagem: (erro) => erroDe(erro, 'Não foi possível excluir a equipe.') },
  );

  const linhaDe = (pessoa: Pessoa) => {
    const { id } = pessoa;
    const membro = membros.includes(id);
    const outra = equipes.find((uma) => uma.id === pessoa.equipe_id && uma.id !== equipe?.id);
    const rosto = (
      <Avatar letras={iniciais(pessoa.nome)} size={ROSTO} bg={membro ? cor : outra ? palette.neutral500 : LARANJA} />
    );
    const nomeDela = (
      <Texto tipo="destaque" flex>
        {pessoa.nome}
      </Texto>
    );
    if (outra)
      return (
        <Linha key={id} gap="md" style={{ opacity: 0.55 }}>
          {rosto}
          {nomeDela}
          <Texto tipo="legenda" style={{ maxWidth: '40%' }}>{`Está na ${outra.nome}`}</Texto>
        </Linha>
      );
    return (
      <View key={id}>
        <Interruptor
          rotulo={`${pessoa.nome} na equipe`}
          valor={membro}
          aoMudar={(entra) => setMembros(entra ? [...membros, id] : membros.filter((outro) => outro !== id))}
        >
          {rosto}
          {nomeDela}
        </Interruptor>
        <View style={{ marginLeft: ROSTO + spacing.md, marginTop: -spacing.xs }}>
          {id === lider && membros.length > 1 && <Texto tipo="legenda">Responsável pela equipe</Texto>}
          {membro && id !== lider && (
            <Link texto="Tornar responsável" onPress={() => setEscolhido(id)} style={{ paddingVertical: 0 }} />
          )}
        </View>
      </View>
    );
  };

  return (
    <Janela visible animationType="slide" statusBarTranslucent navigationBarTranslucent onRequestClose={onClose}>
      <Tela
        titulo="Equipes"
        voltar={onClose}
        acoes={
          <BotaoDaBarra
            rotulo={salvar.ocupada ? 'Salvando…' : 'Salvar'}
            disabled={salvar.ocupada}
            onPress={salvar.executar}
          />
        }
      >
        <Pagina>
          <Cartao>
            <Input
              label="Nome da equipe"
              helper="O nome aparece na agenda e nas visitas da equipe."
              maxLength={60}
              value={nome}
              onChangeText={setNome}
            />
            <EscolhaDeCor rotulo="Cor na agenda" cores={CORES_EQUIPE} valor={cor} aoMudar={setCor} />
            <Nota faixa={cor}>
              <Linha gap="md">
                <Texto peso="bold">08:00</Texto>
                <Coluna flex gap={0}>
                  <Texto peso="semibold">Visita de exemplo</Texto>
                  <Texto tipo="legenda" peso="bold" cor={cor}>
                    {nome.trim() || 'Equipe'}
                  </Texto>
                </Coluna>
              </Linha>
            </Nota>
            <Texto tipo="legenda">Assim a equipe aparece na agenda.</Texto>
          </Cartao>
          <Cartao titulo="Quem faz parte" icone="account-group-outline">
            {[...tecnicos]
              .sort((um, outro) => Number(membros.includes(outro.id)) - Number(membros.includes(um.id)))
              .map(linhaDe)}
          </Cartao>
          <Texto tipo="legenda">
            Mudanças valem para as próximas visitas. As já marcadas continuam com quem estava.
          </Texto>
          {equipe && (
            <Link
              texto="Excluir equipe"
              icone="trash-can-outline"
              cor="perigo"
              disabled={excluir.ocupada}
              onPress={() => excluir.executar(equipe)}
            />
          )}
        </Pagina>
      </Tela>
    </Janela>
  );
}
