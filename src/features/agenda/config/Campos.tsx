import { createContext, type ReactNode, useContext, useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  AGENDA_CONFIG_PADRAO,
  type AgendaConfig,
  CHAVES_DA_OPERACAO,
  type ChaveDaConfig,
} from '@/negocio/agenda/configuracao';
import { HoraInput } from '@/ui/campos/HoraInput';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';

// The controls of the settings form, each bound to one key.

type Formulario = { form: AgendaConfig; podeAlterar: boolean; mudar: (mudanca: Partial<AgendaConfig>) => void };

export const FormularioDaConfig = createContext<Formulario>({
  form: AGENDA_CONFIG_PADRAO,
  podeAlterar: false,
  mudar: () => undefined,
});

type Chaves<Valor> = { [Chave in ChaveDaConfig]: AgendaConfig[Chave] extends Valor ? Chave : never }[ChaveDaConfig];

export function useChave<Chave extends ChaveDaConfig>(chave: Chave) {
  const { form, podeAlterar, mudar } = useContext(FormularioDaConfig);
  return {
    valor: form[chave],
    disabled: !podeAlterar && CHAVES_DA_OPERACAO.includes(chave),
    aoMudar: (valor: AgendaConfig[Chave]) => mudar({ [chave]: valor }),
  };
}

type Textos = { titulo: string; dica?: string };

/** A name, and its control beside it, or beneath it where there is no room. */
export const Ajuste = ({ titulo, dica, children }: Textos & { children?: ReactNode }) => (
  <Linha quebra>
    <Coluna gap={0} style={estilos.textos}>
      <Texto tipo="destaque">{titulo}</Texto>
      {dica ? <Texto tipo="legenda">{dica}</Texto> : null}
    </Coluna>
    <Linha>{children}</Linha>
  </Linha>
);

export function Hora({ chave, nome }: { chave: Chaves<string>; nome: string }) {
  const { valor, disabled, aoMudar } = useChave(chave);
  return (
    <HoraInput
      accessibilityLabel={nome}
      placeholder="00:00"
      editable={!disabled}
      value={valor}
      onChangeValue={aoMudar}
      containerStyle={estilos.campo}
    />
  );
}

export const Periodo = ({ de, ate, ...textos }: Textos & { de: Chaves<string>; ate: Chaves<string> }) => (
  <Ajuste {...textos}>
    <Hora chave={de} nome={`${textos.titulo}: início`} />
    <Hora chave={ate} nome={`${textos.titulo}: fim`} />
  </Ajuste>
);

type PropsDoNumero = Textos & {
  chave: Chaves<number>;
  unidade: string;
  escrever: (valor: number) => string;
  ler: (texto: string) => number;
};

/** What is typed stays as it is while the field has focus: "8," is on its way to "8,5". */
export function Numero({ chave, unidade, escrever, ler, ...textos }: PropsDoNumero) {
  const { valor, disabled, aoMudar } = useChave(chave);
  const [digitado, setDigitado] = useState<string>();
  const digitar = (texto: string) => {
    setDigitado(texto);
    aoMudar(ler(texto));
  };
  return (
    <Ajuste {...textos}>
      <Input
        accessibilityLabel={textos.titulo}
        keyboardType={unidade === 'h' ? 'decimal-pad' : 'number-pad'}
        editable={!disabled}
        value={digitado ?? escrever(valor)}
        onChangeText={digitar}
        onBlur={() => setDigitado(undefined)}
        containerStyle={estilos.campo}
      />
      <Texto cor="secundario" style={estilos.unidade}>
        {unidade}
      </Texto>
    </Ajuste>
  );
}

export function Chaveta({ chave, ...textos }: Textos & { chave: Chaves<number> }) {
  const { valor, disabled, aoMudar } = useChave(chave);
  return (
    <LinhaDeInterruptor
      {...textos}
      valor={valor !== 0}
      disabled={disabled}
      aoMudar={(ligada) => aoMudar(Number(ligada))}
    />
  );
}

type PropsDaEscolha<Chave extends ChaveDaConfig> = Partial<Textos> & {
  chave: Chave;
  opcoes: readonly (readonly [valor: AgendaConfig[Chave], rotulo: string])[];
  disabled?: boolean;
};

export function Escolha<Chave extends ChaveDaConfig>({ chave, opcoes, titulo, dica, disabled }: PropsDaEscolha<Chave>) {
  const campo = useChave(chave);
  return (
    <Coluna>
      {titulo ? <Ajuste titulo={titulo} dica={dica} /> : null}
      <Opcoes {...campo} disabled={disabled || campo.disabled} opcoes={opcoes} />
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  textos: { flexGrow: 1, flexShrink: 1, flexBasis: 120 },
  campo: { width: 76 },
  unidade: { minWidth: 26 },
});
