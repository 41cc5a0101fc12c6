/*
 * Adds up the bandwidth of one to four groups of like cameras and shows the link they need
 * together. The screen owns the list of groups, and a group card holds no state: it reports the
 * changed fields, the screen builds a new list, and the saved values feed the next render. Both
 * the figure on a card and the total come from the same per-group formula, so they agree apart
 * from rounding.
 */
import { StyleSheet } from 'react-native';
import { COMPRESSOES, quadros, resolucoes } from '@/engenharia/motores/cameras';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { Acrescentar } from '../pecas/Acrescentar';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { PickerModal } from '../pecas/PickerModal';
import { Seg } from '../pecas/Seg';
import { Stepper } from '../pecas/Stepper';
import { useValoresSalvos } from '../useValoresSalvos';
import { bandwidthNecessario, GRUPO_NOVO, type Grupo, mbpsDoGrupo, PADRAO } from './bandwidth';

/**
 * Built once at module level and shared by the group cards, not rebuilt on each render.
 */
const RESOLUCOES = resolucoes();
const QUADROS = quadros();

export function CftvBandwidthScreen() {
  const { valores, campo } = useValoresSalvos('cftv-bandwidth', PADRAO);
  // An edit replaces the whole list and finds its group by position, not by identity: adding twice
  // puts the same GRUPO_NOVO object in the list twice, and a comparison by identity would change
  // both. Removing the second of three groups moves the third up, so it is then shown as GRUPO 2.
  const { value: grupos, onChange: trocar } = campo('grupos');
  return (
    <Calculadora
      categoria="cftv"
      icone="satellite-uplink"
      titulo="Largura de Banda"
      subtitulo="Bandwidth total do sistema de câmeras"
      resultado={bandwidthNecessario(valores)}
    >
      {grupos.map((grupo, posicao) => (
        <GrupoDeCameras
          // biome-ignore lint/suspicious/noArrayIndexKey: a group is known by its position, and keeps no state.
          key={posicao}
          posicao={posicao + 1}
          grupo={grupo}
          onChange={(parte) => trocar(grupos.map((g, i) => (i === posicao ? { ...g, ...parte } : g)))}
          onRemover={grupos.length > 1 ? () => trocar(grupos.filter((_, i) => i !== posicao)) : undefined}
        />
      ))}
      {grupos.length < 4 && (
        <Acrescentar titulo="+ Adicionar grupo de câmeras" onPress={() => trocar([...grupos, GRUPO_NOVO])} />
      )}
      <Cartao titulo="REDE">
        <Stepper label="Eficiência da rede (%)" min={50} max={100} step={5} suffix="%" {...campo('eficiencia')} />
      </Cartao>
    </Calculadora>
  );
}

type Props = {
  /**
   * Counted from 1 for display; the list index stays in the parent's callbacks.
   */
  posicao: number;
  grupo: Grupo;
  /**
   * Carries just the changed fields. The parent spreads them over the old group, so `{ qtd: 6 }`
   * leaves resolution, compression and FPS as they were.
   */
  onChange: (parte: Partial<Grupo>) => void;
  /** Missing while it is the only one. */
  onRemover?: () => void;
};

/**
 * Removal depends on the callback being there: without it the card has no action, which keeps at
 * least one group in the list. The subtotal is before network efficiency, so the subtotals add up
 * to the gross bandwidth and not to the headline figure.
 */
function GrupoDeCameras({ posicao, grupo, onChange, onRemover }: Props) {
  const { resolucao, compressao, fps, qtd } = grupo;
  return (
    <Cartao
      titulo={`GRUPO ${posicao}`}
      acao={
        onRemover && (
          <Toque rotulo={`Remover grupo ${posicao}`} onPress={onRemover}>
            <Texto peso="bold" cor="perigo">
              Remover
            </Texto>
          </Toque>
        )
      }
    >
      <Stepper label="Quantidade de câmeras" min={1} max={64} value={qtd} onChange={(n) => onChange({ qtd: n })} />
      <PickerModal
        label="Resolução"
        options={RESOLUCOES}
        value={resolucao}
        onChange={(nova) => onChange({ resolucao: nova })}
      />
      <Seg
        label="COMPRESSÃO"
        opts={COMPRESSOES}
        value={compressao}
        onChange={(nova) => onChange({ compressao: nova })}
      />
      <PickerModal label="FPS" options={QUADROS} value={fps} onChange={(novo) => onChange({ fps: novo })} />
      <Nota style={estilos.parcial}>
        <Texto tipo="titulo" cor="acento">
          {mbpsDoGrupo(grupo).toFixed(2)} Mbps
        </Texto>
        <Texto cor="secundario">
          {qtd} câmera{qtd === 1 ? '' : 's'}
        </Texto>
      </Nota>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  parcial: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
});
