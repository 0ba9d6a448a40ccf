import { withoutMembers } from '../saving.ts';
import { files, PHOTOS } from './files.ts';
import { JOBS } from './jobs.ts';
import { type Answer, ask, askByRow, askForRows, type Draft, KINDS, type QandA } from './questions.ts';
import { storeJobs } from './store-jobs.ts';
import { table, type World } from './world.ts';

/** [question, option, opened question], by their places, options counted from 1. */
type Branch = [from: number, option: number, to: number];

interface SurveyPlan {
  questions: Draft[];
  branches?: Branch[];
}

export interface Survey {
  StoreJobNo: number;
  QandA: QandA[];
  BranchingInfo: { FromProjectJobQuestionNo: number; FromQuestionOptionNo: number; ToProjectJobQuestionNo: number }[];
}

const PHOTO_TAGS = ['Cold shelf', 'Price strips', 'Damage'].map((PhotoTagDescription, index) => ({
  PhotoTagNo: index + 1,
  PhotoTagDescription,
  IsSelected: false,
}));
const COLD_SHELF = PHOTO_TAGS.map((tag, index) => ({ ...tag, IsSelected: index === 0 }));

const SHELF_RESET: SurveyPlan = {
  questions: [
    ask('buttons', 'How did you find the shelf?', {
      IsRequired: true,
      choices: ['In order', 'Gaps', 'Empty'],
      header: '<p><b>Before you start</b></p>',
    }),
    ask('longText', 'What was missing, and why?', { IsRequired: true, MaxValueOrLen: 500 }),
    ask('photo', 'Shelf before the reset', {
      Instructions: '<p>Stand far enough away to show the <b>whole shelf</b>.</p>',
      answer: {
        AnswerText: 'shelf-before.jpg',
        AnswerPhotoNo: PHOTOS['shelf-before'],
        AnswerPhotoCaption: 'From aisle 4',
        AnswerRepPhotoTags: COLD_SHELF,
      },
    }),
    ask('photo', 'Shelf after the reset', { IsRequired: true, answer: { AnswerRepPhotoTags: PHOTO_TAGS } }),
    ask('yesNo', 'Were all price strips there?', { IsRequired: true }),
    ask('number', 'How many facings does the new iced tea have?', {
      MinValueOrLen: 0,
      MaxValueOrLen: 40,
      DecimalPlaces: 0,
      choices: [
        ['Too few', 0, 3],
        ['Enough', 4, 40],
      ],
    }),
    ask('text', 'Whom did you ask for more room?', { MaxValueOrLen: 60 }),
    ask('money', 'Price of the iced tea, 1 l', { MinValueOrLen: 0, MaxValueOrLen: 20, DecimalPlaces: 2 }),
    ask('text', 'Code on the shelf label', { AllowBarcodeScan: true, MaxValueOrLen: 30 }),
    ask('dropDown', 'Who helped you in the store?', { choices: ['Nobody', 'Store manager', 'Shelf team'] }),
    ask('checklist', 'What did you leave in the store?', {
      choices: ['Price strips', 'Wobblers', 'Leaflets', 'Shelf plan'],
    }),
    ask('date', 'When does the next delivery come?'),
    ask('time', 'From what time on is the store quiet?'),
    ask('dateTime', 'When may we come again?'),
    askByRow(
      'Stock by shelf',
      ['Top shelf', 'Middle shelf', 'Bottom shelf'],
      [
        {
          ...ask('dropDown', 'Stock', { IsRequired: true, choices: ['Full', 'Low', 'Out'] }),
          opens: [3, 2],
        },
        ask('number', 'Bottles ordered', { MinValueOrLen: 1, MaxValueOrLen: 200, DecimalPlaces: 0 }),
        ask('photo', 'Photo'),
      ],
    ),
    askForRows('Products close to their date', [
      { ...ask('text', 'Product', { IsRequired: true, AllowBarcodeScan: true, MaxValueOrLen: 40 }), unique: true },
      ask('date', 'Best before', { IsRequired: true }),
      ask('number', 'Pieces', { MinValueOrLen: 1, MaxValueOrLen: 500, DecimalPlaces: 0 }),
    ]),
  ],
  branches: [
    [0, 2, 1],
    [0, 3, 1],
    [5, 1, 6],
  ],
};

