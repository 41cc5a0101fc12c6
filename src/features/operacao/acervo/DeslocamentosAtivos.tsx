import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { MapaTrajetoModal } from '@/features/deslocamentos/trajeto/MapaTrajetoModal';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { buscarViagens, descreverViagem, type Viagem } from './viagens';

const Viagens = createContext<readonly Viagem[]>([]);
const ESPERA = 400;

type Props = {
  /** Whether to ask at all; `undefined` while that is not known yet. */
  ativa: boolean | undefined;
  children: ReactNode;
};

/**
 * Asks who is on the way, for the `DeslocamentosAtivos` among the children. They wait a moment for the first answer: it
 * would push what stands beneath it away from under a finger.
 */
export function ComViagens({ ativa, children }: Props) {
  const { dados, estado } = useConsulta(buscarViagens, { aCada: 30_000, ativa: ativa ?? false });
  const [tarde, setTarde] = useState(false);
  useEffect(() => {
    const espera = setTimeout(() => setTarde(true), ESPERA);
    return () => clearTimeout(espera);
  }, []);
  if (ativa !== false && estado === 'carregando' && !tarde) return null;
  return <Viagens value={(ativa && dados) || []}>{children}</Viagens>;
}

/** The technicians who are on their way now. It draws nothing while there are none, or no signal. */
export function DeslocamentosAtivos() {
  const viagens = useContext(Viagens);
  const [noMapa, setNoMapa] = useState<Viagem>();
  return (
    <>
      {viagens.length > 0 && (
        <Coluna>
          <Texto role="heading" tipo="rotulo">
            A CAMINHO AGORA · {viagens.length}
          </Texto>
          {viagens.map((viagem) => (
            <CartaoDaViagem key={viagem.id_apontamento} viagem={viagem} onMapa={() => setNoMapa(viagem)} />
          ))}
        </Coluna>
      )}
      {noMapa && <MapaTrajetoModal visible {...descreverViagem(noMapa).mapa} onClose={() => setNoMapa(undefined)} />}
    </>
  );
}

function CartaoDaViagem({ viagem, onMapa }: { viagem: Viagem; onMapa: () => void }) {
  const { tempo, servico, endereco, posicao, recente, chegada, temMapa } = descreverViagem(viagem);
  return (
    <Cartao style={{ gap: spacing.sm, padding: spacing.md }}>
      <Coluna gap={2}>
        <Linha>
          <Ico name="car-outline" size={20} color="marca" />
          <Texto tipo="destaque" linhas={1} flex>
            {viagem.tecnico_nome || 'Técnico'}
          </Texto>
          <Texto cor="marca" peso="bold">
            {tempo}
          </Texto>
        </Linha>
        <Texto linhas={2}>{servico}</Texto>
        {endereco ? <Texto tipo="legenda">{endereco}</Texto> : null}
        <Texto tipo="legenda" cor={recente ? '#15803d' : '#b45309'}>
          {posicao}
        </Texto>
        {chegada && <Texto peso="semibold">{chegada}</Texto>}
      </Coluna>
      <Button
        title="Ver no mapa"
        icone="map-outline"
        size="sm"
        variant="outline"
        disabled={!temMapa}
        onPress={onMapa}
      />
    </Cartao>
  );
}
