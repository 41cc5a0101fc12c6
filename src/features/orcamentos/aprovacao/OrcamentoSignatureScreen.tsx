/*
 * Takes the client's approval in person: a name, a signature and, when the quote has several
 * versions, the one chosen. The form holds these values and passes them to `confirmar`, which
 * checks them, saves the approval on the phone and only then tries to deliver it. The approval
 * therefore does not depend on the delivery, whose outcome decides which message is shown. The
 * screen closes after that message was dismissed.
 */
import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { resolveServerId } from '@/core/db/fila';
import { motivoDaFalha } from '@/core/session/recusa';
import { exigirOrcamento } from '@/negocio/orcamentos/orcamentos';
import { aguardarPessoa } from '@/platform/aguardarPessoa';
import { alertar } from '@/platform/alertas';
import { ehAprovado } from '@/registros/status/orcamentos';
import { Assinatura } from '@/ui/assinatura/Assinatura';
import { Input } from '@/ui/campos/Input';
import { Marcacao } from '@/ui/campos/Marcacao';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { type Assinado, aprovarNoAparelho, entregarAprovacao, lerParaAssinar } from './presencial';

/** Resolves however the alert is left: Android closes it without an answer too. */
const avisar = (titulo: string, texto: string) =>
  aguardarPessoa(new Promise<void>((lido) => alertar(titulo, texto, [{ texto: 'OK', aoPressionar: lido }], lido)));

/**
 * A refusal is looked at first, since the approval then needs to be undone by the user. Otherwise
 * `entregue` only changes what is said about the work order: already created, or created once the
 * sending is done. Both ways return the promise of the alert, so the caller can wait until it is
 * left.
 */
function contarDesfecho({ entregue, recusa }: Awaited<ReturnType<typeof entregarAprovacao>>) {
  if (recusa) return avisar('Aprovação recusada', `${recusa}\n\nUse "Desfazer aprovação" para liberar o orçamento.`);
  return avisar(
    'Aprovado!',
    entregue
      ? 'O orçamento foi aprovado. A OS já foi criada — falta agendar.'
      : 'O orçamento foi aprovado no aparelho. A OS será criada quando o envio ao servidor terminar; depois é só agendar.',
  );
}

/** The phone is handed to the client, who approves the quote on it. */
export function OrcamentoSignatureScreen({ navigation, route }: PropsTela<'OrcamentoSignature'>) {
  const { id } = route.params;
  const carga = useCarga((bd) => lerParaAssinar(bd, id), { assunto: [id] });

  // The checks that stop early return before anything is written, so the user can correct the form
  // and confirm again. What fails later is turned into a sentence by `motivoDaFalha`.
  const confirmar = useAcao(
    async (assinado: Assinado, semAssinatura: boolean) => {
      if (!carga.dados) return;
      // Blanks alone do not count as a name. The trimming serves this check only; the name goes on
      // as typed.
      if (!assinado.nome.trim()) return alertar('Informe o nome', 'Digite o nome de quem está aprovando.');
      // The button for approving without a signature sets `semAssinatura` and passes by this
      // check.
      if (!semAssinatura && carga.dados.assinaturaRecomendada && !assinado.assinatura)
        return alertar('Assine primeiro', 'A assinatura é obrigatória para este orçamento.');
      const bd = await getDb();
      // The automatic push may have sent it since the screen opened.
      if (!resolveServerId(await exigirOrcamento(bd, id)))
        return alertar(
          'Sincronize primeiro',
          'Este orçamento ainda não foi sincronizado com o servidor. Conecte-se à internet e aguarde a sincronização antes de coletar a aprovação.',
        );
      // A signature may already be drawn when the client approves without one; it is dropped here
      // so that it is not stored. This must come before the delivery, which is given only the
      // quote's id and not the values of the form.
      await aprovarNoAparelho(bd, id, semAssinatura ? { ...assinado, assinatura: null } : assinado);
      await contarDesfecho(await entregarAprovacao(bd, id));
      // The user may have left while the delivery ran or the alert was open. Going back then would
      // close some other screen.
      if (navigation.isFocused()) navigation.goBack();
    },
    { mensagem: (erro) => motivoDaFalha(erro, 'Não foi possível registrar a aprovação.') },
  );

  // Saving can make the quote approved before `confirmar` is done. While it is busy the form
  // therefore stays, and the notice for an approved quote waits. The key gives another quote a
  // fresh form, without the name or signature of the one before.
  return (
    <Tela titulo="Aprovar orçamento" voltar>
      {carga.estado === 'falhou' ? (
        <EmptyState
          iconName="file-alert-outline"
          title="Não foi possível carregar este orçamento."
          actionLabel="Voltar"
          onAction={navigation.goBack}
        />
      ) : (
        <Carga carga={carga}>
          {(dados) => (
            <Pagina>
              {ehAprovado(dados.orcamento.status) && !confirmar.ocupada ? (
                <Aviso tom="sucesso" titulo="Orçamento já aprovado" texto="Nada mais a fazer aqui." />
              ) : (
                <Formulario key={id} {...dados} salvando={confirmar.ocupada} confirmar={confirmar.executar} />
              )}
            </Pagina>
          )}
        </Carga>
      )}
    </Tela>
  );
}

