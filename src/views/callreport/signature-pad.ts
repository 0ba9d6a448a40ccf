import { html, nothing } from 'lit-html';
import { View } from '../../lib/view';
import './signature-pad.css';

const isCommand = (token: string) => /^[A-Z]/i.test(token);

function isLonger(values: number[], max: number) {
  const least = Math.min(...values);
  const margin = least >= 1 ? 1 : 0;
  return Math.max(...values) - least + margin > max;
}

/** Whether a drawing is wider or higher than its box; where in the box it lies does not matter. */
export function isSigOutsideOfBox(lines: string, maxX: number, maxY: number) {
  const tokens = lines.split(' ').filter(Boolean);
  const across = tokens.filter(isCommand).map(token => Number(token.slice(1)));
  const down = tokens.filter(token => !isCommand(token)).map(Number);
  return isLonger(across, maxX) || isLonger(down, maxY);
}

/** Takes a signature as the text of its lines, "M10 5 L200 30", and raises "drawn" at the end of each. */
export class SignaturePad extends View {
  #lines = '';
  /** Of the pad while it was drawn on: whoever signs may turn the device afterwards. */
  #drawnWidth = 0;

  constructor(private readonly label: string) {
    super();
    this.el.className = 'signature-pad';
    this.el.addEventListener('pointerdown', event => this.#begin(event));
    this.el.addEventListener('pointermove', event => this.#follow(event));
    this.el.addEventListener('lostpointercapture', () => this.trigger('drawn'));
    this.render();
  }

  render() {
    const area = this.#drawnWidth ? `0 0 ${this.#drawnWidth} ${this.maxY}` : nothing;
    this.draw(html`
      <svg role="img" aria-label=${this.label} viewBox=${area} preserveAspectRatio="xMinYMin">
        <path d=${this.#lines}></path>
      </svg>`);
  }

  getSignature() {
    return this.#lines.trim();
  }

  setSignature(lines: string) {
    this.#lines = lines;
    this.render();
  }

  clearSignature() {
    this.setSignature('');
  }

  get maxX() {
    return Math.max(this.#drawnWidth, this.el.clientWidth);
  }

  get maxY() {
    return this.el.clientHeight;
  }

  #begin(event: PointerEvent) {
    if (!event.isPrimary) return; // the hand that rests on the screen
    this.el.setPointerCapture(event.pointerId);
    this.#drawnWidth = this.#lines ? this.maxX : this.el.clientWidth;
    const point = this.#pointOf(event);
    this.setSignature(`${this.#lines} M${point} L${point}`); // a tap leaves a dot
  }

  #follow(event: PointerEvent) {
    if (!this.el.hasPointerCapture(event.pointerId)) return;
    const step = ` L${this.#pointOf(event)}`;
    if (!this.#lines.endsWith(step)) this.setSignature(this.#lines + step);
  }

  #pointOf({ clientX, clientY }: PointerEvent) {
    const { left, top } = this.el.getBoundingClientRect();
    const scale = this.el.clientWidth / this.maxX;
    return `${Math.round((clientX - left) / scale)} ${Math.round((clientY - top) / scale)}`;
  }
}
