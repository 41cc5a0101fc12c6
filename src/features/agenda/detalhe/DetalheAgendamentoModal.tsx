import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { motivoDaFalha } from '@/core/session/recusa';
import { registrarChegadaLocal } from '@/features/visitas/chegada';
import { pedirConfirmacaoCliente } from '@/features/visitas/pedirConfirmacaoCliente';
import { ResultadoVisitaModal } from '@/features/visitas/ResultadoVisitaModal';
import { fechada } from '@/negocio/visitas/visita';
import { semOsRepetido } from '@/registros/numeros';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { abrirWhatsApp, ligar } from '@/ui/textos/contato';
import { soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Miolo } from '../campos/Miolo';
import { depois } from '../depois';
import { TrocarQuemVai } from '../equipes/TrocarQuemVai';
import { acertarLembrete } from '../lembretes';
import { AvisarCliente } from './AvisarCliente';
import { type Detalhe, enderecoDe, type Informacao, informacoesDe, situacaoDe } from './informacoes';
import { MapaRotaModal } from './MapaRotaModal';
import { pontoDe } from './rota';

type Props = {
  onClose: () => void;
  onRecarregar: () => unknown;
  /** Each of these three is offered only where it is given. */
  onEditar?: () => void;
  onMudarData?: () => void;
  onAbrirOs?: () => void;
  podeTrocar?: boolean;
};

/** A visit or an appointment, and all that can be done with it. Open while it has `dados`. */
export const DetalheAgendamentoModal = ({ dados, ...props }: Props & { dados: Detalhe | null | undefined }) =>
  dados ? <Conteudo key={`${dados.ev.fonte}:${dados.ev.id}`} dados={dados} {...props} /> : null;

function Conteudo({
  dados,
  onClose,
  onRecarregar,
  onEditar,
  onMudarData,
  onAbrirOs,
  podeTrocar,
}: Props & { dados: Detalhe }) {
  const [sobre, setSobre] = useState<'rota' | 'resultado' | 'troca'>();
  const voltar = () => setSobre(undefined);
  const { ev, check_in_em } = dados;
  const linha = { ...dados, id: ev.id, tecnico_nome: ev.tecnico_nome || dados.tecnico_nome };
  const visita = ev.fonte === 'agenda_visita';
  const aberto = !fechada(dados);
  const titulo = semOsRepetido(dados.titulo || ev.titulo);
  const endereco = enderecoDe(dados);
  const ponto = pontoDe(dados);
  const fone = soDigitos(dados.cli_fone);

  const terminar = async () => {
    onClose();
    await depois(onRecarregar);
    await acertarLembrete(await getDb(), 'agenda_visita', ev.id);
  };
  const chegar = useAcao(
    async () => {
      await registrarChegadaLocal(await getDb(), ev.id);
      await terminar();
    },
    {
      titulo: 'Chegada não registrada',
      mensagem: (erro) => motivoDaFalha(erro, 'Tente novamente.'),
    },
  );
  const registrar = () => setSobre('resultado');

  return (
    <Folha visible onClose={onClose}>
      <CabecalhoDaFolha titulo={titulo} aoFechar={onClose}>
        <Linha>
          <Badge tom={aberto ? 'marca' : 'neutro'} label={situacaoDe(dados)} />
          <Texto cor="secundario" linhas={1} flex>
            {dados.cli_nome}
          </Texto>
        </Linha>
      </CabecalhoDaFolha>
      <Miolo>
        {informacoesDe(dados).map((informacao) => (
          <LinhaDet key={informacao[0]} informacao={informacao} />
        ))}
        <Divisa />
        <Linha quebra>
          {(ponto || endereco !== '') && (
            <AcaoDet destaque texto="Traçar rota" icone="directions" onPress={() => setSobre('rota')} />
          )}
          {fone !== '' && <AcaoDet texto="WhatsApp" icone="whatsapp" onPress={() => abrirWhatsApp(fone)} />}
          {fone !== '' && <AcaoDet texto="Ligar" icone="phone-outline" onPress={() => ligar(fone)} />}
          {visita && aberto && !check_in_em && <AcaoDet texto="Cheguei" icone="login" onPress={chegar.executar} />}
          {visita && !!check_in_em && !dados.check_out_em && (
            <AcaoDet texto="Encerrar visita" icone="logout" onPress={registrar} />
          )}
          {visita && aberto && !dados.confirmado_cliente_em && (
            <AcaoDet
              texto="Cliente confirmou"
              icone="account-check-outline"
              onPress={() => pedirConfirmacaoCliente(linha, terminar)}
            />
          )}
          {visita && !dados.resultado_visita_json && !check_in_em && (
            <AcaoDet texto="Registrar resultado" icone="clipboard-check-outline" onPress={registrar} />
          )}
          {onAbrirOs && <AcaoDet texto="Abrir OS" icone="clipboard-text-outline" onPress={onAbrirOs} />}
          {visita && aberto && podeTrocar && !!dados.tecnico_id && (
            <AcaoDet texto="Trocar quem vai" icone="account-switch-outline" onPress={() => setSobre('troca')} />
          )}
          {aberto && onMudarData && <AcaoDet texto="Mudar a data" icone="calendar-edit" onPress={onMudarData} />}
          {!visita && onEditar && <AcaoDet texto="Editar" icone="pencil-outline" onPress={onEditar} />}
        </Linha>
        {fone !== '' && <AvisarCliente dados={dados} fone={fone} />}
      </Miolo>
      {sobre === 'troca' && <TrocarQuemVai visita={linha} onClose={voltar} onTrocado={terminar} />}
      {sobre === 'rota' && <MapaRotaModal ponto={ponto} titulo={titulo} endereco={endereco} onClose={voltar} />}
      <ResultadoVisitaModal visible={sobre === 'resultado'} visita={linha} onClose={voltar} onSalvo={terminar} />
    </Folha>
  );
}

const LinhaDet = ({ informacao: [rotulo, icone, valor] }: { informacao: Informacao }) => (
  <Linha topo gap="md">
    <Ico name={icone} size={20} color="secundario" />
    <Coluna flex gap={0}>
      <Texto tipo="rotulo">{rotulo}</Texto>
      <Texto selectable>{valor}</Texto>
    </Coluna>
  </Linha>
);

type Acao = { texto: string; icone: NomeIcone; destaque?: boolean; onPress: () => void };

const AcaoDet = ({ texto, icone, destaque, onPress }: Acao) => (
  <Button
    title={texto}
    icone={icone}
    size="sm"
    variant={destaque ? 'primary' : 'secondary'}
    onPress={() => onPress()}
    style={{ flexGrow: 1, minHeight: 42 }}
  />
);
