import ts from 'typescript';
import { createPhoneEngine } from './phone/hermes';

/**
 * Finds in `src` what the phone's JavaScript engine doesn't have, such as `[].toSorted`: browsers and Node do, and so
 * every test would pass. Types tell whose property a name is, for a `link` need not be that of a text.
 */
const { global, missing } = createPhoneEngine();
const missingKeys = new Set(missing.map(({ key }) => key));

const { config } = ts.readConfigFile('tsconfig.json', ts.sys.readFile);
const { options, fileNames } = ts.parseJsonConfigFileContent(config, ts.sys, '.');
const onPhones = fileNames.filter(
  (file) => /^src\//.test(file) && !/\.(test|stage|web)\.tsx?$|^src\/testing\//.test(file),
);
const program = ts.createProgram(onPhones, options);
const checker = program.getTypeChecker();

/** The built-in object that a declaration of the language's own types describes. */
function getOwner({ parent }: ts.Declaration) {
  if (ts.isInterfaceDeclaration(parent)) {
    const name = parent.name.text.replace(/^Readonly/, '');
    const maker = name.match(/^(.+)Constructor$/)?.[1];
    return maker ? global[maker] : (global[name]?.prototype ?? global[name]);
  }
  if (ts.isModuleBlock(parent)) return global[parent.parent.name.text];
  return global;
}

function isMissing(declaration: ts.Declaration, key: string) {
  if (!program.isSourceFileDefaultLibrary(declaration.getSourceFile())) return false;
  const isIn = (owner: object | null): boolean =>
    owner !== null &&
    (missing.some((one) => one.owner === owner && one.key === key) ||
      isIn(Object.getPrototypeOf(owner)));
  return isIn(getOwner(declaration) ?? null);
}

const problems: string[] = [];
for (const path of onPhones) {
  const file = program.getSourceFile(path);
  if (!file) continue;
  const visit = (node: ts.Node) => {
    if (ts.isIdentifier(node) && missingKeys.has(node.text)) {
      const declarations = checker.getSymbolAtLocation(node)?.declarations ?? [];
      if (declarations.some((declaration) => isMissing(declaration, node.text))) {
        const { line } = file.getLineAndCharacterOfPosition(node.getStart());
        problems.push(`${path}:${line + 1}: the phone's engine has no "${node.text}"`);
      }
    }
    ts.forEachChild(node, visit);
  };
  visit(file);
}
if (problems.length > 0) {
  console.error(problems.join('\n'));
  process.exit(1);
}
