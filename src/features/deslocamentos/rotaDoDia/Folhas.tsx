/*
 * Holds two sheets of the day's route, one to choose whose route is shown and one to set its start
 * and driving costs. Both write straight into the shared `dia` object, through its setters, and
 * keep no draft here.
 */
import { LinhaDeOpcao } from '@/ui/folhas/EscolhaSheet';
import { Texto } from '@/ui/widgets/Texto';
import { CombustivelForm } from '../config/CombustivelForm';
import { FolhaDaRota } from '../FolhaDaRota';
import { PartidaRotaField } from '../planejar/PartidaRotaField';
import type { RotaExibida } from './carregar';
import type { RotaDoDia } from './useRotaDoDia';

type Props = { dia: RotaDoDia; onClose: () => void };

/**
 * The first option has an undefined id, which stands for all technicians and is marked as chosen
 * when the request names none. Zero replaces that id where a key is required, while `setTecnico`
 * still receives undefined.
 */
export const EscolhaDoTecnico = ({ dia, onClose }: Props) => (
  <FolhaDaRota titulo="Técnico / equipe da rota" rotuloDeFechar="Fechar escolha de técnico" onClose={onClose}>
    {[{ id: undefined, nome: 'Todos os técnicos · consultar dia' }, ...dia.tecnicos].map(({ id, nome }) => (
      <LinhaDeOpcao
        key={id ?? 0}
        opcao={{ key: id ?? 0, label: nome }}
        escolhida={id === dia.pedido.tecnicoId}
        onPress={() => {
          // Sets the technician first and then closes the sheet, also when the option tapped was
          // already the chosen one.
          dia.setTecnico(id);
          onClose();
        }}
      />
    ))}
    <Texto tipo="legenda">Inclui os atendimentos em que o técnico participa como principal ou auxiliar.</Texto>
  </FolhaDaRota>
);

/** Where the route begins and, for those who may change it, what driving costs. */
export const AjustesDaRota = ({
  dia,
  rota,
  comCustos,
  onClose,
}: Props & { rota?: RotaExibida; comCustos: boolean }) => (
  <FolhaDaRota titulo={comCustos ? 'Ajustes da rota' : 'Partida'} rotuloDeFechar="Fechar ajustes" onClose={onClose}>
    <PartidaRotaField
      rotulo={rota?.origem ? rota.origem.rotulo || 'Partida' : 'Origem não disponível'}
      ponto={dia.pedido.origemEscolhida ?? rota?.origem}
      onAutomatico={dia.partirDaqui}
      onBase={() => dia.partirDe({ origemBase: true, origemEscolhida: null })}
      onEscolher={(origemEscolhida) => dia.partirDe({ origemEscolhida })}
    />
    {rota?.origem_aviso ? <Texto tipo="legenda">{rota.origem_aviso}</Texto> : null}
    {comCustos && <CombustivelForm onSaved={dia.usarConfig} />}
  </FolhaDaRota>
);
