import { useState } from 'react';
import { confirmar } from '@/ui/folhas/confirmar';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { NOMES_DOS_PERFIS, nomeDoTeste, type Perfil, processos } from '../diagnostico/catalogo';
import { Botao, Campo, CampoCurto, contem, Entrada, Opcoes, opcoesDe, POR_BUSCA } from '../pecas';
import type { DocumentoDoCatalogo } from '../tipos';
import { CAMPOS_DA_ETAPA, type ConteudoRoteiro, RoteiroRegras } from './regras';

type Props = {
  conteudo: ConteudoRoteiro;
  documentos: readonly DocumentoDoCatalogo[];
  mudar: (campos: Partial<ConteudoRoteiro>) => void;
};

const ROTULOS_DA_ETAPA = {
  orientacao: 'Orientação revisada',
  instrumento: 'Instrumento / ferramenta (ou não se aplica)',
  condicao: 'Condição de execução',
  esperado: 'Resultado esperado e referência',
};

export function EditorDeRoteiro(props: Props) {
  const { conteudo, mudar } = props;
  const { perfil, processo, etapas } = conteudo;
  async function escolherPerfil(novo: Perfil) {
    if (novo === perfil) return;
    if (
      await confirmar('Trocar perfil?', 'As etapas preenchidas serão substituídas.', { sim: 'Trocar', nao: 'Manter' })
    )
      mudar({ perfil: novo, etapas: RoteiroRegras.inicial(novo).etapas });
  }
  const campo = (nome: 'nome' | 'fabricante' | 'fonte_url', rotulo: string, limite: number) => (
    <CampoCurto
      rotulo={rotulo}
      maxLength={limite}
      autoCapitalize={nome === 'fonte_url' ? 'none' : undefined}
      valor={conteudo[nome]}
      aoMudar={(texto) => mudar({ [nome]: texto })}
    />
  );
  const linhas = (nome: 'modelos' | 'excluidos', rotulo: string) => (
    <Campo
      rotulo={rotulo}
      maxLength={4040}
      valor={conteudo[nome]?.join('\n')}
      aoMudar={(texto) => mudar({ [nome]: texto.split('\n') })}
    />
  );
  return (
    <Coluna gap="lg">
      <Divisa />
      {campo('nome', 'Nome do roteiro', 160)}
      <Opcoes
        rotulo="Perfil (trocar substitui as etapas)"
        opcoes={NOMES_DOS_PERFIS}
        valor={perfil}
        aoMudar={escolherPerfil}
      />
      <Opcoes
        rotulo="Tipo de atendimento"
        opcoes={opcoesDe(processos).map(([chave, nome]) => [chave, chave === processo ? `✓ ${nome}` : nome])}
        valor={processo}
        aoMudar={(novo) => mudar({ processo: novo })}
      />
      {campo('fabricante', 'Fabricante (vazio: todos)', 100)}
      {linhas('modelos', 'Modelos exatos, um por linha (vazio: todos)')}
      {linhas('excluidos', 'Modelos excluídos, um por linha')}
      {campo('fonte_url', 'Fonte HTTPS', 1500)}
      <DocumentoDoRoteiro {...props} />
      {etapas.map((etapa) => (
        <Entrada key={etapa.chave}>
          <Texto tipo="titulo" role="heading">
            {nomeDoTeste(perfil, etapa.chave)}
          </Texto>
          {CAMPOS_DA_ETAPA.map((nome) => (
            <Campo
              key={nome}
              rotulo={ROTULOS_DA_ETAPA[nome]}
              maxLength={1000}
              valor={etapa[nome]}
              aoMudar={(texto) =>
                mudar({ etapas: etapas.map((uma) => (uma === etapa ? { ...uma, [nome]: texto } : uma)) })
              }
            />
          ))}
        </Entrada>
      ))}
    </Coluna>
  );
}

function DocumentoDoRoteiro({ conteudo: { documento_id }, documentos, mudar }: Props) {
  const [aberto, setAberto] = useState(false);
  const [busca, setBusca] = useState('');
  const escolher = (id: number | undefined) => {
    mudar({ documento_id: id });
    setAberto(false);
  };
  const escolhido =
    documentos.find(({ id }) => id === documento_id)?.titulo ??
    (documento_id ? 'referência já selecionada' : 'nenhum selecionado');
  return (
    <Coluna>
      <Botao title={`Documento: ${escolhido}`} onPress={() => setAberto(!aberto)} />
      {aberto && (
        <>
          <CampoCurto rotulo="Buscar documento da biblioteca" returnKeyType="search" valor={busca} aoMudar={setBusca} />
          <Botao title="Sem documento selecionado" onPress={() => escolher(undefined)} />
          {documentos
            .filter(({ titulo, modelo }) => contem([titulo, modelo], busca))
            .slice(0, POR_BUSCA)
            .map(({ id, titulo, modelo }) => (
              <Botao key={id} title={juntar([titulo, modelo])} onPress={() => escolher(id)} />
            ))}
        </>
      )}
    </Coluna>
  );
}
