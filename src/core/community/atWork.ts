import { focusManager } from '@tanstack/react-query';
import { createEvent } from '../events/createEvent';

/**
 * True when the user touches a tab's page; false when he comes to something new: back to the app, by himself to another
 * tab, or to what a pull brings. Only then may another device change the active community.
 */
export const atWork = createEvent<[isAtWork: boolean]>();

focusManager.subscribe((isFocused) => isFocused && atWork.fire(false));
