import { useState } from 'react';
import { RefreshControl, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Topo } from '@/ui/tela/Topo';
import { useCarga } from '@/ui/tela/useCarga';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { quando } from './quando';
import { Secao } from './Secao';

type Dispositivo = {
  id_usuario: number;
  nome: string;
  sou_eu: boolean;
  aparelho: string | null;
  app_version: string | null;
  ip: string | null;
  visto_em: string | null;
  ultimo_login: string | null;
  derrubado: boolean;
};
type Acesso = {
  id_acesso: number;
  sucesso: boolean;
  usuario_nome: string | null;
  email: string | null;
  motivo: string | null;
  dispositivo: string | null;
  origem: string;
  ip: string | null;
  created_at: string;
};
type Seguranca = {
  dispositivos: Dispositivo[];
  alertas: { falhas: number; ips: number };
  sou_admin: boolean;
  acessos: Acesso[];
};

const completa = (resposta: Partial<Seguranca>): resposta is Seguranca =>
  !!resposta.dispositivos && !!resposta.alertas && !!resposta.acessos;

const MOTIVOS: Record<string, string> = {
  senha: 'senha incorreta',
  nao_verificado: 'e-mail não verificado',
  inativo: 'conta inativa',
  bloqueio: 'bloqueado por tentativas',
};

/** What the service answered; a failure is an answer too, so that it takes the place of what was shown before. */
const carregar = () =>
  api.get<Partial<Seguranca>>('/seguranca').then(
    ({ data }) => (completa(data) ? data : null),
    () => null,
  );

export function SegurancaScreen() {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [tentativa, setTentativa] = useState(0);
  const carga = useCarga(carregar, { assunto: [tentativa] });
  const dados = carga.estado === 'pronto' ? carga.dados : undefined;
  const [atualizando, setAtualizando] = useState(false);

  const encerrar = ({ id_usuario, nome, sou_eu }: Dispositivo) => {
    const confirmado = () =>
      api.post(`/seguranca/encerrar/${id_usuario}`).then(carga.recarregar, (falha) => {
        alertar('Não foi possível', lerRecusa(falha).corpo?.erro || 'Tente de novo.');
      });
    alertar(
      sou_eu ? 'Encerrar seu acesso?' : `Encerrar o acesso de ${nome}?`,
      sou_eu
        ? 'Você será desconectado deste e dos outros aparelhos, e precisará entrar de novo.'
        : 'A pessoa será desconectada de todos os aparelhos e precisará entrar de novo com a senha.',
      [
        { texto: 'Cancelar', estilo: 'cancelar' },
        { texto: 'Encerrar', estilo: 'destrutivo', aoPressionar: confirmado },
      ],
    );
  };

  const atualizar = async () => {
    setAtualizando(true);
    await carga.recarregar();
    setAtualizando(false);
  };
  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <Topo titulo="Segurança" subtitulo="Quem acessa a sua conta" />
      {dados === undefined ? (
        <Loading fullscreen />
      ) : (
        <ScrollView
          refreshControl={<RefreshControl refreshing={atualizando} onRefresh={atualizar} />}
          contentContainerStyle={{ flexGrow: 1, padding: spacing.lg, paddingBottom: bottom + spacing.xxl }}
        >
          {dados ? (
            <Conteudo dados={dados} encerrar={encerrar} />
          ) : (
            <EmptyState
              iconName="wifi-off"
              title="Não foi possível carregar. Esta tela precisa de internet."
              actionLabel="Tentar de novo"
              onAction={() => setTentativa(tentativa + 1)}
            />
          )}
        </ScrollView>
      )}
    </View>
  );
}

type PropsConteudo = { dados: Seguranca; encerrar: (dispositivo: Dispositivo) => void };

