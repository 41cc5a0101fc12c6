import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';

const TIPOS = { Venda: 'venda', Manutenção: 'manutencao', Instalação: 'instalacao' } as const;
export type TipoDeOrcamento = (typeof TIPOS)[keyof typeof TIPOS];

/** What a new quote is asked first. */
export const EscolhaDoTipo = ({ aoEscolher }: { aoEscolher: (tipo?: TipoDeOrcamento) => void }) => (
  <Coluna style={{ padding: spacing.xl }}>
    <Texto role="heading" tamanho="lg" peso="bold" centro>
      Tipo de orçamento
    </Texto>
    <Texto tipo="legenda" centro style={{ marginBottom: spacing.sm }}>
      Selecione para acompanhar o faturamento por categoria
    </Texto>
    {Object.entries(TIPOS).map(([rotulo, tipo]) => (
      <Button key={tipo} title={rotulo} variant="outline" onPress={() => aoEscolher(tipo)} />
    ))}
    <Button title="Pular (sem tipo)" variant="ghost" onPress={() => aoEscolher()} />
  </Coluna>
);
