#include "editor/em_change_data.h"

#include <algorithm>

#include "base/log.h"
#include "core/toast.h"

namespace {

constexpr float kTableLeft = -328, kHeaderY = 558;
constexpr float kHeaderGap = 14, kCellGap = 17, kRowGap = 20;
constexpr float kCellRim = 5;            // around the text of a cell
constexpr float kLowestCellText = 46;    // so that a cell can be tapped
constexpr float kRowButtonsFrom = 130;   // cells that reach further push the buttons aside
constexpr int kNarrowestWrapping = 100;  // in a narrower column a long text shrinks instead

void sizeCell(Object& cell, float width, float height) {
  cell.need<Sprite>().setSize(width, height);
  Panel& clip = cell.need<Panel>();
  clip.width = width;
  clip.height = height;
}

}  // namespace

void EM_UIInput::onCreate() {
  o_input = &object()->find("l")->need<Label>();
  object()->need<TextInput>().changed.add([this] { Change(); });
  onUpdate();
}

void EM_UIInput::onUpdate() {
  const bool isTyping = object()->need<TextInput>().hasFocus();
  o_input->object()->setActive(isTyping);
  s_input->object()->setActive(!isTyping);
}

void EM_UIInput::setValue(const Text& text) {
  object()->need<TextInput>().setValue(text);
  Change();
}

void EM_UIInput::Change() { s_input->setText(object()->need<TextInput>().value()); }

void EM_CD_One::SetD(const List<Text>& listS, const EM_CD_Columns& columns,
                     std::function<void()> cb, const EM_CD_Setting& setting) {
  m_oList = listS;
  float left = kTableLeft;
  for (const auto& [title, column] : columns) {
    addCell(listS.get(listD.count()), column, left);
    left += float(column.width) + kCellGap;
  }
  m_oBtnP->setX(std::max(0.f, left - kCellGap - kRowButtonsFrom));
  addButtons(setting);
  Flush();
  m_ChangeCB = std::move(cb);
}

void EM_CD_One::addCell(const Text& text, const EM_CD_ShowLineOne& column, float left) {
  const EM_CD_SLO_Setting& rule = column.m_oSetting;
  const float width = float(column.width);
  Object& cell = *Object::copy(m_oKey, object());
  cell.setX(left + width / 2);
  sizeCell(cell, width + 2 * kCellRim, kLowestCellText);

  EM_UIInput& mirror = cell.need<EM_UIInput>();
  mirror.s_input->width = width;
  if (column.width < kNarrowestWrapping) mirror.s_input->overflow = Label::Shrink;
  mirror.setValue(text.empty() ? rule.init_v : text);

  TextInput& input = cell.need<TextInput>();
  if (rule.m_oType == EM_CD_ShowOneType::Int) input.filter = TextInput::Integer;
  if (rule.m_oType == EM_CD_ShowOneType::NoEdit) {
    input.enabled = false;
    cell.need<Sprite>().setSprite("row");
  }
  input.changed.add([this] { ChangeKey(); });
  listD.add(&input);
}

void EM_CD_One::addButtons(const EM_CD_Setting& setting) {
  EM_ChangeData* table = object()->above<EM_ChangeData>();
  m_oSel->object()->setActive(setting.isOnlySel);
  m_oDel->object()->setActive(setting.isShowDel);
  m_oUp->object()->setActive(setting.isShowMove);
  m_oDown->object()->setActive(setting.isShowMove);
  m_oSel->setCB([this, table] { table->Sel(m_oList); });
  m_oDel->setCB([this, table] { table->Del(*this); });
  m_oUp->setCB([this, table] { table->Move(*this, true); });
  m_oDown->setCB([this, table] { table->Move(*this, false); });

  Vec2 place = m_oDel->object()->position();
  for (const EM_CD_AddList& extra : setting.addList) {
    Object& button = *Object::copy(m_oUp->object(), m_oBtnP.get());
    button.name = extra.name;
    Label& caption = button.find("Name")->need<Label>();
    caption.setText(extra.name);
    const float width = button.need<Sprite>().width = caption.printedWidth() + 35;
    button.setPosition(place);
    button.need<BtnC>().setCB([this, table, name = extra.name] { table->ClickOne(*this, name); });
    place.x += width + 7;
  }
}

List<Text> EM_CD_One::getV() const {
  List<Text> texts = New;
  for (const Ref<TextInput>& cell : listD) texts.add(cell->value());
  return texts;
}

float EM_CD_One::getH() const {
  float height = 0;
  for (const Ref<TextInput>& cell : listD) {
    height = std::max(height, cell->object()->need<Sprite>().height);
  }
  return height;
}

void EM_CD_One::Flush() {
  for (const Ref<TextInput>& input : listD) {
    Object& cell = *input->object();
    const float text = cell.need<EM_UIInput>().s_input->printedHeight();
    const float height = std::max(text, kLowestCellText) + 2 * kCellRim;
    sizeCell(cell, cell.need<Sprite>().width, height);
    cell.setY(-height / 2);
  }
}

void EM_CD_One::ChangeKey() {
  Flush();
  if (m_ChangeCB) m_ChangeCB();
}

