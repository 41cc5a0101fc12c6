import { useNavegacao } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { type Categoria, type Entrada, HUBS } from './categorias';
import { TelaDaFerramenta } from './pecas/TelaDaFerramenta';

export const CftvHubScreen = () => <HubDaCategoria categoria="cftv" />;
export const EletricaHubScreen = () => <HubDaCategoria categoria="eletrica" />;
export const SolarHubScreen = () => <HubDaCategoria categoria="solar" />;
export const AcHubScreen = () => <HubDaCategoria categoria="ac" />;
export const FibraHubScreen = () => <HubDaCategoria categoria="fibra" />;

function HubDaCategoria({ categoria }: { categoria: Categoria }) {
  const { titulo, subtitulo, icone, calculadoras } = HUBS[categoria];
  return (
    <TelaDaFerramenta categoria={categoria} titulo={titulo} subtitulo={subtitulo} icone={icone}>
      <Pagina>
        {calculadoras.map((calculadora) => (
          <CartaoDaCalculadora key={calculadora.rota} {...calculadora} />
        ))}
      </Pagina>
    </TelaDaFerramenta>
  );
}

function CartaoDaCalculadora({ rota, icone, titulo, descricao }: Entrada) {
  const { navigate } = useNavegacao();
  return (
    <Cartao faixa="acento" rotulo={`${titulo}. ${descricao}`} onPress={() => navigate(rota)}>
      <Linha gap="md">
        <Avatar quadrado icone={icone} size={44} />
        <Coluna flex gap={2}>
          <Texto tipo="destaque">{titulo}</Texto>
          <Texto tipo="legenda">{descricao}</Texto>
        </Coluna>
        <Ico name="chevron-right" size={22} color="apagado" />
      </Linha>
    </Cartao>
  );
}
