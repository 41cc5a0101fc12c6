import { fmt } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { DiagnosticoRegras } from './diagnostico/regras';
import { Botao } from './pecas';
import type { EstadoDoDocumento, ResumoDaProntidao } from './prontidaoAtendimento';

/** Each line, and whether something is still to be done about it before leaving. */
function linhasDe(resumo: ResumoDaProntidao): [icone: NomeIcone, texto: string, falta: boolean][] {
  const { atualizado_em, equipamentos, fotos, fotos_locais, sem_envio, aguardando_pull, falhas } = resumo;
  const quantos = (qual: EstadoDoDocumento) => resumo.documentos.filter(({ estado }) => estado === qual).length;
  return [
    ['clipboard-pulse-outline', `Perfis de diagnóstico incluídos no app · revisão ${DiagnosticoRegras.versao}`, false],
    [
      'clock-outline',
      `Última consulta: ${atualizado_em ? fmt.datetime(atualizado_em) : 'ainda não recebida'}`,
      !atualizado_em,
    ],
    [
      'image-outline',
      `${equipamentos} equipamentos · ${fotos_locais} de ${fotos} fotos com arquivo local`,
      fotos_locais < fotos,
    ],
    [
      'cloud-upload-outline',
      `${sem_envio} respostas sem envio · ${aguardando_pull} recebidas aguardando confirmação no histórico · ${falhas} com aviso`,
      sem_envio > 0,
    ],
    [
      'file-document-outline',
      `${quantos('local')} PDFs locais · ${quantos('baixar')} PDFs para preparar · ${quantos('externo')} referências que exigem conexão · ${quantos('sem_arquivo')} documentos sem arquivo ou link`,
      quantos('baixar') > 0,
    ],
    resumo.historico_disponivel
      ? ['history', 'Inventário e recorte do histórico preparados.', false]
      : ['history', 'Histórico dos ativos ainda precisa de atualização.', true],
  ];
}

export const Disponibilidade = ({ resumo, aoConferir }: { resumo: ResumoDaProntidao; aoConferir: () => void }) => (
  <Cartao titulo="Disponibilidade neste aparelho" icone="cellphone-check">
    <Texto tipo="legenda">
      Esta conferência usa os dados e arquivos locais; não confirma conexão nem o envio de todas as alterações da OS.
    </Texto>
    {linhasDe(resumo).map(([icone, texto, falta]) => (
      <Linha key={icone} topo>
        <Ico name={icone} size={18} color={falta ? 'aviso' : 'sucesso'} />
        <Texto flex>{texto}</Texto>
      </Linha>
    ))}
    <Botao title="Conferir arquivos locais novamente" onPress={aoConferir} />
  </Cartao>
);
