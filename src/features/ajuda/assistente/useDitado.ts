import { useFocusEffect } from '@react-navigation/native';
import { RecordingPresets, requestRecordingPermissionsAsync, setAudioModeAsync, useAudioRecorder } from 'expo-audio';
import { useCallback, useRef, useState } from 'react';
import { alertar } from '@/platform/alertas';
import { useAcao } from '@/ui/tela/useAcao';
import { transcreverAudio } from './ia';

/** Speaking in place of typing: records, and hands the service's transcription to `aoEntender`. */
export function useDitado(aoEntender: (texto: string) => void) {
  const gravador = useAudioRecorder(RecordingPresets.HIGH_QUALITY);
  const [gravando, setGravando] = useState(false);
  const agora = useRef({ gravando: false, emFoco: true }).current;

  /** The phone gets its sound back however the recorder ends. */
  const desligar = useCallback(async () => {
    agora.gravando = false;
    setGravando(false);
    try {
      await gravador.stop();
    } finally {
      await setAudioModeAsync({ allowsRecording: false });
    }
  }, [agora, gravador]);

  useFocusEffect(
    useCallback(() => {
      agora.emFoco = true;
      return () => {
        agora.emFoco = false;
        if (agora.gravando) desligar().catch(() => undefined); // nobody is left to tell
      };
    }, [agora, desligar]),
  );

  const gravar = useAcao(
    async () => {
      if (!(await requestRecordingPermissionsAsync()).granted)
        return alertar('Permissão necessária', 'Permita o acesso ao microfone nas configurações do celular.');
      await setAudioModeAsync({ allowsRecording: true, playsInSilentMode: true });
      await gravador.prepareToRecordAsync();
      gravador.record();
      agora.gravando = true;
      setGravando(true);
      if (!agora.emFoco) await desligar();
    },
    { mensagem: 'Não foi possível iniciar a gravação.' },
  );

  const parar = useAcao(
    async () => {
      if (!agora.gravando) return;
      await desligar();
      if (!gravador.uri) throw new Error('A gravação não deixou arquivo.');
      const { sucesso, texto, sem_config, mensagem } = await transcreverAudio(gravador.uri);
      if (sucesso) {
        if (texto) aoEntender(texto);
      } else if (sem_config)
        alertar(
          'Voz não configurada',
          'A transcrição por voz requer a chave OPENAI_API_KEY no servidor. Por enquanto, use o texto.',
        );
      else alertar('Não entendi', mensagem || 'Tente falar mais alto e claro.');
    },
    { mensagem: 'Falha ao transcrever o áudio. Tente novamente.' },
  );

  return { gravando, transcrevendo: parar.ocupada, alternar: gravando ? parar.executar : gravar.executar };
}

export type Ditado = ReturnType<typeof useDitado>;
