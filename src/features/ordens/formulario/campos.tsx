import { enderecoDaOs } from '@/registros/endereco';
import { CamposDeTexto } from '@/ui/campos/CamposDeTexto';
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
  <CamposDeTexto
    nomes={enderecoDaOs.nomes}
    campo={campo}
    detalhes={{
      exec_numero: { largura: 90 },
      exec_complemento: { largura: 140, aoLado: true },
      cidade: { largura: 150 },
      estado: {
        formatar: (texto) => texto.toUpperCase(),
        maxLength: 2,
        autoCapitalize: 'characters',
        largura: 80,
        aoLado: true,
      },
    }}
  />
);
