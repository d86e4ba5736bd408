// Lint rules for the order inside `src/features` and `src/components`, and for how features save; the README.md of both folders explains them.
import { posix } from 'node:path';

const words = (text) => text.split(/\s+/);

const FEATURES = words(`account calendar onboarding employees instructions tasks jobs time-off scheduling workdays
  notifications chat timesheets payroll invoices company-settings developer`);
const LAYERS = ['data', 'views', 'screens'];

/** From the bottom up. */
const KIT =
  words(`theme hooks text motion icons animations surfaces hosts feedback scrolling keyboard buttons inputs dialogs
  sheets pickers media people screen company settings regionPicker drawer`);

const DIRECT_WRITES = words('addDoc deleteDoc runTransaction setDoc updateDoc writeBatch');

export default {
  meta: { name: 'ovanto' },
  rules: {
    'feature-imports': importRule('features', findFeatureFault),
    'kit-imports': importRule('components', findKitFault),
    'shared-saves': { create: checkSaves },
  },
};

/** A write of the SDK's own would wait in its queue, and wipe what others have saved meanwhile. */
function checkSaves(context) {
  if (!/\/src\/(features|app)\//.test(context.filename.replaceAll('\\', '/')) || /test\.tsx?$/.test(context.filename))
    return {};
  return {
    ImportDeclaration({ source, specifiers }) {
      if (!/^firebase\/(firestore|database)$/.test(source.value)) return;
      for (const node of specifiers.filter(({ imported }) => DIRECT_WRITES.includes(imported?.name)))
        context.report({ node, message: 'Save through saveDocument, savePlaces or inTurn.' });
    },
  };
}

function findFeatureFault(own, other) {
  const [ownLayer, otherLayer] = [layerOf(own.path), layerOf(other.path)];
  if (LAYERS.indexOf(otherLayer) > LAYERS.indexOf(ownLayer)) {
    return `The ${ownLayer} layer does not import ${otherLayer}.`;
  }
  if (other.folder === own.folder) return undefined;
  if (other.path !== '' && other.path !== 'views') return 'Features meet through index.ts and views.ts.';
  return ownLayer === otherLayer ? findOrderFault(FEATURES, own, other) : undefined;
}

function findKitFault(own, other) {
  return findOrderFault(KIT, own, other);
}

function findOrderFault(order, own, other) {
  const unknown = [own.folder, other.folder].find((folder) => !order.includes(folder));
  if (unknown) return `Give ${unknown} its place in the order of scripts/importRules.mjs.`;
  if (order.indexOf(other.folder) > order.indexOf(own.folder)) return `${other.folder} comes after ${own.folder}.`;
  return undefined;
}

function layerOf(path) {
  if (path.startsWith('screens/')) return 'screens';
  if (/^(operations|listeners|offline|geocoding)\//.test(path)) return 'data';
  return path.includes('/') || /^views(\.ts)?$/.test(path) ? 'views' : 'data';
}

/** Asks `findFault` about every import from one folder of `src/<area>` into the same area. Tests may import anything. */
function importRule(area, findFault) {
  const placeOf = (file) => {
    const [, folder, path = ''] = file.match(new RegExp(`^${area}/([^/]+)/?(.*)`)) ?? [];
    return folder && { folder, path };
  };
  return {
    create(context) {
      const file = context.filename.replaceAll('\\', '/').split('/src/').at(-1);
      const own = placeOf(file);
      if (!own?.path || /test\.tsx?$|(^|\/)test[A-Z]\w*\.tsx?$/.test(own.path)) return {};
      const check = ({ source }) => {
        if (typeof source?.value !== 'string' || !/^(\.|@\/)/.test(source.value)) return;
        const other = placeOf(
          source.value.startsWith('.') ? posix.join(file, '..', source.value) : source.value.slice(2),
        );
        const message = other && findFault(own, other);
        if (message) context.report({ node: source, message });
      };
      return {
        ImportDeclaration: check,
        ImportExpression: check,
        ExportNamedDeclaration: check,
        ExportAllDeclaration: check,
      };
    },
  };
}
