/*
 * Lists the platform settings in groups and lets each be changed in place. Switches save at once,
 * while other settings open a text editor whose content is kept here, by key, until it is saved or
 * cancelled. A save goes to the service first, then updates the loaded list without a new read,
 * and closes the editor if its text is still what it was when the save began.
 */
import { useState } from 'react';
import { lerRecusa } from '@/core/session/recusa';
import { Input } from '@/ui/campos/Input';
import { Interruptor } from '@/ui/campos/Interruptor';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { ITALICO, MONO, Relatorio, Separados } from '../pecas';
import { agrupar, buscarConfigs, type Config, salvarConfig } from './config';

type Props = {
  config: Config;
  /** What its open editor holds. */
  edicao: string | undefined;
  salvando: boolean;
  /**
   * Undefined closes the editor; empty text keeps it open with nothing in it.
   */
  aoEditar: (texto: string | undefined) => void;
  /**
   * Null stands for a setting left empty.
   */
  aoSalvar: (valor: string | null) => void;
  aoVerHistorico: () => void;
};

/**
 * Draws one of three forms, tested in this order: a switch for a boolean, the open editor, or the
 * resting row. It holds no state, so the text and the busy mark both come from the screen.
 */
function Ajuste({
  config: { chave, valor, tipo, descricao },
  edicao,
  salvando,
  aoEditar,
  aoSalvar,
  aoVerHistorico,
}: Props) {
  const nome = (
    <Coluna gap={2}>
      <Texto tamanho="sm" peso="bold" style={MONO}>
        {chave}
      </Texto>
      {descricao ? <Texto tipo="legenda">{descricao}</Texto> : null}
    </Coluna>
  );
  // Values are text, and only 'true' counts as on, so a null setting shows as off and its first
  // toggle saves 'true'. The new value is derived from the saved one, not from the switch's
  // argument.
  const toggleBoolean = () => aoSalvar(valor === 'true' ? 'false' : 'true');
  // A null value must open as empty text, since undefined would mean that the editor is closed.
  const iniciarEdicao = () => aoEditar(valor ?? '');
  // Spaces around the text are dropped and a blank becomes null. '0' is kept, because as text it
  // is not empty.
  const confirmarEdicao = () => aoSalvar(edicao?.trim() || null);
  const cancelarEdicao = () => aoEditar(undefined);

  if (tipo === 'boolean')
    return (
      <Interruptor valor={valor === 'true'} aoMudar={toggleBoolean} ocupado={salvando}>
        <Coluna flex>{nome}</Coluna>
      </Interruptor>
    );
  // Tested against undefined and not for truth: an editor that the user has just cleared holds
  // empty text and must stay open.
  if (edicao !== undefined)
    return (
      <Coluna>
        {nome}
        <Input
          accessibilityLabel={chave}
          autoFocus
          autoCapitalize="none"
          style={MONO}
          value={edicao}
          onChangeText={aoEditar}
          keyboardType={tipo === 'integer' ? 'number-pad' : 'default'}
          placeholder={tipo === 'integer' ? 'Número (vazio = ilimitado)' : 'Valor'}
        />
        <Linha style={{ justifyContent: 'flex-end' }}>
          <Button size="sm" title="Cancelar" variant="secondary" onPress={cancelarEdicao} />
          <Button size="sm" title="Salvar" loading={salvando} onPress={confirmarEdicao} />
        </Linha>
      </Coluna>
    );
  return (
    <Linha gap={0}>
      <Toque onPress={iniciarEdicao} style={{ flex: 1, gap: 2 }}>
        {nome}
        <Texto linhas={1} peso="semibold" cor={valor ? 'marca' : 'secundario'} style={!valor && ITALICO}>
          {valor ?? '(vazio)'}
        </Texto>
      </Toque>
      <BotaoDeIcone icone="pencil-outline" rotulo={`Editar ${chave}`} onPress={iniciarEdicao} />
      <BotaoDeIcone icone="timer-outline" rotulo={`Histórico de ${chave}`} onPress={aoVerHistorico} />
    </Linha>
  );
}

export function ConfigPlataformaScreen({ navigation }: PropsTela<'DevConfig'>) {
  const consulta = useConsulta(buscarConfigs);
  // One entry per setting, so several editors can be open at once, each with its own text.
  const [edicoes, setEdicoes] = useState<ReadonlyMap<string, string | undefined>>(new Map());
  // Copies the map because React compares state by reference; changing the old map in place would
  // not redraw the screen.
  const editar = (chave: string, texto: string | undefined) => setEdicoes((antes) => new Map(antes).set(chave, texto));
  // Busy marks are kept per key, so saving one setting leaves the others usable. An error shows
  // the service's own text when the refusal carries one.
  const salvar = useAcao(
    async (chave: string, valor: string | null) => {
      // Read before the wait, to compare afterwards. If '10' is sent and the user types '105'
      // meanwhile, the two differ, so the list takes '10' and the editor stays open with '105'.
      const enviada = edicoes.get(chave);
      // A failure throws here, so neither the list nor the editor changes and the typed text is
      // still there.
      await salvarConfig(chave, valor);
      // Puts in the value that was sent, already trimmed or null, so the row matches it without
      // another read.
      consulta.mudar((configs) => configs.map((config) => (config.chave === chave ? { ...config, valor } : config)));
      // What was typed since stays in its editor.
      setEdicoes((antes) => (antes.get(chave) === enviada ? new Map(antes).set(chave, undefined) : antes));
    },
    { porLinha: (chave, _) => chave, mensagem: (erro) => lerRecusa(erro).corpo?.erro || 'Erro ao salvar.' },
  );
  // The switch, the editor and the history button of a row all pass its key, which links them to
  // the right entry in edicoes, the right busy mark and the right history.
  return (
    <Relatorio titulo="Configurações" consulta={consulta} semPuxar>
      {(todas) => (
        <>
          <Aviso
            tom="aviso"
            texto="Alterações entram em vigor imediatamente. Toggles salvam na hora; campos de texto precisam do botão Salvar."
          />
          {agrupar(todas).map(({ titulo, icone, configs }) => (
            <Cartao key={titulo} titulo={titulo} icone={icone}>
              <Separados>
                {configs.map((config) => (
                  <Ajuste
                    key={config.chave}
                    config={config}
                    edicao={edicoes.get(config.chave)}
                    salvando={salvar.ocupadaEm(config.chave)}
                    aoEditar={(texto) => editar(config.chave, texto)}
                    aoSalvar={(valor) => salvar.executar(config.chave, valor)}
                    aoVerHistorico={() => navigation.navigate('DevConfigHistorico', { chave: config.chave })}
                  />
                ))}
              </Separados>
            </Cartao>
          ))}
        </>
      )}
    </Relatorio>
  );
}