void EM_ChangeData::SetD(const EM_CD_Columns& dic, EM_CD_Callback a,
                         const std::optional<EM_CD_Setting>& set) {
  m_oDic = m_oDicBack = dic;
  m_oCB = std::move(a);
  if (set) m_oSetting = *set;
  m_oSave->setCB([this] { Save(); });
  m_oAdd->setCB([this] { Add(); });
  m_oSave->object()->setActive(m_oSetting.isShowSave);
  m_oAdd->object()->setActive(m_oSetting.isShowAdd);
  m_oLimitInput->object()->setActive(set.has_value());
  m_oLimitInput->setValue(m_oSetting.limitN);
  m_oLimitInput->changed.set([this] { ChangeLimit(); });
  Flush();
}

void EM_ChangeData::Flush() {
  m_oHeader->destroyChildren();
  G_Fun::RemoveListGo(List_EMC);

  float x = kTableLeft;
  for (const auto& [title, column] : m_oDic) {
    Object* label = Object::copy(m_oKeyL, m_oHeader.get());
    label->need<Label>().setText(title);
    label->setPosition({x, kHeaderY});
    x += float(column.width) + kHeaderGap;
  }
  const int rows = m_oDic.empty() ? 0 : m_oDic.at(0).value.list.count();
  for (int i = 0; i < rows; ++i) {
    List<Text> texts = New;
    for (const auto& [title, column] : m_oDic) texts.add(column.list.get(i));
    addRow(texts);
  }
  DelayFlush();
  m_oRows->resetPosition();
}

void EM_ChangeData::addRow(const List<Text>& texts) {
  EM_CD_One& row = Object::copy(m_oOne, m_oRows->object())->need<EM_CD_One>();
  row.SetD(
      texts, m_oDic, [this] { FlushPos(); }, m_oSetting);
  List_EMC.add(&row);
}

void EM_ChangeData::FlushPos() {
  delay(0.01f, [this] { DelayFlush(); });
}

void EM_ChangeData::DelayFlush() {
  float y = firstRowY;
  for (const Ref<EM_CD_One>& row : List_EMC) {
    row->Flush();
    row->object()->setPosition({0, y});
    y -= row->getH() + kRowGap;
  }
  m_oRows->updateBounds();
}

TextColumns EM_ChangeData::collect(const List<Ref<EM_CD_One>>& rows) const {
  TextColumns table = New;
  for (const Text& title : m_oDic.keys()) table.set(title, New);
  for (const Ref<EM_CD_One>& row : rows) {
    const List<Text> texts = row->getV();
    if (texts.has("")) {
      showToast("检测有数值为空");
      return nullptr;
    }
    for (int i = 0; i < texts.count(); ++i) table.at(i).value.add(texts[i]);
  }
  return table;
}

void EM_ChangeData::Save() {
  if (m_oCB) {
    const TextColumns table = collect(List_EMC);
    if (!table) return;
    m_oCB(table);
  }
  Remove();
}

void EM_ChangeData::Add() {
  addRow(New);
  DelayFlush();
  m_oRows->centreOn(List_EMC.last()->object());
}

void EM_ChangeData::ChangeLimit() {
  if (m_oDicBack.empty()) return;
  const List<Text> firsts = m_oDicBack.at(0).value.list;
  m_oDic = New;
  for (const auto& [title, whole] : m_oDicBack) {
    EM_CD_ShowLineOne column = whole;
    column.list = New;
    for (int i = 0; i < firsts.count(); ++i) {
      if (firsts[i].has(m_oLimitInput->value())) column.list.add(whole.list.get(i));
    }
    m_oDic.set(title, column);
  }
  Flush();
}

void EM_ChangeData::Del(EM_CD_One& one) {
  List_EMC.remove(&one);
  one.object()->destroy();
  FlushPos();
}

void EM_ChangeData::Move(EM_CD_One& one, bool isUp) {
  const int from = List_EMC.indexOf(&one), to = from + (isUp ? -1 : 1);
  if (to < 0 || to >= List_EMC.count()) return;
  std::swap(List_EMC[from], List_EMC[to]);
  FlushPos();
}

void EM_ChangeData::ClickOne(EM_CD_One& one, const Text& cb_name) {
  EM_CD_Callback cb;
  for (const EM_CD_AddList& extra : m_oSetting.addList) {
    if (extra.name == cb_name) cb = extra.cb;
  }
  if (const TextColumns row = collect({Ref(&one)}); row && cb) cb(row);
}

void EM_ChangeData::Sel(const List<Text>& list) {
  if (m_oSetting.selA) m_oSetting.selA(list);
  Remove();
}

void EM_ChangeData::Print(const TextColumns& dic) {
  for (const auto& [title, texts] : dic) {
    for (const Text& text : texts) logInfo(title + " " + text);
  }
}

int EM_ChangeData::getDicListNum(const TextColumns& dic) {
  return dic.empty() ? 0 : dic.at(0).value.count();
}

Dic<Text, Text> EM_ChangeData::getDicListOne(const TextColumns& dic, int idx) {
  Dic<Text, Text> row = New;
  for (const auto& [title, texts] : dic) row.set(title, texts[idx]);
  return row;
}
