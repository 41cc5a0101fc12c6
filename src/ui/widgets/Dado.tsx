import { comLargura } from '@/ui/campos/LadoALado';
import type { Cor } from '@/ui/tema/cores';
import { fontSize } from '@/ui/tema/tema';
import { Coluna, Linha, letrasGrandes } from './Arranjo';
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
  // The room of its longest piece: an amount that does not fit beside the name takes the next line, and never breaks.
  const letras = Math.max(
    ...String(valor)
      .split(' ')
      .map(({ length }) => length),
  );
  const tamanho = forte ? 'xl' : 'base';
  return (
    <Linha quebra topo={!forte} gap="md" style={{ rowGap: 0 }}>
      <Texto
        cor={forte ? 'texto' : 'secundario'}
        peso={forte ? 'bold' : undefined}
        style={!letrasGrandes() && { maxWidth: '60%' }}
      >
        {rotulo}
      </Texto>
      <Texto
        selectable={!cor}
        cor={cor}
        tamanho={tamanho}
        peso={forte ? 'extrabold' : 'semibold'}
        style={[comLargura(letras * fontSize[tamanho] * 0.6), { textAlign: 'right' }]}
      >
        {valor}
      </Texto>
    </Linha>
  );
}
