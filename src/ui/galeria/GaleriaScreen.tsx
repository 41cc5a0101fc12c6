import { type ComponentType, type ReactNode, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { diaCivilISO } from '@/core/datas';
import { alertar } from '@/platform/alertas';
import type { Botao } from '@/platform/alertas.tipos';
import { definirAparencia } from '@/platform/aparencia';
import { DateInput } from '@/ui/campos/DateInput';
import { Input } from '@/ui/campos/Input';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { escolher } from '@/ui/folhas/escolher';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Tela } from '@/ui/tela/Tela';
import { useCarga } from '@/ui/tela/useCarga';
import { tomDe } from '@/ui/tema/cores';
import { orcStatus, osStatus } from '@/ui/tema/status';
import { palette, radius, spacing, useEscuro } from '@/ui/tema/tema';
import { useSoraFont } from '@/ui/tema/useSoraFont';
import { AlvoBlur, Aurora, useVidro, VidroTopo } from '@/ui/tema/vidro';
import { fmt } from '@/ui/textos/formatos';
import { maskPhone } from '@/ui/textos/mascaras';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { StatusBadge } from '@/ui/widgets/StatusBadge';
import { Texto } from '@/ui/widgets/Texto';
import { Documentos } from './Documentos';
import { Ganchos } from './Ganchos';
import { Cartoes, Escolhas, TelaComFormulario, TextosETons } from './Pecas';

const NOME_LONGO = 'Associação dos Moradores e Comerciantes do Conjunto Habitacional Nossa Senhora da Conceição';

/** By title. */
export type Secoes = Readonly<Record<string, ComponentType>>;

/** Every shared widget in its states, to be looked at in light and dark. */
export function GaleriaScreen({ outras = {} }: { outras?: Secoes }) {
  const escuro = useEscuro();
  return (
    <Tela
      titulo="Galeria"
      acoes={
        <>
          <BellButton />
          <BotaoDaBarra
            icone={escuro ? 'weather-sunny' : 'weather-night'}
            rotulo={escuro ? 'Tema claro' : 'Tema escuro'}
            onPress={() => definirAparencia(escuro ? 'light' : 'dark')}
          />
        </>
      }
    >
      <ScrollView contentContainerStyle={estilos.conteudo} keyboardShouldPersistTaps="handled">
        <Secao titulo="Textos e tons">
          <TextosETons />
        </Secao>
        <Secao titulo="Cartões">
          <Cartoes />
        </Secao>
        <Secao titulo="Escolhas">
          <Escolhas />
        </Secao>
        <Secao titulo="Tela">
          <TelaComFormulario />
        </Secao>
        <Secao titulo="Campos">
          <Campos />
        </Secao>
        <Secao titulo="Data e dinheiro">
          <DataEDinheiro />
        </Secao>
        <Secao titulo="Botões">
          <Botoes />
        </Secao>
        <Secao titulo="Perguntas">
          <PerguntasEFolhas />
        </Secao>
        <Secao titulo="Selos">
          <Selos />
        </Secao>
        <Secao titulo="Lista">
          <Lista />
        </Secao>
        <Secao titulo="Carga">
          <Estados />
        </Secao>
        <Secao titulo="Páginas e ações">
          <Ganchos />
        </Secao>
        <Secao titulo="Documentos">
          <Documentos />
        </Secao>
        <Secao titulo="Vidro">
          <Vidro />
        </Secao>
        {Object.entries(outras).map(([titulo, Conteudo]) => (
          <Secao key={titulo} titulo={titulo}>
            <Conteudo />
          </Secao>
        ))}
      </ScrollView>
    </Tela>
  );
}

function Secao({ titulo, children }: { titulo: string; children: ReactNode }) {
  const { fSora700 } = useSoraFont();
  return (
    <View role="region" aria-label={titulo} style={estilos.secao}>
      <Texto tamanho="2xl" role="heading" style={{ fontFamily: fSora700 }}>
        {titulo}
      </Texto>
      {children}
    </View>
  );
}

function Campos() {
  const [telefone, setTelefone] = useState('');
  return (
    <>
      <Input label="Nome do cliente" dica="Como na nota fiscal" />
      <Input label="Razão social" defaultValue={NOME_LONGO} helper="Aparece nos orçamentos e nos recibos" />
      <Input
        label="Telefone"
        value={telefone}
        onChangeText={(texto) => setTelefone(maskPhone(texto))}
        keyboardType="phone-pad"
        leftIcon={<Ico name="phone-outline" size={20} />}
      />
      <Input label="E-mail" defaultValue="maria@exemplo" error="Confira o e-mail" />
      <Input placeholder="Buscar por nome ou telefone" leftIcon={<Ico name="magnify" size={20} />} />
      <Input label="Observações" multiline defaultValue={`${NOME_LONGO}.\nPortão dos fundos.`} />
      <View style={estilos.vidroEscuro}>
        <Input escuro label="Senha" secureTextEntry />
        <Input escuro label="Empresa" defaultValue="Elétrica São João" />
      </View>
    </>
  );
}

