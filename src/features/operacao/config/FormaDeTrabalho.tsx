/*
 * Lets the user pick one of the ways of working and saves it as the modo_equipe setting after a
 * confirmation. A tap changes only local state; the save button opens once the choice differs from
 * the mode received as a prop. useAcao runs the save, and while it is busy the options are locked.
 * The success notice depends on a flag of its own, which is set after the write and cleared by the
 * next tap.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { salvarConfig } from '@/negocio/operacao/acesso';
import { MODOS_OPERACAO } from '@/negocio/operacao/configuracao';
import type { Operacao } from '@/negocio/operacao/useModoOperacao';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

/** Alone, as one team, or in several places at once. */
export function FormaDeTrabalho({ modo, executor }: Pick<Operacao, 'modo' | 'executor'>) {
  const marca = useTom('marca');
  const contorno = useContorno();
  /** What was tapped holds, also before the present way has been read. */
  const [tocado, setTocado] = useState<Operacao['modo']>();
  // Until something is tapped this follows the prop, even when it arrives late or changes. Tapping
  // another option opens the save button, and tapping the present one again closes it, since
  // escolhido then equals modo.
  const escolhido = tocado ?? modo;
  const [salvo, setSalvo] = useState(false);

  const salvar = useAcao(
    async () => {
      const texto = 'A agenda e os menus da empresa serão adaptados. Usuários, equipes e históricos serão preservados.';
      // Declining ends the action without an error and leaves the tapped option selected, so the
      // user can still save it later.
      if (!(await confirmar('Alterar forma de trabalho?', texto, { sim: 'Salvar' }))) return;
      await salvarConfig('agenda_config', { modo_equipe: escolhido });
      // Comes after the awaited write: if salvarConfig throws, this line is not reached and no
      // success notice appears.
      setSalvo(true);
    },
    {
      titulo: 'Não foi possível salvar',
      // An Error with an empty message, or a thrown value that is no Error, falls through to the
      // general text.
      mensagem: (erro) => (erro instanceof Error && erro.message) || 'Tente novamente.',
    },
  );

  return (
    <Coluna gap="md">
      <Texto role="heading" tipo="titulo">
        Como você trabalha
      </Texto>
      <Texto cor="secundario">A mesma forma de trabalho é usada na agenda, nas OS e nas rotas da empresa.</Texto>
      {MODOS_OPERACAO.map(({ v, t, d }) => (
        <Toque
          key={v}
          role="radio"
          aria-checked={v === escolhido}
          disabled={salvar.ocupada}
          onPress={() => {
            setTocado(v);
            // The notice speaks of the last saved choice; left standing, it would seem to confirm
            // the option just tapped.
            setSalvo(false);
          }}
          style={[
            estilos.opcao,
            v === escolhido ? { borderColor: marca.cor, backgroundColor: marca.fundo } : { borderColor: contorno },
          ]}
        >
          <Texto tipo="destaque" cor={v === escolhido ? 'marca' : 'texto'}>
            {v === escolhido ? '● ' : '○ '}
            {t}
          </Texto>
          <Texto tipo="legenda">{d}</Texto>
        </Toque>
      ))}
      {executor?.motivo ? (
        <Aviso texto="Seu usuário ainda não tem técnico vinculado. Nenhum vínculo será criado automaticamente." />
      ) : null}
      <Button
        title="Salvar forma de trabalho"
        disabled={!escolhido || escolhido === modo}
        loading={salvar.ocupada}
        onPress={salvar.executar}
      />
      {salvo && <Aviso tom="sucesso" texto="Alteração salva no aparelho. A sincronização é automática." />}
      <Texto tipo="legenda">Trocar a forma de trabalho não apaga usuários, equipes, vínculos nem o histórico.</Texto>
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  opcao: { gap: 2, padding: spacing.md, borderWidth: 1.5, borderRadius: radius.md },
});