/**
 * Takes the shape of what `lerParaAssinar` gives, since the loaded data are spread into the form
 * as they are.
 */
type Props = Awaited<ReturnType<typeof lerParaAssinar>> & {
  salvando: boolean;
  confirmar: (assinado: Assinado, semAssinatura: boolean) => void;
};

function Formulario({ orcamento, versoes, assinaturaRecomendada, salvando, confirmar }: Props) {
  // The client's name is only the starting value: data loaded again later do not overwrite what
  // was typed.
  const [nome, setNome] = useState(orcamento.cliente_nome ?? '');
  const [assinatura, setAssinatura] = useState<string | null>(null);
  const [escolhida, setEscolhida] = useState<number>();
  // A single version leaves nothing to choose. No list is shown then, and the approval goes on
  // with a null `versaoId`.
  const opcoes = versoes.length > 1 ? versoes : [];
  // The choice is looked up among the current versions, so one that disappeared in a reload
  // becomes null instead of being approved.
  const versaoId = opcoes.find(({ id }) => id === escolhida)?.id ?? null;
  // Blocks both buttons. With two versions and none chosen it is true; with one version the list
  // is empty and only saving blocks. The main button also waits for a signature where one is
  // recommended.
  const parado = salvando || (opcoes.length > 0 && !versaoId);
  const assinado = { nome, assinatura, versaoId };
  return (
    <Coluna gap="lg">
      <Coluna gap={2}>
        <Texto role="heading" tipo="numero" tamanho="2xl">{`Orçamento ${orcamento.numero}`}</Texto>
        <Texto cor="secundario">Aprovação presencial — funciona sem internet.</Texto>
      </Coluna>
      {opcoes.length > 0 && (
        <Cartao titulo="Versão aprovada">
          <Coluna gap={0} role="radiogroup">
            {opcoes.map(({ id, nome: titulo }) => (
              <Marcacao key={id} unica titulo={titulo ?? ''} valor={id === versaoId} aoMudar={() => setEscolhida(id)} />
            ))}
          </Coluna>
        </Cartao>
      )}
      <Input label="Nome de quem está aprovando" value={nome} onChangeText={setNome} autoCapitalize="words" />
      <Coluna>
        <Texto tipo="destaque">{`Assinatura ${assinaturaRecomendada ? '(recomendada)' : '(opcional)'}`}</Texto>
        <Assinatura mensagem="Peça ao cliente para assinar confirmando a aprovação" aoMudar={setAssinatura} />
      </Coluna>
      <Coluna>
        <Button
          title="Confirmar aprovação"
          size="lg"
          loading={salvando}
          disabled={parado || (assinaturaRecomendada && !assinatura)}
          onPress={() => confirmar(assinado, false)}
        />
        <Button
          title="Aprovar sem assinatura"
          variant="ghost"
          disabled={parado}
          onPress={() => confirmar(assinado, true)}
        />
      </Coluna>
    </Coluna>
  );
}
