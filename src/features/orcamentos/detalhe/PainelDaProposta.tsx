import { StyleSheet } from 'react-native';
import { nomeNaFila } from '@/core/db/fila';
import type { Orcamento } from '@/negocio/orcamentos/tipos';
import { useAbrir } from '@/ui/navegacao/abrir';
import { tomDe } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { propostaConfigCompleto } from '../proposta/completa';
import { usePropostaComercialConfig } from '../proposta/usePropostaComercialConfig';
import { HERO } from './cores';

const AMBAR = tomDe('aviso', true);

/** The way to the commercial proposal. */
export function PainelDaProposta({ orcamento }: { orcamento: Orcamento }) {
  const abrir = useAbrir();
  const pendente = !propostaConfigCompleto(usePropostaComercialConfig(orcamento.server_id).config);
  return (
    <Coluna gap="md" style={estilos.painel}>
      <Texto role="heading" tamanho="lg" peso="bold" cor={HERO.texto} exata>
        Apresente uma proposta completa e profissional
      </Texto>
      <Texto cor={HERO.apagado} exata>
        Inclui abertura, diferenciais, metodologia de trabalho, itens, totais, garantia e validade — tudo pronto para
        enviar ao cliente.
      </Texto>
      {pendente && <Badge icone="alert-outline" label="Configuração pendente" bg={AMBAR.fundo} color={AMBAR.texto} />}
      <Button title="Gerar Proposta Comercial" onPress={() => abrir('PropostaComercialPDF', { id: orcamento.id })} />
      <Button
        title="Configurar conteúdo da proposta"
        variant="ghost"
        size="sm"
        textStyle={{ color: HERO.realce }}
        onPress={() => abrir('PropostaComercial', { orcamentoId: nomeNaFila(orcamento) })}
      />
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  painel: {
    padding: spacing.lg,
    borderRadius: radius.xl,
    borderWidth: 1,
    borderColor: HERO.linha,
    backgroundColor: HERO.tinta,
  },
});
