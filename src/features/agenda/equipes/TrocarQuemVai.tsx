import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { primeiroNome } from '@/ui/textos/nomes';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { Miolo } from '../campos/Miolo';
import { depois } from '../depois';
import { perguntarConflito } from '../perguntarConflito';
import { tecnicoDe } from '../tecnicos';
import { carregarEquipes, MOTIVOS_TROCA, nomesDaEquipe, pessoasDaVisita, type QuemEstaNaVisita } from './equipes';
import { conflitoDaTroca, erroDe, trocarPessoa } from './mudancas';

type Props = {
  visita: QuemEstaNaVisita & { id: number; equipe_id?: number | null };
  onClose: () => void;
  onTrocado: () => unknown;
};

/** Swaps one person of a booked visit; the team stays as it is. */
export function TrocarQuemVai({ visita, onClose, onTrocado }: Props) {
  const ativos = useCarga(lerTecnicos).dados ?? [];
  const equipe = useCarga(carregarEquipes).dados?.find(({ id }) => id === visita.equipe_id);
  const [sai, setSai] = useState<number>();
  const [entra, setEntra] = useState<number>();
  const [motivo, setMotivo] = useState<string>();
  const [texto, setTexto] = useState('');

  const naVisita = pessoasDaVisita(visita);
  const nomeDe = (id: number) => primeiroNome(tecnicoDe(ativos, id)?.nome ?? `#${id}`);
  const razao = motivo === 'outro' ? texto.trim() : MOTIVOS_TROCA.find(({ k }) => k === motivo)?.rot.toLowerCase();
  const troca = sai && entra && motivo && razao ? { sai, entra, motivo, texto: texto.trim() || null } : undefined;

  const trocar = useAcao(
    async () => {
      if (!troca) return;
      const bd = await getDb();
      const quem = { id: troca.entra, nome: tecnicoDe(ativos, troca.entra)?.nome };
      if (!(await perguntarConflito(await conflitoDaTroca(bd, visita.id, quem)))) return;
      if (await trocarPessoa(bd, visita.id, troca)) await depois(onTrocado);
      else alertar('Visita ainda não enviada', 'Sincronize a agenda e tente de novo.');
    },
    {
      titulo: 'Troca não feita',
      mensagem: (erro) => erroDe(erro, 'Não foi possível trocar.', 'Sem conexão. A troca precisa de internet.'),
    },
  );

  return (
    <Folha visible onClose={onClose}>
      <CabecalhoDaFolha
        titulo="Trocar quem vai"
        subtitulo={
          equipe ? `Só nesta visita. A ${equipe.nome} continua com ${nomesDaEquipe(equipe)}.` : 'Só nesta visita.'
        }
        aoFechar={onClose}
      />
      <Miolo>
        <Opcoes
          rotulo="Quem não vai"
          opcoes={naVisita.map((id) => ({ key: id, label: nomeDe(id) }))}
          valor={sai}
          aoMudar={setSai}
        />
        <Opcoes
          rotulo="Quem vai no lugar"
          opcoes={ativos.filter(({ id }) => !naVisita.includes(id)).map(({ id, nome }) => ({ key: id, label: nome }))}
          valor={entra}
          aoMudar={setEntra}
        />
        <Opcoes<string>
          rotulo="Por quê?"
          opcoes={MOTIVOS_TROCA.map(({ k, rot }) => ({ key: k, label: rot }))}
          valor={motivo}
          aoMudar={setMotivo}
        />
        {motivo === 'outro' && <Input label="Motivo" maxLength={200} value={texto} onChangeText={setTexto} />}
      </Miolo>
      <Coluna>
        <Button
          title={trocar.ocupada ? 'Trocando…' : 'Confirmar troca'}
          disabled={!troca || trocar.ocupada}
          onPress={trocar.executar}
        />
        {troca && (
          <Texto
            tipo="legenda"
            centro
          >{`Fica no histórico: ${nomeDe(troca.sai)} trocado por ${nomeDe(troca.entra)}, ${razao}.`}</Texto>
        )}
      </Coluna>
    </Folha>
  );
}
