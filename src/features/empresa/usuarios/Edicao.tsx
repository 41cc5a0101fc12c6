import { MODULOS_PERMISSAO, sugerirModulosPorCargo } from '@/core/acesso/permissoes';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { Marcacao } from '@/ui/campos/Marcacao';
import type { EstadoDoFormulario } from '@/ui/campos/useFormulario';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { EscolhaDoNivel, useSouDesenvolvedor } from './pecas';
import { type DadosDoUsuario, ehNivelAdmin, nivelDe, type Usuario } from './regras';

type Props = EstadoDoFormulario<DadosDoUsuario> & { usuario: Usuario; comAcesso: boolean };

export function Edicao({ dados, campo, mudar, usuario, comAcesso }: Props) {
  const desenvolvedor = useSouDesenvolvedor();
  const nivelFixo = !comAcesso || (usuario.papel === 'desenvolvedor' && !desenvolvedor);
  const sugeridos = comAcesso ? sugerirModulosPorCargo(dados.cargo) : [];
  const marcar = (key: string, marcado: boolean) =>
    mudar(({ modulos }) => ({ modulos: marcado ? [...modulos, key] : modulos.filter((outro) => outro !== key) }));

  return (
    <Cartao titulo="Editar dados" icone="account-edit-outline">
      <Input {...campo('nome', 'Nome *')} />
      <Input {...campo('cargo', 'Cargo')} />
      <Input {...campo('telefone', 'Telefone')} keyboardType="phone-pad" />
      <LadoALado>
        <Input {...campo('venda', 'Comissão venda (%)')} keyboardType="decimal-pad" containerStyle={comLargura(190)} />
        <Input
          {...campo('instalacao', 'Comissão instalação (%)')}
          keyboardType="decimal-pad"
          containerStyle={comLargura(190)}
        />
      </LadoALado>
      {nivelFixo ? (
        <Coluna>
          <Texto tipo="rotulo">NÍVEL DE ACESSO</Texto>
          <Nota faixa="neutro">
            <Texto tipo="destaque">{nivelDe(usuario.papel).rotulo}</Texto>
            <Texto tipo="legenda">Papel não pode ser alterado</Texto>
          </Nota>
        </Coluna>
      ) : (
        <EscolhaDoNivel valor={dados.papel} aoMudar={(papel) => mudar({ papel })} />
      )}
      {!ehNivelAdmin(dados.papel) && (
        <Coluna>
          <Linha entre quebra>
            <Texto tipo="rotulo">ACESSO POR MÓDULO</Texto>
            {sugeridos.length > 0 && (
              <Link texto={`Sugerir para "${dados.cargo.trim()}"`} onPress={() => mudar({ modulos: sugeridos })} />
            )}
          </Linha>
          <Texto tipo="legenda">Sem nenhum módulo marcado, o usuário tem acesso a tudo (igual padrão atual).</Texto>
          {MODULOS_PERMISSAO.map(({ key, ico, label, sub }) => (
            <Marcacao
              key={key}
              titulo={`${ico} ${label}`}
              dica={sub}
              valor={dados.modulos.includes(key)}
              aoMudar={(marcado) => marcar(key, marcado)}
              disabled={!comAcesso}
            />
          ))}
        </Coluna>
      )}
    </Cartao>
  );
}
