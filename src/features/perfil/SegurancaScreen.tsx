import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { confirmar } from '@/ui/folhas/confirmar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { quando } from './quando';
import { carregarSeguranca, type Dispositivo, encerrarAcesso, type Seguranca } from './seguranca';

const MOTIVOS: Record<string, string> = {
  senha: 'senha incorreta',
  nao_verificado: 'e-mail não verificado',
  inativo: 'conta inativa',
  bloqueio: 'bloqueado por tentativas',
};

export function SegurancaScreen() {
  const [tentativa, setTentativa] = useState(0);
  const { dados, recarregar } = useCarga(carregarSeguranca, { assunto: [tentativa] });
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });

  const encerrar = useAcao(
    async ({ id_usuario, nome, sou_eu }: Dispositivo) => {
      const titulo = sou_eu ? 'Encerrar seu acesso?' : `Encerrar o acesso de ${nome}?`;
      const texto = sou_eu
        ? 'Você será desconectado deste e dos outros aparelhos, e precisará entrar de novo.'
        : 'A pessoa será desconectada de todos os aparelhos e precisará entrar de novo com a senha.';
      if (!(await confirmar(titulo, texto, { sim: 'Encerrar', destrutivo: true }))) return;
      await encerrarAcesso(id_usuario);
      await recarregar();
    },
    {
      titulo: 'Não foi possível',
      mensagem: (falha) => lerRecusa(falha).corpo?.erro || 'Tente de novo.',
      porLinha: ({ id_usuario }) => id_usuario,
    },
  );

  return (
    <Tela titulo="Segurança" subtitulo="Quem acessa a sua conta" barra="marca" menu rotuloDoBotao="Abrir menu">
      {dados === undefined ? (
        <Loading fullscreen />
      ) : (
        <Pagina refreshControl={refreshControl}>
          {dados ? (
            <Conteudo dados={dados} encerrar={encerrar.executar} />
          ) : (
            <EmptyState
              iconName="wifi-off"
              title="Não foi possível carregar. Esta tela precisa de internet."
              actionLabel="Tentar de novo"
              onAction={() => setTentativa(tentativa + 1)}
            />
          )}
        </Pagina>
      )}
    </Tela>
  );
}

type PropsConteudo = { dados: Seguranca; encerrar: (dispositivo: Dispositivo) => void };

function Conteudo({ dados: { dispositivos, alertas, acessos, sou_admin }, encerrar }: PropsConteudo) {
  const tema = useTheme();
  return (
    <>
      <Quadros>
        <Quadro porLinha={3} rotulo="Com acesso" valor={dispositivos.length} />
        <Quadro porLinha={3} rotulo="Falhas" valor={alertas.falhas} cor={corDoAlerta(alertas.falhas)} />
        <Quadro porLinha={3} rotulo="Locais" valor={alertas.ips} cor={corDoAlerta(alertas.ips)} />
      </Quadros>
      <Cartao titulo="Quem tem acesso">
        <View>
          {dispositivos.map((pessoa, i) => (
            <View
              key={pessoa.id_usuario}
              style={[estilos.linha, i > 0 && estilos.divisa, { borderColor: tema.border }]}
            >
              <View style={[estilos.ponto, { backgroundColor: pessoa.derrubado ? tema.textMuted : palette.green }]} />
              <View style={estilos.textos}>
                <Texto peso="semibold">{juntar([pessoa.nome, pessoa.sou_eu && 'você'])}</Texto>
                <Texto tipo="legenda">
                  {juntar([
                    pessoa.aparelho || 'Aparelho não identificado',
                    pessoa.app_version && `app ${pessoa.app_version}`,
                    pessoa.ip,
                  ])}
                </Texto>
                <Texto tipo="legenda">{quando(pessoa.visto_em || pessoa.ultimo_login)}</Texto>
                {pessoa.derrubado && (
                  <Texto tipo="legenda" cor="perigo">
                    Acesso encerrado — precisa entrar de novo
                  </Texto>
                )}
              </View>
              {!pessoa.derrubado && (pessoa.sou_eu || sou_admin) && (
                <Button title="Encerrar" size="sm" variant="outline" onPress={() => encerrar(pessoa)} />
              )}
            </View>
          ))}
        </View>
      </Cartao>
      <Cartao titulo="Histórico de acessos">
        <Texto tipo="legenda">
          Várias falhas seguidas e depois um sucesso é o padrão de quem descobriu a senha tentando. Se vir isso, troque
          a senha.
        </Texto>
        {acessos.length === 0 ? (
          <Texto cor="secundario" centro style={estilos.vazio}>
            Nenhum acesso registrado ainda.
          </Texto>
        ) : (
          <View>
            {acessos.map((acesso, i) => (
              <View
                key={acesso.id_acesso}
                style={[estilos.linha, i > 0 && estilos.divisa, { borderColor: tema.border }]}
              >
                <Ico
                  name={acesso.sucesso ? 'check' : 'close'}
                  size={18}
                  color={acesso.sucesso ? 'sucesso' : 'perigo'}
                />
                <View style={estilos.textos}>
                  <Texto peso="semibold">
                    {juntar([
                      acesso.usuario_nome || acesso.email || 'Desconhecido',
                      !acesso.sucesso && (MOTIVOS[acesso.motivo ?? ''] ?? 'falhou'),
                    ])}
                  </Texto>
                  <Texto tipo="legenda">
                    {juntar([
                      acesso.dispositivo || 'Aparelho não identificado',
                      acesso.origem === 'app' ? 'Aplicativo' : 'Site',
                      acesso.ip,
                    ])}
                  </Texto>
                </View>
                <Texto tipo="legenda">{quando(acesso.created_at)}</Texto>
              </View>
            ))}
          </View>
        )}
      </Cartao>
    </>
  );
}

const corDoAlerta = (quantos: number) => (quantos > 5 ? palette.orange : 'texto');

const estilos = StyleSheet.create({
  vazio: { paddingVertical: spacing.xxl },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.sm },
  divisa: { borderTopWidth: StyleSheet.hairlineWidth },
  ponto: { width: 10, height: 10, borderRadius: 5 },
  textos: { flex: 1, gap: 2 },
});
