/*
 * Shows the diagnoses of an order, both pending and received, and saves a new one on the device.
 * Equipments and photos are loaded from the local database, while the form's values live in a
 * draft that the parent supplies. Saving drops photos that no longer exist, settles the asset,
 * stores the diagnosis through the draft's entregar, and then refreshes the parent and starts the
 * sending. A pending diagnosis whose equipment was removed can be moved to another one. Each entry
 * prefers the snapshots kept in the diagnosis over the present lists.
 */
import { type ReactNode, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { type Rascunho, useRascunho } from '@/negocio/ordens/rascunho';
import { novaChave } from '@/platform/chave';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useCarga } from '@/ui/tela/useCarga';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { comecarEnvio } from '../envio';
import { Botao, Entrada, Frase, Ocupado, Opcoes, Recado } from '../pecas';
import type { Ativo, InteracaoAtendimento, RespostaPendente, RoteiroPublicado } from '../tipos';
import { recusarSimulacao, useExecutor } from '../useExecutor';
import { estados, nomeDoTeste, processos, resultados } from './catalogo';
import { FormularioDeDiagnostico } from './FormularioDeDiagnostico';
import { type EquipamentoDaOs, guardarDiagnostico, lerReferencias, transferirDiagnostico } from './fila';
import {
  ativoAnterior,
  type DiagnosticoFeito,
  diagnosticosFeitos,
  type Formulario,
  formularioPreenchido,
  formularioVazio,
  paraDiagnostico,
  rotuloDoEquipamento,
  rotuloDoRoteiro,
} from './formulario';

/**
 * roteiros and ativos may be absent, in which case the form works with empty lists. onSaved is
 * awaited after each local change, before sending starts.
 */
type Props = {
  osId: number;
  roteiros?: readonly RoteiroPublicado[];
  ativos?: readonly Ativo[];
  interacoes: readonly InteracaoAtendimento[];
  pendentes: readonly RespostaPendente[];
  rascunho: Rascunho<Formulario>;
  onSaved: () => unknown;
};

