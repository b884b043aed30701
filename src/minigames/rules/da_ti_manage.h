#pragma once
#include "base/fields.h"

// One question of a quiz (DaTi).
struct DaTiData : Record {
  // The right answer and two of the wrong ones, in a random order. Needs `isComplete`.
  List<Text> drawAnswers() const;
  bool isComplete() const { return Right && Answer.count() >= 2; }

  Text id;
  Text name;  // its group: who asks it
  Text Question;
  List<Text> Answer;  // the wrong answers
  Text Right;
  FIELDS(DaTiData, id, name, Question, Answer, Right)
};

struct DaTiDataList : Record {
  Dic<Text, Ptr<DaTiData>> data = New;
  FIELDS(DaTiDataList, data)
  Dic<Text, List<Ptr<DaTiData>>> name_data = New;
};

// The table of questions.
class DaTiManage {
 public:
  static DaTiManage& GI();
  // Reads the table anew.
  void Start();
  // Both answer none when the table has no such question or group.
  Ptr<DaTiData> getDByID(const Text& id) const { return m_oData->data.get(id); }
  List<Ptr<DaTiData>> getListDByName(const Text& name) const {
    return m_oData->name_data.get(name);
  }

  Ptr<DaTiDataList> m_oData = New;
};
