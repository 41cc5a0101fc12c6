import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';

/** The amount that stays in sight in a form's footer. */
export const Total = ({ rotulo, valor }: { rotulo: string; valor: string }) => (
  <Coluna gap={0} style={{ flexGrow: 1 }}>
    <Texto tipo="rotulo">{rotulo}</Texto>
    <Texto tipo="titulo">{valor}</Texto>
  </Coluna>
);
