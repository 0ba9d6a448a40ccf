import type { Translation } from '../localized-strings';
import { backEnd } from './back-end';
import { framework } from './framework';
import { mobile } from './mobile';
import { records } from './records';
import { timeAttendance } from './time-attendance';

/*
 * One word for one thing in every section; users are addressed as "usted":
 * assignment = asignación, assign = asignar, job = trabajo, schedule = horario (programar), skip = omisión (omitir),
 * opportunity and offer = oferta, call report = informe de visita, survey = cuestionario, evidence = evidencia,
 * travel = viaje, commute = trayecto al trabajo, miles = millas, mileage = millaje, timesheet = hoja de tiempo,
 * unavailability = tiempo no disponible, admin time = tiempo administrativo, work time = tiempo de trabajo,
 * break = descanso, meal break = descanso para comer, note = nota, skill = habilidad, manager = gerente, store = tienda,
 * store manager = gerente de la tienda, retailer = minorista, branch = sucursal, PO = orden de compra, audit = auditoría,
 * draft = borrador, row = fila, reason = motivo, decline and deny = rechazar, log in = iniciar sesión, save = guardar,
 * delete = eliminar, remove = quitar, select = elegir, tap and click = tocar, email = correo, opt in = autorizar,
 * required = obligatorio, optional = opcional, status = estatus; the OK button stays "OK", since "Aceptar" accepts an offer;
 * assembly = ensamblaje, work order = orden de trabajo, item = artículo, serial number = número de serie, card = tarjeta,
 * receipt = recibo, incremental task = tarea adicional, upload = subir, discard = descartar; SKU, UPC and Key Rec stay.
 */
export default {
  ...mobile,
  ...records,
  ...backEnd,
  ...timeAttendance,
  ...framework,
} satisfies Translation;
