import type { Cor } from '@/ui/tema/cores';
import { Coluna, Linha } from './Arranjo';
import { Texto } from './Texto';

type Props = {
  rotulo: string;
  /** Without one, nothing is drawn. */
  valor: string | number | null | undefined;
  cor?: Cor;
  /** A total. */
  forte?: boolean;
  /** The value beneath its name: for long texts. */
  empilhado?: boolean;
};

/** A name at the left and its value at the right. */
export function Dado({ rotulo, valor, cor, forte, empilhado }: Props) {
  if (valor === null || valor === undefined || valor === '') return null;
  if (empilhado)
    return (
      <Coluna gap={2}>
        <Texto tipo="legenda">{rotulo}</Texto>
        <Texto selectable={!cor} cor={cor} peso={forte ? 'bold' : 'medium'}>
          {valor}
        </Texto>
      </Coluna>
    );
  return (
    <Linha topo={!forte} gap="md">
      <Texto cor={forte ? 'texto' : 'secundario'} peso={forte ? 'bold' : undefined} style={{ maxWidth: '60%' }}>
        {rotulo}
      </Texto>
      <Texto
        flex
        selectable={!cor}
        cor={cor}
        tamanho={forte ? 'xl' : undefined}
        peso={forte ? 'extrabold' : 'semibold'}
        style={{ minWidth: 0, textAlign: 'right' }}
      >
        {valor}
      </Texto>
    </Linha>
  );
}
