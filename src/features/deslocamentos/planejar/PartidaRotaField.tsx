import { useState } from 'react';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { EnderecoRotaField } from './EnderecoRotaField';
import type { PontoRota } from './plano';

type Props = {
  rotulo: string | undefined;
  /** Where its search begins. */
  ponto: PontoRota | null | undefined;
  onEscolher: (ponto: PontoRota | null) => void;
  onAutomatico: () => void;
  onBase: () => void;
  disabled?: boolean;
};

/** Where the route begins. */
export function PartidaRotaField({ rotulo, ponto, onEscolher, onAutomatico, onBase, disabled = false }: Props) {
  const [aberto, setAberto] = useState(false);
  const eFechar = (acao: () => void) => () => {
    acao();
    setAberto(false);
  };
  return (
    <Coluna>
      <Linha gap="md">
        <Ico name="circle-outline" size={18} color="marca" />
        <Coluna flex gap={0}>
          <Texto tipo="legenda">Saída</Texto>
          <Texto tipo="destaque">{rotulo || 'Escolha de onde a rota começa'}</Texto>
        </Coluna>
        <Link
          texto={aberto ? 'Fechar' : 'Alterar'}
          rotulo={aberto ? 'Fechar opções de partida' : 'Alterar partida da rota'}
          disabled={disabled}
          onPress={() => setAberto(!aberto)}
        />
      </Linha>
      {aberto && (
        <>
          <Link
            texto="Origem automática"
            rotulo="Usar origem automática"
            icone="crosshairs-gps"
            onPress={eFechar(onAutomatico)}
          />
          <Link
            texto="Endereço da empresa"
            rotulo="Usar endereço da empresa como partida"
            icone="domain"
            onPress={eFechar(onBase)}
          />
          <EnderecoRotaField label="Buscar outro ponto" inicial={ponto} onPonto={onEscolher} />
          <Texto tipo="legenda">Este ponto é usado no planejamento. A navegação acompanha o GPS de quem dirige.</Texto>
        </>
      )}
    </Coluna>
  );
}
