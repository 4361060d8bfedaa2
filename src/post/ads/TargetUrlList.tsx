import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { VK_DOMAIN } from '@/core/vkHosts';
import { Labelled } from '@/ui/form/Labelled';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import type { OptionProps } from '../options/OptionProps';
import type { DraftText } from '../textEditor/createDraftText';
import { extractTargetUrls, findTypedUrl, normalizeTargetUrl } from './targetUrls';

type Props = Pick<OptionProps, 'post' | 'text' | 'onType' | 'onBlur'>;

/** The list is null while it is taken from the post's text. */
type Typing = { address: string; list: string[] | null };

/** The pages that an ad leads to. An address that is being typed is part of the post's list already. */
export function TargetUrlList({ post, text, onType, onBlur }: Props) {
  const found = useFoundUrls(text);
  const [typing, setTyping] = useState(() => readTyping(post.ord_target_urls));
  /** In a browser the press on "+" blurs the field first, which adds the address. */
  const wasAddedByBlur = useRef(false);
  const list = typing ? typing.list : (post.ord_target_urls ?? null);
  const shown = list ?? found;

  function change(next: Typing) {
    setTyping(next.address ? next : undefined);
    put(next, ` ${next.address}`);
  }

  /** Puts an address into the post's list, in its finished form or as it is typed. */
  function put({ address: typed, list }: Typing, form = readAddress(typed)) {
    const address = readAddress(typed);
    const others = list ?? found;
    const isNew = address && form && !others.includes(address);
    onType({ ord_target_urls: isNew ? [...others, form] : list });
  }

  function changeList(next: string[] | null) {
    change({ address: typing?.address ?? '', list: next });
    onBlur?.();
  }

  function add() {
    const isAdded = typing ? readAddress(typing.address) !== undefined : wasAddedByBlur.current;
    wasAddedByBlur.current = false;
    if (isAdded) {
      if (typing) put(typing);
      setTyping(undefined);
    } else toast.error(`Введите ссылку, например ${VK_DOMAIN}/mygroup`);
    onBlur?.();
  }

  function addWhenLeft() {
    if (!typing) return;
    add();
    wasAddedByBlur.current = readAddress(typing.address) !== undefined;
  }

  return (
    <Labelled
      label={`Целевые ссылки · ${list ? 'вручную' : 'авто из текста поста'}`}
      gap={Spacing.xs}
    >
      {shown.length === 0 && (
        <AppText variant="note" tone="sub">
          Ссылок нет. Если реклама ведёт на сайт/группу — добавьте ссылку.
        </AppText>
      )}
      {shown.map((url) => (
        <View key={url} style={styles.line}>
          <AppText numberOfLines={1} style={styles.fill}>
            {url}
          </AppText>
          <IconButton
            icon={X}
            size="sm"
            tone="sub"
            label={`Удалить целевую ссылку ${url}`}
            onPress={() => changeList(shown.filter((each) => each !== url))}
          />
        </View>
      ))}
      <View style={styles.line}>
        <AppInput
          value={typing?.address ?? ''}
          onChangeText={(typed) => change({ address: sanitizeText(typed), list })}
          onBlur={addWhenLeft}
          onSubmitEditing={add}
          placeholder={`Добавить ссылку (${VK_DOMAIN}/…)`}
          accessibilityLabel="Новая целевая ссылка"
          keyboardType="url"
          returnKeyType="done"
          style={styles.fill}
        />
        <IconButton icon={Plus} tone="accent" label="Добавить целевую ссылку" onPress={add} />
      </View>
      {list && (
        <AppLink
          title="Сбросить к авто (из текста поста)"
          accessibilityLabel="Сбросить целевые ссылки к ссылкам из текста"
          variant="note"
          onPress={() => changeList(null)}
        />
      )}
    </Labelled>
  );
}

/** What was being typed when the app or the page was closed. */
function readTyping(urls: string[] | null | undefined): Typing | undefined {
  const address = findTypedUrl(urls);
  return address && urls ? { address, list: urls.slice(0, -1) } : undefined;
}

/** Undefined for what can't be an address. */
function readAddress(typed: string): string | undefined {
  const address = normalizeTargetUrl(typed);
  return address.includes('.') ? address : undefined;
}

const PAUSE_MS = 300;

/** Updated when the typing pauses, because the search would slow down every key press. */
function useFoundUrls(text: DraftText): string[] {
  const [found, setFound] = useState(() => extractTargetUrls(text.read()));
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const search = () => setFound(extractTargetUrls(text.read()));
    const stop = text.subscribe(() => {
      clearTimeout(timer);
      timer = setTimeout(search, PAUSE_MS);
    });
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [text]);
  return found;
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  fill: { flex: 1, minWidth: 0 },
});
