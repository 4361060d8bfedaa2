/** «Кухня», «Приют „Добрая лапа“»: a name within a sentence, its own quotation marks turned into inner ones. */
export const quotedName = (name: string): string =>
  `«${name.replaceAll('«', '„').replaceAll('»', '“')}»`;
