import { html } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { AnswerControl } from './answer-control';

interface Choice {
  /** May hold markup. */
  label: string;
  isOn: boolean;
}

interface ChoiceField {
  type: 'radio' | 'checkbox';
  /** Shared by choices that exclude each other. */
  name: string;
  disabled: boolean;
  choose(index: number, isOn: boolean): void;
}

/** Choices under each other, each as wide as the list. */
export const choiceFields = (choices: readonly Choice[], { type, name, disabled, choose }: ChoiceField) =>
  choices.map(
    ({ label, isOn }, index) => html`
      <label class="check">
        <input
          type=${type}
          name=${name}
          ?disabled=${disabled}
          .checked=${live(isOn)}
          @change=${({ target }: Event) => choose(index, (target as HTMLInputElement).checked)}
        >
        <span>${markup(label)}</span>
      </label>`,
  );

export class YesNoControl extends AnswerControl {
  draw() {
    const { Yes, No } = LocalizedStrings.MobileClient_Literals;
    const text = this.answer.get('AnswerText');
    const choices = [
      { label: Yes, isOn: text === 'Yes' },
      { label: No, isOn: text === 'No' },
    ];
    return html`
      <div class="clearable">
        <div class="yes-no">
          ${choiceFields(choices, {
            type: 'radio',
            name: `choice_${this.item.id}`,
            disabled: this.item.isDisabled,
            choose: index => this.write(index === 0 ? 'Yes' : 'No'),
          })}
        </div>
        ${this.drawClearButton()}
      </div>`;
  }

  private write(text: 'Yes' | 'No' | '') {
    this.answer.set({ AnswerText: text, AnswerTrue: text === 'Yes' });
  }

  override clear() {
    this.write('');
  }
}

/** Answers with options of the question. */
abstract class OptionsControl extends AnswerControl {
  protected get options() {
    return this.answer.get('AnswerOptions') ?? [];
  }

  protected get choices() {
    return this.options.map(({ Choice, IsSelected }) => ({ label: Choice, isOn: IsSelected }));
  }

  protected select(isSelected: (index: number) => boolean) {
    const former = this.answer.get('AnswerText');
    for (const [index, option] of this.options.entries()) option.IsSelected = isSelected(index);
    this.answer.answerOptionsChanged();
    // Options may read alike, and other questions depend on which of them is chosen.
    if (this.answer.get('AnswerText') === former) this.answer.triggerBaseChange();
  }
}

export class ChoiceControl extends OptionsControl {
  draw() {
    return html`
      <div class="clearable">
        <div>
          ${choiceFields(this.choices, {
            type: 'radio',
            name: `choice_${this.item.id}`,
            disabled: this.item.isDisabled,
            choose: chosen => this.select(index => index === chosen),
          })}
        </div>
        ${this.drawClearButton()}
      </div>`;
  }

  override clear() {
    this.select(() => false);
  }
}

export class ChecklistControl extends OptionsControl {
  draw() {
    const fields = choiceFields(this.choices, {
      type: 'checkbox',
      name: `choice_${this.item.id}`,
      disabled: this.item.isDisabled,
      choose: (chosen, isOn) => this.select(index => (index === chosen ? isOn : this.options[index].IsSelected)),
    });
    return html`<div>${fields}</div>`;
  }
}

export class ChoiceListControl extends OptionsControl {
  draw() {
    const { choices } = this;
    const change = ({ target }: Event) => {
      const chosen = (target as HTMLSelectElement).selectedIndex - 1; // the first entry is empty
      this.select(index => index === chosen);
    };
    return html`
      <select aria-labelledby="text_${this.item.id}" ?disabled=${this.item.isDisabled} @change=${change}>
        <option .selected=${live(!choices.some(({ isOn }) => isOn))}></option>
        ${choices.map(({ label, isOn }) => html`<option .selected=${live(isOn)}>${label}</option>`)}
      </select>`;
  }
}