/** The order's diagnoses, and the form for one more. It needs no connection. */
export function DiagnosticoAtendimento({
  osId,
  roteiros = [],
  ativos = [],
  interacoes,
  pendentes,
  rascunho,
  onSaved,
}: Props) {
  const referencias = useCarga((bd) => lerReferencias(bd, osId), { assunto: [osId] });
  // Both lists are empty until the load ends, so an empty list alone does not prove that an
  // equipment is gone.
  const { equipamentos = [], fotos = [] } = referencias.dados ?? {};
  const { executar, ocupado, nota } = useExecutor('Não foi possível salvar.');
  // A stored draft opens the form at once. This is only the starting value; afterwards the button
  // and a successful save decide.
  const [aberto, setAberto] = useState(rascunho.guardado !== null);
  const { valor: formulario, mudar, entregar } = useRascunho(rascunho, formularioVazio, formularioPreenchido);
  const abrir = useAbrir();
  const feitos = diagnosticosFeitos(pendentes, interacoes);
  // Turns an equipment's id into the asset it was linked to before, judged from the diagnoses
  // already made. The form uses it to preselect an asset, and salvar uses it as a fallback.
  const ativoDe = (equipamentoId: number | undefined) =>
    ativoAnterior(
      feitos,
      ativos,
      equipamentos.find(({ id }) => id === equipamentoId),
    );

  // The steps run in order and the first failure stops the rest: if storing throws, the form stays
  // open and no sending starts.
  const salvar = () =>
    executar(async () => {
      recusarSimulacao('Simulação: apenas consulta local.');
      const { equipamentoId, ativoId } = formulario;
      // A photo deleted since it was chosen is no longer in the list to be taken back.
      const existe = (foto: number | undefined) => fotos.some(({ id }) => id === foto);
      // With evidence [3, 7] and only photo 7 left in the order, [7] is stored.
      const evidencias = formulario.evidencias.filter(existe);
      // The test itself is kept with its readings; only the link to the missing photo is removed.
      const testes = formulario.testes.map((teste) =>
        existe(teste.foto_id) ? teste : { ...teste, foto_id: undefined },
      );
      // An asset chosen in the form wins. With none chosen, the equipment's earlier asset is kept,
      // which is why the form's empty option speaks of no new association.
      const diagnostico = paraDiagnostico({ ...formulario, testes }, ativoId ?? ativoDe(equipamentoId));
      // Each save gets its own new key, and the storing runs on the transaction that entregar
      // provides.
      await entregar((tx) => guardarDiagnostico(tx, osId, novaChave(), equipamentoId, diagnostico, evidencias));
      setAberto(false);
      await onSaved();
      comecarEnvio();
      return 'Diagnóstico salvo no aparelho. O envio acompanha a sincronização.';
    });

  // Repairs a pending diagnosis in place under its existing key. It returns no text, unlike
  // salvar, as the entry itself then shows the new equipment.
  const transferir = (uuid: string, equipamentoId: number) =>
    executar(async () => {
      recusarSimulacao('Simulação: apenas consulta local.');
      await transferirDiagnostico(await getDb(), uuid, equipamentoId);
      await onSaved();
      comecarEnvio();
    });
  // Asks for a new equipment only when the lists are loaded, the server has not received the
  // diagnosis, and its equipment is not among those of the order. For example, a pending one for
  // equipment 4 qualifies when the order has only 5 and 6. Without the first condition every
  // pending entry would qualify during the load.
  const semEquipamento = ({ chave, dados }: DiagnosticoFeito) =>
    referencias.dados !== undefined &&
    pendentes.some(({ uuid, recebido }) => uuid === chave && !recebido) &&
    !equipamentos.some(({ id }) => id === dados.equipamento_local_id);

  // Takes the top message's place while the loading error lasts.
  const semLeitura = { texto: 'Não foi possível ler equipamentos ou fotos.', falha: true };
  // Only a failure seen with the form open moves down beside the save button; the top then leaves
  // it out, so it does not appear twice.
  const recusa = aberto && nota?.falha ? nota : undefined;
  // feitos is copied before being reversed because ativoDe reads the same array, and reverse works
  // in place. Closing the form keeps what was typed, since the values are held by this component's
  // draft and not by the form.
  return (
    <Ocupado value={ocupado}>
      <Cartao titulo="Diagnóstico por equipamento" icone="clipboard-pulse-outline">
        <Texto tipo="legenda">
          Registre os testes realizados, medidas e conclusão. O diagnóstico não encerra a OS nem substitui o checklist.
        </Texto>
        <Recado nota={referencias.erro === undefined ? (recusa ? undefined : nota) : semLeitura} />
        {[...feitos].reverse().map((feito) => (
          <Feito
            key={feito.chave}
            feito={feito}
            equipamentos={equipamentos}
            abrirFotos={() => abrir('OSPhotos', { id: osId })}
          >
            {semEquipamento(feito) && (
              <>
                <Opcoes<number>
                  rotulo="O equipamento foi removido da OS. Escolha a qual pertence este diagnóstico:"
                  opcoes={equipamentos.map((equipamento) => [equipamento.id, rotuloDoEquipamento(equipamento)])}
                  valor={undefined}
                  aoMudar={(id) => transferir(feito.chave, id)}
                />
                <Botao
                  title="Cadastrar equipamento"
                  icone="plus"
                  onPress={() => abrir('OSEquipamentos', { id: osId })}
                />
              </>
            )}
          </Feito>
        ))}
        <Botao
          title={aberto ? 'Fechar formulário' : 'Registrar diagnóstico'}
          variant={aberto ? 'secondary' : 'primary'}
          onPress={() => setAberto(!aberto)}
        />
        {aberto && (
          <>
            <FormularioDeDiagnostico
              osId={osId}
              equipamentos={equipamentos}
              fotos={fotos}
              ativos={ativos}
              roteiros={roteiros}
              formulario={formulario}
              mudar={mudar}
              ativoDe={ativoDe}
            />
            {/* A refusal stands where the finger is, not at the top of a long form. */}
            <Recado nota={recusa} />
            <Botao
              title={ocupado ? 'Salvando…' : 'Salvar diagnóstico no aparelho'}
              variant="primary"
              onPress={salvar}
            />
          </>
        )}
      </Cartao>
    </Ocupado>
  );
}

/**
 * Builds one line from a test's result and whichever details were filled in. A value of 220 with
 * unit V and an earlier value of 210 gives the parts "220 V" and "Antes: 210 V".
 */
