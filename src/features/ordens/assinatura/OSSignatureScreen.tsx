import { useState } from 'react';
import { paraData } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { doisDigitos } from '@/core/numeros';
import type { Ordem } from '@/negocio/ordens/registros';
import { AVISO_SEM_FINALIZAR } from '@/negocio/ordens/regras';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { Assinatura } from '@/ui/assinatura/Assinatura';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useTom } from '@/ui/tema/cores';
import { fmt, juntar } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { copiarLink } from '../copiar';
import { ATE_O_RETORNO } from '../fechamento/fechamento';
import { soltandoRastreio } from '../rastreio';
import { gerarLinkDeConclusao } from '../servico';
import { ComOrdem, falhaAoSalvar, useOrdem, usePapeis } from '../useOrdem';
import { salvarAssinatura } from './assinar';

const DESFECHOS = {
  concluida: 'A OS foi marcada como concluída.',
  faturada: 'A OS continua faturada.',
  falta_voltar: ATE_O_RETORNO,
  sem_direito: AVISO_SEM_FINALIZAR,
  no_fechamento: 'Agora finalize o atendimento.',
};

type NoAparelhoProps = { os: Ordem; noFechamento?: boolean; aoGravar: () => Promise<void>; aoSair: () => void };

function NoAparelho({ os, noFechamento, aoGravar, aoSair }: NoAparelhoProps) {
  const { finaliza } = usePapeis();
  const verde = useTom('sucesso').cheio;
  const [imagem, setImagem] = useState<string | null>(null);
  const [nome, setNome] = useState(os.cliente_nome ?? '');
  const salvar = useAcao(
    async () => {
      if (!imagem) return alertar('Assine primeiro', 'Faça a assinatura no campo acima.');
      const bd = await getDb();
      const desfecho = await soltandoRastreio(bd, () =>
        salvarAssinatura(bd, os.id, { imagem, nome, noFechamento }, finaliza),
      );
      await aoGravar();
      if (desfecho !== 'ja_assinada')
        alertar('Assinatura registrada!', DESFECHOS[desfecho], [{ texto: 'OK', aoPressionar: aoSair }]);
    },
    { mensagem: falhaAoSalvar },
  );
  return (
    <Cartao titulo="Assinar aqui no dispositivo" icone="draw">
      <Texto cor="secundario">Peça ao cliente para assinar diretamente na tela.</Texto>
      <Input label="Quem assina" value={nome} onChangeText={setNome} autoCapitalize="words" />
      <Assinatura mensagem="Assine abaixo para confirmar o recebimento do serviço" aoMudar={setImagem} />
      <Button
        title="Confirmar recebimento do serviço"
        variant={imagem ? 'primary' : 'secondary'}
        disabled={!imagem}
        loading={salvar.ocupada}
        onPress={salvar.executar}
        style={imagem ? { backgroundColor: verde } : null}
      />
    </Cartao>
  );
}

function PorLink({ os }: { os: Ordem }) {
  const [link, setLink] = useState('');
  const gerarLink = useAcao(async () => {
    if (os.server_id) setLink(await gerarLinkDeConclusao(os.server_id));
    else alertar('Sincronize a OS primeiro', 'O link de conclusão só existe depois que esta OS chega ao servidor.');
  });
  const convite = `${juntar(['Olá', os.cliente_nome], ' ')}! Para confirmar a conclusão do serviço OS ${os.numero ?? ''}, acesse o link:\n${link}`;
  const largo = { flexGrow: 1 };
  return (
    <Cartao titulo="Enviar link ao cliente" icone="link-variant">
      <Texto cor="secundario">O cliente confirma pelo celular dele sem precisar do dispositivo.</Texto>
      {link ? (
        <>
          <Texto linhas={1} selectable>
            {link}
          </Texto>
          <Linha quebra>
            <Button
              title="⧉ Copiar"
              variant="secondary"
              style={largo}
              onPress={() => copiarLink(link, 'Copiado!', 'Cole o link para enviar ao cliente.')}
            />
            {os.cliente_telefone ? (
              <Button
                title="WhatsApp"
                style={largo}
                onPress={() => abrirLink(linkWhatsApp(os.cliente_telefone ?? '', convite))}
              />
            ) : null}
            <Button title="↗ Abrir" variant="secondary" style={largo} onPress={() => abrirLink(link)} />
          </Linha>
        </>
      ) : (
        <Button
          title="Gerar link de conclusão"
          variant="outline"
          loading={gerarLink.ocupada}
          onPress={gerarLink.executar}
        />
      )}
    </Cartao>
  );
}

const comSegundos = (momento: string) =>
  `${fmt.datetime(momento)}:${doisDigitos(paraData(momento)?.getSeconds() ?? 0)}`;

export function OSSignatureScreen({ navigation, route }: PropsTela<'OSSignature'>) {
  const { id, noFechamento } = route.params;
  const carga = useOrdem(id, async () => ({}));
  return (
    <Tela titulo="Assinatura / Conclusão" voltar>
      <ComOrdem carga={carga}>
        {({ os }) => (
          <Pagina>
            {os.assinado_em ? (
              <Aviso
                tom="sucesso"
                titulo="Serviço já confirmado pelo cliente"
                texto={`Assinado por: ${os.assinado_por ?? 'Cliente'}\nEm: ${comSegundos(os.assinado_em)}`}
              />
            ) : (
              <>
                <NoAparelho
                  os={os}
                  noFechamento={noFechamento}
                  aoGravar={carga.recarregar}
                  aoSair={navigation.goBack}
                />
                <PorLink os={os} />
              </>
            )}
          </Pagina>
        )}
      </ComOrdem>
    </Tela>
  );
}
