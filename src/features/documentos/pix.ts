import { soDigitos, validateCPF } from '@/ui/textos/mascaras';

// The static BR Code: fields of identifier, length and value, closed by a checksum.

type Cobranca = {
  chave?: string | null;
  nome: string;
  cidade: string;
  valor?: number | null;
  descricao?: string | null;
  txid?: string | null;
};

const MAIOR_CAMPO = 99;

const tlv = (id: string, valor: string) => `${id}${String(valor.length).padStart(2, '0')}${valor}`;

/** CRC-16/CCITT-FALSE. */
export function crc16(texto: string): string {
  let crc = 0xffff;
  for (let i = 0; i < texto.length; i++) {
    crc ^= (texto.charCodeAt(i) & 0xff) << 8;
    for (let bit = 0; bit < 8; bit++) crc = (crc & 0x8000 ? (crc << 1) ^ 0x1021 : crc << 1) & 0xffff;
  }
  return crc.toString(16).toUpperCase().padStart(4, '0');
}

const sanitize = (texto: string, maximo: number) =>
  texto
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^A-Za-z0-9 ]/g, ' ')
    .trim()
    .slice(0, maximo);

/** A key read wrongly is somebody else's key: parentheses mean a telephone, whatever its digits add up to. */
export function normalizarChavePix(chave: string | null | undefined): string {
  const texto = chave?.trim() ?? '';
  if (/[^\d.\-/()\s+]/.test(texto)) return texto;
  const digitos = soDigitos(texto);
  const { length } = digitos;
  if (length === 14 || (length === 11 && !/[()]/.test(texto) && validateCPF(digitos))) return digitos;
  if (length === 12 && digitos.startsWith('55')) return `+${digitos}`;
  return length >= 10 && length <= 13 ? `+55${digitos.slice(-11)}` : texto;
}

export function generatePixPayload({ chave, nome, cidade, valor, descricao, txid }: Cobranca): string {
  const conta = tlv('00', 'BR.GOV.BCB.PIX') + tlv('01', normalizarChavePix(chave));
  const recado = descricao?.slice(0, Math.max(0, Math.min(72, MAIOR_CAMPO - conta.length - 4)));
  const campos = [
    tlv('00', '01'),
    tlv('26', recado ? conta + tlv('02', recado) : conta),
    tlv('52', '0000'),
    tlv('53', '986'),
    valor && valor > 0 ? tlv('54', valor.toFixed(2)) : '',
    tlv('58', 'BR'),
    tlv('59', sanitize(nome, 25) || 'N/A'),
    tlv('60', sanitize(cidade, 15) || 'BRASIL'),
    tlv('62', tlv('05', txid ?? '***')),
    '6304',
  ].join('');
  return campos + crc16(campos);
}
