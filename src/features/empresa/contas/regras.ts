import { juntar } from '@/ui/textos/formatos';
import { maskCNPJ, maskCPF, soDigitos, validateCNPJ, validateCPF } from '@/ui/textos/mascaras';

export const TIPOS_CONTA = [
  { key: 'corrente', label: 'Conta Corrente' },
  { key: 'poupanca', label: 'Conta Poupança' },
  { key: 'pagamento', label: 'Conta Pagamento' },
  { key: 'investimento', label: 'Conta Investimento' },
  { key: 'salario', label: 'Conta Salário' },
] as const;

export const rotuloDoTipo = (tipo: string | null) => TIPOS_CONTA.find(({ key }) => key === tipo)?.label ?? tipo;

export const TEXTOS_DA_CONTA = [
  'apelido',
  'banco_codigo',
  'banco_nome',
  'agencia',
  'conta',
  'tipo_conta',
  'doc_titular',
  'chave_pix',
] as const;
type Campo = (typeof TEXTOS_DA_CONTA)[number];

export type ContaBancaria = Record<Campo, string | null> & { id: number; padrao: boolean };

/** What the form holds, and the service gets. */
export type DadosDaConta = Record<Campo, string> & { padrao: boolean };

export const abrirFormulario = (conta: Partial<ContaBancaria>): DadosDaConta => ({
  apelido: conta.apelido ?? '',
  banco_codigo: conta.banco_codigo ?? '',
  banco_nome: conta.banco_nome ?? '',
  agencia: conta.agencia ?? '',
  conta: conta.conta ?? '',
  tipo_conta: conta.tipo_conta ?? 'corrente',
  doc_titular: conta.doc_titular ?? '',
  chave_pix: conta.chave_pix ?? '',
  padrao: conta.padrao ?? false,
});

export const linhaDoBanco = ({ banco_codigo, banco_nome }: Pick<ContaBancaria, 'banco_codigo' | 'banco_nome'>) =>
  juntar([banco_codigo, banco_nome || 'Banco não informado'], ' – ');

export const maskAgencia = (texto: string) =>
  soDigitos(texto)
    .slice(0, 5)
    .replace(/^(\d{4})(\d)/, '$1-$2');

export function maskConta(texto: string) {
  const [numero, ...resto] = texto.toUpperCase().split('-');
  const digito = /[\dX]/.exec(resto.join(''))?.[0] ?? '';
  return soDigitos(numero).slice(0, 13) + (resto.length > 0 ? `-${digito}` : '');
}

export const maskTitular = (texto: string) => (soDigitos(texto).length <= 11 ? maskCPF(texto) : maskCNPJ(texto));

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

export function detectPixKeyType(digitada: string) {
  const chave = digitada.trim();
  if (validateCPF(chave)) return 'CPF';
  if (validateCNPJ(chave)) return 'CNPJ';
  if (/^[^\s@]+@[^\s@][^\s@.]*\.[^\s@]+$/.test(chave)) return 'E-mail';
  if (/^\+\d{10,14}$/.test(chave)) return 'Telefone';
  return UUID.test(chave) ? 'Chave aleatória' : null;
}

/** Why the form cannot be saved, if so. */
export function queixaDaConta({
  banco_nome,
  chave_pix,
  doc_titular,
}: DadosDaConta): [titulo: string, texto: string] | null {
  if (!banco_nome && !chave_pix.trim()) return ['Atenção', 'Informe pelo menos o banco ou a chave PIX.'];
  const { length } = soDigitos(doc_titular);
  if (length === 0 || validateCPF(doc_titular) || validateCNPJ(doc_titular)) return null;
  if (length === 11)
    return ['CPF inválido', 'Os dígitos verificadores do CPF não conferem. Verifique o número digitado.'];
  if (length === 14)
    return ['CNPJ inválido', 'Os dígitos verificadores do CNPJ não conferem. Verifique o número digitado.'];
  return ['Documento inválido', 'CPF deve ter 11 dígitos ou CNPJ 14 dígitos.'];
}
