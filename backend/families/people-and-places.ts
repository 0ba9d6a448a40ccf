import { type Attribute, attributes } from '../data/attributes.ts';
import { jobs } from '../data/jobs.ts';

import { Refusal } from '../refusal.ts';
import { saved } from '../saving.ts';
import type { Call, Service } from '../service.ts';
import { employeeInfo, jobInfo, storeInfo } from '../views/people-and-places.ts';

const ATTRIBUTE_PATHS = ['employee', 'job', 'storejob', 'storejobassignment'].map(entity => `${entity}attribute`);

/** An attribute without a value has no key that lasts; its number stays. A first value gives it a key. */
function saveAttribute({ world, body }: Call<Attribute>) {
  const [attribute] = attributes(world).where(({ DataAttributeNo }) => DataAttributeNo === body.DataAttributeNo);
  if (!attribute) throw new Refusal(404, `Attribute "${body.Attribute}" does not exist.`);
  const PK = attribute.PK > 0 ? attribute.PK : world.newKey();
  attributes(world).delete(attribute.PK);
  attributes(world).add({ ...attribute, PK, ValueString: body.ValueString });
  return saved({ PK });
}

export default function peopleAndPlaces(service: Service) {
  service.get('storeinfo/:store', call => storeInfo(call.world, call.number('store')));
  service.get('jobinfo/:job', call => jobInfo(call.world, call.number('job')));
  service.get('employeeinfo/:employee', call => employeeInfo(call.world, call.number('employee')));

  service.get('jobinfolite/:job', call => {
    const { TeamNo, Activity } = jobs(call.world).need(call.number('job'));
    return { TeamNo, Activity };
  });

  for (const path of ATTRIBUTE_PATHS) {
    service.post(`${path}/`, saveAttribute);
    service.put(`${path}/:value`, saveAttribute);
    service.delete(`${path}/:value`, call => {
      const attribute = attributes(call.world).need(call.number('value'));
      attributes(call.world).delete(attribute.PK);
      attributes(call.world).add({ ...attribute, PK: -attribute.DataAttributeNo, ValueString: '' });
      return saved();
    });
  }
}
