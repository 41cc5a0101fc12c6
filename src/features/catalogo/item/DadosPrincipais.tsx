import { useState } from 'react';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { contem } from '@/ui/textos/semAcento';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Secao } from '../categorias/categorias';
import { marcar } from '../formulario';
import { CategoriaPicker, MarcaPicker } from '../picker/CampoDeNome';
import { FornecedorPicker } from '../picker/FornecedorPicker';
import { Sugestao, Sugestoes } from '../picker/Sugestoes';
import { type FormDoItem, LinkDeCadastros } from './campos';

const EXPLICACOES = {
  produto: [
    'Detalhes do produto',
    'Ficha técnica curta. Aparece embaixo do produto no orçamento e no PDF — é o que o cliente lê ao conferir a proposta. Ex: resolução, alcance, material, medidas.',
  ],
  servico: [
    'Detalhes do serviço',
    'Resumo curto do que está incluído. Aparece embaixo do serviço no orçamento e no PDF — é o que o cliente lê ao conferir a proposta. Ex: o que acompanha, prazo, condições.',
  ],
  site: [
    'Descrição do site',
    'Este texto aparece na página online do produto, que o cliente abre pelo link do orçamento. É o que apresenta o produto para quem está decidindo — vale descrever o que ele faz e para que serve, não só o modelo.',
  ],
} as const;

const MARCAS = [
  ['negrito', 'B'],
  ['titulo', 'Título'],
  ['lista', 'Lista'],
] as const;

function OndeAparece({ texto, sobre }: { texto: string; sobre: keyof typeof EXPLICACOES }) {
  const [titulo, explicacao] = EXPLICACOES[sobre];
  return (
    <Toque onPress={() => alertar(titulo, explicacao)}>
      <Linha gap="xs">
        <Ico name="information-outline" color="secundario" />
        <Texto tipo="legenda" flex>
          {texto}
        </Texto>
      </Linha>
    </Toque>
  );
}

type PropsDasSecoes = { todas: readonly Secao[]; escolhidas: readonly number[]; aoMudar: (ids: number[]) => void };

function Secoes({ todas, escolhidas, aoMudar }: PropsDasSecoes) {
  const [texto, setTexto] = useState('');
  const procurado = texto.trim();
  const achadas = todas.filter(({ id, caminho }) => !escolhidas.includes(id) && contem(caminho, procurado));
  return (
    <Coluna>
      <GrupoDeChips rotulo="SEÇÕES DO CATÁLOGO">
        {todas
          .filter(({ id }) => escolhidas.includes(id))
          .map(({ id, caminho }) => (
            <Chip
              key={id}
              role="button"
              selected
              label={`${caminho}  ×`}
              onPress={() => aoMudar(escolhidas.filter((outra) => outra !== id))}
            />
          ))}
      </GrupoDeChips>
      <Input label="Adicionar seção do catálogo" value={texto} onChangeText={setTexto} />
      {procurado !== '' && (
        <Sugestoes>
          {achadas.slice(0, 6).map(({ id, caminho }) => (
            <Sugestao
              key={id}
              onPress={() => {
                aoMudar([...escolhidas, id]);
                setTexto('');
              }}
            >
              <Texto flex>{caminho}</Texto>
            </Sugestao>
          ))}
          <Sugestao>
            <Texto tipo="legenda" flex>
              Seção nova se cria no computador, no catálogo.
            </Texto>
          </Sugestao>
        </Sugestoes>
      )}
    </Coluna>
  );
}

export const DadosPrincipais = ({ dados, mudar, campo, secoes }: FormDoItem & { secoes: PropsDasSecoes }) => (
  <>
    <Input {...campo('descricao', 'Nome *')} />
    <Coluna gap="xs">
      <OndeAparece texto="Aparece no orçamento e no PDF" sobre={dados.tipo === 'servico' ? 'servico' : 'produto'} />
      <Input {...campo('detalhes', 'Detalhes')} multiline />
    </Coluna>
    <Coluna gap="xs">
      <OndeAparece texto="Aparece na página do produto, para o cliente" sobre="site" />
      <Input {...campo('descricao_longa', 'Descrição do site')} multiline />
      <Linha>
        {MARCAS.map(([marca, rotulo]) => (
          <Button
            key={marca}
            title={rotulo}
            size="sm"
            variant="secondary"
            onPress={() => mudar({ descricao_longa: marcar(dados.descricao_longa, marca) })}
          />
        ))}
      </Linha>
    </Coluna>
    <MarcaPicker value={dados.marca} onChange={(marca) => mudar({ marca })} />
    <Input {...campo('garantia_texto', 'Garantia')} />
    <FornecedorPicker value={dados.fornecedor} onChange={(fornecedor) => mudar({ fornecedor })} />
    <CategoriaPicker value={dados.categoria} onChange={(categoria) => mudar({ categoria })} />
    {secoes.todas.length > 0 && <Secoes {...secoes} />}
    <LinkDeCadastros />
  </>
);
