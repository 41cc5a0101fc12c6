import { useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, type TextInput, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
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
    mudar({
      ...(logradouro && { endereco: logradouro }),
      ...(bairro && { bairro }),
      ...(localidade && { cidade: localidade }),
      ...(uf && { estado: uf.toUpperCase() }),
    });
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
          maxLength={9}
          onChangeText={(texto) => {
            mudar({ cep: maskCEP(texto) });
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
      <Input {...campo('endereco', 'Rua / Logradouro')} autoCapitalize="words" />
      <LadoALado>
        <Input {...campo('numero', 'Número')} ref={numero} keyboardType="number-pad" containerStyle={comLargura(110)} />
        <Input {...campo('complemento', 'Complemento')} autoCapitalize="words" containerStyle={comLargura(110)} />
      </LadoALado>
      <Input {...campo('bairro', 'Bairro')} autoCapitalize="words" />
      <LadoALado>
        <Input {...campo('cidade', 'Cidade')} autoCapitalize="words" containerStyle={comLargura(180)} />
        <Input
          {...campo('estado', 'UF', (texto) => texto.toUpperCase())}
          autoCapitalize="characters"
          maxLength={2}
          containerStyle={comLargura(70)}
        />
      </LadoALado>
      <MapaEnderecoModal
        visible={noMapa}
        onClose={() => setNoMapa(false)}
        onConfirm={(endereco) => {
          void cep.buscarCEP(''); // an answer that is still on its way would put another address over this one
          mudar(enderecoDoMapa(endereco));
        }}
      />
    </>
  );
}

const COR_DA_SITUACAO = { loading: 'secundario', ok: 'sucesso', err: 'perigo' };

const estilos = StyleSheet.create({
  titulo: { flexShrink: 1 },
  endereco: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.sm },
  situacao: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: spacing.xs, marginLeft: spacing.md },
});
