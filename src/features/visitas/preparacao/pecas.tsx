import { type ComponentProps, createContext, type ReactNode, useContext } from 'react';
import { Input, type InputProps } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import type { Cor } from '@/ui/tema/cores';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Chip } from '@/ui/widgets/Chip';
import { Texto, type TextoProps } from '@/ui/widgets/Texto';
import type { Ativo } from './tipos';

/** While a card works, every control within it rests. */
export const Ocupado = createContext(false);

export const Botao = (props: ComponentProps<typeof Button>) => (
  <Button variant="secondary" {...props} disabled={useContext(Ocupado)} />
);

export const Caixinha = (props: ComponentProps<typeof Marcacao>) => (
  <Marcacao {...props} disabled={useContext(Ocupado)} />
);

type PropsDoCampo = InputProps & { rotulo: string; valor: string | undefined; aoMudar: (texto: string) => void };

/** The label stands above: these are too long for the inside of a field. It begins one line high. */
export const Campo = ({ rotulo, valor = '', aoMudar, containerStyle, editable = true, ...campo }: PropsDoCampo) => (
  <Coluna gap="xs" style={containerStyle}>
    <Texto tipo="legenda" peso="semibold" aria-hidden>
      {rotulo}
    </Texto>
    <Input
      accessibilityLabel={rotulo}
      value={valor}
      onChangeText={aoMudar}
      editable={!useContext(Ocupado) && editable}
      multiline
      style={{ minHeight: 48 }}
      {...campo}
    />
  </Coluna>
);

/** For a name, a search or a measure. */
export const CampoCurto = (props: PropsDoCampo) => <Campo maxLength={160} multiline={false} {...props} />;

type PropsDasOpcoes<K> = {
  rotulo: string;
  /** The label is only for screen readers. */
  discreto?: boolean;
  opcoes: readonly (readonly [chave: K, nome: string])[];
  valor: K | undefined;
  aoMudar: (chave: K) => void;
  cores?: (chave: K) => Cor | undefined;
};

/** One of several, each large enough for a gloved finger. */
export function Opcoes<K>({ rotulo, discreto, opcoes, valor, aoMudar, cores }: PropsDasOpcoes<K>) {
  const ocupado = useContext(Ocupado);
  return (
    <Coluna role="radiogroup" aria-label={rotulo}>
      {!discreto && <Texto peso="bold">{rotulo}</Texto>}
      <Linha quebra style={{ alignItems: 'stretch' }}>
        {opcoes.map(([chave, nome]) => (
          <Chip
            key={String(chave)}
            grande
            label={nome}
            cor={cores?.(chave)}
            selected={chave === valor}
            disabled={ocupado}
            onPress={() => aoMudar(chave)}
          />
        ))}
      </Linha>
    </Coluna>
  );
}

export const opcoesDe = <K extends string>(tabela: Readonly<Record<K, string>>) =>
  Object.entries(tabela) as [K, string][];

/** One entry of a card's list, beneath a hairline. */
export const Entrada = ({ children }: { children: ReactNode }) => (
  <Coluna gap="md">
    <Divisa />
    <Coluna gap={6}>{children}</Coluna>
  </Coluna>
);

/** A line that shows only when it has a value; `antes` is what leads up to it. */
export const Frase = ({
  antes = '',
  valor,
  ...texto
}: TextoProps & { antes?: string; valor?: string | null | false }) =>
  valor ? <Texto {...texto}>{antes + valor}</Texto> : null;

export type Nota = { texto: string; falha?: boolean };

export const Recado = ({ nota }: { nota: Nota | undefined }) =>
  nota ? <Aviso tom={nota.falha ? 'aviso' : 'info'} texto={nota.texto} /> : null;

export const contem = (partes: readonly (string | null | undefined)[], busca: string) =>
  juntar(partes, ' ').toLocaleLowerCase().includes(busca.toLocaleLowerCase());

export const partesDoAtivo = (ativo: Partial<Ativo> = {}) => [
  ativo.tipo,
  ativo.fabricante,
  ativo.modelo,
  ativo.numero_serie,
  ativo.local_instalacao,
];

/** Lists of assets, procedures and documents show no more than this; a search finds the rest. */
export const POR_BUSCA = 20;
