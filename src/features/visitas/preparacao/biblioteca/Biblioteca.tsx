import { useState } from 'react';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { novaChave } from '@/platform/chave';
import { type ArquivoEscolhido, escolherArquivo } from '@/platform/escolherArquivo';
import { juntar } from '@/ui/textos/formatos';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Botao, Caixinha, CampoCurto, contem, Entrada, Frase } from '../pecas';
import type { DocumentoAtendimento } from '../tipos';
import type { PropsDoCartao } from '../usePreparacao';
import { exigir } from '../validacao';
import { abrirDocumentoOffline, LIMITE_DO_PDF, limparBibliotecaOffline } from './documentos';

export function Biblioteca(props: PropsDoCartao) {
  const { preparacao, local, gestor } = props;
  const liberar = () =>
    preparacao.executar(async () => {
      await limparBibliotecaOffline();
      await preparacao.carga.recarregar();
      return 'Cópias removidas do aparelho. Os documentos da empresa foram preservados.';
    });
  return (
    <Cartao titulo="Biblioteca do atendimento" icone="bookshelf">
      <Texto tipo="legenda">
        Manuais e procedimentos selecionados. Baixe o PDF antes de sair para abri-lo sem conexão.
      </Texto>
      {local.documentos.length === 0 && <Texto cor="secundario">Nenhum documento disponível neste aparelho.</Texto>}
      {local.copias > 0 && <Botao title="Liberar cópias de PDFs baixados" onPress={liberar} />}
      {local.documentos.map((documento) => (
        <Documento key={documento.id} documento={documento} {...props} />
      ))}
      {gestor && (
        <>
          <Catalogo {...props} />
          <NovoDocumento {...props} />
        </>
      )}
    </Cartao>
  );
}

function Documento({ documento, preparacao, local, gestor }: PropsDoCartao & { documento: DocumentoAtendimento }) {
  const { executar, carga, mudar } = preparacao;
  const { id, titulo, fabricante, modelo, revisao, download_url, fonte_url } = documento;
  const aqui = local.prontidao.documentos.some((um) => um.id === id && um.estado === 'local');
  const abrirPdf = () => executar((vale) => abrirDocumentoOffline(documento, vale).finally(carga.recarregar));
  const abrirReferencia = () =>
    executar(async () => {
      exigir(fonte_url?.startsWith('https://'), 'Referência inválida.');
      await tentarAbrirLink(String(fonte_url));
    });
  return (
    <Entrada>
      <Texto tipo="destaque" role="heading">
        {titulo}
      </Texto>
      <Frase tipo="legenda" valor={juntar([fabricante, modelo, revisao])} />
      {download_url ? (
        <>
          <Texto cor={aqui ? 'sucesso' : 'aviso'} peso="semibold">
            {aqui ? 'PDF disponível neste aparelho.' : 'PDF precisa ser preparado com conexão.'}
          </Texto>
          <Botao title="Preparar / abrir PDF" icone="file-pdf-box" onPress={abrirPdf} />
        </>
      ) : null}
      {fonte_url ? <Botao title="Referência oficial ↗" onPress={abrirReferencia} /> : null}
      {gestor && <Botao title="Retirar desta OS" onPress={() => mudar(`documentos/${id}`, { remover: true })} />}
    </Entrada>
  );
}

function Catalogo({ preparacao: { catalogo, atualizar, mudar }, aberto, abrir }: PropsDoCartao) {
  const [busca, setBusca] = useState('');
  const alternar = () => {
    abrir(aberto === 'catalogo' ? null : 'catalogo');
    void atualizar();
  };
  return (
    <Entrada>
      <Botao title="Selecionar da biblioteca" onPress={alternar} />
      {aberto === 'catalogo' && (
        <>
          <CampoCurto rotulo="Buscar título, fabricante ou modelo" valor={busca} aoMudar={setBusca} />
          {catalogo
            .filter(({ titulo, fabricante, modelo }) => contem([titulo, fabricante, modelo], busca))
            .map(({ id, titulo }) => (
              <Botao key={id} title={`Vincular: ${titulo}`} onPress={() => mudar(`documentos/${id}`)} />
            ))}
        </>
      )}
    </Entrada>
  );
}

const CAMPOS = [
  ['titulo', 'Título', 160],
  ['fabricante', 'Fabricante', 100],
  ['modelo', 'Modelo / família', 100],
  ['revisao', 'Revisão / idioma', 80],
  ['fonte_url', 'Referência oficial HTTPS', 1500],
] as const;

function NovoDocumento({ preparacao: { executar, acao, relerServidor }, aberto, abrir }: PropsDoCartao) {
  // The key outlives a failure, so that a second attempt cannot add the document twice.
  const [campos, setCampos] = useState(() => ({
    client_uuid: novaChave(),
    titulo: '',
    fabricante: '',
    modelo: '',
    revisao: '',
    fonte_url: '',
  }));
  const [arquivo, setArquivo] = useState<ArquivoEscolhido | null>(null);
  const [autorizado, setAutorizado] = useState(false);

  const escolher = () => executar(async () => setArquivo((await escolherArquivo('application/pdf')) ?? arquivo));
  const adicionar = () =>
    executar(async () => {
      exigir(autorizado, 'Confirme a autorização de uso.');
      exigir((arquivo?.bytes ?? 0) <= LIMITE_DO_PDF, 'PDF deve ter até 10 MB.');
      const anexos = arquivo
        ? [{ campo: 'arquivo', uri: arquivo.uri, nome: arquivo.nome, tipo: 'application/pdf' }]
        : [];
      await acao('documentos', { anexos, textos: { ...campos, autorizado: '1' } });
      setCampos({ ...campos, client_uuid: novaChave(), titulo: '', fonte_url: '' });
      setArquivo(null);
      abrir(null);
      await relerServidor();
    });

  return (
    <>
      <Botao
        title="Adicionar manual ou procedimento"
        onPress={() => abrir(aberto === 'documento' ? null : 'documento')}
      />
      {aberto === 'documento' && (
        <>
          {CAMPOS.map(([campo, rotulo, limite]) => (
            <CampoCurto
              key={campo}
              rotulo={rotulo}
              maxLength={limite}
              autoCapitalize={campo === 'fonte_url' ? 'none' : undefined}
              valor={campos[campo]}
              aoMudar={(texto) => setCampos({ ...campos, [campo]: texto })}
            />
          ))}
          <Botao
            title={arquivo ? `PDF: ${arquivo.nome}` : 'Selecionar PDF (até 10 MB)'}
            icone="paperclip"
            onPress={escolher}
          />
          <Caixinha
            titulo="Tenho autorização para disponibilizar o material à equipe. Não contém senhas ou credenciais."
            valor={autorizado}
            aoMudar={setAutorizado}
          />
          <Botao title="Adicionar e vincular" variant="primary" onPress={adicionar} />
        </>
      )}
    </>
  );
}
