import { PHOTOS } from './files.ts';

/** What an assembly job pays for at one retailer. */
export interface Product {
  AssemblySKUNo: number;
  ProductSKUNo: number;
  AssemblySKU: string;
  ProductSKU: string;
  ProductUPC: string;
  ProductDescription: string;
  ProductNo: number;
  ProductHasPhoto: boolean;
  RetailerNo: number;
  RetailerDeptNo: number;
  RetailerDeptDescription: string;
  IsExpense: boolean;
  /** Each unit is told by its serial number. */
  AssyRequireSNs: boolean;
  UnitCost: number;
}

/** Dunmore Home and Larkspur Home. */
const HOME_RETAILERS = [5, 13];
const GARDEN = { RetailerDeptNo: 21, RetailerDeptDescription: 'Garden furniture' };
const GRILLS = { RetailerDeptNo: 22, RetailerDeptDescription: 'Outdoor cooking' };

const RANGE = [
  { ProductDescription: 'Emberline 300 kettle grill', ...GRILLS, AssyRequireSNs: true, UnitCost: 14.5 },
  { ProductDescription: 'Emberline 500 gas grill', ...GRILLS, AssyRequireSNs: true, UnitCost: 32 },
  { ProductDescription: 'Willowbank garden chair', ...GARDEN, AssyRequireSNs: false, UnitCost: 4.25 },
  { ProductDescription: 'Willowbank folding table', ...GARDEN, AssyRequireSNs: false, UnitCost: 7.75 },
  { ProductDescription: 'Larchfield garden bench', ...GARDEN, AssyRequireSNs: true, UnitCost: 9.9 },
  { ProductDescription: 'Removal of packaging', ...GARDEN, AssyRequireSNs: false, UnitCost: 3, IsExpense: true },
];

const FIRST_PRODUCT = 1501;
const PHOTO_OF_PRODUCT: Record<number, number> = {
  [FIRST_PRODUCT]: PHOTOS.grill,
  [FIRST_PRODUCT + 1]: PHOTOS.grill,
  [FIRST_PRODUCT + 2]: PHOTOS.chair,
};

/** With its check digit, so that a printed barcode can be read. */
function toUPC(index: number) {
  const number = `29${String(index).padStart(3, '0')}`;
  const weighted = [...`036000${number}`].map((digit, place) => Number(digit) * (place % 2 ? 1 : 3));
  const check = (10 - (weighted.reduce((sum, digit) => sum + digit) % 10)) % 10;
  return `0-36000-${number}-${check}`;
}

export const products: Product[] = HOME_RETAILERS.flatMap((RetailerNo, retailer) =>
  RANGE.map((product, index) => {
    const ProductNo = FIRST_PRODUCT + index;
    const ProductSKUNo = 1600 + retailer * RANGE.length + index;
    return {
      IsExpense: false,
      ...product,
      AssemblySKUNo: ProductSKUNo + 100,
      ProductSKUNo,
      AssemblySKU: `ASM-${ProductSKUNo}`,
      ProductSKU: String(880_000 + ProductSKUNo),
      ProductUPC: toUPC(index),
      ProductNo,
      ProductHasPhoto: ProductNo in PHOTO_OF_PRODUCT,
      RetailerNo,
    };
  }),
);

export const photoNoOf = (productNo: number): number | undefined => PHOTO_OF_PRODUCT[productNo];
export const photographedProducts = Object.entries(PHOTO_OF_PRODUCT).map(([no, photo]) => [Number(no), photo] as const);
