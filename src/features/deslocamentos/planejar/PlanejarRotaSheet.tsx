import { useEffect, useRef, useState } from 'react';
import { HoraInput } from '@/ui/campos/HoraInput';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { useDialogo } from '@/ui/folhas/useDialogo';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { RigorRotaField } from '../config/RigorRotaField';
import { FolhaDaRota } from '../FolhaDaRota';
import { EnderecoRotaField } from './EnderecoRotaField';
import { PartidaRotaField } from './PartidaRotaField';
import { type Dia, type Escolhas, lerPadroes, montarPedido, PADROES } from './pedido';
import type { PedidoPlanejamento, PontoRota, RespostaPlanoRota } from './plano';
import { planejarRota, porQueNaoCalculou } from './servico';

const LOCAIS = [
  ['atual', 'No local do atendimento'],
  ['endereco', 'Outro endereço'],
] as const;
const TERMINOS = [
  ['ultimo', 'Último atendimento'],
  ['origem', 'Voltar à partida'],
  ['endereco', 'Outro endereço'],
] as const;

type Props = {
  dia: Dia;
  /** The start as the screen has it. */
  origemBase: boolean;
  origemEscolhida: PontoRota | null;
  onPlanejado: (resposta: RespostaPlanoRota, pedido: PedidoPlanejamento) => void;
  onClose: () => void;
};

/** Asks the service to plan the day. Drawn only while open: its choices, and an answer on its way, go with it. */
export function PlanejarRotaSheet({ dia, origemBase, origemEscolhida, onPlanejado, onClose }: Props) {
  const { dialogo, perguntar } = useDialogo();
  const padroes = useCarga(lerPadroes).dados ?? PADROES;
  const [mudadas, setMudadas] = useState<Partial<Escolhas>>({});
  const mudar = (novas: Partial<Escolhas>) => setMudadas((antes) => ({ ...antes, ...novas }));
  const escolhas: Escolhas = {
    ...padroes,
    modo: origemEscolhida ? 'endereco' : origemBase ? 'base' : 'auto',
    partida: origemEscolhida,
    incluir: true,
    local: 'atual',
    termino: 'ultimo',
    ...mudadas,
  };
  const { modo, partida, incluir, local, termino } = escolhas;

  const aberta = useRef(true);
  useEffect(
    () => () => {
      aberta.current = false;
    },
    [],
  );
  const entregar = useEstavel(onPlanejado);
  const calcular = useAcao(
    async () => {
      const pedido = montarPedido(escolhas, padroes, dia);
      const resposta = await planejarRota(pedido);
      if (!aberta.current) return;
      entregar(resposta, pedido);
      onClose();
    },
    { aoFalhar: (erro) => perguntar({ titulo: 'Não foi possível calcular', mensagem: porQueNaoCalculou(erro) }) },
  );

  const rotulos = {
    auto: dia.automatica?.rotulo || 'Origem automática',
    base: 'Endereço da empresa',
    endereco: partida?.rotulo || 'Escolha outro ponto',
  };
  const rodape = (
    <Coluna style={{ paddingTop: spacing.sm }}>
      <Texto tipo="legenda" centro>
        Ao confirmar, consultamos o serviço de mapas para comparar as sequências.
      </Texto>
      <Button
        title={dia.otimizar ? 'Calcular e comparar' : 'Calcular percurso'}
        loading={calcular.ocupada}
        onPress={calcular.executar}
      />
      {dialogo}
    </Coluna>
  );
  return (
    <FolhaDaRota titulo="Planejar o dia" onClose={onClose} rodape={rodape}>
      <Coluna gap="md" style={{ pointerEvents: calcular.ocupada ? 'none' : 'auto' }}>
        <Texto cor="secundario">
          {`${fmt.date(dia.data)} · Início da jornada ${padroes.jornada}. Horários padrão vêm da Agenda.`}
        </Texto>
        <PartidaRotaField
          rotulo={rotulos[modo]}
          ponto={partida ?? dia.automatica}
          disabled={calcular.ocupada}
          onAutomatico={() => mudar({ modo: 'auto', partida: null })}
          onBase={() => mudar({ modo: 'base', partida: null })}
          onEscolher={(ponto) => mudar({ modo: 'endereco', partida: ponto })}
        />
        <Divisa />
        <LinhaDeInterruptor titulo="Incluir almoço" valor={incluir} aoMudar={(valor) => mudar({ incluir: valor })} />
        {incluir && (
          <>
            <Linha topo>
              <HoraInput
                label="Horário"
                placeholder="12:00"
                keyboardType="number-pad"
                value={escolhas.horario}
                onChangeValue={(horario) => mudar({ horario })}
                containerStyle={{ flex: 1 }}
              />
              <Input
                label="Duração (min)"
                keyboardType="number-pad"
                value={escolhas.duracao}
                onChangeText={(duracao) => mudar({ duracao })}
                containerStyle={{ flex: 1 }}
              />
            </Linha>
            <GrupoDeChips>
              {LOCAIS.map(([chave, label]) => (
                <Chip key={chave} label={label} selected={local === chave} onPress={() => mudar({ local: chave })} />
              ))}
            </GrupoDeChips>
            {local === 'endereco' && (
              <EnderecoRotaField
                label="Onde você vai almoçar"
                inicial={escolhas.restaurante}
                onPonto={(restaurante) => mudar({ restaurante })}
              />
            )}
          </>
        )}
        <Divisa />
        <GrupoDeChips rotulo="Onde termina o dia">
          {TERMINOS.map(([chave, label]) => (
            <Chip key={chave} label={label} selected={termino === chave} onPress={() => mudar({ termino: chave })} />
          ))}
        </GrupoDeChips>
        {termino === 'endereco' && (
          <EnderecoRotaField label="Destino final" inicial={escolhas.final} onPonto={(final) => mudar({ final })} />
        )}
        <Divisa />
        <RigorRotaField
          titulo="Regra de atraso nesta prévia"
          value={escolhas.rigor}
          disabled={calcular.ocupada}
          onChange={(rigor) => mudar({ rigor })}
        />
        <Texto tipo="legenda">
          O retorno entra uma vez, ao final do dia. Horários marcados como fixos serão preservados. A prévia não altera
          seus atendimentos.
        </Texto>
      </Coluna>
    </FolhaDaRota>
  );
}
