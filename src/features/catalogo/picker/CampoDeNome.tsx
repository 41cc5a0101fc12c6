import { useEffect, useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { pull } from '@/core/sync/chegada/pull';
import { Input } from '@/ui/campos/Input';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Texto } from '@/ui/widgets/Texto';
import { listarMarcas, listarNomesDeCategorias, type Nome, sugerir } from './consultas';
import { Sugestao, Sugestoes } from './Sugestoes';

export type PropsDoNome = { value: string; onChange: (nome: string) => void };

/** The names on this phone, and again with what a download brings. */
export function useNomes(listar: (bd: Banco) => Promise<Nome[]>) {
  const { dados: nomes = [], recarregar } = useCarga(listar);
  const reler = useEstavel(recarregar);
  useEffect(() => void pull().then(reler, () => undefined), [reler]);
  return { nomes, reler };
}

type Props = PropsDoNome & {
  label: string;
  nomes: readonly Nome[];
  /** The row for a name that is not listed. */
  novo: { verbo: string; selo: string; aoEscolher: (nome: string) => void };
  maximo?: number;
  /** Shown while there is nothing to offer; with it, the box opens also then. */
  semNomes?: string;
};

/** Helps to type a name the way it is already written. */
export function CampoDeNome({ value, onChange, label, nomes, novo, maximo, semNomes }: Props) {
  const [aberto, setAberto] = useState(false);
  const digitado = value.trim();
  const { sugestoes, equivalente } = sugerir(nomes, value);
  const inedito = digitado !== '' && equivalente === undefined;
  const escolher = (acao: (nome: string) => void, nome: string) => () => {
    setAberto(false);
    acao(nome);
  };
  return (
    <Coluna gap="xs">
      <Input
        label={label}
        value={value}
        onChangeText={(texto) => {
          onChange(texto);
          setAberto(true);
        }}
        onFocus={() => setAberto(true)}
        onBlur={() => equivalente !== undefined && onChange(equivalente)}
      />
      {aberto && (inedito || sugestoes.length > 0 || semNomes !== undefined) && (
        <Sugestoes aoFechar={() => setAberto(false)}>
          {inedito && (
            <Sugestao onPress={escolher(novo.aoEscolher, digitado)}>
              <Texto cor="marca" peso="bold" flex>{`+ ${novo.verbo} "${digitado}"`}</Texto>
              <Badge size="sm" tom="marca" label={novo.selo} />
            </Sugestao>
          )}
          {sugestoes.slice(0, maximo).map(({ id, nome, telefone }) => (
            <Sugestao key={id ?? nome} onPress={escolher(onChange, nome)}>
              <Coluna flex gap={0}>
                <Texto>{nome}</Texto>
                {telefone ? <Texto tipo="legenda">{telefone}</Texto> : null}
              </Coluna>
            </Sugestao>
          ))}
          {sugestoes.length === 0 && !digitado && (
            <Sugestao>
              <Texto tipo="legenda">{semNomes}</Texto>
            </Sugestao>
          )}
        </Sugestoes>
      )}
    </Coluna>
  );
}

/** A new brand or category is created nowhere: it exists as the item's text. */
function NomeLivre({ listar, ...campo }: PropsDoNome & { label: string; listar: (bd: Banco) => Promise<Nome[]> }) {
  const { nomes } = useNomes(listar);
  return (
    <CampoDeNome
      {...campo}
      nomes={nomes}
      maximo={6}
      novo={{ verbo: 'Usar', selo: 'nova', aoEscolher: campo.onChange }}
    />
  );
}

export const MarcaPicker = (campo: PropsDoNome) => <NomeLivre {...campo} label="Marca" listar={listarMarcas} />;

export const CategoriaPicker = (campo: PropsDoNome) => (
  <NomeLivre {...campo} label="Categoria" listar={listarNomesDeCategorias} />
);
