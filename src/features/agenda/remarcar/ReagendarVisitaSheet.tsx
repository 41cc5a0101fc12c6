import { useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { comoHora, horaMin, horaValida, ULTIMO_MINUTO } from '@/core/horas';
import { motivoDaFalha } from '@/core/session/recusa';
import { fullSync } from '@/core/sync/sincronizar';
import { estaAusente, lerFolgas } from '@/negocio/agenda/ocupacao';
import { podeReagendar } from '@/negocio/operacao/acesso';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { comOsUmaVez } from '@/registros/numeros';
import { HoraInput } from '@/ui/campos/HoraInput';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { Miolo } from '../campos/Miolo';
import { TecnicoPicker } from '../campos/TecnicoPicker';
import { AvisoAgenda } from '../compromisso/Dicas';
import { depois } from '../depois';
import { perguntarConflito } from '../perguntarConflito';
import { carregarTecnicos, tecnicoDe } from '../tecnicos';
import { JanelaChegadaField } from './JanelaChegadaField';
import { type ARemarcar, conflitoAoRemarcar, ficaSemHora, fonteDe, type NovoHorario, remarcar } from './remarcar';

const lerEquipe = async (bd: Banco, dia: string) => ({
  tecnicos: await carregarTecnicos(bd),
  folgas: (await lerFolgas(bd, dia))(dia),
});

/** The window that the client was promised, at the new start; else two hours. */
function fimProposto({ janela_inicio, chegada_ate }: ARemarcar, hora: string) {
  if (!horaValida(hora)) return '';
  const largura = janela_inicio && chegada_ate ? horaMin(chegada_ate) - horaMin(janela_inicio) : 120;
  return comoHora(Math.min(ULTIMO_MINUTO, horaMin(hora) + largura));
}

type Eventos = { onClose: () => void; onSaved: () => unknown };

/** Moves a visit, an order or an appointment to another day and time. Each opening begins with the record's own. */
export const ReagendarVisitaSheet = ({ visita, ...eventos }: Eventos & { visita: ARemarcar | null | undefined }) =>
  visita ? <Remarcacao key={`${fonteDe(visita)}:${visita.id}`} item={visita} {...eventos} /> : null;

function Remarcacao({ item, onClose, onSaved }: Eventos & { item: ARemarcar }) {
  const acesso = useModuloAccess();
  const { rota, suporte } = useModoOperacao();
  const [para, setPara] = useState<Omit<NovoHorario, 'chegadaAte'>>({
    data: item.data?.slice(0, 10) || diaCivilISO(),
    hora: (item.janela_inicio || item.hora || '09:00').slice(0, 5),
    escolha: 'manter',
  });
  const [fimDigitado, setFimDigitado] = useState<string>();
  const chegadaAte = fimDigitado ?? fimProposto(item, para.hora);
  const [titular] = useState(item.tecnico_id ?? null);
  const [tecnicoId, setTecnicoId] = useState(titular);
  const equipe = useCarga((bd) => lerEquipe(bd, para.data), { filtros: [para.data] }).dados;
  const trocou = tecnicoId !== titular;
  const faltaQuemVa = equipe && (!tecnicoDe(equipe.tecnicos, titular) || estaAusente(equipe.folgas, titular));
  const duracao = item.duracao_prevista_min || item.duracao_min || 60;
  const escolheQuemVai = !item.comp_local && !item.os_only && (faltaQuemVa || trocou);
  const mudar = (mudanca: Partial<typeof para>) => setPara((antes) => ({ ...antes, ...mudanca }));
  const pode = rota?.reagendar ?? (acesso.ehProprietario || podeReagendar(acesso, rota));

  const salvar = useAcao(
    async () => {
      const bd = await getDb();
      const tecnico = trocou
        ? { id: tecnicoId, nome: tecnicoDe(equipe?.tecnicos ?? [], tecnicoId)?.nome ?? null }
        : undefined;
      const novo = { ...para, chegadaAte, tecnico };
      // The service checks again, so a check that fails here keeps nobody from moving a visit.
      const decisao = await perguntarConflito(await conflitoAoRemarcar(bd, item, novo).catch(() => null));
      if (!decisao) return;
      await remarcar(bd, item, novo, decisao.force);
      fullSync().catch(() => undefined); // the change waits in the queue
      await depois(onSaved);
      onClose();
    },
    {
      titulo: 'Não foi possível remarcar',
      mensagem: (erro) => motivoDaFalha(erro, 'Confira os dados.'),
    },
  );

  return (
    <Folha visible onClose={() => salvar.ocupada || onClose()}>
      <Linha entre>
        <Texto tipo="titulo" role="heading">
          {item.comp_local ? 'Mudar a data' : 'Remarcar visita'}
        </Texto>
        <Link texto="Fechar" disabled={salvar.ocupada} onPress={onClose} />
      </Linha>
      <Miolo>
        {item.titulo ? <Texto tipo="destaque">{comOsUmaVez(item.titulo)}</Texto> : null}
        {escolheQuemVai && (
          <TecnicoPicker tecnicos={equipe?.tecnicos ?? []} valor={tecnicoId} onChange={setTecnicoId} />
        )}
        <MiniCalendario value={para.data} onChange={(data) => mudar({ data })} />
        <AvisoAgenda
          dados={{ data: para.data, hora: para.hora, tecnicoId, duracao, diaTodo: ficaSemHora(item, para.escolha) }}
        />
        <HoraInput
          label="Início combinado"
          value={para.hora}
          onChangeValue={(hora) => mudar({ hora, ...(ficaSemHora(item, para.escolha) && { escolha: 'exato' }) })}
        />
        {!item.comp_local && !item.os_only && (
          <JanelaChegadaField
            editar
            disponivel={suporte?.promessa_chegada === true}
            value={para.escolha}
            onChange={(escolha) => mudar({ escolha })}
            fim={chegadaAte}
            onFim={setFimDigitado}
          />
        )}
        <Texto tipo="legenda">
          {item.comp_local
            ? 'A duração, o tipo e o responsável serão preservados.'
            : `${escolheQuemVai ? 'A duração será preservada' : 'A duração e os responsáveis serão preservados'}. A confirmação anterior será retirada; combine novamente com o cliente.`}
        </Texto>
      </Miolo>
      <Button
        title={item.comp_local ? 'Salvar nova data' : 'Salvar remarcação'}
        disabled={!pode}
        loading={salvar.ocupada}
        onPress={salvar.executar}
      />
    </Folha>
  );
}
