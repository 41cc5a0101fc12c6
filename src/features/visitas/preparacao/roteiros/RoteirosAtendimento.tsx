import { useState } from 'react';
import { novaChave } from '@/platform/chave';
import { confirmar } from '@/ui/folhas/confirmar';
import { juntar } from '@/ui/textos/formatos';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Botao, Caixinha, Campo, CampoCurto, contem, Entrada, Frase, Ocupado, POR_BUSCA, Recado } from '../pecas';
import type { DocumentoDoCatalogo, RevisaoRoteiro } from '../tipos';
import { recusarSimulacao, type Trabalho, useExecutor } from '../useExecutor';
import { exigir } from '../validacao';
import { EditorDeRoteiro } from './EditorDeRoteiro';
import { copiaDe, type EdicaoRoteiro } from './edicao';
import { CAMPOS_DA_ETAPA, RoteiroRegras } from './regras';
import { type AcaoDoRoteiro, conflitoDe, postarRoteiro } from './servico';
import { useCopiaDeEdicao } from './useCopiaDeEdicao';

type Props = {
  osId: number;
  osServidor: number | null;
  lista: readonly RevisaoRoteiro[];
  documentos: readonly DocumentoDoCatalogo[];
  /** The service knows of procedures. */
  pronto: boolean;
  reler: () => Promise<unknown>;
};

const resumoDe = ({ conteudo, revisao, status, versao }: RevisaoRoteiro) =>
  `${conteudo.nome} · revisão ${revisao} · ${status} · versão ${versao}`;

