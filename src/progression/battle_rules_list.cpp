#include "progression/battle_rules_list.h"

#include <algorithm>

#include "battle/rules/battle_ai.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/growth_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/rules/person_growth.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

// The rules of one person, as the last push has delivered them.
struct BattleRulesEditor {
  // Each row is its name and what is set.
  List<List<Text>> getAI_FlushList() const;
  // Offers the choices of one row.
  void BF_AIChoose(const Text& row) const;
  void BF_AIChooseCB(const Text& row, const Text& choice, const Text& typed) const;

  Ptr<M_PData> pd;
  bool isDebate;
};

List<List<Text>> BattleRulesEditor::getAI_FlushList() const {
  const Text& name = pd->getName();
  const Text key =
      isDebate && name == player().getName() ? personGrowth::debateRulesKey(name) : name;
  const Ptr<Battle_AI>& all = ManageSave::GI()->SD->m_oB_AI;
  Ptr<Battle_PD_AI> rules = all ? all->dicAI.get(key) : nullptr;
  if (!rules) rules = New;
  List<List<Text>> rows = New;
  for (const char* row : personGrowth::kPriorityRows) {
    const Text art = rules->idx_gf_AI.get(rows.count());
    rows.add({row, art ? art : Text("无")});
  }
  for (const auto kind : {Battle_OneType_E::进攻技能, Battle_OneType_E::恢复技能}) {
    Ptr<Battle_OneAI> rule = rules->dicOneAI.get(nameOf(kind));
    if (!rule) rule = New;
    Text shown = nameOf(rule->typeE);
    if (rule->minHP_Rate_V != 0 && rule->typeE != Battle_OneAI_E::默认选择目标) {
      shown += "\n最低气血比例:" + toText(rule->minHP_Rate_V);
    }
    rows.add({nameOf(kind), shown});
  }
  return rows;
}

void BattleRulesEditor::BF_AIChoose(const Text& row) const {
  const Ptr<CharacterOne_D> question = New;
  C_WinSetting look;
  question->name = row;
  List<Text> choices = New;
  if (row.has("优先技能")) {
    question->explain =
        "优先技能设定的释放规则是第一次使用技能使用【优先技能1】，第二次使用技能使用【优先技能2】，"
        "然后循环，如果技能无法使用则跳过该技能。";
    for (const int slot : {0, 1}) {
      if (const Ptr<PDWuGongData> art = pd->getWG(true, slot).get(0)) choices.add(art->lsName);
    }
    if (choices.empty()) return showToast("你还没有设定释放技能");
  } else {
    const auto kind = enumOf<Battle_OneType_E>(row);
    question->explain = "设定不同类型技能选择目标的规则。";
    for (const Battle_OneAI_E rule : Battle_CS::getChooseE(kind)) choices.add(nameOf(rule));
    look.fixBtnW = true;
    if (kind == Battle_OneType_E::恢复技能) {
      question->explain +=
          "恢复技能可以填写参数，此类在达到一定的要求才会对该目标释放。"
          "比如说目标人物需要达到50%气血才会对其释放治疗技能。";
      question->isShowInput = true;
      question->input_default = "目标最低气血比例";
      question->m_Validata = TextInput::Integer;
    }
  }
  question->AddMCA(choices, [editor = *this, row](const Text& choice, Ref<CharacterWin> popup) {
    editor.BF_AIChooseCB(row, choice, popup ? popup->getInputS() : Text());
  });
  liftOverWindows(
      CharacterManage::GI()->ShowCharacterWin(question, {.isAniShow = false, .c_setting = look}));
}

void BattleRulesEditor::BF_AIChooseCB(const Text& row, const Text& choice,
                                      const Text& typed) const {
  WS_MI_SetB_AI_C ask;
  ask.pd_name = pd->getName();
  ask.key = row;
  ask.value = choice;
  if (isDebate) ask.type = "论道";
  if (!typed) ask.minHP = personGrowth::kNoThreshold;
  else if (!G_Fun::readInt(typed, ask.minHP)) return showToast("输入错误。");
  request(kMI_SetB_AI, ask, [editor = *this, list = SimpleSelWin::getTop()] {
    const List<List<Text>> rows = editor.getAI_FlushList();
    for (int i = 0; list && i < std::min(rows.count(), list->listGo.count()); ++i) {
      list->listGo[i]->need<TF_ChangeOne>().setShow1(rows[i][1]);
    }
    showToast("设定成功");
    if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  });
}

}  // namespace

void ShowBattleRules(BattleStateMenu& panel) {
  const BattleRulesEditor editor{panel.getOwnPD(), panel.isDebate()};
  const Ptr<SimpleSelWinD> list = New;
  list->title = "自动规则";
  list->colName = {"名称", "选择/参数"};
  list->sel_listD = editor.getAI_FlushList();
  list->ClickText = "选择";
  list->ClickCB = [editor](const Text& row) { editor.BF_AIChoose(row); };
  UIManage::GI()->ShowSimpleWin(list, panel.object());
  // The names are short and the rules long, so the second column grows to the left.
  constexpr float kWider = 130;
  for (const Ref<Object>& row : SimpleSelWin::getTop()->listGo) {
    TF_ChangeOne& one = row->need<TF_ChangeOne>();
    one.m_oName->width -= kWider;
    one.m_oLvExp->width += kWider;
    Object& value = *one.m_oLvExp->object();
    value.setPosition(value.position() - Vec2{kWider / 2, 0});
  }
  Object& heading = *SimpleSelWin::getTop()->m_oCol2->object();
  heading.setPosition(heading.position() - Vec2{kWider / 2, 0});
}
