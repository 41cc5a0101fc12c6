import type { Android } from './aparelho';
import { emVolta, texto, type Vista } from './tela';

/** After these the walk could not go on. */
const EVITAR = /^Sair/;
/** These take other buttons out of reach, so they come last. */
const FECHA = /^(Fechar|Cancelar|Voltar|Agora não)/;
const MOLDURA = /^(DrawerContent|BottomTabBar)$/;

const daMoldura = (botao: Vista) => emVolta(botao).some(({ nome }) => MOLDURA.test(nome ?? ''));
const ehAba = (botao: Vista) => botao.props.role === 'tab' && !daMoldura(botao);
const ordem = (botao: Vista) => (FECHA.test(texto(botao)) ? 2 : Number(ehAba(botao)));

/** A button's place in the code of its screen. The rows of a list are one button; each tab is its own. */
function identidade(botao: Vista) {
  const lugar = [ehAba(botao) ? texto(botao) : ''];
  for (let fibra = botao.fibra; fibra; fibra = fibra.return) {
    const { route, navigation, onPress } = fibra.memoizedProps ?? {};
    lugar.push(`${fibra.key === null ? fibra.index : '*'}${onPress ?? ''}`);
    if (route && navigation) return `${route.name} ${lugar}`;
  }
  return String(lugar);
}

/** Taps each kind of button of a screen once, also in its tabs and sheets, and comes back when one leads away. */
export function criarExplorador({ comMoldura }: { comMoldura: boolean }) {
  const tocados = new Set<string>();
  const porTocar = (botao: Vista) =>
    !tocados.has(identidade(botao)) && !EVITAR.test(texto(botao)) && (comMoldura || !daMoldura(botao));

  return async (android: Android, abrir: () => Promise<void>) => {
    let aba: string | undefined;
    await abrir();
    while (android.naTelaAberta()) {
      const [botao] = android
        .botoes()
        .filter(porTocar)
        .sort((a, b) => ordem(a) - ordem(b));
      if (botao) {
        tocados.add(identidade(botao));
        if (ehAba(botao)) aba = texto(botao);
        await android.tocar(botao);
      } else if (!(await android.fecharFolha())) return;
      if (android.naTelaAberta()) continue;
      await abrir();
      const mesmaAba = android.botoes().find((outro) => ehAba(outro) && texto(outro) === aba);
      if (mesmaAba) await android.tocar(mesmaAba);
    }
  };
}
