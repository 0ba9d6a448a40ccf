import { html, type TemplateResult } from 'lit-html';
import back from 'lucide-static/icons/arrow-left.svg?raw';
import alert from 'lucide-static/icons/bell.svg?raw';
import calendar from 'lucide-static/icons/calendar-days.svg?raw';
import unavailable from 'lucide-static/icons/calendar-x.svg?raw';
import camera from 'lucide-static/icons/camera.svg?raw';
import travel from 'lucide-static/icons/car.svg?raw';
import stats from 'lucide-static/icons/chart-column.svg?raw';
import check from 'lucide-static/icons/check.svg?raw';
import previous from 'lucide-static/icons/chevron-left.svg?raw';
import next from 'lucide-static/icons/chevron-right.svg?raw';
import urgent from 'lucide-static/icons/circle-alert.svg?raw';
import done from 'lucide-static/icons/circle-check.svg?raw';
import help from 'lucide-static/icons/circle-question-mark.svg?raw';
import failed from 'lucide-static/icons/circle-x.svg?raw';
import questions from 'lucide-static/icons/clipboard-list.svg?raw';
import clock from 'lucide-static/icons/clock.svg?raw';
import cloud from 'lucide-static/icons/cloud.svg?raw';
import offline from 'lucide-static/icons/cloud-off.svg?raw';
import card from 'lucide-static/icons/credit-card.svg?raw';
import download from 'lucide-static/icons/download.svg?raw';
import more from 'lucide-static/icons/ellipsis-vertical.svg?raw';
import erase from 'lucide-static/icons/eraser.svg?raw';
import show from 'lucide-static/icons/eye.svg?raw';
import hide from 'lucide-static/icons/eye-off.svg?raw';
import file from 'lucide-static/icons/file-text.svg?raw';
import training from 'lucide-static/icons/graduation-cap.svg?raw';
import history from 'lucide-static/icons/history.svg?raw';
import hourglass from 'lucide-static/icons/hourglass.svg?raw';
import image from 'lucide-static/icons/image.svg?raw';
import info from 'lucide-static/icons/info.svg?raw';
import key from 'lucide-static/icons/key-round.svg?raw';
import overlap from 'lucide-static/icons/layers-2.svg?raw';
import link from 'lucide-static/icons/link.svg?raw';
import sort from 'lucide-static/icons/list-filter.svg?raw';
import lock from 'lucide-static/icons/lock.svg?raw';
import logout from 'lucide-static/icons/log-out.svg?raw';
import mail from 'lucide-static/icons/mail.svg?raw';
import read from 'lucide-static/icons/mail-open.svg?raw';
import located from 'lucide-static/icons/map-pin-check.svg?raw';
import storeUnlocated from 'lucide-static/icons/map-pin-minus.svg?raw';
import unlocated from 'lucide-static/icons/map-pin-off.svg?raw';
import tooFar from 'lucide-static/icons/map-pin-x.svg?raw';
import menu from 'lucide-static/icons/menu.svg?raw';
import directions from 'lucide-static/icons/navigation.svg?raw';
import assembly from 'lucide-static/icons/package-check.svg?raw';
import requests from 'lucide-static/icons/package-plus.svg?raw';
import attach from 'lucide-static/icons/paperclip.svg?raw';
import edit from 'lucide-static/icons/pencil.svg?raw';
import start from 'lucide-static/icons/play.svg?raw';
import add from 'lucide-static/icons/plus.svg?raw';
import keyRec from 'lucide-static/icons/receipt-text.svg?raw';
import turnLeft from 'lucide-static/icons/rotate-ccw.svg?raw';
import turnRight from 'lucide-static/icons/rotate-cw.svg?raw';
import scan from 'lucide-static/icons/scan-barcode.svg?raw';
import text from 'lucide-static/icons/scan-text.svg?raw';
import search from 'lucide-static/icons/search.svg?raw';
import send from 'lucide-static/icons/send.svg?raw';
import settings from 'lucide-static/icons/settings.svg?raw';
import privacy from 'lucide-static/icons/shield-check.svg?raw';
import signature from 'lucide-static/icons/signature.svg?raw';
import skip from 'lucide-static/icons/skip-forward.svg?raw';
import app from 'lucide-static/icons/smartphone.svg?raw';
import stop from 'lucide-static/icons/square.svg?raw';
import store from 'lucide-static/icons/store.svg?raw';
import declined from 'lucide-static/icons/thumbs-down.svg?raw';
import time from 'lucide-static/icons/timer.svg?raw';
import remove from 'lucide-static/icons/trash-2.svg?raw';
import timeOff from 'lucide-static/icons/tree-palm.svg?raw';
import warning from 'lucide-static/icons/triangle-alert.svg?raw';
import undo from 'lucide-static/icons/undo-2.svg?raw';
import person from 'lucide-static/icons/user.svg?raw';
import meal from 'lucide-static/icons/utensils.svg?raw';
import cross from 'lucide-static/icons/x.svg?raw';

/** Only the pictures named here are part of the build. */
const pictures = {
  stop,
  start,
  meal,
  add,
  alert,
  app,
  assembly,
  attach,
  back,
  calendar,
  camera,
  card,
  check,
  clock,
  cloud,
  cross,
  declined,
  done,
  download,
  edit,
  erase,
  failed,
  file,
  help,
  hide,
  history,
  hourglass,
  image,
  info,
  directions,
  undo,
  key,
  keyRec,
  link,
  lock,
  logout,
  mail,
  menu,
  more,
  next,
  offline,
  overlap,
  person,
  previous,
  privacy,
  questions,
  read,
  remove,
  requests,
  scan,
  search,
  send,
  settings,
  show,
  signature,
  skip,
  sort,
  stats,
  store,
  text,
  time,
  timeOff,
  training,
  travel,
  turnLeft,
  turnRight,
  unavailable,
  urgent,
  located,
  storeUnlocated,
  unlocated,
  tooFar,
  warning,
};

export type IconName = keyof typeof pictures;

/** Markup of our own as a template, which the browser parses once and then copies: lists draw hundreds. */
function toTemplate(markup: string) {
  const text = [markup];
  return html(Object.assign(text, { raw: text }));
}

const drawn = new Map<string, TemplateResult>();

/** Keeps a drawing that is always the same under its name. */
export function drawOnce(name: string, toMarkup: () => string) {
  const known = drawn.get(name) ?? toTemplate(toMarkup());
  drawn.set(name, known);
  return known;
}

export const iconMarkup = (name: IconName) => `<span class="icon" aria-hidden="true">${pictures[name].trim()}</span>`;

/** A picture beside a text that says the same; alone it needs a name on its button. */
export const icon = (name: IconName) => drawOnce(name, () => iconMarkup(name));
