/*
 * Edits a diagnosis in sections: the equipment and asset, the profile and procedure, the tests,
 * and then the conclusion with its photos. The values belong to the parent; every section reads
 * formulario and reports partial changes through mudar, keeping almost no state itself. Choices
 * depend on one another, so changing the equipment, profile or kind of service also clears the
 * chosen procedure. Tests can be shown all together or one step at a time, over the same list.
 */
import { useContext, useState } from 'react';
import { Keyboard } from 'react-native';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAbrir } from '@/ui/navegacao/abrir';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import {
  Botao,
  Caixinha,
  Campo,
  CampoCurto,
  contem,
  Frase,
  Ocupado,
  Opcoes,
  opcoesDe,
  POR_BUSCA,
  partesDoAtivo,
} from '../pecas';
import { RoteiroRegras } from '../roteiros/regras';
import type { Ativo, RoteiroPublicado } from '../tipos';
import { encaminhado, estados, NOMES_DOS_PERFIS, type Perfil, processos } from './catalogo';
import { type EquipamentoDaOs, type FotoDaOs, LIMITE_DE_FOTOS } from './fila';
import {
  type Formulario,
  rotuloDaFoto,
  rotuloDoEquipamento,
  rotuloDoRoteiro,
  type TextoDoDiagnostico,
  testePreenchido,
  testesDe,
} from './formulario';
import { TesteDoDiagnostico } from './TesteDoDiagnostico';

/**
 * mudar receives only the fields that change, so fields that must change together have to go in
 * the same call.
 */
type Props = {
  osId: number;
  equipamentos: readonly EquipamentoDaOs[];
  fotos: readonly FotoDaOs[];
  ativos: readonly Ativo[];
  roteiros: readonly RoteiroPublicado[];
  formulario: Formulario;
  mudar: (campos: Partial<Formulario>) => void;
  /** The asset that an equipment was said to be before. */
  ativoDe: (equipamentoId: number) => number | undefined;
};

/**
 * Gives a new list and leaves the old one untouched: toggling 7 in [3, 7] gives [3], and toggling
 * it again gives [3, 7]. The comma in the type parameter keeps it from being read as a JSX tag.
 */
const alternar = <T,>(lista: readonly T[], item: T) =>
  lista.includes(item) ? lista.filter((outro) => outro !== item) : [...lista, item];

export function FormularioDeDiagnostico(props: Props) {
  const { osId, fotos, formulario, mudar } = props;
  const abrir = useAbrir();
  // A plain function that returns an element, not a component. A component defined here would be a
  // new type on each render, and its input would lose focus while typing.
  const campo = (nome: TextoDoDiagnostico, rotulo: string, limite = 1000) => (
    <Campo rotulo={rotulo} maxLength={limite} valor={formulario[nome]} aoMudar={(texto) => mudar({ [nome]: texto })} />
  );
  // The limit is tested on the resulting list. At the limit, one more photo is ignored without a
  // message, while removing one still works.
  const marcar = (foto: number) => {
    const evidencias = alternar(formulario.evidencias, foto);
    if (evidencias.length <= LIMITE_DE_FOTOS) mudar({ evidencias });
  };
  // A forwarded state only adds the hint and the shortcut to the order. The reason, next action
  // and responsible fields are shown for every state, so nothing typed there disappears when the
  // state changes.
  return (
    <Coluna gap="lg">
      <Objeto {...props} />
      <Divisa />
      <Metodo {...props} />
      {campo('identificacao', 'Identificação do circuito, conjunto ou ponto', 300)}
      {campo('relato', 'Problema observado / objetivo do atendimento')}
      <Divisa />
      <Testes {...props} />
      <Divisa />
      {campo('acao', 'Intervenção realizada')}
      {campo('conclusao', 'Conclusão técnica')}
      <Opcoes
        rotulo="Resultado"
        opcoes={opcoesDe(estados)}
        valor={formulario.estado}
        aoMudar={(estado) => mudar({ estado })}
      />
      {encaminhado(formulario.estado) && (
        <Coluna>
          <Texto cor="aviso">
            Informe o motivo e a próxima ação. Para programar o retorno, use a Agenda e as pendências da OS.
          </Texto>
          <Botao
            title="Abrir OS para registrar pendência / retorno"
            onPress={() => abrir('OSDetail', { id: osId, aba: 'execucao' })}
          />
        </Coluna>
      )}
      {campo('motivo', 'Motivo do impedimento / encaminhamento')}
      {campo('proxima_acao', 'Próxima ação')}
      {campo('responsavel', 'Responsável pelo próximo passo')}
      <Coluna>
        <Texto peso="bold">Evidências existentes na OS (até 10)</Texto>
        {fotos.map((foto) => (
          <Caixinha
            key={foto.id}
            titulo={rotuloDaFoto(foto)}
            valor={formulario.evidencias.includes(foto.id)}
            aoMudar={() => marcar(foto.id)}
          />
        ))}
        <Botao title="Abrir / adicionar fotos na OS" onPress={() => abrir('OSPhotos', { id: osId })} />
      </Coluna>
    </Coluna>
  );
}

