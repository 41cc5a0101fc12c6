import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Ordem } from '@/negocio/ordens/registros';
import { rotuloDe } from '@/negocio/ordens/regras';
import { nomeDaOs } from '@/registros/numeros';
import { fechaAtendimento, osEncerrada, SITUACOES_DA_OS } from '@/registros/status/ordens';
import { EscolhaSheet, type Opcao } from '@/ui/folhas/EscolhaSheet';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { Execucao, FolhaDaOs } from './useExecucao';

type Props = { os: Ordem; folha?: FolhaDaOs; mostrar: (folha?: FolhaDaOs) => void; execucao: Execucao };
type Entrada = Omit<Opcao, 'key'> & { se?: boolean; fazer: () => void };

/** The order's further actions, and the sheet that changes its status. */
export function MenuDaOs({ os, folha, mostrar, execucao }: Props) {
  const abrir = useAbrir();
  const { temAcesso } = useModuloAccess();
  const { id } = os;
  const status = os.status ?? 'aberta';
  const situacao = rotuloDe(SITUACOES_DA_OS, status);
  const emAberto = !osEncerrada(status);
  const fechar = () => mostrar(undefined);
  const entradas: Entrada[] = [
    {
      label: 'Emitir recibo',
      icone: 'receipt-text',
      se: fechaAtendimento(status) && temAcesso('recibos'),
      fazer: () => abrir('ReciboCreate', { id_os: id }),
    },
    { label: 'Pausar OS', icone: 'pause', se: emAberto && status !== 'pausada', fazer: execucao.pausarServico },
    { label: 'Retomar OS', icone: 'play', se: status === 'pausada', fazer: execucao.iniciarServico },
    {
      label: 'Mudar situação',
      descricao: situacao,
      icone: 'swap-horizontal',
      se: status !== 'cancelada',
      fazer: () => mostrar('situacao'),
    },
    { label: 'Link de conclusão (assinatura)', icone: 'draw', fazer: () => abrir('OSSignature', { id }) },
    { label: 'Documento da OS', icone: 'file-pdf-box', fazer: () => abrir('OSPDF', { id }) },
    { label: 'Editar dados da OS', icone: 'pencil', fazer: () => abrir('OSEdit', { id }) },
    {
      label: 'Cancelar OS',
      icone: 'close-circle-outline',
      perigo: true,
      se: emAberto,
      fazer: () => execucao.mudarStatus('cancelada'),
    },
  ];

  if (folha === 'situacao')
    return (
      <EscolhaSheet
        visible
        titulo="Mudar situação"
        subtitulo={`Hoje: ${situacao}`}
        opcoes={SITUACOES_DA_OS.filter(({ key }) => ![status, 'pausada', 'cancelada'].includes(key))}
        onSelect={(novo) => {
          fechar();
          void execucao.mudarStatus(novo);
        }}
        onClose={fechar}
      />
    );
  if (folha !== 'menu') return null;
  return (
    <EscolhaSheet
      visible
      titulo={nomeDaOs(os.numero)}
      subtitulo={os.titulo ?? undefined}
      opcoes={entradas.flatMap((entrada, key) => (entrada.se === false ? [] : [{ ...entrada, key }]))}
      onSelect={(key) => {
        fechar();
        entradas[key]?.fazer();
      }}
      onClose={fechar}
    />
  );
}
