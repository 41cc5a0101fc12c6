import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { perguntaPresencial } from '@/negocio/agenda/reserva';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { juntar } from '@/ui/textos/formatos';
import { Button } from '@/ui/widgets/Button';
import { Dobra } from '@/ui/widgets/Dobra';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { DataEHora } from '../campos/DataEHora';
import { Miolo } from '../campos/Miolo';
import { TecnicoPicker } from '../campos/TecnicoPicker';
import { depois } from '../depois';
import type { Compromisso } from '../eventos';
import { recadoDoAviso } from '../lembretes';
import { perguntarConflito } from '../perguntarConflito';
import type { TecnicoAgenda } from '../tecnicos';
import { AVALIACAO, DURACOES_COMPROMISSO, LEMBRETES_COMPROMISSO, type TipoDeCompromisso, tipoDe } from '../tipos';
import { conflitoDoCompromisso, salvarCompromisso } from './compromissos';
import { AvisoAgenda, AvisoDeViagem, TiraHorarios } from './Dicas';
import { EscolhaDoTipo } from './EscolhaDoTipo';
import {
  abrirFormulario,
  type Cliente,
  type Dados,
  escolherCliente,
  escolherTipo,
  formularioVazio,
  isDirty,
  temLocal,
} from './formulario';
import { CampoDoCliente, CampoDoLocal, CampoDoOrcamento } from './Vinculos';

/** What the editor is opened with. */
export type Abertura = {
  /** The appointment to edit. */
  base?: Compromisso;
  /** Of a new one. */
  horaInicial?: string;
  tecnicoInicial?: number | null;
  duracaoInicial?: number;
  /** A client who has just been created, also while the editor is open. */
  clienteNovo?: Cliente;
};

type Props = Abertura & {
  selDate: string;
  tecnicos: readonly TecnicoAgenda[];
  duracaoPadrao?: number;
  onClose: () => void;
  onSaved: () => unknown;
};

const SITUACOES = [
  { key: 'pendente', label: 'Não confirmado' },
  { key: 'agendado', label: 'Agendado' },
  { key: 'concluido', label: 'Concluído' },
];

function dadosIniciais({ base, tecnicos, selDate, duracaoPadrao, ...novo }: Props): Dados {
  if (base) return abrirFormulario(base, tecnicos);
  const vazio = formularioVazio(selDate);
  return {
    ...vazio,
    hora: novo.horaInicial ?? vazio.hora,
    tecnicoId: novo.tecnicoInicial ?? null,
    duracao: novo.duracaoInicial || duracaoPadrao || vazio.duracao,
  };
}

