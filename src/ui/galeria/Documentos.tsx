import { useState } from 'react';
import { View } from 'react-native';
import { Assinatura } from '@/ui/assinatura/Assinatura';
import { AssinaturaAmpla } from '@/ui/assinatura/AssinaturaAmpla';
import { html } from '@/ui/documentos/documento';
import { PreviaDoDocumento } from '@/ui/documentos/PreviaDoDocumento';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';

const figura = (nome: string, endereco?: string | null) =>
  endereco && html`<img alt="${nome}" height="200" src="${endereco}">`;

/** A signature and a picked photo on their way into a document. */
export function Documentos() {
  const [assinatura, setAssinatura] = useState<string | null>(null);
  const [foto, setFoto] = useState<string>();
  const escolher = useAcao(async () => setFoto((await escolherImagem())?.uri));
  const documento = html`<meta name="viewport" content="width=794"><h1>Documento</h1>${figura('Foto', foto)}${figura('Assinatura', assinatura)}`;
  return (
    <>
      <Assinatura mensagem="Assine abaixo para confirmar o recebimento do serviço" aoMudar={setAssinatura} />
      <View style={{ height: 220 }}>
        <AssinaturaAmpla aoSalvar={setAssinatura} />
      </View>
      <Button title="Escolher foto" variant="secondary" onPress={escolher.executar} loading={escolher.ocupada} />
      <View style={{ height: 160 }}>
        <PreviaDoDocumento html={documento.texto} />
      </View>
    </>
  );
}
