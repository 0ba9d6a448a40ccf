const times = <T>(count: number, make: (no: number) => T) =>
  Array.from({ length: count }, (_, index) => make(index + 1));

const option = (no: number) => ({ QuestionOptionNo: no, Choice: `Choice ${no}`, IsSelected: no % 10 === 1 });
const column = (no: number) => ({
  GridQuestionColumnNo: no,
  SequenceNo: no,
  Required: true,
  UniqueAnswer: no === 1,
  Question: { QuestionType: 0, QuestionText: `Column ${no}`, IsRequired: true },
});
const cell = (no: number) => ({ GridQuestionColumnNo: no, AnswerText: 'x', AnswerOptions: [] });
const row = (no: number) => ({
  PK: no,
  GridQuestionRow: { GridQuestionRowNo: no, Description: `Row ${no}`, Required: true, SequenceNo: no },
  QuestionColumns: times(4, column),
  BranchingInfo: times(4, Key => ({ Key, Value: { Active: true, EnabledByOthers: false } })),
  Answers: times(4, cell),
});
/** One question in ten is a grid. */
const question = (no: number) => {
  const isGrid = no % 10 === 0;
  return {
    SurveyQuestionNo: no,
    SequenceNo: no,
    IsRequired: true,
    Question: {
      QuestionType: isGrid ? 16 : 2,
      QuestionText: `How does shelf ${no} look today?`,
      IsRequired: true,
      GridQuestionColumns: isGrid ? times(4, column) : null,
    },
    Answer: {
      PK: no,
      AnswerText: isGrid ? '' : 'Choice 1',
      AnswerOptions: isGrid ? [] : times(5, each => option(no * 10 + each)),
      GridAnswerRows: isGrid ? times(5, row) : null,
    },
  };
};

const time = '2024-05-01T08:00:00-05:00';
const assignment = (no: number) => ({
  PK: no,
  StoreJobNo: 12,
  Type: 'Assignment',
  Status: 'Scheduled',
  BeginDate: time,
  BeginTime: time,
  EndTime: time,
  StoreLongName: `Store ${no}, Main Street, Springfield`,
  BreakTimes: times(2, PK => ({ PK, BeginTime: time, EndTime: time })),
  AdminTimes: [{ PK: no, BeginTime: time, EndTime: time }],
  Punches: times(4, PK => ({ PK, TimeNo: no, Type: 'Work', Location: { ClientDateTime: time } })),
  JobInfo: { ID: 'J1', Description: 'Shelf work', PK: 5 },
  EmployeeInfo: { PK: 42, EmployeeName: 'Doe, Jane' },
  StoreInfo: { PK: 3, StoreName: 'Store 3' },
  CardTransactions: [],
  CardActivation: { CurrentCardType: 'Product' },
});
const item = (no: number) => ({
  PK: no,
  Quantity: 1,
  UnitCost: 12.5,
  SubTotal: 12.5,
  AssyRequireSNs: true,
  ProductDescription: `Garden chair ${no}`,
  ProductUPC: '012345678905',
  AssemblyItemDetails: [{ PK: String(no), AssemblyItemNo: no, SerialNumber: `SN${no}`, PhotoNo: no }],
});

/** 300 questions, 40 assignments and 500 items, as the web service sends them. */
export const answer = JSON.stringify({
  StoreJobNo: 12,
  Assignments: times(40, assignment),
  Survey: {
    StoreJobNo: 12,
    QandA: times(300, question),
    BranchingInfo: times(299, no => ({
      FromProjectJobQuestionNo: no,
      FromQuestionOptionNo: no * 10 + 1,
      ToProjectJobQuestionNo: no + 1,
    })),
  },
  AssemblyItems: times(500, item),
});
