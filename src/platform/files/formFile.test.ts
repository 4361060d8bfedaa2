import { appendFile } from './formFile';

const { default: PhoneForm } = jest.requireActual('react-native/Libraries/Network/FormData');

test('a file goes out under the name it has on the phone', async () => {
  const form = new PhoneForm();
  const file = { uri: 'file:///cache/1.pdf', name: 'Отчёт "май".pdf', type: 'application/pdf' };
  await appendFile(form, 'file', file);
  expect(form.getParts()).toEqual([
    expect.objectContaining({
      uri: file.uri,
      headers: {
        'content-disposition': 'form-data; name="file"; filename="Отчёт %22май%22.pdf"',
        'content-type': 'application/pdf',
      },
    }),
  ]);
});
