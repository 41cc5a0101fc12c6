/*
 * Draws the optional address part of the new-client form on the form's own state, received through
 * `mudar` and `campo`. A complete postal code starts a lookup, and its answer is written into the
 * other fields. The map writes into the same state, after cancelling any lookup under way. A line
 * under the postal code tells how the lookup goes.
 */
import { useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, type TextInput, View } from 'react-native';
import { enderecoDoCliente } from '@/registros/endereco';
import { CamposDeTexto } from '@/ui/campos/CamposDeTexto';
import { Input } from '@/ui/campos/Input';
import type { EstadoDoFormulario } from '@/ui/campos/useFormulario';
import { spacing, useTheme } from '@/ui/tema/tema';
import { maskCEP, soDigitos } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { enderecoDoMapa } from '../endereco/CartaoDoEndereco';
import { MapaEnderecoModal } from '../endereco/MapaEnderecoModal';
import type { NovoCliente } from './novoCliente';
import { useCepDoFormulario } from './useCepDoFormulario';

/** The address fields, which a postal code or the map can fill. */
export function EnderecoDoNovoCliente({ mudar, campo }: EstadoDoFormulario<NovoCliente>) {
  const tema = useTheme();
  const [noMapa, setNoMapa] = useState(false);
  const numero = useRef<TextInput>(null);
  const cep = useCepDoFormulario(({ logradouro, bairro, localidade, uf }) => {
    // Parts that come back empty are left out, so they do not wipe what was typed: with no street
    // or district, `localidade` "Itu" and `uf` "sp" change only `cidade` to "Itu" and `estado` to
    // "SP".
    mudar({
      ...(logradouro && { endereco: logradouro }),
      ...(bairro && { bairro }),
      ...(localidade && { cidade: localidade }),
      ...(uf && { estado: uf.toUpperCase() }),
    });
    // The house number is not taken from the answer, so the cursor goes there next. The field may
    // be gone after the 80 ms, hence the `?.`.
    setTimeout(() => numero.current?.focus(), 80);
  });

  return (
    <>
      <View style={estilos.endereco}>
        <Texto tipo="destaque" style={estilos.titulo}>
          {'Endereço '}
          <Trecho peso="regular" cor="secundario">
            (opcional)
          </Trecho>
        </Texto>
        <Button title="Buscar no mapa" variant="outline" size="sm" onPress={() => setNoMapa(true)} />
      </View>
      <View>
        <Input
          {...campo('cep', 'CEP')}
          keyboardType="number-pad"
          onChangeText={(texto) => {
            mudar({ cep: maskCEP(texto) });
            // Runs on each change: seven digits only cancel an earlier lookup, the eighth starts a
            // new one. It takes the masked text, so it looks up what the field holds.
            void cep.buscarCEP(soDigitos(maskCEP(texto)));
          }}
        />
        {cep.situacao && (
          <View aria-live="polite" collapsable={false} style={estilos.situacao}>
            {cep.situacao.status === 'loading' && <ActivityIndicator size="small" color={tema.brand} />}
            <Texto tipo="legenda" cor={COR_DA_SITUACAO[cep.situacao.status]}>
              {cep.situacao.mensagem}
            </Texto>
          </View>
        )}
      </View>
      <CamposDeTexto
        nomes={enderecoDoCliente.nomes}
        campo={campo}
        detalhes={{
          endereco: { label: 'Rua / Logradouro', autoCapitalize: 'words' },
          numero: { ref: numero, keyboardType: 'number-pad', largura: 110 },
          complemento: { autoCapitalize: 'words', largura: 110, aoLado: true },
          bairro: { autoCapitalize: 'words' },
          cidade: { autoCapitalize: 'words', largura: 180 },
          estado: {
            label: 'UF',
            formatar: (texto) => texto.toUpperCase(),
            autoCapitalize: 'characters',
            maxLength: 2,
            largura: 70,
            aoLado: true,
          },
        }}
      />
      <MapaEnderecoModal
        visible={noMapa}
        onClose={() => setNoMapa(false)}
        onConfirm={(endereco) => {
          // An empty text has no eight digits, so this call cancels and starts nothing.
          void cep.buscarCEP(''); // an answer that is still on its way would put another address over this one
          mudar(enderecoDoMapa(endereco));
        }}
      />
    </>
  );
}

/**
 * Needs a colour for each status that `useCepDoFormulario` can report.
 */
const COR_DA_SITUACAO = { loading: 'secundario', ok: 'sucesso', err: 'perigo' };

const estilos = StyleSheet.create({
  titulo: { flexShrink: 1 },
  endereco: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.sm },
  situacao: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: spacing.xs, marginLeft: spacing.md },
});