function linhaDoTeste(nome: string, teste: NonNullable<DiagnosticoFeito['dados']['testes']>[number]) {
  // An empty or absent value comes back as it is, so no label or unit is produced without a value
  // beside it.
  const com = (antes: string, valor: string | undefined, depois = '') => valor && `${antes}${valor}${depois}`;
  return juntar([
    `${nome}: ${resultados[teste.resultado] ?? teste.resultado}`,
    com('', teste.valor, ` ${teste.unidade}`),
    com('Antes: ', teste.valor_antes, ` ${teste.unidade}`),
    teste.observacao,
    com('Instrumento: ', teste.instrumento),
    com('Ponto: ', teste.ponto),
    com('Condição: ', teste.condicao),
    com('Referência: ', teste.referencia),
    com('Motivo: ', teste.motivo),
    !!(teste.foto_id || teste.foto_local_id) && 'Foto vinculada',
  ]);
}

/**
 * children is placed right below the status; the parent uses it for the choice of another
 * equipment.
 */
type PropsDoFeito = {
  feito: DiagnosticoFeito;
  equipamentos: readonly EquipamentoDaOs[];
  abrirFotos: () => void;
  children: ReactNode;
};

function Feito({ feito: { dados, em, pendente }, equipamentos, abrirFotos, children }: PropsDoFeito) {
  const { estado, perfil, processo, ativo_snapshot: ativo } = dados;
  // The snapshot describes the equipment as recorded with the diagnosis. The present list is only
  // a fallback and may no longer contain it.
  const equipamento = dados.equipamento_snapshot ?? equipamentos.find(({ id }) => id === dados.equipamento_local_id);
  const roteiro = dados.roteiro_snapshot ?? dados.roteiro_local_snapshot;
  // An empty ocorrido_em also falls back to em, because the test is for any empty value and not
  // just for null.
  const quando = dados.ocorrido_em || em;
  // pendente gives both the warning colour and the wording; without it the entry counts as
  // registered on the server. Codes missing from the catalogue are shown raw, and so is a test's
  // key when the diagnosis has no profile.
  return (
    <Entrada>
      <Texto tipo="destaque" peso="bold">
        {rotuloDoEquipamento(equipamento)}
      </Texto>
      <Texto peso="semibold" cor={pendente ? 'aviso' : 'sucesso'}>
        {juntar([estado && (estados[estado] ?? estado), pendente ?? 'Registrado no servidor'])}
      </Texto>
      {children}
      <Frase tipo="legenda" valor={quando && fmt.datetime(quando)} />
      <Frase valor={dados.relato} />
      <Frase tipo="legenda" antes="Roteiro: " valor={roteiro && rotuloDoRoteiro(roteiro)} />
      {dados.roteiro_snapshot?.status_na_recepcao === 'suspenso' && (
        <Texto cor="aviso" anuncia>
          Roteiro suspenso na recepção: revisão técnica necessária. As observações foram preservadas.
        </Texto>
      )}
      <Frase
        tipo="legenda"
        valor={processo && `${processos[processo] ?? processo} · Catálogo ${dados.versao_catalogo}`}
      />
      <Frase
        tipo="legenda"
        antes="Ativo associado: "
        valor={juntar([ativo?.modelo, ativo?.numero_serie, ativo?.local_instalacao])}
      />
      <Frase antes="Identificação: " valor={dados.identificacao} />
      {dados.testes?.map((teste) => (
        <Texto key={teste.chave} cor={teste.resultado === 'nao_conforme' ? 'perigo' : 'texto'}>
          {linhaDoTeste(perfil ? nomeDoTeste(perfil, teste.chave) : teste.chave, teste)}
        </Texto>
      ))}
      <Frase antes="Intervenção: " valor={dados.acao} />
      <Frase antes="Conclusão: " valor={dados.conclusao} />
      <Frase antes="Motivo: " valor={dados.motivo} />
      <Frase antes="Próxima ação: " valor={dados.proxima_acao} />
      <Frase antes="Responsável pelo encaminhamento: " valor={dados.responsavel} />
      {dados.evidencias?.length || dados.fotos_locais?.length ? (
        <Botao title="Abrir fotos da OS" onPress={abrirFotos} />
      ) : null}
    </Entrada>
  );
}
