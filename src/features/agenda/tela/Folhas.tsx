import { Folha } from '@/ui/folhas/Folha';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { AgendarOSModal } from '../agendar/AgendarOSModal';
import { EncaixeModal } from '../agendar/EncaixeModal';
import { Miolo } from '../campos/Miolo';
import { NovoCompromissoModal } from '../compromisso/NovoCompromissoModal';
import { DetalheAgendamentoModal } from '../detalhe/DetalheAgendamentoModal';
import { Legenda } from '../mes/Legenda';
import { ReagendarVisitaSheet } from '../remarcar/ReagendarVisitaSheet';
import { VISOES_AGENDA, type Visao } from '../visoes';
import type { Acoes } from './useAcoes';
import type { Agenda } from './useAgenda';

type Props = { agenda: Agenda; acoes: Acoes };

/** Whatever lies over the agenda. */
export const Folhas = ({ agenda, acoes }: Props) => (
  <>
    <EncaixeModal
      visible={acoes.folha?.qual === 'encaixe'}
      tecnicos={agenda.tecnicos}
      onClose={() => acoes.abrirFolha(null)}
      onEscolher={acoes.encaixar}
    />
    <Aberta agenda={agenda} acoes={acoes} />
  </>
);

function Aberta({ agenda, acoes: { folha, abrirFolha, editar } }: Props) {
  const abrir = useAbrir();
  const { dia, tecnicos, podeMover, recarregar } = agenda;
  const fechar = () => abrirFolha(null);
  const salvo = () => {
    fechar();
    recarregar();
  };
  const sairParaOs = (id: number | null | undefined) => {
    fechar();
    if (id) abrir('OSDetail', { id });
  };

  switch (folha?.qual) {
    case 'legenda':
      return <Legenda onClose={fechar} />;
    case 'visoes':
      return (
        <Folha visible titulo="Visualizar como" onClose={fechar}>
          <Miolo>
            <Coluna gap={0}>
              {(Object.keys(VISOES_AGENDA) as Visao[]).map((visao) => (
                <Opcao
                  key={visao}
                  {...VISOES_AGENDA[visao]}
                  atual={visao === agenda.visao}
                  onPress={() => {
                    agenda.setVisao(visao);
                    fechar();
                  }}
                />
              ))}
            </Coluna>
          </Miolo>
        </Folha>
      );
    case 'novo':
      return (
        <Folha visible titulo="Novo evento" onClose={fechar}>
          <Opcao
            icone="calendar-search"
            rotulo="Próximo horário livre"
            dica="Mostra onde cabe e já agenda"
            onPress={() => abrirFolha({ qual: 'encaixe' })}
          />
          <Opcao
            icone="calendar-plus"
            rotulo="Novo compromisso"
            dica="Lembrete, cobrança, busca de material…"
            onPress={() => abrirFolha({ qual: 'compromisso' })}
          />
        </Folha>
      );
    case 'compromisso':
      return (
        agenda.pronta && (
          <NovoCompromissoModal
            {...folha}
            selDate={dia}
            tecnicos={tecnicos}
            duracaoPadrao={agenda.config.duracao_padrao_min}
            onClose={fechar}
            onSaved={salvo}
          />
        )
      );
    case 'os':
      return <AgendarOSModal osInicial={folha.os} selDate={dia} onClose={fechar} onSaved={salvo} />;
    case 'remarcar':
      return (
        <ReagendarVisitaSheet visita={folha.item} onClose={() => sairParaOs(folha.retornarOs)} onSaved={recarregar} />
      );
    case 'detalhe': {
      const { ev, os_local_id, ...linha } = folha.dados;
      const item = { ...linha, id: ev.id, tecnico_nome: ev.tecnico_nome, comp_local: ev.fonte === 'compromisso' };
      return (
        <DetalheAgendamentoModal
          dados={folha.dados}
          podeTrocar={podeMover}
          onClose={fechar}
          onRecarregar={recarregar}
          onEditar={() => editar(ev.id)}
          onMudarData={podeMover ? () => abrirFolha({ qual: 'remarcar', item }) : undefined}
          onAbrirOs={os_local_id ? () => sairParaOs(os_local_id) : undefined}
        />
      );
    }
    default:
      return null;
  }
}

type PropsDaOpcao = { icone: NomeIcone; rotulo: string; dica?: string; atual?: boolean; onPress: () => void };

function Opcao({ icone, rotulo, dica, atual, onPress }: PropsDaOpcao) {
  const { fundo } = useTom();
  return (
    <Toque
      role="menuitem"
      aria-selected={atual}
      onPress={onPress}
      style={atual && { borderRadius: radius.md, backgroundColor: fundo }}
    >
      <Linha gap="md" style={{ padding: spacing.sm }}>
        <Avatar icone={icone} quadrado size={dica ? 44 : 34} />
        <Coluna flex gap={0}>
          <Texto tipo="destaque" cor={atual ? 'acento' : 'texto'}>
            {rotulo}
          </Texto>
          {dica ? <Texto tipo="legenda">{dica}</Texto> : null}
        </Coluna>
        {atual && <Ico name="check" size={22} color="acento" />}
      </Linha>
    </Toque>
  );
}
