import { plural } from '@/ui/textos/formatos';
import { Linha } from './Arranjo';
import { Texto } from './Texto';
import { Link } from './Toque';

/** How many rows a list shows and, while it is filtered, the way back to all of them. */
export const Resultados = ({ quantos, aoLimpar }: { quantos: number; aoLimpar?: () => void }) => (
  <Linha entre style={{ minHeight: 24 }}>
    <Texto tipo="legenda">{plural(quantos, 'resultado')}</Texto>
    {aoLimpar && <Link texto="Limpar filtros" onPress={aoLimpar} />}
  </Linha>
);
