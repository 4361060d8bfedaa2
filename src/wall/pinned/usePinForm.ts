import { useEffect, useState } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { unsavedKey } from '@/core/session/unsavedKeys';
import { readWork } from '@/post/unsaved/unsavedWork';
import { createPinForm, type PinForm, type PinWork } from './createPinForm';
import { type Pinned, pinnedEditorText, vkAttachmentsToLocal } from './pinnedPost';

/** The form of a community's pin, with what the device kept of it; none until both are read. */
export function usePinForm(groupId: string, pinned: Pinned | undefined): PinForm | undefined {
  const [form, setForm] = useState<PinForm>();
  const [opened, setOpened] = useState(pinned);
  // What is loaded later goes into what is on screen by itself.
  if (!opened && pinned) setOpened(pinned);

  useEffect(() => {
    if (!opened) return;
    const owner = captureAccountSession();
    const place = { key: unsavedKey('pin'), isCurrent: () => isAccountSessionCurrent(owner) };
    let made: PinForm | undefined;
    let isOpen = true;
    void readWork(place).then((works) => {
      if (!isOpen) return;
      const kept = (works as PinWork[]).find(({ id }) => id === groupId);
      made = createPinForm(groupId, fieldsOf(opened), place, kept);
      setForm(made);
    });
    return () => {
      isOpen = false;
      made?.close();
    };
  }, [groupId, opened]);

  return form;
}

const fieldsOf = (pinned: Pinned) => ({
  text: pinnedEditorText(pinned),
  attachments: vkAttachmentsToLocal(pinned.post?.attachments ?? []),
  isClosed: false,
  isSigned: false,
  hasSource: false,
  source: '',
});
