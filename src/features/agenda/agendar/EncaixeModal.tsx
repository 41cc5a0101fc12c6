import { useEffect, useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import { fraseDaFalha } from '@/core/session/recusa';
import { proximosHorarios } from '@/negocio/agenda/horariosLivres';
import { alertar } from '@/platform/alertas';
import { comOs } from '@/registros/numeros';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useCarga } from '@/ui/tela/useCarga';
import { juntar } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { Miolo } from '../campos/Miolo';
import type { TecnicoAgenda } from '../tecnicos';
import { DURACOES_COMPROMISSO } from '../tipos';
import { buscarOsAbertas, type Encaixe, type OsParaAgendar } from './ordens';

type Procura = { duracao: number; tecnicoId: number | null; os: OsParaAgendar | null; auxiliares: number[] };
type Props = { tecnicos: readonly TecnicoAgenda[]; onClose: () => void; onEscolher: (encaixe: Encaixe) => void };

async function procurar(bd: Banco, { duracao, tecnicoId, os, auxiliares }: Procura): Promise<Encaixe[]> {
  const destino = os?.latitude && os.longitude ? { lat: os.latitude, lng: os.longitude } : null;
  const horarios = await proximosHorarios(bd, duracao, tecnicoId, null, 6, destino, auxiliares);
  return horarios.map((horario) => ({ ...horario, osId: os?.id ?? null, auxiliares }));
}

/** When a job fits next. The choices stay for the next opening. */
export function EncaixeModal({ visible, ...props }: Props & { visible: boolean }) {
  const [procura, setProcura] = useState<Procura>({ duracao: 60, tecnicoId: null, os: null, auxiliares: [] });
  // Two quick taps may come before the first is drawn.
  const mudar = (mudanca: Partial<Procura>) => setProcura((antes) => ({ ...antes, ...mudanca }));
  return visible && <Busca {...props} procura={procura} mudar={mudar} />;
}

function Busca({
  tecnicos,
  onClose,
  onEscolher,
  procura,
  mudar,
}: Props & { procura: Procura; mudar: (mudanca: Partial<Procura>) => void }) {
  const { duracao, tecnicoId, os, auxiliares } = procura;
  const podeOs = useModuloAccess().temAcesso('os');
  const ordens = useCarga(async (bd) => (podeOs ? buscarOsAbertas(bd, '', 50) : []), { filtros: [podeOs] }).dados ?? [];
  const {
    estado,
    erro,
    dados: horarios = [],
  } = useCarga((bd) => procurar(bd, procura), { assunto: [JSON.stringify(procura)] });
  useEffect(() => {
    if (estado === 'falhou') alertar('Sugestão indisponível', fraseDaFalha(erro));
  }, [estado, erro]);

  const pessoas = tecnicos.map(({ id, nome }) => ({ key: id, label: primeiroNome(nome) }));
  const alternar = (id: number) =>
    mudar({ auxiliares: auxiliares.includes(id) ? auxiliares.filter((outro) => outro !== id) : [...auxiliares, id] });
  return (
    <Folha visible alta onClose={onClose}>
      <CabecalhoDaFolha titulo="Próximo horário livre" aoFechar={onClose} />
      <Miolo>
        <Coluna>
          <Texto tipo="rotulo">ATENDIMENTO, OPCIONAL</Texto>
          <Fileira>
            <Chip label="Sem destino definido" selected={!os} onPress={() => mudar({ os: null })} />
            {ordens.map((ordem) => (
              <Chip
                key={ordem.id}
                label={juntar([comOs(ordem.numero), ordem.cliente_nome])}
                selected={ordem.id === os?.id}
                onPress={() => mudar({ os: ordem, duracao: ordem.duracao_prevista_min || duracao })}
              />
            ))}
          </Fileira>
        </Coluna>
        <Opcoes
          rotulo="QUANTO TEMPO O SERVIÇO LEVA"
          opcoes={DURACOES_COMPROMISSO}
          valor={duracao}
          aoMudar={(nova) => mudar({ duracao: nova })}
        />
        <Opcoes<number | null>
          rotulo="COM QUEM"
          opcoes={[{ key: null, label: 'Quem estiver livre' }, ...pessoas]}
          valor={tecnicoId}
          aoMudar={(id) => mudar({ tecnicoId: id })}
        />
        {pessoas.length > 0 && (
          <GrupoDeChips rotulo="CONSIDERAR DISPONIBILIDADE DOS AUXILIARES">
            {pessoas.map(({ key, label }) => (
              <Chip
                key={key}
                role="checkbox"
                label={label}
                selected={auxiliares.includes(key)}
                onPress={() => alternar(key)}
              />
            ))}
          </GrupoDeChips>
        )}
        {auxiliares.length > 0 && (
          <Texto tipo="legenda">
            Ao agendar uma OS, esses auxiliares serão vinculados à visita. Confira também a equipe da OS.
          </Texto>
        )}
        {horarios.map((horario, i) => (
          <Cartao
            key={`${horario.data} ${horario.hora} ${horario.tecnicoId}`}
            faixa={i === 0 ? 'marca' : undefined}
            onPress={() => onEscolher(horario)}
            style={{ gap: 2 }}
          >
            <Linha>
              <Coluna flex gap={0}>
                <Texto tipo="destaque" peso="bold">
                  {horario.diaLabel}
                </Texto>
                <Texto peso="semibold" cor="marca">
                  {juntar([`${horario.hora} às ${horario.fim}`, horario.tecnicoNome])}
                </Texto>
              </Coluna>
              <Badge tom="marca" icone="calendar-plus" label="Agendar" />
            </Linha>
            {[horario.motivo, ...horario.lacunas].map((texto) => (
              <Texto key={texto} tipo="legenda" tamanho="xs">
                {texto}
              </Texto>
            ))}
          </Cartao>
        ))}
        {horarios.length === 0 && (
          <Texto cor="secundario" centro role="status">
            {estado === 'carregando'
              ? 'Procurando…'
              : 'Nenhum horário livre nos próximos 60 dias com esses filtros.\nTente uma duração menor ou outro técnico.'}
          </Texto>
        )}
      </Miolo>
    </Folha>
  );
}
