import * as Clipboard from 'expo-clipboard';
import { buscarMateriais } from '@/features/plataforma/afiliados/programa';
import { alertarFalha } from '@/features/plataforma/consultas';
import { Secao } from '@/features/plataforma/pecas';
import { alertar } from '@/platform/alertas';
import { compartilharTexto } from '@/platform/documentos';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';

function Copiar({ nome, valor }: { nome: string; valor: string }) {
  const { executar } = useAcao(async () => {
    if (await Clipboard.setStringAsync(valor)) alertar('Copiado', `${nome} copiado para a área de transferência.`);
    else alertar('Não foi possível copiar', valor);
  });
  return (
    <Button
      size="sm"
      title="Copiar"
      rotulo={`Copiar ${nome.toLowerCase()}`}
      icone="content-copy"
      variant="outline"
      onPress={executar}
    />
  );
}

export function AfiliadoMateriaisScreen() {
  const consulta = useConsulta(() => buscarMateriais().catch(alertarFalha()));
  const compartilhar = useAcao(compartilharTexto);
  return (
    <Tela titulo="Materiais de Divulgação" voltar>
      <Carga carga={consulta}>
        {({ codigo_cupom, link, textos }) => (
          <Pagina>
            <Cartao titulo="SEU CUPOM" icone="ticket-percent-outline">
              <Linha>
                <Texto tipo="numero" cor="marca" flex selectable>
                  {codigo_cupom}
                </Texto>
                <Copiar nome="Cupom" valor={codigo_cupom} />
              </Linha>
            </Cartao>
            <Cartao titulo="SEU LINK" icone="link-variant">
              <Linha>
                <Texto linhas={1} flex>
                  {link}
                </Texto>
                <Copiar nome="Link" valor={link} />
              </Linha>
            </Cartao>
            <Secao titulo="TEXTOS PRONTOS" />
            {textos.map((texto) => (
              <Cartao key={texto}>
                <Texto>{texto}</Texto>
                <Linha>
                  <Copiar nome="Texto" valor={texto} />
                  <Button
                    size="sm"
                    title="Compartilhar"
                    icone="share-variant"
                    onPress={() => compartilhar.executar(texto)}
                    style={{ flex: 1 }}
                  />
                </Linha>
              </Cartao>
            ))}
          </Pagina>
        )}
      </Carga>
    </Tela>
  );
}