/** What is diagnosed: an equipment of the order, which may be one of the client's assets. */
function Objeto({ osId, equipamentos, ativos, formulario, mudar, ativoDe }: Props) {
  const abrir = useAbrir();
  // Kept here and not in the draft, so the search starts empty whenever the form is opened.
  const [busca, setBusca] = useState('');
  // Which procedures apply depends on the equipment, so the former one is cleared. The asset is
  // replaced by the one known for this equipment, or by none, so that a choice made for another
  // equipment does not carry over.
  const selecionarEquipamento = (id: number) => mudar({ equipamentoId: id, roteiro: undefined, ativoId: ativoDe(id) });
  // The search limits the options on offer, not the choice: ativoId stays set even when the chosen
  // asset is filtered out. The cut comes after the filter, so assets further down the list can
  // still be found.
  const achados = ativos.filter((ativo) => contem(partesDoAtivo(ativo), busca)).slice(0, POR_BUSCA);
  return (
    <>
      <Coluna>
        <Opcoes
          rotulo="Equipamento desta OS"
          opcoes={equipamentos.map((equipamento) => [equipamento.id, rotuloDoEquipamento(equipamento)])}
          valor={formulario.equipamentoId}
          aoMudar={selecionarEquipamento}
        />
        {equipamentos.length === 0 && (
          <>
            <Botao title="Cadastrar equipamento" icone="plus" onPress={() => abrir('OSEquipamentos', { id: osId })} />
            <Texto tipo="legenda">Cadastre o equipamento para vincular o diagnóstico.</Texto>
          </>
        )}
      </Coluna>
      <Coluna>
        <Texto peso="bold">Ativo instalado do cliente</Texto>
        <Texto tipo="legenda">
          Escolha somente se este é o mesmo ativo. O vínculo confirmado é mantido nos próximos diagnósticos deste
          equipamento.
        </Texto>
        <CampoCurto
          rotulo="Buscar ativo por modelo, série ou local"
          maxLength={200}
          returnKeyType="search"
          valor={busca}
          aoMudar={setBusca}
        />
        <Opcoes<number | undefined>
          discreto
          rotulo="Ativo instalado do cliente"
          opcoes={[
            [undefined, 'Sem nova associação'],
            ...achados.map((ativo) => [ativo.id, juntar(partesDoAtivo(ativo))] as const),
          ]}
          valor={formulario.ativoId}
          aoMudar={(ativoId) => mudar({ ativoId })}
        />
        {ativos.length > POR_BUSCA && (
          <Texto tipo="legenda">
            Mostrando até 20 ativos por busca. Refine o texto para localizar os demais disponíveis.
          </Texto>
        )}
        {ativos.length === 0 && (
          <Texto tipo="legenda">
            Atualize o atendimento para consultar os ativos instalados. É possível registrar sem nova associação.
          </Texto>
        )}
      </Coluna>
    </>
  );
}

/**
 * Tells where a procedure comes from. Without a source URL the document's number is used, so a
 * documento_id of 12 reads "Documento #12".
 */
function origemDe({ revisao, responsavel, conteudo }: RoteiroPublicado) {
  const fonte = conteudo.fonte_url || `Documento #${conteudo.documento_id}`;
  return `Revisão ${revisao} · Responsável: ${responsavel} · Fonte: ${fonte}. As orientações não preenchem nem aprovam resultados automaticamente.`;
}

