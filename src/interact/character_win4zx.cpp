#include "interact/character_win4zx.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "interact/action_btn_click.h"
#include "interact/rules/zx_action.h"
#include "net/protocol/node_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/ui_manage.h"

namespace {

constexpr const char* kChooseAction = "请选择你要进行的行动。";
constexpr Colour kUnmetStance = rgb(0xC32000);
constexpr const char *kLookAtHim = "查看此人", *kOtherActions = "其他";

// None for somebody whom no table knows.
Text friendshipLabel(const Text& name) {
  if (!ManagePerson::GI()->getPDByName(name, false, false, true)) return {};
  return format("[FFF200]好友度:{0}[-]", ManageSave::GI()->getFriend(name));
}

// Opens a question about the person over the popup `below`.
Ref<CharacterWin> askAbout(const Text& name, Ref<CharacterWin> below, const Text& text,
                           const List<Text>& buttons, CharacterWin4ZX::Answer answer) {
  const auto question = make<CharacterOne_D>();
  question->name = name;
  question->explain = text;
  question->isUnShowXiuWei = question->isUnShowXG = true;
  question->m_sFriend = friendshipLabel(name);
  question->AddMCA(buttons, std::move(answer));
  Ref<CharacterWin> win = CharacterManage::GI()->ShowCharacterWin(
      question, {.isAdd = true, .isAniShow = false, .c_setting = {.click_sv = text.has("[url=")}});
  if (win) win->SetPreWin(below);
  CharacterWin4ZX::SetAllWinFriendL();
  return win;
}

Ptr<M_PData> personShownIn(const CharacterWin& win) {
  return ManagePerson::GI()->getPDByName(win.getCharacterName(), true, false, true);
}

}  // namespace

void CharacterWin4ZX::AddZX_Btns(List<Ref<ActionBtnClick>>& list_b, const C_WinSetting& c_setting,
                                 CharacterWin& c_win) {
  if (!c_win.getCOD()->isZX_A) return;
  const List<Text> texts = list_b.empty() ? getRunOtherList() : List<Text>{kOtherActions};
  // They go on with the column, or the two columns, that is there.
  const int sum = list_b.empty() ? texts.count() : list_b.count();
  for (const Text& text : texts) {
    list_b.add(c_win.addBtn(text, list_b.count(), sum, c_setting, text));
  }
  SetAllFriendL(c_win);
}

List<Text> CharacterWin4ZX::getRunOtherList() {
  List<Text> all = {kLookAtHim, ZX_CS::kInvitation};
  all.addAll(ZX_CS::getTopA_List());
  return all;
}

void CharacterWin4ZX::RunS(const Text& s, Ref<CharacterWin> win) {
  logInfo("ZX_S " + s.str());
  if (ZX_CS::getZX_List(s)) RunZX_Top(s, win);
  else if (ZX_CS::getZX_A(s)) RunZX(s, win);
  else if (s == kOtherActions) RunOther(getRunOtherList(), win);
  else if (s == kLookAtHim) Check4SL_D(win->getCharacterName(), win);
  else if (s == ZX_CS::kInvitation) RunZX_YaoQing(s, win);
}

Ref<CharacterWin> CharacterWin4ZX::RunOther(const List<Text>& list, Ref<CharacterWin> win) {
  return askAbout(win->getCharacterName(), win, kChooseAction, list, RunS);
}

void CharacterWin4ZX::RunZX_Top(const Text& s, Ref<CharacterWin> win) {
  const List<Ptr<ZX_ActionOne>> actions = ZX_CS::getZX_List(s);
  List<Text> names = New;
  for (const Ptr<ZX_ActionOne>& action : actions) names.add(nameOf(action->e));
  const Ref<CharacterWin> choice = RunOther(names, win);
  if (!choice) return;
  const List<Ref<ActionBtnClick>> buttons = choice->getBtnList();
  for (int i = 0; i < actions.count(); ++i) {
    if (actions[i]->condi->isIn(player().m_uLiChang)) continue;
    buttons[i]->getL()->setColour(kUnmetStance);
  }
}

void CharacterWin4ZX::RunZX(const Text& s, Ref<CharacterWin> win, Text _exp) {
  const Ptr<M_PData> pd = personShownIn(*win);
  if (!pd) return;
  if (!_exp) _exp = ZX_CS::getExplain(s, pd, ManageSave::GI()->SD);
  askAbout(win->getCharacterName(), win, _exp, {s}, RunZX4Win);
}

void CharacterWin4ZX::RunZX_YaoQing(const Text& s, Ref<CharacterWin> win) {
  if (!std::exchange(isShowYQ, true)) showToast("点击蓝色文字可参看数值来源");
  const Ptr<M_PData> pd = personShownIn(*win);
  if (!pd) return;
  const Text what = "邀请该人物加入领地成为下属";
  const auto rate = ZX_PD_Gen::getRate4YaoQing(win->getCharacterName(), pd, ManageSave::GI()->SD);
  RunZX(s, win, what + rate->ToRateShowS(what));
}

void CharacterWin4ZX::RunZX4Win(const Text& s, Ref<CharacterWin> win) {
  const Ptr<MC_ActionOne_D> own = win->GetLastPreWin()->getMCA_OneD();
  if (!own) return;
  UIManage::GI()->ShowConfirmWin(format("你确定要进行【{0}】行动吗？", s),
                                 [id = own->id, s] { WS_F_Rand_ZX_Action(id, s); });
}

void CharacterWin4ZX::WS_F_Rand_ZX_Action(const Text& mca_id, const Text& type) {
  WS_F_Rand_ZX_ActionC ask;
  ask.type = type;
  ask.mca_id = mca_id;
  request(kF_Rand_ZX_Action, ask, [type](const auto& reply) {
    Ref<CharacterManage> popups = CharacterManage::GI();
    if (!popups) return;
    if (reply.run_mca_id) Manage::GI()->RunResultByID4ZX(reply.run_mca_id);
    const Ptr<ZX_ActionOne> action = ZX_CS::getZX_A(type);
    if (!action || action->is_battle) popups->RemoveAllCharacterWin();
    else SetAllWinFriendL();
  });
}

void CharacterWin4ZX::Check4SL_D(const Text& name, Ref<CharacterWin> pre_top_win,
                                 const List<Text>& mca_list, Answer mca_cb) {
  const bool isOwnList = !mca_list.isNone();
  const Ref<CharacterWin> sheet = askAbout(
      name, pre_top_win, kChooseAction, isOwnList ? mca_list : List<Text>{"默认状态", "势力相关"},
      isOwnList ? std::move(mca_cb) : Answer(CheckCB));
  if (sheet) CheckCB("默认状态", sheet);
}

void CharacterWin4ZX::CheckCB(const Text& s, Ref<CharacterWin> win) {
  if (s == "默认状态") win->ShowState(true, "默认");
  if (s == "势力相关") win->ShowState(true, "势力");
}

void CharacterWin4ZX::SetAllFriendL(CharacterWin& v) {
  if (const Text label = friendshipLabel(v.getCharacterName())) v.SetFriendL(label);
}

void CharacterWin4ZX::SetAllWinFriendL() {
  for (const Ref<CharacterWin>& win : CharacterManage::GI()->getWinList()) {
    if (win) SetAllFriendL(*win);
  }
}
