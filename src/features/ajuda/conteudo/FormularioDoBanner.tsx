/*
 * Edits one banner, new or existing, in a single state object that starts as a copy of the
 * reference in inicial. The image upload, the destination choice and the plain fields all report
 * partial changes to mudar, which merges them. Saving hands salvarBanner both the edited banner
 * and the one first opened, and aoSalvar runs once that has succeeded.
 */
import { useState } from 'react';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { Pagina } from '@/ui/tela/Pagina';
import { Cartao } from '@/ui/widgets/Cartao';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { BotaoDeSalvar } from './BotaoDeSalvar';
import { type BannerEditavel, type Conteudo, salvarBanner } from './conteudo';
import { DataHora } from './DataHora';
import { renderDestino } from './EscolhaDeDestino';
import { Foto } from './Foto';

type Props = { inicial: BannerEditavel; conteudo: Conteudo; aoSalvar: () => void };

export function FormularioDoBanner({ inicial, conteudo, aoSalvar }: Props) {
  // inicial itself is never altered, since mudar builds a new object each time; the save compares
  // against it.
  const [banner, setBanner] = useState(inicial);
  // Starts from the latest state, so an image whose upload ends late does not undo edits made
  // while it ran. It also serves as aoMudar of renderDestino, whose type and value pair fits a
  // partial banner.
  const mudar = (campos: Partial<BannerEditavel>) => setBanner((antes) => ({ ...antes, ...campos }));
  // A new banner, with id 0, adds a place of its own: with three banners saved it may take
  // positions 1 to 4, while an existing one may take 1 to 3.
  const lugares = conteudo.banners.length + (banner.id ? 0 : 1);
  // Opcoes works with text, so the position goes in through String and comes back through Number.
  // A null position becomes 'null', which matches no option, so none is marked.
  return (
    <Pagina>
      <Cartao>
        <Foto
          rotulo="Imagem (recomendado 1920 × 640, proporção 3:1)"
          perfil="banner"
          path={banner.imagem}
          url={banner.imagem_url}
          aoEnviar={({ path, url }) => mudar({ imagem: path, imagem_url: url })}
        />
        <Input
          label="Nome interno / texto alternativo"
          maxLength={120}
          value={banner.titulo}
          onChangeText={(titulo) => mudar({ titulo })}
        />
        {renderDestino({ rotulo: 'Ao tocar, abrir', podeSerNenhum: true, destino: banner, conteudo, aoMudar: mudar })}
      </Cartao>
      <Cartao>
        <Opcoes
          rotulo="Posição no carrossel"
          dica="Toque na posição: 1 aparece primeiro."
          opcoes={Array.from({ length: lugares }, (_, i) => [String(i + 1), String(i + 1)])}
          valor={String(banner.posicao)}
          aoMudar={(posicao) => mudar({ posicao: Number(posicao) })}
        />
        <DataHora
          rotulo="Começa em (opcional)"
          padrao={{ hora: '00', minuto: '00' }}
          valor={banner.inicio_em}
          aoMudar={(inicio_em) => mudar({ inicio_em })}
        />
        <DataHora
          rotulo="Termina em (opcional)"
          padrao={{ hora: '23', minuto: '55' }}
          valor={banner.fim_em}
          aoMudar={(fim_em) => mudar({ fim_em })}
        />
        <LinhaDeInterruptor
          titulo="Ativo (aparece no dashboard)"
          valor={Boolean(banner.ativo)}
          aoMudar={(ativo) => mudar({ ativo })}
        />
      </Cartao>
      <BotaoDeSalvar titulo="Salvar banner" salvar={() => salvarBanner(banner, inicial).then(aoSalvar)} />
    </Pagina>
  );
}
