import { diaCivilISO, paraData } from '@/core/datas';

type Hora = string | null;
type Parada = {
  promessa?: { tipo: 'qualquer' | 'janela' | 'exato'; inicio?: Hora; fim?: Hora } | null;
  hora?: Hora;
  /** The civil day; that of the given time unless said. */
  data?: string | null;
};

/** Whole minutes after the time that the client was promised; null where nothing was promised. */
export function atrasoNaChegada({ promessa, hora, data }: Parada, agora: number): number | null {
  if (promessa?.tipo === 'qualquer') return null;
  const [, horas, minutos] = /^([01]\d|2[0-3]):([0-5]\d)/.exec(promessa?.fim ?? promessa?.inicio ?? hora ?? '') ?? [];
  const prometido = paraData(data ?? diaCivilISO(new Date(agora)));
  if (!horas || !prometido) return null;
  prometido.setHours(Number(horas), Number(minutos), 0, 0);
  return Math.max(0, Math.ceil((agora - prometido.getTime()) / 60_000));
}