/** The company's procedures: written and published with a connection, while the text itself stays on the phone. */
export function RoteirosAtendimento({ osId, osServidor, lista, documentos, pronto, reler }: Props) {
  const { ocupado, nota, queixar, ...executor } = useExecutor('Não foi possível registrar.');
  const { copia, lida, editar, gravarJa, lerAnterior, ...edicao } = useCopiaDeEdicao(osId, queixar);
  const [conflito, setConflito] = useState<RevisaoRoteiro>();
  const [busca, setBusca] = useState('');
  const [responsavel, setResponsavel] = useState('');
  const [confirmado, setConfirmado] = useState(false);
  const [motivo, setMotivo] = useState('');
  // The editor is long: the notice stands at the end where the last button was.
  const [notaNoFim, setNotaNoFim] = useState(false);

  const executar = (trabalho: Trabalho, noFim = false) => {
    setNotaNoFim(noFim);
    return executor.executar(trabalho);
  };
  const trocar = (nova: EdicaoRoteiro) => edicao.trocar(nova).then(() => setConflito(undefined));
  const abrir = (revisao: RevisaoRoteiro) => trocar(copiaDe(revisao));

  function corpoDe(acao: AcaoDoRoteiro, listada?: RevisaoRoteiro) {
    if (listada) return { acao, roteiro_id: listada.id, base_versao: listada.versao, client_uuid: novaChave(), motivo };
    exigir(copia, 'Abra um rascunho.');
    return { ...copia, acao, conteudo: RoteiroRegras.normalizar(copia.conteudo), responsavel, confirmado, motivo };
  }

  const enviar = (acao: AcaoDoRoteiro, listada?: RevisaoRoteiro) =>
    executar(async (vale) => {
      exigir(osServidor && pronto, 'Atualize o atendimento e o servidor antes de gerenciar roteiros.');
      recusarSimulacao('Simulação: apenas consulta.');
      const corpo = corpoDe(acao, listada);
      await gravarJa();
      if (!vale()) return undefined;
      const roteiro = await postarRoteiro(osServidor, corpo).catch((erro: unknown) => {
        setConflito(conflitoDe(erro) ?? conflito);
        throw erro;
      });
      if (!vale()) return undefined;
      await abrir(roteiro).catch(() => {
        throw new Error('A revisão foi registrada no servidor; atualize para consultá-la.');
      });
      await reler();
      setConfirmado(false);
      return `Revisão ${roteiro.revisao} · ${roteiro.status}`;
    }, !listada);

  async function suspender(revisao: RevisaoRoteiro) {
    const aviso = 'A revisão deixará de ser oferecida. Registros já realizados serão preservados.';
    if (await confirmar('Suspender roteiro?', aviso, { sim: 'Suspender' })) await enviar('suspender', revisao);
  }

  const lerEdicaoRoteiroNoApp = (soOTexto: boolean) =>
    executar(async () => {
      const anterior = await lerAnterior();
      exigir(anterior, 'Nenhuma cópia anterior disponível.');
      if (!soOTexto) return trocar(anterior);
      const emRascunho = lista.some(({ id, status }) => id === copia?.roteiro_id && status === 'rascunho');
      exigir(
        copia && (!copia.roteiro_id || emRascunho),
        'Abra um rascunho ou crie uma próxima revisão antes de aplicar a cópia.',
      );
      return trocar({ ...copia, conteudo: anterior.conteudo });
    });

  const manterMeuTexto = (atual: RevisaoRoteiro) =>
    executar(async () => {
      exigir(copia, 'Abra um rascunho.');
      await trocar({ ...copia, base_versao: atual.versao });
      return 'Base atualizada. Confira o texto e salve novamente; nenhuma gravação foi forçada.';
    }, true);

  if (!lida)
    return (
      <Cartao>
        <Texto cor="secundario">Recuperando cópia de edição…</Texto>
      </Cartao>
    );
  const achadas = lista
    .filter(({ conteudo }) => contem([conteudo.nome, conteudo.fabricante], busca))
    .slice(0, POR_BUSCA);
  return (
    <Ocupado value={ocupado}>
      <Cartao titulo="Roteiros técnicos da empresa" icone="format-list-checks">
        <Texto tipo="legenda">
          Autoria e publicação exigem conexão. A cópia de edição fica neste aparelho; roteiros publicados podem ser
          preparados para execução offline.
        </Texto>
        {!pronto && <Texto cor="aviso">Atualização dos roteiros pendente no servidor.</Texto>}
        {!notaNoFim && <Recado nota={nota} />}
        <Botao title="Atualizar roteiros" onPress={() => executar(reler)} />
        <CampoCurto rotulo="Buscar roteiro" returnKeyType="search" valor={busca} aoMudar={setBusca} />
        {achadas.map((revisao) => (
          <Entrada key={revisao.id}>
            <Texto tipo="destaque">{resumoDe(revisao)}</Texto>
            <Frase tipo="legenda" valor={juntar([revisao.conteudo.fabricante, ...(revisao.conteudo.modelos ?? [])])} />
            <Botao
              title={revisao.status === 'rascunho' ? 'Editar rascunho' : 'Consultar revisão'}
              onPress={() => executar(() => abrir(revisao))}
            />
            {revisao.publicado_em ? (
              <Botao title="Criar próxima revisão" onPress={() => enviar('revisar', revisao)} />
            ) : null}
            {(revisao.status === 'publicado' || revisao.status === 'substituido') && (
              <>
                <Campo rotulo="Motivo da suspensão" maxLength={1000} valor={motivo} aoMudar={setMotivo} />
                <Botao title="Suspender revisão" onPress={() => suspender(revisao)} />
              </>
            )}
          </Entrada>
        ))}
        {lista.length > POR_BUSCA && <Texto tipo="legenda">Até 20 resultados por busca.</Texto>}
        <Entrada>
          <Botao
            title="Novo roteiro"
            icone="plus"
            onPress={() =>
              executar(() => trocar({ client_uuid: novaChave(), conteudo: RoteiroRegras.inicial('outro') }))
            }
          />
          <Botao title="Recuperar minha cópia anterior" onPress={() => lerEdicaoRoteiroNoApp(false)} />
          <Botao title="Aplicar minha cópia anterior no rascunho aberto" onPress={() => lerEdicaoRoteiroNoApp(true)} />
        </Entrada>
        {copia && (
          <>
            <EditorDeRoteiro
              conteudo={copia.conteudo}
              documentos={documentos}
              mudar={(campos) => editar({ ...copia, conteudo: { ...copia.conteudo, ...campos } })}
            />
            <Botao title="Salvar rascunho" variant="primary" onPress={() => enviar('salvar')} />
            {notaNoFim && <Recado nota={nota} />}
            <Campo
              rotulo="Responsável técnico pela revisão"
              maxLength={160}
              valor={responsavel}
              aoMudar={setResponsavel}
            />
            <Caixinha
              titulo="Revisei conteúdo, fontes e aplicabilidade. O material não contém credenciais."
              valor={confirmado}
              aoMudar={setConfirmado}
            />
            <Botao title="Publicar versão salva" onPress={() => enviar('publicar')} />
          </>
        )}
        {conflito && (
          <>
            <Comparacao revisao={conflito} />
            <Botao
              title="Carregar versão do servidor e guardar cópia local"
              onPress={() => executar(() => abrir(conflito))}
            />
            {conflito.status === 'rascunho' && (
              <Botao title="Preparar meu texto sobre a versão atual" onPress={() => manterMeuTexto(conflito)} />
            )}
          </>
        )}
      </Cartao>
    </Ocupado>
  );
}

function Comparacao({ revisao }: { revisao: RevisaoRoteiro }) {
  const { fonte_url, documento_id, excluidos, etapas } = revisao.conteudo;
  const fonte = fonte_url || (documento_id ? `Documento #${documento_id}` : 'nenhuma');
  return (
    <Nota faixa="aviso" style={{ gap: 6 }}>
      <Texto tipo="titulo" role="heading">
        Comparar com o servidor
      </Texto>
      <Texto tipo="destaque">{resumoDe(revisao)}</Texto>
      <Texto tipo="legenda">Seu texto permanece no editor acima.</Texto>
      <Texto>{`Fonte: ${fonte}. Exclusões: ${excluidos?.join(', ') || 'nenhuma'}`}</Texto>
      {etapas.map((etapa) => (
        <Texto key={etapa.chave}>{`${etapa.chave}: ${juntar(CAMPOS_DA_ETAPA.map((campo) => etapa[campo]))}`}</Texto>
      ))}
    </Nota>
  );
}
