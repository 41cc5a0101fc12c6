import { useState } from 'react';
import { api } from '@/core/session/api';
import { encerrarSessao } from '@/core/session/encerrar';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Button } from '@/ui/widgets/Button';
import { Secao } from './Secao';

const VAZIO = { atual: '', nova: '', confirmacao: '' };

/** Why the password cannot be changed yet. */
function falta({ atual, nova, confirmacao }: typeof VAZIO) {
  if (!atual || !nova) return 'Preencha os campos de senha';
  if (nova.length < 8) return 'A nova senha deve ter ao menos 8 caracteres';
  return confirmacao === nova ? undefined : 'As senhas não coincidem';
}

export function AlterarSenha() {
  const [senhas, setSenhas] = useState(VAZIO);
  const [salvando, setSalvando] = useState(false);
  const { atual, nova, confirmacao } = senhas;

  const alterar = async () => {
    const motivo = falta(senhas);
    if (motivo) return alertar(motivo);
    setSalvando(true);
    try {
      const { data } = await api.put('/perfil/senha', { senha_atual: atual, nova_senha: nova });
      setSenhas(VAZIO);
      if (data.reauth_required !== true) return alertar('Senha alterada com sucesso!');
      await encerrarSessao({ apagarDados: false, avisarServidor: false });
      alertar('Senha alterada', 'Entre novamente com a nova senha. Seus dados locais foram preservados.');
    } catch {
      alertar('Erro', 'Senha atual incorreta ou conexão indisponível.');
    } finally {
      setSalvando(false);
    }
  };

  return (
    <Secao titulo="Alterar senha">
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
    </Secao>
  );
}
