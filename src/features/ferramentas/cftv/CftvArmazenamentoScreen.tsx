/*
 * Shows a form for a camera recording setup and, from the same values, how many days of video fit
 * on the disk. The values are kept under the key "cftv-armazenamento", and `campo` hands each
 * input its value and change handler. No result is stored: a changed input leads to a new render,
 * which works out the days and the tip again.
 */
import { COMPRESSOES, quadros, resolucoes } from '@/engenharia/motores/cameras';
import { Trecho } from '@/ui/widgets/Texto';
import { useAcento } from '../pecas/acento';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Dica } from '../pecas/Dica';
import { PickerModal } from '../pecas/PickerModal';
import { Seg } from '../pecas/Seg';
import { Stepper } from '../pecas/Stepper';
import { useValoresSalvos } from '../useValoresSalvos';
import { diasDeGravacao, gbPara30Dias, PADRAO } from './armazenamento';

const RESOLUCOES = resolucoes({ '1080p': ' — mais comum', '4K': '  (Ultra HD)' });
const QUADROS = quadros({ 15: ' — recomendado', 30: ' — fluido' });
/**
 * The label writes ".000" as text, which suits whole terabytes: 2 gives "2 TB  (2.000 GB)" with
 * the value 2000, the default disk. Half a terabyte would read "0.5.000 GB", so 500 GB has its own
 * entry.
 */
const DISCOS = [
  { label: '500 GB', value: 500 },
  ...[1, 2, 3, 4, 6, 8, 10, 12].map((tb) => ({ label: `${tb} TB  (${tb}.000 GB)`, value: tb * 1000 })),
];

export function CftvArmazenamentoScreen() {
  const { valores, campo } = useValoresSalvos('cftv-armazenamento', PADRAO);
  return (
    <Calculadora
      categoria="cftv"
      icone="content-save-outline"
      titulo="Armazenamento em HD"
      subtitulo="Dias de gravação para seu DVR/NVR"
      resultado={diasDeGravacao(valores)}
      depois={<Para30Dias {...valores} />}
    >
      <Cartao titulo="DADOS DE ENTRADA">
        <Stepper label="Número de câmeras" min={1} max={64} {...campo('cameras')} />
        <PickerModal label="Resolução das câmeras" options={RESOLUCOES} {...campo('resolucao')} />
        <Seg label="COMPRESSÃO" opts={COMPRESSOES} {...campo('compressao')} />
        <PickerModal label="FPS (quadros por segundo)" options={QUADROS} {...campo('fps')} />
        <Stepper label="Horas de gravação por dia" min={1} max={24} suffix="h" {...campo('horas')} />
        <PickerModal label="Tamanho do HD" options={DISCOS} {...campo('hdGb')} />
      </Cartao>
    </Calculadora>
  );
}

/**
 * Takes the whole form, yet `gbPara30Dias` replaces resolution and compression with 1080p and
 * H.265, so picking others leaves this figure alone while cameras, hours and FPS move it. JSX
 * drops line breaks, hence the explicit spaces.
 */
function Para30Dias(entradas: typeof PADRAO) {
  const { texto } = useAcento();
  return (
    <Dica>
      💡 <Trecho peso="extrabold">Dica:</Trecho> Para 30 dias com {entradas.cameras} câmeras 1080p H.265 a{' '}
      {entradas.horas}
      h/dia, você precisa de{' '}
      <Trecho peso="extrabold" cor={texto}>
        {gbPara30Dias(entradas).toFixed(0)} GB
      </Trecho>{' '}
      de HD.
    </Dica>
  );
}
