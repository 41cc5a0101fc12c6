/*
 * Edits an address whose fields can be typed, looked up by postal code or taken from a map. The
 * component keeps no address of its own: every source reports through onChange, and the parent
 * hands the new value back. A ref remembers whether the map or the keyboard was used last, which
 * decides what a look-up may clear.
 */
import { useRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { enderecoDoCliente } from '@/registros/endereco';
import { CamposDeTexto } from '@/ui/campos/CamposDeTexto';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { spacing, useTheme } from '@/ui/tema/tema';
import { maskCEP } from '@/ui/textos/mascaras';
import { Texto } from '@/ui/widgets/Texto';
import type { Endereco } from '../formulario';
import { CartaoDoEndereco } from './CartaoDoEndereco';
import { useAoCompletar, useCep } from './consultas';

type Campo = keyof Endereco;
type Props = { value: Endereco; onChange: (campo: Campo, texto: string) => void };

/**
 * The complement is not listed, so neither the map nor a look-up overwrites what was typed there.
 */
const PREENCHIDOS: readonly Campo[] = ['endereco', 'bairro', 'cidade', 'estado', 'numero', 'cep'];

/** An address, filled from its postal code or from the map. */
export function EnderecoForm({ value, onChange }: Props) {
  const tema = useTheme();
  const { buscar, loading, erro } = useCep();
  /** The map knows the street even where a postal code covers a whole town. */
  const doMapa = useRef(false);
  // Undefined leaves a field alone, while an empty text clears it. Several onChange calls can
  // follow each other before the next render, so the parent must apply each one to its latest
  // state, or earlier fields would be lost.
  const preencher = (campos: Partial<Endereco>) => {
    for (const campo of PREENCHIDOS) {
      const texto = campos[campo];
      if (texto !== undefined) onChange(campo, texto);
    }
  };

  useAoCompletar(value.cep, 8, async (sinal) => {
    // An unknown code, a failed request and a cancelled one all give undefined, and the fields
    // stay as they are.
    const achado = await buscar(value.cep, sinal);
    if (!achado) return;
    // Take a code that yields only town and state. After typing, street and district become empty,
    // since the old ones belong to another code; after a map choice they are skipped and keep the
    // map's values. Parts that were found replace the field in both cases.
    const semValor = doMapa.current ? undefined : '';
    preencher({
      endereco: achado.logradouro || semValor,
      bairro: achado.bairro || semValor,
      cidade: achado.localidade || semValor,
      estado: achado.uf || semValor,
    });
  });

  const campo = (nome: Campo, label: string) => ({
    label,
    value: value[nome],
    onChangeText: (texto: string) => onChange(nome, texto),
  });
  return (
    <CartaoDoEndereco
      aoEscolherNoMapa={(endereco) => {
        // A postal code from the map changes value.cep and so starts a look-up too; the flag has
        // to be set before that one answers.
        doMapa.current = true;
        preencher(endereco);
      }}
    >
      <LadoALado>
        <Input
          label="CEP"
          value={value.cep}
          keyboardType="number-pad"
          error={erro}
          containerStyle={comLargura(110)}
          onChangeText={(texto) => {
            // A code typed by hand makes the map's street outdated, so the next look-up may clear
            // it again.
            doMapa.current = false;
            onChange('cep', maskCEP(texto));
          }}
        />
        {loading && (
          <View style={estilos.buscando}>
            <ActivityIndicator color={tema.brand} />
            <Texto cor="secundario">Buscando…</Texto>
          </View>
        )}
      </LadoALado>
      <CamposDeTexto
        nomes={enderecoDoCliente.nomes}
        campo={campo}
        detalhes={{
          endereco: { label: 'Endereço (rua, avenida...)', autoCapitalize: 'words' },
          numero: { keyboardType: 'number-pad', largura: 110 },
          complemento: { largura: 110, aoLado: true },
          bairro: { autoCapitalize: 'words' },
          cidade: { autoCapitalize: 'words', largura: 180 },
          estado: { autoCapitalize: 'characters', maxLength: 2, largura: 90, aoLado: true },
        }}
      />
    </CartaoDoEndereco>
  );
}

const estilos = StyleSheet.create({
  buscando: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 56 },
});
