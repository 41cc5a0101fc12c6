import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { horaMin } from '@/core/horas';
import { agendarOsLocal } from '@/features/visitas/agendarOs';
import { checarConflitoAgenda } from '@/negocio/agenda/conflito';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { Input } from '@/ui/campos/Input';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { Acento, useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { DataEHora } from '../campos/DataEHora';
import { Miolo } from '../campos/Miolo';
import { TecnicoPicker } from '../campos/TecnicoPicker';
import { AvisoAgenda } from '../compromisso/Dicas';
import { depois } from '../depois';
import { type EquipeEscolhida, QuemVai } from '../equipes/QuemVai';
import { CORES_FONTE } from '../eventos';
import { acertarLembrete } from '../lembretes';
import { perguntarConflito } from '../perguntarConflito';
import { carregarTecnicos, tecnicoDe } from '../tecnicos';
import { buscarOsAbertas, duracaoDaOs, horarioProposto, type OsParaAgendar } from './ordens';

type Props = { selDate: string; onClose: () => void; onSaved: () => unknown };

/** Gives an order its visit. Open while it has an order; `onSaved` is to close it. */
export const AgendarOSModal = ({ osInicial, ...props }: Props & { osInicial: OsParaAgendar | null | undefined }) =>
  osInicial ? (
    <Acento value={CORES_FONTE.os}>
      <Agendamento key={osInicial.id} osInicial={osInicial} {...props} />
    </Acento>
  ) : null;

function Agendamento({ osInicial, selDate, onClose, onSaved }: Props & { osInicial: OsParaAgendar }) {
  const { modo } = useModoOperacao();
  const { cheio } = useTom();
  const tecnicos = useCarga(carregarTecnicos).dados ?? [];
  const { encaixe } = osInicial;
  const [os, setOs] = useState(osInicial);
  const [buscando, setBuscando] = useState(false);
  const [proposto] = useState(() => horarioProposto(osInicial, selDate));
  const [quando, setQuando] = useState(proposto);
  const [tecnicoId, setTecnicoId] = useState(encaixe?.tecnicoId ?? osInicial.tecnico_id ?? null);
  const [equipe, setEquipe] = useState<EquipeEscolhida | null>(null);
  const { data, hora } = quando;
  const duracao = duracaoDaOs(os);

  const escolher = (outra: OsParaAgendar) => {
    setOs(outra.id === osInicial.id ? osInicial : outra);
    if (!equipe) setTecnicoId(outra.tecnico_id ?? null);
    setBuscando(false);
  };
  const escolherEquipe = (escolhida: EquipeEscolhida | null) => {
    setEquipe(escolhida);
    if (escolhida) setTecnicoId(escolhida.tecnicoId);
  };

  const salvar = useAcao(
    async () => {
      const bd = await getDb();
      const nome = tecnicoDe(await carregarTecnicos(bd), tecnicoId)?.nome ?? null;
      const quem = { id: tecnicoId, nome: nome ?? os.tecnico_nome };
      const decisao = await perguntarConflito(
        await checarConflitoAgenda(bd, quem, data, hora, duracao, { fonte: 'os', id: os.id }),
      );
      if (!decisao) return;
      const visitaId = await agendarOsLocal(
        bd,
        os.id,
        data,
        hora,
        duracao,
        tecnicoId,
        nome,
        decisao.force,
        Boolean(os.nova_visita),
        (equipe ?? os.encaixe)?.auxiliares ?? null,
        os.retorno_de_visita_id ?? null,
        { escolha: 'manter', fim: '10:00', comHora: Boolean(encaixe) || hora !== proposto.hora },
        equipe?.equipeId ?? null,
      );
      await acertarLembrete(bd, 'agenda_visita', visitaId);
      await depois(onSaved);
    },
    { mensagem: 'Não foi possível agendar a OS.' },
  );
  const agendar = equipe ? `Marcar com a ${equipe.nome}` : 'Agendar';

  return (
    <Folha visible alta={buscando} onClose={onClose}>
      {buscando ? (
        <>
          <CabecalhoDaFolha titulo="Agendar OS" aoFechar={onClose} />
          <Busca aoEscolher={escolher} />
        </>
      ) : (
        <>
          <Linha gap={0} style={{ marginHorizontal: -10 }}>
            <BotaoDeIcone
              icone="arrow-left"
              rotulo="Escolher outra OS"
              cor="acento"
              onPress={() => setBuscando(true)}
            />
            <Texto
              tipo="destaque"
              peso="bold"
              role="heading"
              linhas={2}
              flex
            >{`OS #${os.numero || '—'} · ${os.cliente_nome || '—'}`}</Texto>
            <BotaoDeIcone icone="close" rotulo="Fechar" onPress={onClose} />
          </Linha>
          <Miolo>
            <DataEHora {...quando} aoMudar={(mudanca) => setQuando({ ...quando, ...mudanca })} />
            <AvisoAgenda dados={{ data, hora, tecnicoId, duracao, diaTodo: false }} />
            <QuemVai
              data={data}
              inicio={horaMin(hora)}
              duracao={duracao}
              modo={modo}
              valor={equipe}
              onChange={escolherEquipe}
            >
              <TecnicoPicker tecnicos={tecnicos} valor={tecnicoId} onChange={setTecnicoId} />
            </QuemVai>
          </Miolo>
          <Button
            title={salvar.ocupada ? 'Salvando…' : agendar}
            disabled={salvar.ocupada}
            onPress={salvar.executar}
            style={{ backgroundColor: cheio }}
          />
        </>
      )}
    </Folha>
  );
}

function Busca({ aoEscolher }: { aoEscolher: (os: OsParaAgendar) => void }) {
  const [texto, setTexto] = useState('');
  const ordens = useCarga((bd) => buscarOsAbertas(bd, texto, 30), { filtros: [texto] }).dados;
  const dica = 'Buscar por cliente ou número…';
  return (
    <>
      <Input autoFocus placeholder={dica} accessibilityLabel={dica} value={texto} onChangeText={setTexto} />
      <Miolo>
        {ordens?.map((os) => (
          <Toque key={os.id} onPress={() => aoEscolher(os)}>
            <Linha style={{ minHeight: ALVO }}>
              <Badge tom="acento" size="sm" label={`#${os.numero || os.id}`} />
              <Coluna flex gap={0}>
                <Texto peso="semibold" linhas={1}>
                  {os.cliente_nome || '—'}
                </Texto>
                {os.tecnico_nome ? <Texto tipo="legenda">{os.tecnico_nome}</Texto> : null}
              </Coluna>
            </Linha>
          </Toque>
        ))}
        {ordens?.length === 0 && (
          <Texto cor="secundario" centro>
            Nenhuma OS encontrada
          </Texto>
        )}
      </Miolo>
    </>
  );
}
