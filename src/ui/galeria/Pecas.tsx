import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { LinhaDeInterruptor, Marcacao } from '@/ui/campos/Marcacao';
import { Selecao } from '@/ui/campos/Selecao';
import { useFormulario } from '@/ui/campos/useFormulario';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Fab } from '@/ui/tela/Fab';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { radius } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Dobra } from '@/ui/widgets/Dobra';
import { Progresso } from '@/ui/widgets/Progresso';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';

const TONS = ['marca', 'sucesso', 'aviso', 'perigo', 'info', 'neutro', '#a855f7', '#facc15'];
const TIPOS = ['numero', 'titulo', 'destaque', 'corpo', 'legenda', 'rotulo'] as const;
const PRAZOS = [
  { key: 7, label: 'Semana' },
  { key: 30, label: 'Mês', contagem: 12 },
  { key: 365, label: 'Ano inteiro' },
];

const nada = () => undefined;

export const TextosETons = () => (
  <>
    <Cartao>
      {TIPOS.map((tipo) => (
        <Texto key={tipo} tipo={tipo}>
          {tipo}
        </Texto>
      ))}
      <Linha quebra gap="md">
        {TONS.map((tom) => (
          <Texto key={tom} tipo="legenda" cor={tom}>
            {tom}
          </Texto>
        ))}
      </Linha>
      <Linha quebra>
        {TONS.map((tom) => (
          <Badge key={tom} tom={tom} label={tom} />
        ))}
      </Linha>
    </Cartao>
    <Aviso tom="aviso" titulo="Sem sinal" texto="O que você digitar fica guardado neste aparelho." />
    <Aviso tom="sucesso" texto="Recibo enviado ao cliente." />
  </>
);

export const Cartoes = () => (
  <>
    <Quadros>
      <Quadro rotulo="A receber" valor={fmt.brl(128430.5)} cor="sucesso" nota="14 recibos" />
      <Quadro rotulo="Vencidas" valor={3} cor="perigo" icone="alert-outline" escolhido onPress={nada} />
    </Quadros>
    <Cartao titulo="Pagamento" icone="cash" faixa="aviso" direita={<Link texto="Ver tudo" onPress={nada} />}>
      <Dado rotulo="Entrada" valor={fmt.brl(400)} />
      <Progresso rotulo="Parte já paga" parte={40} cor="aviso" />
      <Divisa />
      <Dado rotulo="Total" valor={fmt.brl(1000)} forte />
      <Nota>
        <Texto>O restante vence na entrega.</Texto>
      </Nota>
    </Cartao>
    <Dobra titulo="Equipe" subtitulo="3 pessoas" icone="account-group-outline" abertaNoInicio>
      <Linha>
        <Avatar name="Rui Prado" />
        <Avatar name="Lia Matos" tom="#a855f7" />
        <Avatar icone="truck-outline" quadrado />
        <BotaoDeIcone icone="plus" rotulo="Chamar mais alguém" onPress={nada} />
      </Linha>
    </Dobra>
  </>
);

export function Escolhas() {
  const [prazo, setPrazo] = useState(30);
  const [lembrar, setLembrar] = useState(true);
  const escolha = { opcoes: PRAZOS, valor: prazo, aoMudar: setPrazo };
  return (
    <>
      <Abas {...escolha} />
      <Cartao>
        <Segmentos rotulo="Prazo" {...escolha} />
        <Selecao label="Repetir a cada" {...escolha} />
        <Marcacao titulo="Lembrar o cliente" dica="Na véspera, pelo WhatsApp" valor={lembrar} aoMudar={setLembrar} />
        <LinhaDeInterruptor titulo="Lembrete ligado" valor={lembrar} aoMudar={setLembrar} />
      </Cartao>
    </>
  );
}

/** A whole screen in a small window, with a form that leads. */
export function TelaComFormulario() {
  const { dados, campo, conferir } = useFormulario({ obra: '', rua: '', andar: '', portaria: '' });
  return (
    <View style={estilos.janela}>
      <Tela
        titulo="Nova vistoria"
        subtitulo="Edifício Aurora"
        barra="marca"
        voltar={nada}
        acoes={<BotaoDaBarra rotulo="Modelos" onPress={nada} />}
        flutuante={<Fab rotulo="Nova foto" icone="camera" onPress={nada} />}
        rodape={
          <Button
            title="Conferir"
            icone="check"
            onPress={() => conferir({ portaria: !dados.portaria && 'Falta o contato.' })}
          />
        }
      >
        <Pagina>
          <Input {...campo('obra', 'Obra')} />
          <LadoALado>
            <Input {...campo('rua', 'Rua')} containerStyle={comLargura(150)} />
            <Input {...campo('andar', 'Andar')} containerStyle={comLargura(80)} />
          </LadoALado>
          <Aviso texto="Enter leva ao campo seguinte; uma recusa leva ao primeiro campo com erro." />
          <Input {...campo('portaria', 'Portaria')} />
        </Pagina>
      </Tela>
    </View>
  );
}

const estilos = StyleSheet.create({ janela: { height: 360, borderRadius: radius.lg, overflow: 'hidden' } });