function DataEDinheiro() {
  const [dia, setDia] = useState('');
  const [valor, setValor] = useState('');
  const [visita, setVisita] = useState('');
  const [distancia, setDistancia] = useState(0);
  const amanha = diaCivilISO(new Date(Date.now() + 86_400_000));
  return (
    <>
      <DateInput label="Nascimento" value={dia} onChangeValue={setDia} helper={`Guardado: ${dia || 'nada'}`} />
      <MoneyInput
        label="Valor"
        dica="0,00"
        value={valor}
        onChangeValue={setValor}
        helper={`Guardado: ${valor || 'nada'}`}
      />
      <View style={estilos.lado}>
        <Button size="sm" variant="secondary" title="Preencher" onPress={() => preencher(setDia, setValor)} />
        <Button size="sm" variant="secondary" title="Limpar" onPress={() => limpar(setDia, setValor)} />
      </View>
      <MiniCalendario
        label="Data da visita"
        value={visita}
        onChange={(novo, dias) => {
          setVisita(novo);
          setDistancia(dias);
        }}
        onClear={() => setVisita('')}
        markedDates={[amanha]}
      />
      {visita ? <Texto cor="secundario">Distância: {distancia}</Texto> : null}
      <MiniCalendario compact value={visita} onChange={setVisita} minDate="2000-01-01" />
    </>
  );
}

type Guardar = (valor: string) => void;

function preencher(setDia: Guardar, setValor: Guardar) {
  setDia('2024-02-29');
  setValor('1234567,8');
}

function limpar(setDia: Guardar, setValor: Guardar) {
  setDia('');
  setValor('');
}

function Botoes() {
  const [salvando, setSalvando] = useState(false);
  const salvar = () => {
    setSalvando(true);
    setTimeout(() => setSalvando(false), 1500);
  };
  return (
    <>
      <Button title="Salvar orçamento" fullWidth loading={salvando} onPress={salvar} />
      <View style={estilos.lado}>
        <Button title="Agora não" variant="secondary" onPress={salvar} />
        <Button title="Editar" variant="outline" onPress={salvar} />
        <Button title="Ver tudo" variant="ghost" onPress={salvar} />
        <Button title="Excluir" variant="danger" onPress={salvar} />
      </View>
      <View style={estilos.lado}>
        <Button title="Pequeno" size="sm" onPress={salvar} />
        <Button title="Grande" size="lg" onPress={salvar} />
        <Button title="Desligado" disabled onPress={salvar} />
      </View>
    </>
  );
}

const SAIDAS: Botao[] = [
  { texto: 'Enviar agora e sair' },
  { texto: 'Sair e guardar no aparelho' },
  { texto: 'Ver as alterações' },
  { texto: 'Sair e descartar', estilo: 'destrutivo' },
  { texto: 'Cancelar', estilo: 'cancelar' },
];

function PerguntasEFolhas() {
  const [aberta, setAberta] = useState(false);
  const [status, setStatus] = useState('aberta');
  const [resposta, setResposta] = useState('');
  const botoes = SAIDAS.map((botao) => ({ ...botao, aoPressionar: () => setResposta(botao.texto) }));
  return (
    <>
      <View style={estilos.lado}>
        <Button title="Mudar situação" variant="outline" onPress={() => setAberta(true)} />
        <Button
          title="Avisar"
          variant="outline"
          onPress={() => alertar('Sair da conta?', 'Há 2 alterações não enviadas neste aparelho.', botoes.slice(2))}
        />
        <Button
          title="Perguntar"
          variant="outline"
          onPress={() => escolher('Sair da conta?', 'Há 2 alterações não enviadas neste aparelho.', botoes)}
        />
      </View>
      <Texto cor="secundario" role="status">
        {resposta}
      </Texto>
      <EscolhaSheet
        visible={aberta}
        titulo="Situação da OS"
        subtitulo={NOME_LONGO}
        opcoes={[
          { key: 'aberta', label: 'Aberta', icone: 'folder-open-outline' },
          {
            key: 'pausada',
            label: 'Pausada',
            descricao: 'O cliente é avisado',
            icone: 'pause',
            cor: palette.brandDark,
          },
          { key: 'concluida', label: 'Concluída', icone: 'check-circle-outline', cor: '#16a34a' },
          { key: 'cancelada', label: 'Cancelar a OS', icone: 'close-circle-outline', perigo: true },
        ]}
        selecionada={status}
        onSelect={(escolhida) => {
          setStatus(escolhida);
          setAberta(false);
        }}
        onClose={() => setAberta(false)}
      />
    </>
  );
}

function Selos() {
  return (
    <View style={estilos.lado}>
      {Object.keys(osStatus).map((status) => (
        <StatusBadge key={status} type="os" status={status} />
      ))}
      {Object.keys(orcStatus).map((status) => (
        <StatusBadge key={status} type="orc" status={status} />
      ))}
      <StatusBadge type="os" status="desconhecida" />
      <Badge size="sm" label="Novo" bg={palette.brand} color={palette.white} />
    </View>
  );
}

