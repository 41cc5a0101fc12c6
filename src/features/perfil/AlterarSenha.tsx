import { useState } from 'react';
import { encerrarSessao } from '@/core/acesso/encerrar';
import { alertar } from '@/platform/alertas';
import { DicaDaSenha } from '@/ui/campos/DicaDaSenha';
import { Input } from '@/ui/campos/Input';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { alterarSenha } from './perfil';

const VAZIO = { atual: '', nova: '', confirmacao: '' };

/** Why the password cannot be changed yet. */
function falta({ atual, nova, confirmacao }: typeof VAZIO) {
  if (!atual || !nova) return 'Preencha os campos de senha';
  if (nova.length < 8) return 'A nova senha deve ter ao menos 8 caracteres';
  return confirmacao === nova ? undefined : 'As senhas não coincidem';
}

export function AlterarSenha() {
  const [senhas, setSenhas] = useState(VAZIO);
  const { atual, nova, confirmacao } = senhas;

  const { executar: alterar, ocupada: salvando } = useAcao(
    async () => {
      const motivo = falta(senhas);
      if (motivo) return alertar(motivo);
      const entrarDeNovo = await alterarSenha(atual, nova);
      setSenhas(VAZIO);
      if (!entrarDeNovo) return alertar('Senha alterada com sucesso!');
      await encerrarSessao({ apagarDados: false, avisarServidor: false });
      alertar('Senha alterada', 'Entre novamente com a nova senha. Seus dados locais foram preservados.');
    },
    { mensagem: 'Senha atual incorreta ou conexão indisponível.' },
  );

  return (
    <Cartao titulo="Alterar senha" icone="lock-outline">
      <DicaDaSenha senha={nova} confirmacao={confirmacao} />
      <Input
        label="Senha atual"
        secureTextEntry
        autoComplete="current-password"
        value={atual}
        onChangeText={(texto) => setSenhas({ ...senhas, atual: texto })}
      />
      <Input
        label="Nova senha"
        dica="Mínimo 8 caracteres"
        secureTextEntry
        autoComplete="new-password"
        value={nova}
        onChangeText={(texto) => setSenhas({ ...senhas, nova: texto })}
      />
      <Input
        label="Confirmar nova senha"
        error={confirmacao && confirmacao !== nova ? 'As senhas não coincidem' : undefined}
        secureTextEntry
        autoComplete="new-password"
        value={confirmacao}
        onChangeText={(texto) => setSenhas({ ...senhas, confirmacao: texto })}
      />
      <Button title="Alterar senha" size="lg" fullWidth onPress={alterar} loading={salvando} />
    </Cartao>
  );
}
