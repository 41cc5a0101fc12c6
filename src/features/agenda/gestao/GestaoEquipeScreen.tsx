import { useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { SITUACOES_DO_MEMBRO } from '@/registros/status/equipe';
import { useAbrir } from '@/ui/navegacao/abrir';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useHoje } from '@/ui/tela/useHoje';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { diasDaSemana } from '../calendario';
import { EquipesAba } from '../equipes/EquipesAba';
import { MembroModal } from './MembroModal';
import { lerJobsDoDia, listarMembros, type Membro } from './membros';
import { CargaDaSemana, Disponibilidade, HorasDoMes, Sinal } from './Periodos';

const ABAS = [
  { key: 'membros', label: 'Membros' },
  { key: 'equipes', label: 'Equipes' },
  { key: 'disponibilidade', label: 'Disponibilidade' },
  { key: 'carga', label: 'Carga' },
  { key: 'horas', label: 'Horas' },
] as const;

/** The members, their teams, their days off and how much they work. */
export function GestaoEquipeScreen() {
  const abrir = useAbrir();
  const { sozinho, modo } = useModoOperacao();
  const { temAcesso, veDeslocamentoDaEquipe } = useModuloAccess();
  const hoje = useHoje();
  const [escolhida, setAba] = useState<(typeof ABAS)[number]['key']>('membros');
  const [segunda, setSegunda] = useState(diasDaSemana(hoje, 1)[0] ?? hoje);
  const [mes, setMes] = useState(hoje);
  const [versao, setVersao] = useState(0);
  const [editor, setEditor] = useState<{ membro?: Membro }>();
  const carga = useCarga(listarMembros, { filtros: [versao] });
  const recarregar = () => setVersao((antes) => antes + 1);
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });

  const aba = sozinho && escolhida === 'equipes' ? 'membros' : escolhida;
  const veEquipe = !sozinho && veDeslocamentoDaEquipe && (temAcesso('agenda') || temAcesso('os'));
  const verAgenda = (tecnicoRota: number) =>
    abrir('Agenda', { diaRota: hoje, tecnicoRota, voltarPara: 'GestaoEquipe' });
  return (
    <Tela
      titulo="Gestão de Equipe"
      voltar
      aba="Menu"
      acoes={aba === 'membros' && <BotaoDaBarra icone="plus" rotulo="Novo membro" onPress={() => setEditor({})} />}
      naBarra={
        veEquipe && (
          <Link
            texto="Localização da equipe"
            icone="map-marker-account-outline"
            onPress={() => abrir('LocalizacaoEquipe', { origem: 'equipe' })}
            style={{ marginVertical: -spacing.sm }}
          />
        )
      }
    >
      <Abas opcoes={ABAS.filter(({ key }) => !sozinho || key !== 'equipes')} valor={aba} aoMudar={setAba} />
      {aba === 'equipes' ? (
        <EquipesAba modo={modo} />
      ) : (
        <Carga carga={carga} falha="Não foi possível carregar os membros da equipe.">
          {(membros) => (
            <Pagina refreshControl={refreshControl}>
              {aba === 'membros' && (
                <Membros
                  membros={membros}
                  versao={versao}
                  aoEditar={(membro) => setEditor({ membro })}
                  verAgenda={veEquipe && temAcesso('agenda') ? verAgenda : undefined}
                />
              )}
              {aba === 'disponibilidade' && (
                <Disponibilidade membros={membros} dia={segunda} irPara={setSegunda} versao={versao} />
              )}
              {aba === 'carga' && <CargaDaSemana membros={membros} dia={segunda} irPara={setSegunda} versao={versao} />}
              {aba === 'horas' && <HorasDoMes membros={membros} dia={mes} irPara={setMes} versao={versao} />}
            </Pagina>
          )}
        </Carga>
      )}
      {editor && (
        <MembroModal
          membro={editor.membro}
          onClose={() => setEditor(undefined)}
          onSaved={() => {
            setEditor(undefined);
            recarregar();
          }}
        />
      )}
    </Tela>
  );
}

type Props = {
  membros: readonly Membro[];
  versao: number;
  aoEditar: (membro: Membro) => void;
  verAgenda?: (tecnicoId: number) => void;
};

function Membros({ membros, versao, aoEditar, verAgenda }: Props) {
  const hoje = useHoje();
  const jobsDe = useCarga((bd) => lerJobsDoDia(bd, hoje), { filtros: [hoje, versao] }).dados;
  if (membros.length === 0)
    return (
      <EmptyState
        icon="account-group-outline"
        title="Nenhum membro"
        description="Adicione membros da equipe pelo botão ＋"
      />
    );
  return SITUACOES_DO_MEMBRO.filter(({ key }) => membros.some(({ status }) => status === key)).map(
    ({ key, grupo, label, cor }) => (
      <Coluna key={key}>
        <Texto tipo="rotulo" role="heading">
          {grupo}
        </Texto>
        {membros
          .filter(({ status }) => status === key)
          .map((membro) => {
            const { id, nome, cargo, telefone, tecnico_id } = membro;
            const jobs = jobsDe?.(nome, hoje);
            return (
              <Cartao key={id} rente>
                <Linha gap={0} style={{ paddingRight: spacing.sm }}>
                  <Toque onPress={() => aoEditar(membro)} style={{ flex: 1 }}>
                    <Linha gap="md" style={{ padding: spacing.md, paddingRight: 0 }}>
                      <Sinal membro={membro} />
                      <Coluna flex gap={2}>
                        <Texto tipo="destaque" linhas={1}>
                          {nome}
                        </Texto>
                        <Linha>
                          <Badge size="sm" tom={cor} label={label} />
                          <Texto tipo="legenda" linhas={1} flex>
                            {cargo}
                          </Texto>
                        </Linha>
                        <Linha quebra style={{ rowGap: 0 }}>
                          {telefone ? <Texto tipo="legenda">{telefone}</Texto> : null}
                          {jobs ? (
                            <Texto tipo="legenda" peso="bold" cor="marca">{`${plural(jobs, 'job')} hoje`}</Texto>
                          ) : null}
                        </Linha>
                      </Coluna>
                    </Linha>
                  </Toque>
                  {verAgenda && tecnico_id ? (
                    <BotaoDeIcone
                      icone="calendar-outline"
                      cor="marca"
                      rotulo={`Ver agenda de ${nome}`}
                      onPress={() => verAgenda(tecnico_id)}
                    />
                  ) : null}
                  <Ico name="chevron-right" size={20} color="apagado" />
                </Linha>
              </Cartao>
            );
          })}
      </Coluna>
    ),
  );
}
