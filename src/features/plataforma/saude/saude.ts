import { ler } from '../consultas';

export type Saude = {
  checado_em: string;
  response_ms: number;
  db: { ok: boolean; size_human?: string; response_ms?: number | null; erro?: string };
  agendador?: { ok: boolean; ultima_em: string | null; minutos_atras: number | null } | null;
  redis: { ok: boolean; erro?: string | null };
  disco: { uso_pct: number | null; free_human: string | null; total_human: string | null };
  cpu: { disponivel: boolean } & Record<'load_1' | 'load_5' | 'load_15', number | null>;
  ram: {
    php_mb: number;
    php_peak_mb: number;
    sistema?: { uso_pct: number; livre_mb: number; total_mb: number } | null;
  };
  fila: { failed: number | null };
  app: { env: string; debug: boolean; empresas: number; usuarios: number };
};

export const buscarSaude = () => ler<Saude>('/dev/saude');

export function statusGlobal({ db, redis, agendador, disco, fila, ram, cpu }: Saude) {
  if (!db.ok) return 'critico';
  const preocupa =
    !redis.ok ||
    (agendador && !agendador.ok) ||
    (disco.uso_pct ?? 0) >= 85 ||
    (fila.failed ?? 0) > 0 ||
    (ram.sistema?.uso_pct ?? 0) >= 90 ||
    (cpu.load_1 ?? 0) >= 3;
  return preocupa ? 'atencao' : 'ok';
}

const faixas = (amarelo: number, vermelho: number) => (valor: number) =>
  valor >= vermelho ? 'perigo' : valor >= amarelo ? 'aviso' : 'sucesso';

export const diskCor = faixas(75, 90);
export const ramCor = faixas(75, 90);
export const cpuCor = faixas(1.5, 3);
