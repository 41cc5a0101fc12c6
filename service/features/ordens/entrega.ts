import type { Armazem, Registro } from '@service/base/armazem';
import { fechaAtendimento } from '@service/base/estados';
import type { EtapaDoServico } from '@/features/ordens/servico';
import { plural } from '@/ui/textos/formatos';

/** The order's visits that have not begun. */
export const visitasPorFazer = (armazem: Armazem, empresa: number, os: Registro) =>
  armazem
    .listar(empresa, 'agenda_visitas')
    .filter((visita) => visita.origem_tipo === 'os' && visita.origem_id === os.id)
    .filter(({ status }) => status === 'agendado' || status === 'confirmado');

/** A step that is done once there is one of something. */
type Contada = { chave: string; titulo: string; quantos: number; oQue: string; porque: string; acao: string };

/** What stands between the order and a client who has everything. */
export function etapasDaEntrega(armazem: Armazem, empresa: number, os: Registro): EtapaDoServico[] {
  const partes = (tabela: string) => armazem.filhos(empresa, tabela, [os.id]);
  const fechada = fechaAtendimento(String(os.status));
  const visitas = fechada ? [] : visitasPorFazer(armazem, empresa, os);
  const confirmada = visitas.every(({ status }) => status === 'confirmado');
  const obrigatorias = partes('os_checklist').filter(({ obrigatorio }) => obrigatorio);
  const faltam = obrigatorias.filter(({ concluido }) => !concluido).map(({ item }) => item);
  const comPrazo = partes('os_equipamentos').filter(({ garantia_meses }) => Number(garantia_meses) > 0).length;
  const contada = ({ chave, titulo, quantos, oQue, porque, acao }: Contada) => ({
    chave,
    titulo,
    porque,
    feito: quantos > 0,
    detalhe: quantos > 0 ? plural(quantos, oQue) : null,
    acao: quantos > 0 ? 'Ver' : acao,
  });
  return [
    visitas.length > 0 && {
      chave: 'confirmacao',
      titulo: 'Visita confirmada',
      feito: confirmada,
      porque: 'Evita a viagem perdida',
      acao: confirmada ? null : 'Confirmar',
    },
    obrigatorias.length > 0 && {
      chave: 'checklist',
      titulo: 'Tarefas obrigatórias',
      obrigatorio: true,
      feito: faltam.length === 0,
      porque: `Falta: ${faltam.join(', ')}`,
    },
    contada({
      chave: 'fotos',
      titulo: 'Fotos do serviço pronto',
      quantos: partes('os_fotos').length,
      oQue: 'foto',
      porque: 'Provam como o serviço ficou',
      acao: 'Tirar',
    }),
    contada({
      chave: 'equipamentos',
      titulo: 'Equipamentos instalados',
      quantos: partes('os_equipamentos').length,
      oQue: 'registrado',
      porque: 'Série e local de cada um',
      acao: 'Registrar',
    }),
    {
      chave: 'assinatura',
      titulo: 'Assinatura do cliente',
      feito: Boolean(os.assinado_em),
      porque: 'Confirma o recebimento',
      detalhe: os.assinado_em ? `Coletada, ${os.assinado_por}` : null,
      acao: os.assinado_em ? 'Ver' : 'Coletar',
    },
    comPrazo > 0 && {
      chave: 'garantia',
      titulo: 'Garantia',
      feito: fechada,
      porque: 'Começa na conclusão',
      detalhe: fechada ? `Em vigor para ${plural(comPrazo, 'equipamento')}` : null,
      acao: fechada ? null : 'Entender',
    },
    fechada && {
      chave: 'avaliacao',
      titulo: 'Avaliação do cliente',
      feito: Boolean(os.avaliacao_nota),
      porque: 'O cliente ainda não avaliou',
      detalhe: os.avaliacao_nota ? `Nota ${os.avaliacao_nota} de 5` : null,
      acao: os.avaliacao_nota ? null : 'Pedir',
    },
  ].filter((etapa) => etapa !== false);
}
