import { ScrollView, StyleSheet } from 'react-native';
import { type NovaOferta, precificar } from '@/features/orcamentos/ofertas';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Dado } from '@/ui/widgets/Dado';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { LinhaComAcao } from './LinhaComAcao';
import type { Montagem } from './useNovaOferta';

const TIPOS = [
  { key: 'item', label: 'Item' },
  { key: 'combo', label: 'Compre junto' },
  { key: 'brinde', label: 'Brinde' },
] as const;

const MAXIMO_DE_EXTRAS = 2;

/** The price as the client will read it. */
function previa(oferta: NovaOferta) {
  if (oferta.tipo === 'brinde') return { rotulo: 'Cortesia para o cliente', valor: 'Grátis' };
  if (oferta.sobConsulta) return { rotulo: 'No link do cliente aparece', valor: 'Sob consulta' };
  const { de, total } = precificar(oferta);
  return { rotulo: de ? `De ${fmt.brl(de)} por` : 'O cliente paga', valor: fmt.brl(total) };
}

export function Configuracao({ nova: { mudar, adicionar }, oferta }: { nova: Montagem; oferta: NovaOferta }) {
  const { produto, extras, tipo, sobConsulta } = oferta;
  const combo = tipo === 'combo';
  const brinde = tipo === 'brinde';
  return (
    <>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={estilos.conteudo}>
        <LinhaComAcao
          titulo={produto.descricao}
          detalhe={fmt.brl(produto.preco ?? 0)}
          acao="trocar"
          onPress={() => mudar({ produto: null })}
        />
        <Segmentos opcoes={TIPOS} valor={tipo} aoMudar={(outro) => mudar({ tipo: outro })} />
        {combo && (
          <Coluna>
            <Texto tipo="rotulo">{`ITENS DO COMBO (${extras.length + 1})`}</Texto>
            {extras.map((extra, lugar) => (
              <LinhaComAcao
                // biome-ignore lint/suspicious/noArrayIndexKey: a combo may hold the same product twice
                key={lugar}
                titulo={extra.descricao}
                detalhe={fmt.brl(extra.preco ?? 0)}
                acao="remover"
                cor="perigo"
                onPress={() => mudar({ extras: extras.filter((_, outro) => outro !== lugar) })}
              />
            ))}
            {extras.length < MAXIMO_DE_EXTRAS && (
              <Link texto="+ Adicionar item ao combo" onPress={() => mudar({ paraOCombo: true, busca: '' })} />
            )}
          </Coluna>
        )}
        {!brinde && (
          <LinhaDeInterruptor
            titulo="Sob consulta"
            dica="Sem preço no link. O cliente pede orçamento e você recebe uma notificação."
            valor={sobConsulta}
            aoMudar={(valor) => mudar({ sobConsulta: valor })}
          />
        )}
        {!brinde && !sobConsulta && (
          <Linha topo quebra>
            <MoneyInput
              label={combo ? 'PREÇO DO COMBO' : 'PREÇO'}
              placeholder="0,00"
              value={oferta.preco}
              onChangeValue={(precoDigitado) => mudar({ precoDigitado })}
              containerStyle={estilos.preco}
            />
            <Input
              label="Desconto %"
              keyboardType="decimal-pad"
              value={oferta.desconto}
              onChangeText={(desconto) => mudar({ desconto })}
              containerStyle={estilos.desconto}
            />
            <DecimalInput
              label="QTD"
              placeholder="1"
              value={oferta.quantidade}
              onChangeValue={(quantidade) => mudar({ quantidade })}
              containerStyle={estilos.quantidade}
            />
          </Linha>
        )}
        <Dado {...previa(oferta)} cor="marca" forte />
        <Input
          label="Chamada (opcional)"
          maxLength={80}
          value={oferta.chamada}
          onChangeText={(chamada) => mudar({ chamada })}
        />
        <Input
          label="Motivo da sugestão"
          helper="Aparece para o cliente junto da oferta. Explicar o motivo faz parecer observação da visita, não venda a mais."
          autoFocus
          multiline
          maxLength={200}
          value={oferta.motivo}
          onChangeText={(motivo) => mudar({ motivo })}
        />
      </ScrollView>
      <Button title="Adicionar oferta" loading={adicionar.ocupada} onPress={adicionar.executar} />
    </>
  );
}

const estilos = StyleSheet.create({
  conteudo: { gap: spacing.md, paddingVertical: spacing.sm },
  preco: { flexGrow: 1, flexBasis: 140 },
  desconto: { flexGrow: 1, flexBasis: 112 },
  quantidade: { flexGrow: 1, flexBasis: 76 },
});
