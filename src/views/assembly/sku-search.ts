import type { SKU } from '../../models/assembly-item';

const withoutDashes = (text: string | null) => (text ?? '').replaceAll('-', '');
const bare = (text: string | null) => (text ?? '').toLowerCase().replace(/[-\s]/g, '');

export const hasUPC = ({ ProductUPC }: SKU, code: string) => withoutDashes(ProductUPC).includes(withoutDashes(code));

export const matches = (sku: SKU, filter: string) =>
  !filter ||
  (sku.ProductDescription ?? '').toLowerCase().includes(filter.toLowerCase()) ||
  hasUPC(sku, filter) ||
  bare(sku.ProductSKU).includes(bare(filter)) ||
  bare(sku.AssemblySKU).includes(bare(filter));
