import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import type { EstadoDoFormulario } from '@/ui/campos/useFormulario';
import type { Endereco } from './formulario';

type Props<T extends object> = Pick<EstadoDoFormulario<T>, 'campo'>;

export const CamposDoCliente = ({ campo }: Props<Record<'cliente_nome' | 'cliente_telefone', string>>) => (
  <LadoALado>
    <Input {...campo('cliente_nome', 'Nome do cliente')} containerStyle={comLargura(190)} />
    <Input {...campo('cliente_telefone', 'Telefone')} keyboardType="phone-pad" containerStyle={comLargura(150)} />
  </LadoALado>
);

export const CamposDoEndereco = ({ campo }: Props<Endereco>) => (
  <>
    <Input {...campo('endereco', 'Logradouro')} />
    <LadoALado>
      <Input {...campo('exec_numero', 'Número')} containerStyle={comLargura(90)} />
      <Input {...campo('exec_complemento', 'Complemento')} containerStyle={comLargura(140)} />
    </LadoALado>
    <Input {...campo('bairro', 'Bairro')} />
    <LadoALado>
      <Input {...campo('cidade', 'Cidade')} containerStyle={comLargura(150)} />
      <Input
        {...campo('estado', 'Estado', (texto) => texto.toUpperCase())}
        maxLength={2}
        autoCapitalize="characters"
        containerStyle={comLargura(80)}
      />
    </LadoALado>
  </>
);
