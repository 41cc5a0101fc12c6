import { useEffect, useState } from 'react';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { useAcao } from '@/ui/tela/useAcao';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { TAG_SUGESTOES, TIPOS_POST } from '../constantes';
import { CampoContado, TelaDeEdicao } from '../edicao';
import { MidiasDoRascunho } from './MidiasDoRascunho';
import { criarPublicacao } from './publicacao';
import { aceitaMidias, addTag, queixaDo, RASCUNHO_VAZIO, type Rascunho } from './rascunho';

const ROTULO_DO_CORPO: Partial<Record<Rascunho['tipo'], string>> = {
  dica: 'Sua dica técnica',
  youtube: 'Legenda (opcional)',
};

type Parte = { rascunho: Rascunho; mudar: (mudanca: Partial<Rascunho>) => void };

export function FeedCreateScreen({ navigation }: PropsTela<'FeedCreate'>) {
  const [rascunho, setRascunho] = useState(RASCUNHO_VAZIO);
  const mudar: Parte['mudar'] = (mudanca) => setRascunho((antes) => ({ ...antes, ...mudanca }));
  const [{ publicar, desistir }] = useState(criarPublicacao);
  const { executar: aoSair } = useAcao(desistir, {
    titulo: 'Publicação incompleta',
    mensagem: 'Ela ficou no ar sem todas as mídias. Quando houver sinal, exclua-a em "Mais".',
  });
  useEffect(() => () => void aoSair(), [aoSair]);
  // A form that nobody tried to publish closes without a question.
  const [tentou, setTentou] = useState(false);
  const { liberar } = useSairSemSalvar(tentou, { titulo: 'Descartar publicação?' });
  const handlePublicar = useAcao(
    async () => {
      const queixa = queixaDo(rascunho);
      if (queixa) return alertar('Atenção', queixa);
      setTentou(true);
      await publicar(rascunho);
      liberar();
      if (navigation.isFocused()) navigation.goBack();
    },
    { mensagem: 'Não foi possível publicar. Tente novamente.' },
  );

  const { tipo } = rascunho;
  return (
    <TelaDeEdicao titulo="Nova publicação" botao="Publicar" acao={handlePublicar} rotuloDeCancelar="Cancelar">
      <Pagina>
        <Cartao titulo="Tipo de publicação">
          <Linha quebra role="radiogroup">
            {TIPOS_POST.map(({ id, label, icon }) => (
              <Chip key={id} label={label} icone={icon} selected={id === tipo} onPress={() => mudar({ tipo: id })} />
            ))}
          </Linha>
        </Cartao>
        {tipo === 'youtube' && (
          <Cartao>
            <Input
              label="Link do vídeo"
              helper="Views assistidas aqui contam como view real no seu canal do YouTube."
              autoCapitalize="none"
              autoCorrect={false}
              keyboardType="url"
              value={rascunho.link}
              onChangeText={(link) => mudar({ link })}
            />
          </Cartao>
        )}
        {tipo === 'poll' ? (
          <Enquete rascunho={rascunho} mudar={mudar} />
        ) : (
          <Cartao>
            <CampoContado
              label={ROTULO_DO_CORPO[tipo] ?? 'O que você quer compartilhar?'}
              linhas={5}
              limite={2000}
              valor={rascunho.corpo}
              aoMudar={(corpo) => mudar({ corpo })}
            />
          </Cartao>
        )}
        {aceitaMidias(rascunho) && <MidiasDoRascunho midias={rascunho.midias} setRascunho={setRascunho} />}
        <Tags rascunho={rascunho} mudar={mudar} />
      </Pagina>
    </TelaDeEdicao>
  );
}

function Enquete({ rascunho: { corpo, opcoes }, mudar }: Parte) {
  const setPollOpcao = (i: number, nova: string) =>
    mudar({ opcoes: opcoes.map((outra, j) => (j === i ? nova : outra)) });
  const removePollOpcao = (i: number) => mudar({ opcoes: opcoes.filter((_, j) => j !== i) });
  const addPollOpcao = () => mudar({ opcoes: [...opcoes, ''] });
  return (
    <Cartao>
      <Input label="Pergunta" multiline maxLength={300} value={corpo} onChangeText={(novo) => mudar({ corpo: novo })} />
      <Texto tipo="rotulo">Opções (mín. 2, máx. 4)</Texto>
      {opcoes.map((opcao, i) => {
        const rotulo = `Opção ${i + 1}`;
        return (
          <Linha key={rotulo} gap={0}>
            <Input
              label={rotulo}
              maxLength={100}
              value={opcao}
              onChangeText={(nova) => setPollOpcao(i, nova)}
              containerStyle={{ flex: 1 }}
            />
            {opcoes.length > 2 && (
              <BotaoDeIcone icone="close" rotulo={`Remover opção ${i + 1}`} onPress={() => removePollOpcao(i)} />
            )}
          </Linha>
        );
      })}
      {opcoes.length < 4 && <Link texto="+ Adicionar opção" onPress={addPollOpcao} />}
    </Cartao>
  );
}

function Tags({ rascunho: { tags }, mudar }: Parte) {
  const [digitada, setDigitada] = useState('');
  function adicionar(texto: string) {
    const novas = addTag(tags, texto);
    if (novas === tags) return;
    mudar({ tags: novas });
    setDigitada('');
  }
  const removeTag = (tag: string) => mudar({ tags: tags.filter((outra) => outra !== tag) });
  return (
    <Cartao>
      <Input
        label="Tags (opcional)"
        maxLength={50}
        returnKeyType="done"
        value={digitada}
        onChangeText={setDigitada}
        onSubmitEditing={() => adicionar(digitada)}
        rightIcon={
          <BotaoDeIcone icone="plus" cor="acento" rotulo="Adicionar tag" onPress={() => adicionar(digitada)} />
        }
      />
      <Linha quebra>
        {TAG_SUGESTOES.filter((tag) => !tags.includes(tag))
          .slice(0, 8)
          .map((tag) => (
            <Chip key={tag} role="button" label={tag} selected={false} onPress={() => adicionar(tag)} />
          ))}
      </Linha>
      {tags.length > 0 && (
        <Linha quebra>
          {tags.map((tag) => (
            <Chip key={tag} role="button" label={`${tag} ✕`} selected onPress={() => removeTag(tag)} />
          ))}
        </Linha>
      )}
    </Cartao>
  );
}
