/*
 * Runs the save it is given, disabled and relabelled while that is under way, with failures worded
 * by erroDe.
 */
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import { erroDe } from './conteudo';

export function BotaoDeSalvar({ titulo, salvar }: { titulo: string; salvar: () => Promise<unknown> }) {
  const { executar, ocupada } = useAcao(salvar, { titulo: 'Não salvou', mensagem: erroDe });
  return <Button title={ocupada ? 'Salvando...' : titulo} disabled={ocupada} onPress={executar} />;
}
