import { Children, Component, type ReactNode } from 'react';
import { registrarIncidente } from '@/core/session/monitoramento';
import { Aviso } from '@/ui/widgets/Aviso';
import { Link } from '@/ui/widgets/Toque';

type Props = {
  /** What stands in the place of the content once it has failed; `tentar` draws it anew. */
  mostrar: (tentar: () => void, erro: Error) => ReactNode;
  aoFalhar?: (erro: Error, componentes: string) => void;
  children: ReactNode;
};

/** Keeps an error within a part of the app: the rest goes on. */
export class SeFalhar extends Component<Props, { erro?: Error }> {
  override state: { erro?: Error } = {};

  static getDerivedStateFromError(erro: unknown) {
    return { erro: erro instanceof Error ? erro : new Error(String(erro)) };
  }

  override componentDidCatch(erro: Error, { componentStack }: { componentStack?: string | null }) {
    void registrarIncidente('app_render_erro');
    this.props.aoFalhar?.(erro, componentStack ?? '');
  }

  private tentar = () => this.setState({ erro: undefined });

  override render() {
    const { mostrar, children } = this.props;
    return this.state.erro ? mostrar(this.tentar, this.state.erro) : children;
  }
}

const mostrarAviso = (tentar: () => void) => (
  <Aviso tom="perigo" texto="Esta parte não pôde ser mostrada.">
    <Link texto="Tentar de novo" onPress={tentar} />
  </Aviso>
);

/** The cards of a page that each stand for themselves. */
export const Partes = ({ children }: { children: ReactNode }) =>
  Children.map(children, (parte) => <SeFalhar mostrar={mostrarAviso}>{parte}</SeFalhar>);
