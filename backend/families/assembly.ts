import { workOrderOf } from '../data/assembly-items.ts';
import { files } from '../data/files.ts';
import { photoNoOf, products } from '../data/products.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { stores } from '../data/stores.ts';
import { Refusal } from '../refusal.ts';
import type { Justification } from '../saving.ts';
import { collection, type Service } from '../service.ts';

export default function assembly(service: Service) {
  service.get('sku/', () => collection(products));

  service.get('productthumbnail/:product', call => {
    const photoNo = photoNoOf(call.number('product'));
    if (!photoNo) throw new Refusal(404, 'This product has no photo.');
    const { bytes, type } = files(call.world).need(photoNo);
    return call.file(bytes, type);
  });

  service.put<Justification>('assemblyjustification/:detail', ({ world, body, text }) => {
    const detail = [...storeJobs(world).keys()]
      .flatMap(storeJobNo => workOrderOf(world, storeJobNo).items)
      .flatMap(item => item.AssemblyItemDetails)
      .find(({ PK }) => PK === text('detail'));
    if (!detail) throw new Refusal(404, 'This unit no longer exists.');
    const others = detail.Justifications.filter(
      ({ JustificationType }) => JustificationType !== body.JustificationType,
    );
    detail.Justifications = [...others, body];
  });

  /** What the store would like to have assembled, the same every day. */
  service.get('assemblyphoto/storerequests/:store/', call => {
    const { PK, RetailerNo } = stores(call.world).need(call.number('store'));
    const wanted = products.filter(product => product.RetailerNo === RetailerNo && !product.IsExpense);
    return {
      AssemblyItemRequests: wanted.map((product, index) => {
        const Requested = (PK + index * 2) % 5;
        return {
          SKUCategory: product.RetailerDeptDescription,
          SKUDescription: product.ProductDescription,
          SKU: product.ProductSKU,
          OnHand: Requested + index + 2,
          Assembled: index + 1,
          Requested,
          Built: Math.min(Requested, index),
        };
      }),
    };
  });
}
