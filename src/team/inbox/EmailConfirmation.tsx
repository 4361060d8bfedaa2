/*
 * Shows one of two steps, chosen by code, which the parent holds: with null there is just a button
 * to request a code, with a string there are the field, a link to send again and the confirm
 * button. Presses and typing only call back.
 */
import { View } from 'react-native';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import { teamStyles } from '@/team/kit/teamStyles';
import { limitChars } from '@/ui/format/limitChars';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';

/**
 * Limits the field and also sets when confirming is possible: five digits leave the button
 * disabled, six enable it.
 */
const CODE_LENGTH = 6;

type Props = {
  email: string;
  /** Null until a code was requested. */
  code: string | null;
  /**
   * Gets digits only: a pasted "12 34-56" arrives as "123456".
   */
  onChangeCode: (code: string) => void;
  /**
   * Blocks requesting and confirming but not the field, so a code can be typed while a request
   * runs.
   */
  busy: boolean;
  onRequest: () => void;
  onConfirm: () => void;
};

/** An invitation is addressed to an e-mail address, so that accepting one needs a code sent to it. */
export function EmailConfirmation({
  email,
  code,
  onChangeCode,
  busy,
  onRequest,
  onConfirm,
}: Props) {
  // The checks below compare with null, because an empty string means that a code was requested
  // and nothing is typed yet; the field must stay then.
  return (
    <View>
      <TeamSection title="Подтвердите почту">
        <TeamHint>
          Чтобы принять приглашение, подтвердите почту {email} — пришлём на неё код.
        </TeamHint>
        {code !== null && (
          <TeamTextAction title="Отправить код ещё раз" onPress={onRequest} disabled={busy} />
        )}
        {code !== null && (
          <AppInput
            nested
            value={code}
            onChangeText={(text) =>
              onChangeCode(limitChars(text.replace(/\D/g, ''), CODE_LENGTH, code))
            }
            placeholder="Код из письма"
            keyboardType="number-pad"
            autoComplete="one-time-code"
            style={teamStyles.row}
          />
        )}
      </TeamSection>
      <View style={teamStyles.action}>
        {code !== null ? (
          <AppButton
            title="Подтвердить почту"
            onPress={onConfirm}
            disabled={busy || code.length < CODE_LENGTH}
          />
        ) : (
          <AppButton title="Получить код" onPress={onRequest} disabled={busy} />
        )}
      </View>
    </View>
  );
}
