import { useState } from 'react';
import { diaCivilISO, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { DURACOES_COMPROMISSO } from '@/features/agenda/tipos';
import { slotsDoDia } from '@/negocio/agenda/horariosLivres';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import type { OrdemDoOrcamento } from '@/negocio/orcamentos/ordens';
import { alertar } from '@/platform/alertas';
import { numeroOS } from '@/registros/numeros';
import { DateInput } from '@/ui/campos/DateInput';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { agendarDaAprovacao, descartarOsDaAprovacao, type Marcacao, sugerirMarcacao } from '../ordens';

const DIAS = ['Hoje', 'Amanhã', 'Em 2 dias'];

const preencherSugestao = async (bd: Banco, tecnicoId: number | null) => ({
  sugestao: await sugerirMarcacao(bd, tecnicoId),
  tecnicos: await lerTecnicos(bd),
});

const quando = ({ data, hora }: Marcacao) => juntar([fmt.date(data), hora], ' às ');

type Props = { os: OrdemDoOrcamento; recarregar: () => Promise<void>; adiar: () => void };

/** Asks when the approved job is to be done. */
export function Agendar(props: Props) {
  const { dados } = useCarga((bd) => preencherSugestao(bd, props.os.tecnico_id));
  return dados ? <Pergunta {...props} {...dados} /> : null;
}

function Pergunta({
  os,
  recarregar,
  adiar,
  sugestao,
  tecnicos,
}: Props & Awaited<ReturnType<typeof preencherSugestao>>) {
  // Only the first suggestion counts: a later one would take away what is being chosen.
  const [marcacao, setMarcacao] = useState<Marcacao>(sugestao);
  const mudar = (mudanca: Partial<Marcacao>) => setMarcacao((antes) => ({ ...antes, ...mudanca }));
  const { data, hora, duracao, tecnicoId } = marcacao;
  const slots = useCarga(async (bd) => (data ? slotsDoDia(bd, data, tecnicoId, duracao) : []), {
    filtros: [data, tecnicoId, duracao],
  });
  const livres = slots.dados?.filter(({ livre }) => livre) ?? [];

  const agendar = useAcao(async () => {
    if (!data) return;
    await agendarDaAprovacao(await getDb(), os.id, marcacao);
    alertar('Agendado', `OS marcada para ${quando(marcacao)}.`);
    await recarregar();
  });
  const descartar = useAcao(async () => {
    if (
      !(await confirmar('Descartar OS', 'Descartar a OS criada por esta aprovação?', {
        sim: 'Descartar',
        destrutivo: true,
      }))
    )
      return;
    await descartarOsDaAprovacao(await getDb(), os.id);
    await recarregar();
  });

  return (
    <Cartao faixa="sucesso">
      <Coluna gap={2}>
        <Texto role="heading" tipo="titulo">
          Aprovado! Quando vamos executar?
        </Texto>
        <Texto cor="secundario">{`${numeroOS(os.numero)} criada — falta só a data.`}</Texto>
      </Coluna>
      <DateInput label="Data" value={data} onChangeValue={(dia) => mudar({ data: dia })} />
      <GrupoDeChips>
        {DIAS.map((rotulo, dias) => {
          const dia = somarDias(diaCivilISO(), dias);
          return <Chip key={rotulo} label={rotulo} selected={dia === data} onPress={() => mudar({ data: dia })} />;
        })}
      </GrupoDeChips>
      <Coluna>
        <Texto tipo="rotulo">HORÁRIOS LIVRES</Texto>
        {livres.length > 0 ? (
          <Fileira>
            {livres.map((slot) => (
              <Chip
                key={slot.hora}
                label={slot.hora}
                selected={slot.hora === hora}
                onPress={() => mudar({ hora: slot.hora })}
              />
            ))}
          </Fileira>
        ) : (
          slots.estado !== 'carregando' && <Texto cor="aviso">Sem horário livre neste dia — escolha outra data.</Texto>
        )}
      </Coluna>
      <Opcoes
        rotulo="DURAÇÃO"
        opcoes={DURACOES_COMPROMISSO}
        valor={duracao}
        aoMudar={(minutos) => mudar({ duracao: minutos })}
      />
      {tecnicos.length > 0 && (
        <Coluna>
          <Texto tipo="rotulo">QUEM EXECUTA</Texto>
          <Fileira>
            {tecnicos.map(({ id, nome }) => (
              <Chip key={id} label={nome} selected={id === tecnicoId} onPress={() => mudar({ tecnicoId: id })} />
            ))}
          </Fileira>
        </Coluna>
      )}
      {/* The chosen hour may be out of sight, or none of the free ones. */}
      {data ? <Texto tipo="destaque">{quando(marcacao)}</Texto> : null}
      <Linha quebra>
        <Button title="AGENDAR" loading={agendar.ocupada} onPress={agendar.executar} />
        <Button title="Depois" variant="ghost" size="sm" onPress={adiar} />
        <Link texto="Descartar OS" cor="perigo" onPress={descartar.executar} style={{ marginLeft: 'auto' }} />
      </Linha>
    </Cartao>
  );
}
