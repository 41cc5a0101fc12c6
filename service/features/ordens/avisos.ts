import type { Armazem, Registro } from '@service/base/armazem';
import { osEncerrada } from '@service/base/estados';
import { avisarProprietario, notificar } from '@service/features/notificacoes/rotas';

/** Tells a technician of an order that somebody else gave him, and the owner of one that somebody else concluded. */
export function avisarDaOs(armazem: Armazem, empresa: number, autor: Registro, os: Registro, antes?: Registro) {
  const dados = { os_id: os.id };
  const cliente = os.cliente_nome ?? os.numero;
  if (os.status === 'concluida' && antes?.status !== 'concluida') {
    const corpo = `${autor.nome} concluiu o atendimento de ${cliente}.`;
    avisarProprietario(armazem, empresa, autor.id, { tipo: 'os_status', titulo: 'Serviço concluído', corpo, dados });
  }
  if (osEncerrada(String(os.status)) || os.tecnico_id === antes?.tecnico_id) return;
  const usuario = Number(armazem.ler(empresa, 'tecnicos', Number(os.tecnico_id))?.usuario_id);
  const corpo = `Você vai atender ${cliente}. Confira o endereço e os materiais.`;
  if (usuario && usuario !== autor.id)
    notificar(armazem, empresa, usuario, { tipo: 'os_atribuida', titulo: 'Novo atendimento', corpo, dados });
}
