/*
 * Adapts labelled values to `Segmentos`, using each value as its option's key, so the values in
 * one `opts` must be distinct.
 */
import { Segmentos } from '@/ui/widgets/Segmentos';

type Props<T> = { label?: string; value: T; opts: { label: string; value: T }[]; onChange: (value: T) => void };

/** One of a few, all in sight. */
export const Seg = <T extends string | number>({ label, value, opts, onChange }: Props<T>) => (
  <Segmentos
    rotulo={label}
    opcoes={opts.map((opcao) => ({ key: opcao.value, label: opcao.label }))}
    valor={value}
    aoMudar={onChange}
  />
);
