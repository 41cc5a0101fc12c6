import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getErrorMessage } from '@/core/session/api';
import type { Conteudo, Diferencial } from '@/features/orcamentos/proposta/conteudo';
import { SEM_CONEXAO } from '@/features/orcamentos/proposta/loja';
import { usePropostaComercialConfig } from '@/features/orcamentos/proposta/usePropostaComercialConfig';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { Amostras, CampoHex, opcoes } from '../layout/controles';
import { estiloDosTitulos } from './buildPropostaComercialPDF';

const VALIDADES = [7, 15, 30, 45].map((key) => ({ key, label: `${key} dias` }));
const TAMANHOS = [
  { key: 11, label: 'Compacto' },
  { key: 12, label: 'Padrão' },
  { key: 14, label: 'Grande' },
];
const CORES_DOS_TITULOS = ['#0f172a', '#1e293b', '#1e3a8a', '#334155', '#78350f', '#000000'];
const CORES_DE_DESTAQUE = ['#00B7C2', '#0891b2', '#0b6b7a', '#16a34a', '#dc2626', '#ea580c', '#d97706', '#0f172a'];
const FONTES_DA_AMOSTRA: Record<string, string | undefined> = { classica: 'serif', executiva: 'sans-serif' };

/** Beneath the raised label. */
const comLinhas = (linhas: number) => ({ multiline: true, style: { minHeight: 32 + linhas * 20 } });

export function PropostaComercialScreen({ route }: PropsTela<'PropostaComercial'>) {
  const orcamentoId = route.params?.orcamentoId;
  const { config, loading, saving, update, save, semIdDeServidor, ...modelo } = usePropostaComercialConfig(orcamentoId);
  const salvar = useAcao(
    async () => {
      await save();
      alertar('Configurações salvas!', 'A Proposta Comercial foi atualizada.');
    },
    {
      aoFalhar(erro) {
        const frase = getErrorMessage(erro);
        alertar(frase === SEM_CONEXAO ? 'Guardado no aparelho' : 'Erro', frase);
      },
    },
  );

  return (
    <Tela
      titulo="Proposta Comercial"
      subtitulo="Conteúdo e estilo do PDF"
      menu
      aba="Menu"
      acoes={saving && <ActivityIndicator color={palette.brand} />}
    >
      {loading ? (
        <Loading fullscreen />
      ) : (
        <Pagina>
          {semIdDeServidor && (
            <Aviso
              tom="aviso"
              titulo="Você está editando o modelo padrão"
              texto="Este orçamento ainda não foi sincronizado, então não é possível guardar uma configuração só para ele. O que você mudar aqui vale para todas as propostas. Sincronize o orçamento e abra de novo para configurar apenas esta proposta."
            />
          )}
          {orcamentoId !== undefined && !semIdDeServidor && (
            <Cartao titulo="Salvar como modelo padrão">
              <LinhaDeInterruptor
                titulo="Aplicar estas alterações a todas as próximas propostas"
                dica="Quando ativado, estas alterações também passam a valer como modelo padrão para as próximas propostas. Quando desativado, valem apenas para esta proposta — o modelo padrão continua o mesmo para os demais orçamentos."
                valor={modelo.salvarComoModelo}
                aoMudar={modelo.setSalvarComoModelo}
              />
            </Cartao>
          )}
          <Cartao titulo="Abertura">
            <Input
              label="Título da seção"
              dica="Sobre esta proposta"
              maxLength={200}
              value={config.abertura.titulo ?? ''}
              onChangeText={(titulo) => update({ abertura: { titulo } })}
            />
            <Input
              label="Texto de apresentação"
              dica="Texto de abertura da proposta..."
              helper="Este texto aparece logo após a capa da proposta. Use linhas em branco para separar parágrafos."
              maxLength={5000}
              {...comLinhas(8)}
              value={config.abertura.corpo ?? ''}
              onChangeText={(corpo) => update({ abertura: { corpo } })}
            />
          </Cartao>
          <Topicos
            textos={DIFERENCIAIS}
            lista={config.diferenciais}
            aoMudar={(diferenciais) => update({ diferenciais })}
          />
          <Topicos textos={ETAPAS} lista={config.metodologia} aoMudar={(metodologia) => update({ metodologia })} />
          <Cartao titulo="Garantia e Termos">
            <Input
              label="Texto de garantia e condições gerais"
              dica="Condições de garantia, prazos e termos gerais..."
              helper="Este texto aparece na seção final da proposta, antes das condições de pagamento."
              maxLength={8000}
              {...comLinhas(10)}
              value={config.garantia_termos.texto ?? ''}
              onChangeText={(texto) => update({ garantia_termos: { texto } })}
            />
          </Cartao>
          <Cartao titulo="⏳ Validade da proposta">
            <Input
              label="Validade padrão (dias a partir da criação)"
              keyboardType="number-pad"
              value={String(config.validade_dias)}
              onChangeText={(dias) => update({ validade_dias: Math.min(365, Number(soDigitos(dias))) })}
            />
            <Segmentos
              opcoes={VALIDADES}
              valor={config.validade_dias}
              aoMudar={(validade_dias) => update({ validade_dias })}
            />
            <Texto tipo="legenda">
              Vale só para orçamentos que não têm validade própria. A data limite conta a partir da criação do orçamento
              — é a mesma regra que o servidor usa para considerar a proposta vencida.
            </Texto>
          </Cartao>
          <Estilo estilo={config.estilo} mudar={(estilo) => update({ estilo })} />
          <Button title="Salvar configurações" size="lg" loading={saving || salvar.ocupada} onPress={salvar.executar} />
        </Pagina>
      )}
    </Tela>
  );
}

