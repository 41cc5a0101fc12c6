import type { ReactNode } from 'react';
import Svg, { Circle, Path, Rect } from 'react-native-svg';

type Props = { size?: number; color?: string };

const desenho =
  (formas: (cheio: { fill: string; stroke: string }) => ReactNode) =>
  ({ size = 20, color = '#fff' }: Props) => (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={1.6}
      strokeLinecap="round"
    >
      {formas({ fill: color, stroke: 'none' })}
    </Svg>
  );

const Folha = () => <Rect x={4.5} y={2.5} width={15} height={19} rx={2.5} />;

const IcoClassico = desenho(() => (
  <>
    <Folha />
    <Path d="M7.5 7.5h9M7.5 10.5h9M7.5 13.5h9M7.5 16.5H13" />
  </>
));
const IcoModerno = desenho((cheio) => (
  <>
    <Folha />
    <Path d="M4.5 10.5V5A2.5 2.5 0 0 1 7 2.5h10A2.5 2.5 0 0 1 19.5 5v5.5z" {...cheio} />
    <Path d="M7.5 14.5h9" />
  </>
));
const IcoClean = desenho(() => (
  <>
    <Folha />
    <Path d="M7.5 12H14" />
  </>
));
const IcoCompacto = desenho(() => (
  <>
    <Rect x={6} y={5.5} width={12} height={13} rx={2.2} />
    <Path d="M8.8 10h6.4M8.8 13.5h3.8" />
  </>
));
const IcoCatalogo = desenho((cheio) => (
  <>
    <Folha />
    <Rect x={7.5} y={6} width={9} height={7} rx={1.4} {...cheio} />
    <Path d="M7.5 16.5h9" />
  </>
));
const IcoElite = desenho((cheio) => (
  <>
    <Folha />
    <Path d="M7.5 7h9" />
    <Circle cx={12} cy={14.5} r={3.6} />
    <Path
      d="M12 12.8L12.5 13.83 13.64 14 12.81 14.8 13.01 15.93 12 15.39 10.98 15.93 11.18 14.8 10.36 14 11.49 13.83z"
      {...cheio}
    />
  </>
));

/** A small page in each template's style. */
export const ICONES_TEMPLATE = {
  classic: IcoClassico,
  moderno: IcoModerno,
  clean: IcoClean,
  compact: IcoCompacto,
  catalogo: IcoCatalogo,
  elite: IcoElite,
};