const PERIODOS = ['Hoje', 'Semana', 'Mês', 'Todos os períodos'];

function Lista() {
  const [periodo, setPeriodo] = useState('Hoje');
  const valor = <Texto peso="bold">{fmt.brl(12345.6)}</Texto>;
  return (
    <>
      <GrupoDeChips rotulo="Período">
        {PERIODOS.map((nome) => (
          <Chip key={nome} label={nome} selected={nome === periodo} onPress={() => setPeriodo(nome)} />
        ))}
      </GrupoDeChips>
      <View style={estilos.cartao}>
        <ItemDeLista
          titulo="Ana Souza"
          subtitulo={fmt.phone('31999998888')}
          esquerda={<Avatar name="Ana Souza" />}
          onPress={() => {}}
          direita={valor}
        />
        <ItemDeLista
          titulo={NOME_LONGO}
          subtitulo="Rua das Acácias, 1200, Bairro Alto, Belo Horizonte"
          esquerda={<Ico name="account-outline" size={24} color="secundario" />}
          direita={<StatusBadge type="os" status="em_andamento" />}
          onPress={() => {}}
        />
      </View>
    </>
  );
}

function Estados() {
  const [tentativas, setTentativas] = useState(0);
  const carga = useCarga(async () => {
    setTentativas((antes) => antes + 1);
    if (tentativas === 0) throw new Error('O serviço está em manutenção.');
    return ['Disjuntor 20 A', 'Cabo 2,5 mm²'];
  });
  return (
    <>
      <Carga carga={carga}>{(itens) => itens.map((item) => <ItemDeLista key={item} titulo={item} />)}</Carga>
      <Consulta />
      <Loading label="Buscando clientes…" />
      <EmptyState
        iconName="account-search-outline"
        title="Nenhum cliente ainda"
        description="Cadastre o primeiro para fazer orçamentos e ordens de serviço."
        actionLabel="Novo cliente"
        onAction={() => {}}
      />
    </>
  );
}

/** Two clients, each with a quick and a slow answer. */
function Consulta() {
  const [cliente, setCliente] = useState('Ana');
  const [periodo, setPeriodo] = useState('semana');
  const carga = useCarga(
    async () => {
      await new Promise((pronto) => setTimeout(pronto, periodo === 'ano' ? 800 : 50));
      return `Visitas de ${cliente}: ${periodo}`;
    },
    { assunto: [cliente], filtros: [periodo] },
  );
  const botao = (title: string, onPress: () => void) => (
    <Button key={title} size="sm" variant="secondary" title={title} onPress={onPress} />
  );
  return (
    <>
      <View style={estilos.lado}>
        {['Ana', 'Bruno'].map((nome) => botao(nome, () => setCliente(nome)))}
        {['semana', 'ano'].map((nome) => botao(nome, () => setPeriodo(nome)))}
      </View>
      <Carga carga={carga}>{(visitas) => <Texto>{visitas}</Texto>}</Carga>
    </>
  );
}

function Vidro() {
  const v = useVidro();
  const alvo = useRef<View>(null);
  const { fSora700 } = useSoraFont();
  return (
    <View style={estilos.vidro}>
      <AlvoBlur alvo={alvo} style={StyleSheet.absoluteFill}>
        <Aurora v={v} />
      </AlvoBlur>
      <VidroTopo v={v} alvo={alvo} style={estilos.topo}>
        <Texto tamanho="2xl" cor={v.tx} style={{ fontFamily: fSora700 }}>
          Orçamentos
        </Texto>
      </VidroTopo>
      <View style={[estilos.cartaoDeVidro, { backgroundColor: v.sf, borderColor: v.borda }]}>
        <Texto peso="bold" cor={v.tx}>
          Padaria Pão de Ouro
        </Texto>
        <Texto cor={v.mu}>Troca do quadro de distribuição</Texto>
        <Texto cor={v.fa}>há 2 dias</Texto>
        <Texto peso="bold" cor={tomDe(palette.yellow, v.dark).texto}>
          {fmt.brl(980)}
        </Texto>
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  conteudo: { padding: spacing.lg, gap: spacing['3xl'], maxWidth: 640, width: '100%', alignSelf: 'center' },
  secao: { gap: spacing.md },
  lado: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  cartao: { borderRadius: radius.lg, overflow: 'hidden' },
  vidroEscuro: { padding: spacing.lg, gap: spacing.md, borderRadius: radius.lg, backgroundColor: '#0B2F37' },
  vidro: { minHeight: 600, borderRadius: radius.lg, overflow: 'hidden', gap: spacing.md },
  topo: { padding: spacing.lg },
  cartaoDeVidro: { marginHorizontal: spacing.lg, padding: spacing.lg, borderWidth: 1, borderRadius: radius.lg, gap: 2 },
});