const DIFERENCIAIS = {
  secao: 'Por que nos escolher',
  quais: 'itens',
  de: 'do diferencial',
  nome: 'diferencial',
  comIcone: true,
};
const ETAPAS = { secao: 'Como trabalhamos', quais: 'etapas', de: 'da etapa', nome: 'etapa', comIcone: false };

type PropsDosTopicos = {
  textos: typeof ETAPAS;
  lista: readonly Diferencial[];
  aoMudar: (lista: Diferencial[]) => void;
};

function Topicos({ textos: { secao, quais, de, nome, comIcone }, lista, aoMudar }: PropsDosTopicos) {
  const completos = lista.filter(({ titulo, descricao }) => titulo?.trim() && descricao?.trim()).length;
  const campo = (i: number, chave: keyof Diferencial) => ({
    value: lista[i]?.[chave] ?? '',
    onChangeText: (texto: string) =>
      aoMudar(lista.map((topico, n) => (n === i ? { ...topico, [chave]: texto } : topico))),
  });
  return (
    <Cartao
      titulo={secao}
      direita={
        <Badge size="sm" label={`${completos}/${lista.length} completos`} tom={completos >= 3 ? 'sucesso' : 'aviso'} />
      }
    >
      <Texto tipo="legenda">
        Mínimo de 3 {quais} com título e descrição preenchidos para a proposta ficar disponível.
      </Texto>
      {[...lista.keys()].map((i) => (
        <Coluna key={i}>
          <Divisa />
          <Linha>
            {comIcone ? (
              <Input label="Ícone" maxLength={10} containerStyle={estilos.icone} {...campo(i, 'icone')} />
            ) : (
              <Texto tipo="titulo" cor="marca">
                {i + 1}
              </Texto>
            )}
            <Input label={`Título ${de}`} maxLength={120} containerStyle={estilos.cresce} {...campo(i, 'titulo')} />
            <BotaoDeIcone
              icone="trash-can-outline"
              cor="perigo"
              rotulo={`Remover ${nome} ${i + 1}`}
              onPress={() => aoMudar(lista.filter((_, n) => n !== i))}
            />
          </Linha>
          <Input label={`Descrição ${de}`} maxLength={600} {...comLinhas(3)} {...campo(i, 'descricao')} />
        </Coluna>
      ))}
      <Button
        title={`+ Adicionar ${nome}`}
        variant="ghost"
        style={estilos.tracejado}
        onPress={() => aoMudar([...lista, { ...(comIcone && { icone: '' }), titulo: '', descricao: '' }])}
      />
    </Cartao>
  );
}

