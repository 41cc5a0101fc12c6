import { diaCivilISO } from '@/core/datas';
import { juntar, MESES } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';

/** Of a month written YYYY-MM. */
export function mesAnterior(mes: string) {
  const [ano = 0, numero = 1] = mes.split('-').map(Number);
  return diaCivilISO(new Date(ano, numero - 2, 15)).slice(0, 7);
}

/** The last day on which a warranty counts as about to end. */
export const fimDaJanelaDeGarantias = () => diaCivilISO(new Date(Date.now() + 30 * 86_400_000));

const DIAS = ['domingo', 'segunda', 'terça', 'quarta', 'quinta', 'sexta', 'sábado'];

/** The two lines at the head of the home page. */
export function saudar(agora: Date, nome?: string | null, empresa?: string | null) {
  const hora = agora.getHours();
  const saudacao = hora < 12 ? 'Bom dia' : hora < 18 ? 'Boa tarde' : 'Boa noite';
  return {
    primeira: `${saudacao}, ${primeiroNome(nome) || 'você'}`,
    segunda: juntar([empresa, `${DIAS[agora.getDay()]}, ${agora.getDate()} de ${MESES[agora.getMonth()]}`]),
  };
}
