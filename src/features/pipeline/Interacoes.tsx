import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { Loading } from '@/ui/tela/Loading';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { lerCrm } from './leads';
import {
  buscarInteracoes,
  deletarInteracao,
  enviarInteracao,
  type Interacao,
  interacoesGuardadas,
  TIPOS_DE_INTERACAO,
} from './servico';

/** What was typed and not registered yet, by quote: without signal, people leave the page and come back. */
const digitadas = new Map<number, string>();
aoEncerrarSessao(() => digitadas.clear());

/** The quote may reach the service while its page is open. */
const remotoDe = async (id: number) => (await lerCrm(await getDb(), id)).remoto;

/** A quote's log, and the form that adds to it. */
export function Interacoes({ id }: { id: number }) {
  const [lista, setLista] = useState<Interacao[]>([]);
  const leitura = useConsulta(
    async () => {
      const remoto = await remotoDe(id);
      if (!remoto) return;
      // Without signal, a client who was called must not look forgotten.
      const guardadas = await interacoesGuardadas(await getDb(), id);
      setLista((antes) => (antes.length > 0 ? antes : guardadas));
      setLista(await buscarInteracoes(remoto));
    },
    { assunto: [id] },
  );
  const [tipo, setTipo] = useState('nota');
  const [descricao, setDescricao] = useState(() => digitadas.get(id) ?? '');
  const descrever = (texto: string) => {
    digitadas.set(id, texto);
    setDescricao(texto);
  };

  const registrar = useAcao(
    async () => {
      if (!descricao.trim()) return alertar('Campo obrigatório', 'Descreva a interação.');
      const remoto = await remotoDe(id);
      if (!remoto) return alertar('Sincronize primeiro', 'Este orçamento ainda não foi sincronizado com o servidor.');
      const nova = await enviarInteracao(remoto, tipo, descricao, lista);
      if (!nova) return alertar('Erro', 'Não foi possível salvar a interação.');
      setLista((antes) => [nova, ...antes.filter((outra) => outra.id !== nova.id)]);
      if (digitadas.get(id) === descricao) descrever(''); // or else the next one has been begun meanwhile
    },
    { titulo: 'Sem conexão', mensagem: 'Verifique sua internet e tente novamente.' },
  );
  const remover = useAcao(
    async (qual: number) => {
      if (!(await confirmar('Remover interação', 'Remover este registro?', { sim: 'Remover', destrutivo: true })))
        return;
      await deletarInteracao(await getDb(), qual);
      setLista((antes) => antes.filter((outra) => outra.id !== qual));
    },
    { mensagem: 'Não foi possível remover.', porLinha: (qual) => qual },
  );

  const lendo = leitura.estado === 'carregando';
  return (
    <>
      <Cartao titulo="Registrar interação">
        <Opcoes opcoes={TIPOS_DE_INTERACAO} valor={tipo} aoMudar={setTipo} />
        <Input label="Descrição da interação" multiline numberOfLines={3} value={descricao} onChangeText={descrever} />
        <Button title="Registrar interação" loading={registrar.ocupada} onPress={registrar.executar} />
      </Cartao>
      <Cartao titulo="Histórico de interações">
        {lendo && <Loading />}
        {!lendo && lista.length === 0 && <Texto cor="secundario">Nenhuma interação registrada ainda.</Texto>}
        {lista.map((interacao) => (
          <Linha key={interacao.id} topo gap="md">
            <Avatar
              size={36}
              tom="neutro"
              letras={TIPOS_DE_INTERACAO.find(({ key }) => key === interacao.tipo)?.marca ?? '📝'}
            />
            <Coluna flex gap={2}>
              <Linha quebra entre gap={0}>
                <Texto peso="semibold">{interacao.usuario_nome}</Texto>
                <Texto tipo="legenda">
                  {interacao.created_at ? fmt.datetime(interacao.created_at).replace(',', '') : ''}
                </Texto>
              </Linha>
              <Texto selectable>{interacao.descricao}</Texto>
            </Coluna>
            <BotaoDeIcone
              icone="close"
              tamanho={18}
              rotulo="Remover interação"
              onPress={() => remover.executar(interacao.id)}
              style={{ width: 24, height: 24 }}
            />
          </Linha>
        ))}
      </Cartao>
    </>
  );
}
