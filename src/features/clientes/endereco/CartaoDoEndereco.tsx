import { type ReactNode, useState } from 'react';
import { maskCEP } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import type { Endereco } from '../formulario';
import type { EnderecoDoMapa } from './consultas';
import { MapaEnderecoModal } from './MapaEnderecoModal';

/** What a point on the map changes of an address. House number and postal code stay where the map has none. */
export const enderecoDoMapa = ({ logradouro, numero, bairro, cidade, estado, cep }: EnderecoDoMapa) => ({
  endereco: logradouro ?? '',
  bairro: bairro ?? '',
  cidade: cidade ?? '',
  estado: estado ?? '',
  ...(numero && { numero }),
  ...(cep && { cep: maskCEP(cep) }),
});

type Props = { aoEscolherNoMapa: (endereco: Partial<Endereco>) => void; children: ReactNode };

/** The address part of a client's form; the map fills it. */
export function CartaoDoEndereco({ aoEscolherNoMapa, children }: Props) {
  const [noMapa, setNoMapa] = useState(false);
  return (
    <Cartao
      titulo="Endereço"
      icone="map-marker-outline"
      direita={<Button title="Buscar no mapa" variant="outline" size="sm" onPress={() => setNoMapa(true)} />}
    >
      {children}
      <MapaEnderecoModal
        visible={noMapa}
        onClose={() => setNoMapa(false)}
        onConfirm={(endereco) => aoEscolherNoMapa(enderecoDoMapa(endereco))}
      />
    </Cartao>
  );
}
