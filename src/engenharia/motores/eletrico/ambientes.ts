import { numero, type Valor } from '@/engenharia/motores/numeros';

type TipoAmbiente = 'banheiro' | 'molhado' | 'passagem' | 'seco';

/** The kind of a room, told from its name. */
export function tipoAmbiente(nome?: string | null): TipoAmbiente {
  const texto = nome ?? '';
  if (/banho|banheiro|lavabo|\bwc\b/i.test(texto)) return 'banheiro';
  if (/cozinha|copa|servi[çc]o|lavander/i.test(texto)) return 'molhado';
  if (/varanda|sacada|garag|hall|corredor|circula|escada|dep[oó]sito/i.test(texto)) return 'passagem';
  return 'seco';
}

interface PrevisaoAmbiente {
  tipo: TipoAmbiente;
  iluminacaoVA: number;
  tomadasQtd: number;
  tomadasVA: number[];
  fonte: string;
}

function contarTomadas(tipo: TipoAmbiente, area: number, perimetro: number): number {
  if (tipo === 'molhado') return Math.max(1, Math.ceil(perimetro / 3.5));
  if (tipo === 'seco' && area > 6) return Math.max(1, Math.ceil(perimetro / 5));
  return 1;
}

/** The least lighting and sockets of a room. */
export function previsaoAmbiente(o: { area?: Valor; perimetro?: Valor; nome?: string | null }): PrevisaoAmbiente {
  const area = numero(o.area) ?? 0;
  const tipo = tipoAmbiente(o.nome);
  const tomadasQtd = contarTomadas(tipo, area, numero(o.perimetro) ?? 0);
  const reforcadas = { banheiro: tomadasQtd, molhado: 3, passagem: 0, seco: 0 }[tipo];
  return {
    tipo,
    iluminacaoVA: area <= 6 ? 100 : 100 + 60 * Math.floor((area - 6) / 4),
    tomadasQtd,
    tomadasVA: Array.from({ length: tomadasQtd }, (_, i) => (i < reforcadas ? 600 : 100)),
    fonte: 'NBR 5410 item 9.5.2, por material didático. Falta conferir no texto licenciado.',
  };
}
