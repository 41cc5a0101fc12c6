import { useCallback, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { diaCivilISO, somarDias } from '@/core/datas';
import { ClientePicker } from '@/features/clientes/picker/ClientePicker';
import { rolagemLateral } from '@/platform/rolagemLateral';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Chip } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { useEditor, useEstado, useValor } from '../estado/contexto';
import { validadeDe } from '../formulario';
import { Campo, FieldLabel } from '../pecas/campos';
import { Secao } from '../pecas/Secao';
import { inteiro, textoDoPrazo } from '../textos';
import { podeDeixarSemResponsavel, podeTransferirOrcamento, responsaveisOferecidos } from '../transferencia';
import { CartaoDoCliente } from './CartaoDoCliente';
import { Categoria } from './Categoria';

function Vendedor() {
  const { aoAbrir, selecionarVendedor } = useEditor();
  const usuarios = useEstado((estado) => estado.usuarios);
  const contexto = useEstado(({ transferencia }) => transferencia);
  const [escolhido] = useValor('usuarioCriadorId');
  const fileira = useRef<ScrollView | null>(null);
  const prender = useCallback((rolagem: ScrollView | null) => {
    fileira.current = rolagem;
    return rolagemLateral?.(rolagem);
  }, []);
  // The quote's seller may stand beyond the edge.
  const mostrar = (x: number) => fileira.current?.scrollTo({ x: x - spacing['3xl'], animated: false });
  if (usuarios.length === 0) return null;
  const antes = aoAbrir.usuario_criador_id;
  return (
    <Coluna gap="xs">
      <FieldLabel label="VENDEDOR RESPONSÁVEL" />
      <Texto tipo="legenda">
        {podeTransferirOrcamento(contexto)
          ? 'Quem responde pelo orçamento e recebe a comissão.'
          : 'Quem responde pelo orçamento e recebe a comissão. Seu cargo não permite passá-lo para outra pessoa.'}
      </Texto>
      <ScrollView
        ref={prender}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={estilos.vendedores}
      >
        {podeDeixarSemResponsavel(antes, contexto) && (
          <Chip label="Não definido" selected={!escolhido} onPress={() => selecionarVendedor(null)} />
        )}
        {responsaveisOferecidos(usuarios, antes, contexto).map((usuario) => (
          <View key={usuario.id} onLayout={({ nativeEvent }) => usuario.id === antes && mostrar(nativeEvent.layout.x)}>
            <Chip
              label={usuario.nome}
              selected={usuario.id === escolhido}
              onPress={() => selecionarVendedor(usuario)}
            />
          </View>
        ))}
      </ScrollView>
    </Coluna>
  );
}

function Validade() {
  const { mudar } = useEditor();
  const [validadeDias] = useValor('validadeDias');
  const [validadeYmd] = useValor('validadeYmd');
  return (
    <Coluna gap="xs" style={comLargura(140)}>
      <FieldLabel label="VALIDADE" />
      {validadeDias > 0 ? (
        <Linha style={estilos.altura}>
          <Chip
            role="button"
            icone="close"
            selected
            label={`${fmt.date(validadeDe({ validadeDias, validadeYmd }))} (${validadeDias}d)`}
            onPress={() => mudar({ validadeDias: 0, validadeYmd: null })}
          />
        </Linha>
      ) : (
        <MiniCalendario
          value={null}
          label="Escolher data"
          minDate={somarDias(diaCivilISO(), 1)}
          onChange={(dia, dias) => mudar({ validadeYmd: dia, validadeDias: dias })}
        />
      )}
    </Coluna>
  );
}

/** One step at a tap; held, it goes on by itself. */
function Passo({ passo }: { passo: 1 | -1 }) {
  const { loja, mudar } = useEditor();
  const repeticao = useRef<ReturnType<typeof setInterval>>(undefined);
  const andar = () => mudar({ prazoNum: Math.max(0, loja.getState().form.prazoNum + passo) });
  useEffect(() => () => clearInterval(repeticao.current), []);
  return (
    <BotaoDeIcone
      icone={passo > 0 ? 'plus' : 'minus'}
      rotulo={passo > 0 ? 'Aumentar o prazo' : 'Diminuir o prazo'}
      cor="marca"
      style={estilos.passo}
      onPress={andar}
      delayLongPress={500}
      onLongPress={() => {
        andar();
        repeticao.current = setInterval(andar, 80);
      }}
      onPressOut={() => clearInterval(repeticao.current)}
    />
  );
}

const UNIDADES = { dias: ['Dias', 'horas'], horas: ['Horas', 'minutos'], minutos: ['Min.', 'dias'] } as const;

function Prazo() {
  const { aoAbrir } = useEditor();
  const [num, mudarNum] = useValor('prazoNum');
  const [unidade, mudarUnidade] = useValor('prazoUnidade');
  const [rotulo, seguinte] = UNIDADES[unidade];
  const texto = textoDoPrazo(num, unidade, aoAbrir.prazo_execucao);
  return (
    <Coluna gap="xs" style={comLargura(190)}>
      <FieldLabel label="PRAZO EXECUÇÃO" />
      <Linha quebra>
        <Input
          accessibilityLabel="Prazo de execução"
          keyboardType="number-pad"
          placeholder="0"
          selectTextOnFocus
          value={num > 0 ? String(num) : ''}
          onChangeText={(digitado) => mudarNum(inteiro(soDigitos(digitado)))}
          leftIcon={<Passo passo={-1} />}
          rightIcon={<Passo passo={1} />}
          containerStyle={comLargura(110)}
          rowStyle={estilos.semMargem}
          style={{ textAlign: 'center' }}
        />
        <Link texto={`${rotulo} ⇅`} onPress={() => mudarUnidade(seguinte)} />
      </Linha>
      {texto ? <Texto tipo="legenda">Prazo: {texto}</Texto> : null}
    </Coluna>
  );
}

export function InformacoesBasicas() {
  const { escolherCliente } = useEditor();
  const [cliente] = useValor('cliente');
  return (
    <Secao titulo="Cliente e informações básicas" icone="account-outline" dotColor={cliente ? 'sucesso' : 'aviso'}>
      <Vendedor />
      <Coluna gap="xs">
        <FieldLabel label="CLIENTE *" />
        <ClientePicker label="" value={cliente} onChange={escolherCliente} />
      </Coluna>
      <CartaoDoCliente />
      <Campo campo="referencia" label="Referência" dica="Ex.: Instalação de câmeras na loja X" />
      <Categoria />
      <LadoALado>
        <Validade />
        <Prazo />
      </LadoALado>
    </Secao>
  );
}

const estilos = StyleSheet.create({
  vendedores: { gap: spacing.sm, paddingVertical: 2 },
  altura: { minHeight: 50 },
  passo: { width: 40 },
  semMargem: { paddingHorizontal: 0, gap: 0 },
});
