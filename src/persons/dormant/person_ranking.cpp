/*
 * Lists the roster by rank in the window that a `Win_RankTableReset` message brings, and scrolls
 * to the person it names. The rows' data goes to the scroll table, which has
 * `t_UpdateTableLableOne` fill in a row by its index. A filled row carries its person and the
 * asking party slot, and a tap passes both on to the person's window.
 */
#include "persons/dormant/person_ranking.h"

#include "core/tools.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/table_person_info.h"
#include "ui/dormant/subscriber.h"
#include "ui/manage_color.h"

void PersonRanking::onCreate() {
  subscribeTo<Ptr<PersonTableMsg>>(this, NC_Msg::Win_RankTableReset,
                                   [this](const auto& asked) { onWin_RankTableReset(*asked); });
  subscribe(this, NC_Msg::removePsTable, [this] { onRemovePsTable(); });
}

// The party slot is stored before `resetSV`, since the rows copy it as they are filled. Scrolling
// comes last, because it needs the new row count and content height.
void PersonRanking::onWin_RankTableReset(const PersonTableMsg& asked) {
  m_uJoinIdx = asked.uJoinIdx;
  List<Ptr<UIScrollView4TableData>> rows = New;
  for (const Ptr<M_PData>& person : ManagePerson::GI()->listPDData4FT) {
    if (asked.dicDelPD_ID.has(person->id)) continue;
    rows.add(make<UIScrollView4TableData>(person, person->getName()));
  }
  auto& list = asked.go->find("排名信息窗口/RankSV")->need<ScrollView>();
  resetSV(&list, rows);
  moveToTargetPD(list, asked.uTargetPD_ID);
}

// Puts the middle of the person's row at the middle of the list. With 20 rows in 2000 of height
// and a list 600 high, the pitch is 100 and row 9 gives 950 − 300 = 650. Row 0 gives −250, so
// `updateBounds` follows. An id that isn't listed leaves the offset alone, and an empty list never
// reaches the division.
void PersonRanking::moveToTargetPD(ScrollView& list, int targetId) const {
  const int count = m_listGO_Data.count();
  for (int i = 0; i < count; ++i) {
    if (m_listGO_Data[i].get<Ptr<M_PData>>()->id != targetId) continue;
    const float pitch = list.contentBounds().height / float(count);
    list.setOffset({0, pitch * (float(i) + 0.5f) - list.height / 2});
    list.updateBounds();
  }
}

void PersonRanking::onRemovePsTable() {
  for (const auto& [tag, row] : dicTablePS) {
    if (row) row->destroy();
  }
  dicTablePS.clear();
}

void PersonRanking::t_UpdateTableLableOne(Object* row, int idx) {
  const auto person = m_listGO_Data[idx].get<Ptr<M_PData>>();
  auto& button = row->need<PS_T_OneLBtn>();
  button.m_oPsData = person.get();
  button.m_uJoinIdx = m_uJoinIdx;
  row->find("own")->setActive(person->isPlayer());
  row->find("seal")->need<Sprite>().setSprite(person->getName());
  row->find("name")->need<Label>().setText(person->getName());
  const auto showFigure = [row](const char* tag, int value) {
    auto& label = row->find(tag)->need<Label>();
    label.setText(toText(value));
    label.setColour(ManageColor::getColorByTag(tag));
  };
  // The rank comes from the whole roster, not from `idx`: with the second person left out, the
  // next row still shows 3.
  showFigure("地区排名", ManagePerson::GI()->listPDData4FT.indexOf(person) + 1);
  showFigure("战斗力", person->getSumFT());
}

// The row may be destroyed during the delay, for example by `onRemovePsTable`, hence the test of
// `self` before the call.
void PS_T_OneLBtn::onClick() {
  G_Fun::Log("OnClick");
  const Ref<PS_T_OneLBtn> self = this;
  NC::DC().Post(NC_Msg::Show_PersonInfoWin, self, self);
  // The window's table subscribes when it starts, in the next frame.
  postDelay(0.01f, [self] {
    if (self) self->PersonInfoShow4Table();
  });
}

void PS_T_OneLBtn::PersonInfoShow4Table() {
  const Ptr<TablePersonInfoPostData> shown = New;
  shown->_data = m_oPsData.get();
  shown->uJoinIdx = m_uJoinIdx;
  NC::DC().Post(NC_Msg::PersonInfoShow4Table, Ref<PS_T_OneLBtn>(this), shown);
}