function Conteudo({ dados: { dispositivos, alertas, acessos, sou_admin }, encerrar }: PropsConteudo) {
  const tema = useTheme();
  const secundario = [estilos.detalhe, { color: tema.textSecond }];
  const cartao = [estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }];
  return (
    <>
      <View style={estilos.quadros}>
        <Quadro rotulo="Com acesso" valor={dispositivos.length} />
        <Quadro rotulo="Falhas" valor={alertas.falhas} alerta={alertas.falhas > 5} />
        <Quadro rotulo="Locais" valor={alertas.ips} alerta={alertas.ips > 5} />
      </View>
      <Secao titulo="Quem tem acesso">
        <View style={cartao}>
          {dispositivos.map((pessoa, i) => (
            <View
              key={pessoa.id_usuario}
              style={[estilos.linha, i > 0 && estilos.divisa, { borderColor: tema.border }]}
            >
              <View style={[estilos.ponto, { backgroundColor: pessoa.derrubado ? tema.textMuted : palette.green }]} />
              <View style={estilos.textos}>
                <Text style={[estilos.nome, { color: tema.text }]}>
                  {juntar([pessoa.nome, pessoa.sou_eu && 'você'])}
                </Text>
                <Text style={secundario}>
                  {juntar([
                    pessoa.aparelho || 'Aparelho não identificado',
                    pessoa.app_version && `app ${pessoa.app_version}`,
                    pessoa.ip,
                  ])}
                </Text>
                <Text style={secundario}>{quando(pessoa.visto_em || pessoa.ultimo_login)}</Text>
                {pessoa.derrubado && (
                  <Text style={[estilos.detalhe, { color: palette.red }]}>
                    Acesso encerrado — precisa entrar de novo
                  </Text>
                )}
              </View>
              {!pessoa.derrubado && (pessoa.sou_eu || sou_admin) && (
                <Button title="Encerrar" size="sm" variant="outline" onPress={() => encerrar(pessoa)} />
              )}
            </View>
          ))}
        </View>
      </Secao>
      <Secao titulo="Histórico de acessos">
        <Text style={secundario}>
          Várias falhas seguidas e depois um sucesso é o padrão de quem descobriu a senha tentando. Se vir isso, troque
          a senha.
        </Text>
        {acessos.length === 0 ? (
          <Text style={[estilos.vazio, { color: tema.textSecond }]}>Nenhum acesso registrado ainda.</Text>
        ) : (
          <View style={cartao}>
            {acessos.map((acesso, i) => (
              <View
                key={acesso.id_acesso}
                style={[estilos.linha, i > 0 && estilos.divisa, { borderColor: tema.border }]}
              >
                <Ico
                  name={acesso.sucesso ? 'check' : 'close'}
                  size={18}
                  color={acesso.sucesso ? palette.green : palette.red}
                />
                <View style={estilos.textos}>
                  <Text style={[estilos.nome, { color: tema.text }]}>
                    {juntar([
                      acesso.usuario_nome || acesso.email || 'Desconhecido',
                      !acesso.sucesso && (MOTIVOS[acesso.motivo ?? ''] ?? 'falhou'),
                    ])}
                  </Text>
                  <Text style={secundario}>
                    {juntar([
                      acesso.dispositivo || 'Aparelho não identificado',
                      acesso.origem === 'app' ? 'Aplicativo' : 'Site',
                      acesso.ip,
                    ])}
                  </Text>
                </View>
                <Text style={secundario}>{quando(acesso.created_at)}</Text>
              </View>
            ))}
          </View>
        )}
      </Secao>
    </>
  );
}

function Quadro({ rotulo, valor, alerta = false }: { rotulo: string; valor: number; alerta?: boolean }) {
  const tema = useTheme();
  return (
    <View
      style={[estilos.quadro, { backgroundColor: tema.bgCard, borderColor: alerta ? palette.orange : tema.border }]}
    >
      <Text style={[estilos.valor, { color: alerta ? palette.orange : tema.text }]}>{valor}</Text>
      <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{rotulo}</Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  vazio: { fontSize: fontSize.base, lineHeight: 21, textAlign: 'center', paddingVertical: spacing.xxl },
  quadros: { flexDirection: 'row', gap: spacing.sm },
  quadro: {
    flex: 1,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.xs,
    borderWidth: 1,
    borderRadius: radius.lg,
    alignItems: 'center',
  },
  valor: { fontSize: fontSize['3xl'], fontWeight: fontWeight.bold },
  cartao: { borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  divisa: { borderTopWidth: StyleSheet.hairlineWidth },
  ponto: { width: 10, height: 10, borderRadius: 5 },
  textos: { flex: 1, gap: 2 },
  nome: { fontSize: fontSize.base, fontWeight: fontWeight.semibold },
  detalhe: { fontSize: fontSize.sm, lineHeight: 17 },
});
