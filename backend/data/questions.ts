/** The kinds of question by the number that the clients know them by. */
export const KINDS = {
  text: 0,
  yesNo: 1,
  buttons: 2,
  dropDown: 3,
  date: 4,
  time: 6,
  checklist: 8,
  photo: 10,
  longText: 11,
  number: 12,
  money: 13,
  dateTime: 14,
  fixedGrid: 15,
  openGrid: 16,
} as const;

type Kind = keyof typeof KINDS;

export interface Question {
  QuestionType: number;
  QuestionText: string;
  Instructions: string;
  IsRequired: boolean;
  AllowBarcodeScan: boolean;
  MinValueOrLen: number | null;
  MaxValueOrLen: number | null;
  DecimalPlaces: number | null;
  DefaultMaxImageDimension: number;
  GridQuestionColumns: GridColumn[];
  GridDynamicMinRows: number;
}

export interface GridColumn {
  GridQuestionColumnNo: number;
  SequenceNo: number;
  Required: boolean;
  UniqueAnswer: boolean;
  Question: Question;
}

interface Option {
  QuestionOptionNo: number;
  Choice: string;
  IsSelected: boolean;
  RangeMin: number | null;
  RangeMax: number | null;
  /** In a grid: the columns of the same row that this choice opens. */
  ActivatedQuestionNos: number[];
}

export interface Answer {
  /** Left out of the cells of a blank row: a list holds one record for each key. */
  PK?: number;
  AnswerText: string;
  AnswerTrue: boolean;
  AnswerNumber: number | null;
  AnswerOptions: Option[];
  AnswerPhotoNo: number | null;
  AnswerPhotoCaption: string;
  AnswerRepPhotoTags: { PhotoTagNo: number; PhotoTagDescription: string; IsSelected: boolean }[];
  GridAnswerRows: GridRow[];
  GridDynamicBlankAnswers: Answer[];
  GridDynamicBranchingInfo: ColumnBranch[];
  GridQuestionColumnNo?: number;
  GridQuestionRowNo?: number;
  GridDynamicRowID?: number;
}

interface ColumnBranch {
  Key: number;
  Value: { Active: boolean; EnabledByOthers: boolean };
}

interface GridRow {
  PK: number;
  GridQuestionRow: { GridQuestionRowNo: number; Description: string; Required: boolean; SequenceNo: number };
  QuestionColumns: GridColumn[];
  BranchingInfo: ColumnBranch[];
  Answers: Answer[];
}

/** A question together with its answer. */
export interface QandA {
  SurveyQuestionNo: number;
  SequenceNo: number;
  IsRequired: boolean;
  HeaderRtf: string;
  FooterRtf: string;
  Question: Question;
  Answer: Answer;
}

/** What a job asks, before anybody is there to answer. */
export interface Draft {
  question: Question;
  answer: Answer;
  header: string;
}

/** A choice as a text, or a number's range as [text, from, to]. */
type Choice = string | [text: string, from: number, to: number];

interface Details extends Partial<Question> {
  choices?: Choice[];
  answer?: Partial<Answer>;
  header?: string;
}

/** Options are numbered 1, 2, ... within their question. */
const optionOf = (choice: Choice, index: number): Option => {
  const [Choice, RangeMin, RangeMax] = typeof choice === 'string' ? [choice, null, null] : choice;
  return { QuestionOptionNo: index + 1, Choice, IsSelected: false, RangeMin, RangeMax, ActivatedQuestionNos: [] };
};

export function ask(kind: Kind, QuestionText: string, details: Details = {}): Draft {
  const { choices = [], answer, header = '', ...own } = details;
  return {
    header,
    question: {
      QuestionType: KINDS[kind],
      QuestionText,
      Instructions: '',
      IsRequired: false,
      AllowBarcodeScan: false,
      MinValueOrLen: null,
      MaxValueOrLen: null,
      DecimalPlaces: null,
      DefaultMaxImageDimension: 1600,
      GridQuestionColumns: [],
      GridDynamicMinRows: 0,
      ...own,
    },
    answer: {
      AnswerText: '',
      AnswerTrue: false,
      AnswerNumber: null,
      AnswerOptions: choices.map(optionOf),
      AnswerPhotoNo: null,
      AnswerPhotoCaption: '',
      AnswerRepPhotoTags: [],
      GridAnswerRows: [],
      GridDynamicBlankAnswers: [],
      GridDynamicBranchingInfo: [],
      ...answer,
    },
  };
}

interface Column extends Draft {
  unique?: boolean;
  /** [option, column]: that choice in this column opens the other column. */
  opens?: [option: number, column: number];
}

const columnOf = ({ question, unique = false }: Column, index: number): GridColumn => ({
  GridQuestionColumnNo: index + 1,
  SequenceNo: index + 1,
  Required: question.IsRequired,
  UniqueAnswer: unique,
  Question: question,
});

/** Each row needs a cell and a branch for every column, in their order. */
function rowParts(columns: Column[]) {
  const opened = columns.map(({ opens }) => opens?.[1]);
  return {
    branches: columns.map((_, index): ColumnBranch => {
      const EnabledByOthers = opened.includes(index + 1);
      return { Key: index + 1, Value: { Active: !EnabledByOthers, EnabledByOthers } };
    }),
    cells: columns.map(
      ({ answer, opens }, index): Answer => ({
        ...answer,
        GridQuestionColumnNo: index + 1,
        AnswerOptions: answer.AnswerOptions.map(option => ({
          ...option,
          ActivatedQuestionNos: opens?.[0] === option.QuestionOptionNo ? [opens[1]] : [],
        })),
      }),
    ),
  };
}

const CELLS_OF_A_ROW = 10;

export function askByRow(text: string, rows: string[], columns: Column[]): Draft {
  const { branches, cells } = rowParts(columns);
  const GridQuestionColumns = columns.map(columnOf);
  const GridAnswerRows = rows.map((Description, index): GridRow => {
    const GridQuestionRowNo = index + 1;
    return {
      PK: GridQuestionRowNo,
      GridQuestionRow: { GridQuestionRowNo, Description, Required: true, SequenceNo: GridQuestionRowNo },
      QuestionColumns: GridQuestionColumns,
      BranchingInfo: branches,
      Answers: cells.map((cell, column) => ({
        ...cell,
        PK: GridQuestionRowNo * CELLS_OF_A_ROW + column,
        GridQuestionRowNo,
      })),
    };
  });
  return ask('fixedGrid', text, { GridQuestionColumns, IsRequired: true, answer: { GridAnswerRows } });
}

/** The user adds the rows. */
export function askForRows(text: string, columns: Column[]): Draft {
  const { branches, cells } = rowParts(columns);
  return ask('openGrid', text, {
    GridQuestionColumns: columns.map(columnOf),
    answer: { GridDynamicBlankAnswers: cells, GridDynamicBranchingInfo: branches },
  });
}