/** Books or edits an appointment. While another screen registers its client, it hides and keeps what it holds. */
export function NovoCompromissoModal(props: Props) {
  const { base, tecnicos, clienteNovo, onClose, onSaved } = props;
  const [dados, setDados] = useState(() => dadosIniciais(props));
  const [clienteAberto, setClienteAberto] = useState(false);
  const mudar = (mudanca: Partial<Dados>) => setDados((antes) => ({ ...antes, ...mudanca }));
  useEffect(() => {
    if (clienteNovo) setDados((antes) => escolherCliente(antes, clienteNovo));
  }, [clienteNovo]);

  const salvar = useAcao(
    async () => {
      if (!dados.titulo.trim()) return alertar('Campo obrigatório', 'Informe um título para o compromisso.');
      const bd = await getDb();
      const edicao = { dados, tecnicos, base };
      const decisao = await perguntarConflito(await conflitoDoCompromisso(bd, edicao));
      if (!decisao) return;
      const recado = recadoDoAviso(await salvarCompromisso(bd, edicao, decisao.force));
      if (recado)
        alertar(
          'Compromisso salvo, sem aviso',
          `${recado} O compromisso continua na agenda e o lembrete escolhido foi guardado.`,
        );
      await depois(onSaved);
    },
    { mensagem: 'Não foi possível salvar o compromisso.' },
  );
  const fechar = fecharComPergunta(Boolean(base) || isDirty(dados), onClose);
  const mudarTipo = ({ chave, cliente }: TipoDeCompromisso) => {
    mudar(escolherTipo(dados, chave));
    if (cliente) setClienteAberto(true);
  };

  const tipo = tipoDe(dados.tipo);
  const comLocal = temLocal(dados);
  const acao = base ? 'Salvar alterações' : 'Agendar compromisso';
  return (
    <Folha visible={useIsFocused()} alta onClose={fechar}>
      <CabecalhoDaFolha titulo={base ? 'Editar compromisso' : 'Novo compromisso'} aoFechar={fechar} />
      <Miolo>
        <Dobra titulo="TIPO DO COMPROMISSO" subtitulo={tipo.rotulo} icone={tipo.icone}>
          <EscolhaDoTipo valor={dados.tipo} aoEscolher={mudarTipo} />
        </Dobra>
        <Opcoes rotulo="SITUAÇÃO" opcoes={SITUACOES} valor={dados.status} aoMudar={(status) => mudar({ status })} />
        <Input label="Título *" value={dados.titulo} onChangeText={(titulo) => mudar({ titulo })} />
        <TecnicoPicker tecnicos={tecnicos} valor={dados.tecnicoId} onChange={(tecnicoId) => mudar({ tecnicoId })} />
        {/* A new evaluation is stored as a visit, which has no place for a quote. */}
        {base && dados.tipo === AVALIACAO && <CampoDoOrcamento dados={dados} mudar={mudar} />}
        <DataEHora data={dados.data} hora={dados.hora} aoMudar={mudar} />
        {!dados.diaTodo && <TiraHorarios dados={dados} onEscolher={(hora) => mudar({ hora })} />}
        <Input
          multiline
          label={dados.tipo === AVALIACAO ? 'O que o cliente pediu' : 'Detalhes e observações'}
          value={dados.descricao}
          onChangeText={(descricao) => mudar({ descricao })}
        />
        <Opcoes
          rotulo="DURAÇÃO"
          opcoes={DURACOES_COMPROMISSO}
          valor={dados.duracao}
          aoMudar={(duracao) => mudar({ duracao })}
        />
        <LinhaDeInterruptor
          titulo="DIA TODO"
          dica={`Ocupa o expediente inteiro${dados.tecnicoId ? ' deste técnico' : ''}`}
          valor={dados.diaTodo}
          aoMudar={(diaTodo) => mudar({ diaTodo })}
        />
        {perguntaPresencial(dados.tipo) && (
          <LinhaDeInterruptor
            titulo={dados.tipo === 'cobranca' ? 'COBRANÇA PRESENCIAL' : 'PRECISA SAIR PARA BUSCAR'}
            dica={
              dados.presencial
                ? 'Ocupa o horário do técnico e entra na rota do dia'
                : 'Só avisa na hora marcada: não ocupa o horário de ninguém'
            }
            valor={dados.presencial}
            aoMudar={(presencial) => mudar({ presencial })}
          />
        )}
        {(tipo.cliente || comLocal) && (
          <Dobra
            titulo={juntar([tipo.cliente && 'CLIENTE', comLocal && 'LOCAL'], ' E ')}
            subtitulo={clienteAberto ? undefined : juntar([dados.clienteNome, dados.local]) || 'nenhum'}
            icone={tipo.cliente ? 'account-outline' : 'map-marker-outline'}
            aberta={clienteAberto}
            aoAlternar={setClienteAberto}
          >
            {tipo.cliente && <CampoDoCliente dados={dados} mudar={mudar} />}
            {comLocal && <CampoDoLocal dados={dados} mudar={mudar} />}
          </Dobra>
        )}
        <Dobra
          titulo="LEMBRETE"
          subtitulo={LEMBRETES_COMPROMISSO.find(({ key }) => key === dados.lembrete)?.label}
          icone="bell-outline"
        >
          <Opcoes
            rotulo="LEMBRAR ANTES"
            opcoes={LEMBRETES_COMPROMISSO}
            valor={dados.lembrete}
            aoMudar={(lembrete) => mudar({ lembrete })}
          />
        </Dobra>
        <AvisoDeViagem dados={dados} />
        <AvisoAgenda dados={dados} />
      </Miolo>
      <Button title={salvar.ocupada ? 'Salvando…' : acao} disabled={salvar.ocupada} onPress={salvar.executar} />
    </Folha>
  );
}
