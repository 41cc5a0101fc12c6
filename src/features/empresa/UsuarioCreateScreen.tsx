import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { fraseDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { DicaDaSenha } from '@/ui/campos/DicaDaSenha';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { EscolhaDoNivel } from './usuarios/pecas';
import { ehNivelAdmin, NOVO_USUARIO, queixaDoNovo, TAMANHO_DA_SENHA } from './usuarios/regras';
import { criarUsuario } from './usuarios/usuarios';

const SENHA = {
  secureTextEntry: true,
  autoCapitalize: 'none',
  autoCorrect: false,
  autoComplete: 'new-password',
} as const;

export function UsuarioCreateScreen({ navigation }: PropsTela<'UsuarioCreate'>) {
  const { dados, campo, mudar } = useFormulario(NOVO_USUARIO);
  const { senha, confirmacao } = dados;

  const criar = useAcao(
    async () => {
      const queixa = queixaDoNovo(dados);
      if (queixa) return alertar(queixa);
      await criarUsuario(await getDb(), dados, useAppStore.getState().user?.empresa_id ?? 0);
      alertar('Usuário criado!', `Acesso criado para ${dados.email.trim()}.`);
      navigation.goBack();
    },
    { mensagem: (erro) => fraseDaFalha(erro) || 'Não foi possível criar o usuário.' },
  );

  return (
    <Tela titulo="Novo usuário" subtitulo="Crie um acesso para a equipe" voltar>
      <Pagina>
        <Cartao titulo="Dados pessoais" icone="account-outline">
          <LadoALado>
            <Input {...campo('nome', 'Nome *')} containerStyle={comLargura(200)} />
            <Input
              {...campo('email', 'E-mail *')}
              keyboardType="email-address"
              autoCapitalize="none"
              containerStyle={comLargura(200)}
            />
          </LadoALado>
          <LadoALado>
            <Input {...campo('telefone', 'Telefone')} keyboardType="phone-pad" containerStyle={comLargura(140)} />
            <Input {...campo('cargo', 'Cargo')} containerStyle={comLargura(140)} />
          </LadoALado>
          <Input {...campo('comissao', 'Comissão (%)')} keyboardType="decimal-pad" />
        </Cartao>
        <Cartao titulo="Permissões" icone="shield-account-outline">
          <EscolhaDoNivel valor={dados.papel} aoMudar={(papel) => mudar({ papel })} />
          <Texto tipo="legenda">
            {ehNivelAdmin(dados.papel)
              ? 'Acesso total — pode gerenciar usuários, configurações e todos os dados.'
              : 'Colaborador: acesso às funcionalidades operacionais. Permissões por módulo podem ser configuradas depois.'}
          </Texto>
        </Cartao>
        <Cartao titulo="Senha *" icone="lock-outline">
          <DicaDaSenha senha={senha} confirmacao={confirmacao} />
          <Input {...campo('senha', 'Senha')} {...SENHA} />
          <Input {...campo('confirmacao', 'Confirmar senha')} {...SENHA} />
          {confirmacao !== '' && confirmacao !== senha && (
            <Texto cor="perigo" anuncia>
              As senhas não coincidem
            </Texto>
          )}
          {confirmacao === senha && senha.length >= TAMANHO_DA_SENHA && (
            <Texto cor="sucesso" anuncia>
              Senhas coincidem
            </Texto>
          )}
        </Cartao>
        <Button title="Criar usuário" size="lg" loading={criar.ocupada} onPress={criar.executar} />
      </Pagina>
    </Tela>
  );
}
