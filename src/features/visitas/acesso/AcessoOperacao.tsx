import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { type Acesso, podeReagendar } from '@/negocio/operacao/acesso';
import type { Operacao } from '@/negocio/operacao/useModoOperacao';
import type { Navegacao, RotaSemParametros } from '@/ui/navegacao/rotas';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { OperacaoAcesso } from './operacaoAcesso';

type Props = {
  acesso: Acesso & { loading: boolean };
  operacao: Pick<Operacao, 'rota' | 'podeAlterar'>;
  nav: Pick<Navegacao, 'navigate'>;
};

/** Folds out to tell what this user may do in the operation, and leads to the settings that they may open. */
export function AcessoOperacao(props: Props) {
  const [aberto, setAberto] = useState(false);
  return (
    <Cartao rente>
      <Toque
        rotulo="Seu acesso e configurações da operação"
        aria-expanded={aberto}
        onPress={() => setAberto(!aberto)}
        style={estilos.topo}
      >
        <Texto peso="semibold" cor="secundario">
          {aberto ? '▾' : '▸'} Seu acesso e configurações
        </Texto>
      </Toque>
      {aberto && (
        <ScrollView nestedScrollEnabled style={estilos.corpo} contentContainerStyle={estilos.conteudo}>
          {props.acesso.loading ? <Texto anuncia>Carregando seu acesso…</Texto> : <Direitos {...props} />}
        </ScrollView>
      )}
    </Cartao>
  );
}

function Direitos({ acesso, operacao, nav }: Props) {
  const { temAcesso } = acesso;
  const os = temAcesso('os');
  const configurar = operacao.podeAlterar;
  const equipe = temAcesso('equipe_gerenciar');
  const { escopo, linhas } = OperacaoAcesso.montar({
    os,
    configurar,
    equipe,
    escopo: acesso.escopoDe('os'),
    reagendar: podeReagendar(acesso, operacao.rota),
    finalizar: os && temAcesso('os_finalizar'),
    valores: os && acesso.podeVerValores,
    roteiros: os && temAcesso('os_gerenciar'),
  });
  const link = (nome: string, rota: RotaSemParametros) => (
    <Link texto={`${nome} ›`} onPress={() => nav.navigate(rota)} />
  );
  return (
    <>
      <Texto tipo="destaque">{escopo}</Texto>
      {linhas.map(({ chave, nome, permitido, texto }) => (
        <Coluna key={chave} gap={0}>
          <Texto peso="semibold">
            {nome} · <Trecho cor={permitido ? 'sucesso' : 'secundario'}>{permitido ? 'Permitido' : 'Restrito'}</Trecho>
          </Texto>
          <Texto tipo="legenda">{texto}</Texto>
        </Coluna>
      ))}
      <Texto cor="secundario">
        As ações dependem da OS e da equipe atribuída. Participar do atendimento não concede gestão ou acesso a valores.
      </Texto>
      {configurar && link('Configurações da operação', 'ConfigOperacao')}
      {configurar && temAcesso('agenda') && link('Agenda e mensagens', 'AgendaConfig')}
      {equipe && link('Equipe e vínculos', 'GestaoEquipe')}
      {link('Revisar alterações pendentes', 'Sync')}
      <Texto tipo="legenda" tamanho="xs">
        Acesso conforme os dados disponíveis no aparelho. A sincronização atualiza alterações e permissões; o servidor
        confere cada ação.
      </Texto>
    </>
  );
}

const estilos = StyleSheet.create({
  topo: { paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  corpo: { maxHeight: 360 },
  conteudo: { gap: spacing.sm, padding: spacing.lg, paddingTop: 0 },
});
