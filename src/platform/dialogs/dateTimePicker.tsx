import type { AndroidNativeProps } from '@react-native-community/datetimepicker';

export type { DateTimePickerEvent } from '@react-native-community/datetimepicker';
/** The system's date or time dialog, open while it is mounted. Screens use `StableDateTimePicker`. */
export { default as DateTimePicker } from '@react-native-community/datetimepicker';

export type DateTimePickerProps = AndroidNativeProps;