/** How it is diagnosed: the tests' profile, the kind of service, and the company's procedure for those. */
function Metodo({ equipamentos, roteiros, formulario, mudar }: Props) {
  const { perfil, processo, roteiro } = formulario;
  const equipamento = equipamentos.find(({ id }) => id === formulario.equipamentoId);
  // Worked out on each render from the current equipment, profile and kind of service. Only
  // procedures with the status 'publicado' are offered.
  const aplicaveis = roteiros.filter(
    ({ status, conteudo }) => status === 'publicado' && RoteiroRegras.aplica(conteudo, equipamento, perfil, processo),
  );
  async function escolherPerfil(novo: Perfil) {
    // Choosing the current profile again must do nothing, otherwise it would replace the tests
    // with empty ones.
    if (novo === perfil) return;
    const aviso = 'Os testes preenchidos serão substituídos. O restante do formulário será mantido.';
    // The question is asked only if there is something to lose; a form with untouched tests
    // changes profile at once.
    const preenchido = formulario.testes.some(testePreenchido);
    if (preenchido && !(await confirmar('Trocar perfil?', aviso, { sim: 'Trocar perfil', nao: 'Manter' }))) return;
    // The tests, the step and the open contexts all belong to the former profile. They change in
    // one call, since the old step could lie beyond the end of the new list and the old contexts
    // name tests by key.
    mudar({ perfil: novo, roteiro: undefined, testes: testesDe(novo), etapa: 0, contextos: [] });
  }
  // The empty option passes undefined, which matches no procedure, so the same find that selects
  // one also clears it. Changing the kind of service clears it too, because the options are
  // filtered by that kind.
  return (
    <>
      <Opcoes rotulo="Perfil dos testes" opcoes={NOMES_DOS_PERFIS} valor={perfil} aoMudar={escolherPerfil} />
      <Opcoes
        rotulo="Tipo de atendimento"
        opcoes={opcoesDe(processos)}
        valor={processo}
        aoMudar={(novo) => mudar({ processo: novo, roteiro: undefined })}
      />
      <Coluna>
        <Opcoes<number | undefined>
          rotulo="Roteiro publicado aplicável (opcional)"
          opcoes={[
            [undefined, 'Sem roteiro específico'],
            ...aplicaveis.map((um) => [um.id, rotuloDoRoteiro(um)] as const),
          ]}
          valor={roteiro?.id}
          aoMudar={(id) => mudar({ roteiro: aplicaveis.find((um) => um.id === id) })}
        />
        {aplicaveis.length === 0 && (
          <Texto tipo="legenda">
            Nenhum roteiro publicado preparado para este perfil, processo e modelo. Você pode registrar as observações
            sem roteiro específico.
          </Texto>
        )}
        <Frase tipo="legenda" valor={roteiro && origemDe(roteiro)} />
      </Coluna>
    </>
  );
}

/**
 * These keys exist only for the control; the form stores the choice as the boolean guiado.
 */
const MODOS = [
  { key: 'rapido', label: 'Modo rápido' },
  { key: 'guiado', label: 'Modo guiado' },
];

/**
 * Renders the same tests in either mode. etapa counts from zero and is kept in the form, so
 * leaving the guided mode and returning shows the same step.
 */
function Testes({ fotos, formulario: { testes, guiado, etapa, contextos, roteiro }, mudar }: Props) {
  // The field with the focus belongs to the step that is about to leave the screen, so the
  // keyboard is closed first.
  const irPara = (outra: number) => {
    Keyboard.dismiss();
    mudar({ etapa: outra });
  };
  // In guided mode the slice holds a single test: step 2 shows the third and is titled "Etapa 3".
  // The buttons disappear at the ends, which keeps the step within the list. A change replaces
  // only the test that is the same object, and the others pass on unchanged. The procedure's
  // guidance is matched to a test by key, so a test may have none.
  return (
    <Coluna gap="md">
      <Segmentos
        opcoes={MODOS}
        valor={guiado ? 'guiado' : 'rapido'}
        disabled={useContext(Ocupado)}
        aoMudar={(modo) => mudar({ guiado: modo === 'guiado' })}
      />
      <Texto tipo="legenda">
        Registre os ensaios executados conforme o procedimento aplicável. Leituras não recebem aprovação automática.
      </Texto>
      {guiado && (
        <>
          <Texto
            tipo="destaque"
            anuncia
          >{`Etapa ${etapa + 1} de ${testes.length}: ${testes[etapa]?.nome ?? ''}`}</Texto>
          <Linha>
            {etapa > 0 && <Botao title="Etapa anterior" style={METADE} onPress={() => irPara(etapa - 1)} />}
            {etapa < testes.length - 1 && (
              <Botao title="Próxima etapa" style={METADE} onPress={() => irPara(etapa + 1)} />
            )}
          </Linha>
        </>
      )}
      {(guiado ? testes.slice(etapa, etapa + 1) : testes).map((teste) => (
        <TesteDoDiagnostico
          key={teste.chave}
          teste={teste}
          etapa={roteiro?.conteudo.etapas.find(({ chave }) => chave === teste.chave)}
          fotos={fotos}
          comContexto={contextos.includes(teste.chave)}
          alternarContexto={() => mudar({ contextos: alternar(contextos, teste.chave) })}
          mudar={(campos) => mudar({ testes: testes.map((um) => (um === teste ? { ...um, ...campos } : um)) })}
        />
      ))}
    </Coluna>
  );
}

/**
 * Two buttons share the row equally, and at the first or last step the remaining one fills it.
 * Being declared below its use is no problem, because it is read only when Testes renders.
 */
const METADE = { flex: 1, paddingHorizontal: 0 };
