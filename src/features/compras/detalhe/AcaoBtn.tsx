import { useTom } from '@/ui/tema/cores';
import { Button } from '@/ui/widgets/Button';

type Props = { label: string; cor: string; outline?: boolean; onPress: () => void };

/** A step's button, in the step's colour. */
export function AcaoBtn({ label, cor, outline, onPress }: Props) {
  const { cheio, texto } = useTom(cor);
  return outline ? (
    <Button
      title={label}
      onPress={onPress}
      variant="outline"
      style={{ borderColor: cor }}
      textStyle={{ color: texto }}
    />
  ) : (
    <Button title={label} onPress={onPress} style={{ backgroundColor: cheio }} />
  );
}