type PropsDaCor = { rotulo: string; cores: string[]; atual: string; aoMudar: (cor: string) => void };

const ColorPicker = ({ rotulo, cores, atual, aoMudar }: PropsDaCor) => (
  <Coluna>
    <Texto tipo="rotulo">{rotulo}</Texto>
    <Amostras
      rotulo={rotulo}
      cores={cores}
      valor={cores.find((c) => c.toLowerCase() === atual.toLowerCase())}
      aoMudar={aoMudar}
    />
    <CampoHex rotulo={rotulo} cor={atual} maiusculas aoMudar={aoMudar} />
  </Coluna>
);

function Estilo({
  estilo,
  mudar,
}: {
  estilo: Conteudo['estilo'];
  mudar: (estilo: Partial<Conteudo['estilo']>) => void;
}) {
  const { cor, destaque, tamanho } = estiloDosTitulos(estilo);
  const letra = (fontSize: number) => [
    estilos.titulo,
    { fontSize, lineHeight: fontSize * 1.3, fontFamily: FONTES_DA_AMOSTRA[estilo.fonte_titulo] },
  ];
  return (
    <Cartao titulo="Estilo do PDF">
      <Texto tipo="legenda">Personalize a tipografia e as cores usadas nos títulos da Proposta Comercial.</Texto>
      <Segmentos
        rotulo="Fonte dos títulos"
        opcoes={opcoes({ moderna: 'Moderna', classica: 'Clássica', executiva: 'Executiva' })}
        valor={estilo.fonte_titulo}
        aoMudar={(fonte_titulo) => mudar({ fonte_titulo })}
      />
      <Segmentos
        rotulo="Tamanho dos títulos"
        opcoes={TAMANHOS}
        valor={tamanho}
        aoMudar={(tamanho_titulo) => mudar({ tamanho_titulo })}
      />
      <ColorPicker
        rotulo="Cor dos títulos"
        cores={CORES_DOS_TITULOS}
        atual={cor}
        aoMudar={(cor_titulo) => mudar({ cor_titulo })}
      />
      <ColorPicker
        rotulo="Cor de destaque"
        cores={CORES_DE_DESTAQUE}
        atual={destaque}
        aoMudar={(cor_destaque) => mudar({ cor_destaque })}
      />
      <Texto tipo="legenda">Usada em linhas, numeração e no total da proposta.</Texto>
      <Coluna style={estilos.papel}>
        <Texto cor={cor} exata style={letra(tamanho + 8)}>
          Proposta Comercial
        </Texto>
        <View style={[estilos.traco, { backgroundColor: destaque }]} />
        <Texto cor={cor} exata style={[letra(tamanho), estilos.sublinhado]}>
          Seção de exemplo
        </Texto>
        <Texto cor={destaque} exata style={estilos.ordem}>
          01
        </Texto>
      </Coluna>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  icone: { width: 68 },
  cresce: { flex: 1 },
  tracejado: { borderWidth: 1, borderStyle: 'dashed', borderColor: palette.brand },
  papel: {
    padding: spacing.lg,
    borderRadius: radius.md,
    borderWidth: 1,
    borderColor: palette.neutral200,
    backgroundColor: palette.white,
  },
  titulo: { fontWeight: '800', textTransform: 'uppercase' },
  traco: { width: 64, height: 2 },
  sublinhado: { paddingBottom: spacing.xs, borderBottomWidth: 1, borderColor: palette.neutral200 },
  ordem: { fontSize: 28, lineHeight: 34, fontWeight: '300' },
});
