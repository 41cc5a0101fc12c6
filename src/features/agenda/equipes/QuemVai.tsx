import { type ReactNode, useState } from 'react';
import { lerFolgas } from '@/negocio/agenda/ocupacao';
import { useCarga } from '@/ui/tela/useCarga';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import {
  blocosDaEquipe,
  cabeNaJanela,
  carregarEquipes,
  LARANJA,
  nomesDaEquipe,
  ocupacaoDoDia,
  textoDasFolgas,
} from './equipes';
import { ReguaDia } from './ReguaDia';

export type EquipeEscolhida = { equipeId: number; tecnicoId: number; auxiliares: number[]; nome: string };

type Props = {
  data: string;
  /** In minutes of the day. */
  inicio: number;
  duracao: number;
  /** Null while one person goes. */
  valor: EquipeEscolhida | null;
  onChange: (equipe: EquipeEscolhida | null) => void;
  modo: string | undefined;
  /** The picker of one person. */
  children: ReactNode;
};

const ABAS = [
  { key: 'equipe', label: 'Uma equipe' },
  { key: 'pessoa', label: 'Uma pessoa' },
];

/** One person, or a whole team, each team with its day. */
export function QuemVai({ data, inicio, duracao, valor, onChange, modo, children }: Props) {
  const equipes = useCarga(carregarEquipes).dados?.filter(({ membros }) => membros.length > 0) ?? [];
  const ocupacao = useCarga((bd) => ocupacaoDoDia(bd, data), { filtros: [data] }).dados ?? {};
  const folgas = useCarga(async (bd) => (await lerFolgas(bd, data))(data), { filtros: [data] }).dados ?? [];
  const [aba, setAba] = useState(valor ? 'equipe' : 'pessoa');
  if (modo !== 'independente' || equipes.length === 0) return children;

  const pedido = { ini: inicio, fim: inicio + duracao };
  const mudarAba = (nova: string) => {
    setAba(nova);
    if (nova === 'pessoa') onChange(null);
  };
  return (
    <Coluna gap="md">
      <Segmentos rotulo="Quem vai?" opcoes={ABAS} valor={aba} aoMudar={mudarAba} />
      {aba === 'pessoa'
        ? children
        : equipes.map((equipe) => {
            const { id, nome, cor } = equipe;
            const blocos = blocosDaEquipe(equipe, ocupacao);
            const deFolga = textoDasFolgas(equipe, folgas);
            const { cabe, texto } = deFolga ? { cabe: false, texto: deFolga } : cabeNaJanela(blocos, pedido);
            const [tecnicoId = 0, ...auxiliares] = equipe.membros.map((membro) => membro.id);
            const escolhida = valor?.equipeId === id;
            return (
              <Toque
                key={id}
                role="radio"
                aria-checked={escolhida}
                rotulo={`${nome}, ${nomesDaEquipe(equipe)}. ${texto}`}
                onPress={() => onChange({ equipeId: id, tecnicoId, auxiliares, nome })}
              >
                <Cartao faixa={cor} style={{ gap: 6 }}>
                  <Linha>
                    <Coluna flex gap={0}>
                      <Texto tipo="destaque">{nome}</Texto>
                      <Texto tipo="legenda">{nomesDaEquipe(equipe)}</Texto>
                    </Coluna>
                    <Ico
                      name={escolhida ? 'radiobox-marked' : 'radiobox-blank'}
                      size={24}
                      color={escolhida ? cor : 'secundario'}
                    />
                  </Linha>
                  <ReguaDia blocos={blocos} cor={cor} pedido={pedido} conflito={!cabe} />
                  <Texto peso="semibold" cor={cabe ? '#15803d' : LARANJA}>
                    {texto}
                  </Texto>
                </Cartao>
              </Toque>
            );
          })}
    </Coluna>
  );
}