const PRICE_CHECK: SurveyPlan = {
  questions: [
    ask('yesNo', 'Is the promotion price on the shelf?', { IsRequired: true }),
    ask('money', 'Price on the shelf', { IsRequired: true, MinValueOrLen: 0, MaxValueOrLen: 50, DecimalPlaces: 2 }),
    ask('number', 'Pieces in stock', { MinValueOrLen: 0, MaxValueOrLen: 999, DecimalPlaces: 0 }),
    ask('longText', 'Anything the office should know?', { MaxValueOrLen: 1000 }),
  ],
};

const DISPLAY_BUILD: SurveyPlan = {
  questions: [
    ask('buttons', 'Where does the display stand?', { IsRequired: true, choices: ['Entrance', 'Aisle end', 'Tills'] }),
    ask('photo', 'The finished display', { MaxValueOrLen: 1200 }),
  ],
};

const AUDIT: SurveyPlan = {
  questions: [
    ask('yesNo', 'Does the shelf still match the plan?', { IsRequired: true }),
    ask('longText', 'What could be better?'),
  ],
};

const PLANS: Record<number, SurveyPlan> = {
  [JOBS.shelfReset]: SHELF_RESET,
  [JOBS.priceCheck]: PRICE_CHECK,
  [JOBS.displayBuild]: DISPLAY_BUILD,
  [JOBS.audit]: AUDIT,
};

const QUESTIONS_OF_A_JOB = 100;

/** Each survey holds answers of its own, so nothing of the plan is shared. */
export function surveyFrom(plan: SurveyPlan, jobNo: number, StoreJobNo: number): Survey {
  const numberOf = (place: number) => jobNo * QUESTIONS_OF_A_JOB + place + 1;
  return {
    StoreJobNo,
    QandA: structuredClone(plan.questions).map(({ question, answer, header }, place) => ({
      SurveyQuestionNo: numberOf(place),
      SequenceNo: place + 1,
      IsRequired: question.IsRequired,
      HeaderRtf: header,
      FooterRtf: '',
      Question: question,
      Answer: { ...answer, PK: numberOf(place) },
    })),
    BranchingInfo: (plan.branches ?? []).map(([from, option, to]) => ({
      FromProjectJobQuestionNo: numberOf(from),
      FromQuestionOptionNo: option,
      ToProjectJobQuestionNo: numberOf(to),
    })),
  };
}

const surveys = table<Survey>('Survey', survey => survey.StoreJobNo);

/** Made when somebody first looks at it; jobs without a plan ask nothing. */
export function surveyOf(world: World, storeJobNo: number): Survey {
  const { JobNo } = storeJobs(world).need(storeJobNo);
  return (
    surveys(world).get(storeJobNo) ??
    surveys(world).add(surveyFrom(PLANS[JobNo] ?? { questions: [] }, JobNo, storeJobNo))
  );
}

/** The clients' own marks on a photo answer mean nothing here. */
const CLIENT_MARKS = [
  'IsPhotoDirty',
  'IsPhotoLocal',
  'PhotoUploadPending',
  'PhotoAnswerIdentifier',
  'PhotoThumbnailUrl',
  'IsReadOnly',
  'IsEnabled',
];

function photoAnswers({ Question, Answer }: QandA): Answer[] {
  if (Question.QuestionType === KINDS.photo) return [Answer];
  const isPhoto = Question.GridQuestionColumns.map(column => column.Question.QuestionType === KINDS.photo);
  return Answer.GridAnswerRows.flatMap(row => row.Answers.filter((_, column) => isPhoto[column]));
}

/** A photo was uploaded before; what came in the text is its place on the device. */
function namePhoto(world: World, answer: Answer) {
  const photo = answer.AnswerText ? files(world).get(Number(answer.AnswerPhotoNo)) : undefined;
  answer.AnswerPhotoNo = photo?.No ?? null;
  answer.AnswerText = photo?.name ?? '';
}

export function storeAnswers(world: World, survey: Pick<Survey, 'QandA'>, sent: QandA[]) {
  survey.QandA = withoutMembers(sent, CLIENT_MARKS);
  for (const answer of survey.QandA.flatMap(photoAnswers)) namePhoto(world, answer);
}
