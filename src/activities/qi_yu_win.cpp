#include "activities/qi_yu_win.h"

#include <algorithm>
#include <set>
#include <string>

#include "base/log.h"
#include "base/number.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/game_tools.h"
#include "data/ui_fun.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "promo/manage_ads.h"
#include "ui/confirm_win.h"
#include "ui/live_text.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"
#include "world/rules/fu_ben.h"

namespace {

constexpr float kSpeedUpShift = 104, kShortestAdventureBar = 0.15f;
constexpr const char* kOfferEnds = "offer ends";

void warnOnceOfUnknown(const char* what, const Text& id) {
  static std::set<std::string> told;  // the program's
  const std::string line = std::string("the server names the unknown ") + what + " " + id.str();
  if (told.insert(line).second) logWarning(line);
}

Ptr<FuBenOne_D> trialOfAdventures(const Text& id) {
  const Ptr<FuBenOne_D> trial = FuBenD_Ma::GI()->getD4ID(id);
  if (!trial) warnOnceOfUnknown("trial", id);
  return trial;
}

Text adventureTitle(int number, const WS_QY_ListRC_One& one) {
  Text title = toText(number) + ". " + one.name;
  const Ptr<QiYuDataOneD> row = QiYuData::GI().getD(one.qy_id);
  if (!row) {
    warnOnceOfUnknown("adventure", one.qy_id);
    return title;
  }
  if (row->isAptitude()) title = UI_Fun::getUILabelString(UI_Fun::yellow, title);
  return row->show_color.empty() ? title : UI_Fun::getUILabelStringByS(row->show_color, title);
}

Text cardThatSpeedsAdventures() {
  const Text card = Manage::getYK_S();
  return !card || card == "无月卡" ? Text("无加速") : card;
}

void chooseAdventure(int slot, const Text& id, bool isPre) {
  WS_QY_ChooseOneC ask;
  ask.idx = slot;
  ask.id = id;
  ask.isPre = isPre;
  request(kQY_ChooseOne, ask, [slot, id](const WS_QY_ChooseOneRC& reply) {
    const Ref<QiYu_Win> window = QiYu_Win::GI();
    if (!window) return;
    if (reply.isPre) {
      CharacterManage::GI()->RemoveAllCharacterWin();
      UIManage::GI()->ShowConfirmWin(reply.ok_s, [slot, id] { chooseAdventure(slot, id, false); });
      return;
    }
    showToast("选择成功");
    window->showSlotPanel();
    QiYu_Win::WS_QY_List();
  });
}

}  // namespace

void QiYu_Win::WS_QY_List() {
  const auto show = [](const WS_QY_ListRC& reply) {
    if (GI()) GI()->Flush(reply);
    else ShowQiYuWin(reply);
  };
  request(kQY_List, show, {.owner = GI()});
}

void ShowQiYuWin(const WS_QY_ListRC& rc) {
  openWindow<QiYu_Win>({.file = "activities/adventures"}, [&](QiYu_Win& w) { w.Init(rc); });
}

Text QiYu_Win::toMiniteS(int seconds) {
  return seconds < 60 ? format("{0}秒", seconds) : format("{0}分{1}秒", seconds / 60, seconds % 60);
}

void QiYu_Win::Init(const WS_QY_ListRC& rc) {
  m_oFlushC->setCB([this] { FlushCB(); });
  showLive(m_oQiYuanShiL,
           [] { return format("奇缘石:{0}", toInt(player().getGoodsNum("奇缘石"))); });
  if (!rc.wh_fb_name.empty() && rc.wh_fb_name != "-1") {
    if (const auto trial = trialOfAdventures(rc.wh_fb_name)) m_oPlaceL->setText("在" + trial->name);
  }
  Flush(rc);
}

void QiYu_Win::Flush(const WS_QY_ListRC& rc) {
  m_oRC = make<WS_QY_ListRC>(rc);
  replyTime_ = G_Fun::getNowTimeInt();
  showSlots();
}

void QiYu_Win::showSlotPanel() {
  cancel(kOfferEnds);
  m_oBaseP->setActive(true);
  m_oSelP->setActive(false);
  m_oRightTopL->setText(cardThatSpeedsAdventures());
  showLive(m_oXDL, [] { return format("行动力:{0:F1}", player().getXDL()); });
}

void QiYu_Win::showSlots() {
  showSlotPanel();
  G_Fun::RemoveListGo(listP);
  const int passed = std::max(0, G_Fun::getNowTimeInt() - replyTime_);
  for (int slot = 0; slot < QiYuData::kSlots; ++slot) {
    Object& row = G_Fun::addRow(listP, m_oOne, m_oSV, {{0, 320}, 90});
    row.need<QiYu_WinOne>().init(slot, m_oRC->sel_dic.get(toText(slot)).get(), passed);
  }
  m_oSV->above<ScrollView>()->resetPosition();
}

void QiYu_Win::askForOffer(int slot, bool isFlush) {
  WS_QY_GetChooseListC ask;
  ask.isFlush = isFlush;
  request(kQY_GetChooseList, ask,
          [this, slot](const WS_QY_GetChooseListRC& reply) { FlushChoose(reply, slot); },
          {.owner = this});
}

void QiYu_Win::FlushChoose(const WS_QY_GetChooseListRC& rc, int slot) {
  m_oSelIdx = slot;
  m_oBaseP->setActive(false);
  m_oSelP->setActive(true);
  m_oRightTopL->setText("");
  const int end = G_Fun::getNowTimeInt() + rc.NextFlushT;
  showLive(m_oXDL, [end] {
    const int left = end - G_Fun::getNowTimeInt();
    return left < 0 ? Text("已刷新") : toMiniteS(left) + "后刷新";
  });
  // One that has run out is asked for anew, but not below an open question about it.
  cancel(kOfferEnds);
  const auto renew = [this, slot, end] {
    if (G_Fun::getNowTimeInt() < end || ConfirmWin::GI() || CharacterManage::GI()->getTopWin())
      return;
    cancel(kOfferEnds);
    askForOffer(slot, false);
  };
  if (rc.NextFlushT > 0) repeat(1, 1, renew, kOfferEnds);
  G_Fun::RemoveListGo(listSelP);
  for (const auto& [key, offered] : rc.dic) {
    Object& row = G_Fun::addRow(listSelP, m_oOne, m_oSelSV, {{0, 385}, 84});
    row.need<QiYu_WinOne>().initChoose(listSelP.count(), *offered, slot);
  }
  m_oSelSV->above<ScrollView>()->resetPosition();
}

void QiYu_Win::FlushCB() {
  const Text question = SeverInfo::GI().isYJ()
                            ? "当可选奇遇少于3个的时候可以直接刷新，你确定现在要刷新吗？"
                            : "你确定要使用1个奇缘石刷新么?";
  UIManage::GI()->ShowConfirmWin(question, [self = Ref(this)] {
    if (self) self->askForOffer(self->m_oSelIdx, true);
  });
}

void QiYu_Win::Back() {
  if (m_oSelP->active()) showSlotPanel();
  else Remove();
}

void QiYu_Win::RemoveOne(const Text& id) {
  for (const Text& slot : m_oRC->sel_dic.keys()) {
    if (m_oRC->sel_dic[slot]->qy_id != id) continue;
    m_oRC->sel_dic.remove(slot);
    break;
  }
  showSlots();
}

void QiYu_WinOne::setButton(const Text& caption, std::function<void()> action) {
  m_oC->object()->find("l")->need<Label>().setText(caption);
  m_oC->setCB(std::move(action));
}

void QiYu_WinOne::init(int slot, const WS_QY_ListRC_One* held, int passed) {
  idx = slot;
  if (!held) {
    m_oName->setText(toText(slot + 1) + ". 无");
    m_oLV->setText("未开始");
    return setButton("设定", [slot] { QiYu_Win::GI()->askForOffer(slot, false); });
  }
  chooseID = held->qy_id;
  time = std::max(held->need_t, passed) - passed;
  sum = held->sum_t;
  initW = m_oSp->width;
  m_oInitPosX = m_oC->object()->position().x;
  m_oName->setText(adventureTitle(slot + 1, *held));
  m_oSp->object()->setActive(true);
  m_oJiaSuC->setCB([this] { JiaSuCB(); });
  setButton("获取", [this] { claim(); });
  flushUI();
  // Read from the clock: the game's own time stands still while the machine sleeps.
  repeat(1, 1, [this, first = time, since = G_Fun::getNowTimeInt()] {
    time = std::clamp(first - (G_Fun::getNowTimeInt() - since), 0, first);
    if (time == 0) cancelAll();
    flushUI();
  });
}

void QiYu_WinOne::flushUI() {
  const bool isDue = time == 0;
  const float done = isDue || sum <= 0 ? 1 : 1 - float(time) / float(sum);
  m_oSp->width = float(toInt(initW * std::max(kShortestAdventureBar, done)));
  m_oLV->setText(isDue ? Text("已完成") : QiYu_Win::toMiniteS(time));
  m_oJiaSuC->object()->setActive(!isDue);
  m_oC->object()->setX(isDue ? m_oInitPosX : m_oInitPosX - kSpeedUpShift);
}

void QiYu_WinOne::initChoose(int number, const WS_QY_ListRC_One& offered, int slot) {
  idx = slot;
  chooseID = offered.qy_id;
  const Ptr<QiYuDataOneD> row = QiYuData::GI().getD(chooseID);
  m_oName->setText(adventureTitle(number, offered));
  m_oLV->setText(row ? row->showAdd : Text(""));
  setButton("选择", [this, row] {
    if (!row) return;
    const auto about = make<CharacterOne_D>();
    const bool isPlain = row->a_to_id.empty();
    about->name = isPlain ? row->name : row->a_name;
    about->explain =
        (isPlain ? "\n" + row->story() + "\n\n奖励：" + row->showAdd : "\n" + row->a_content) +
        format("\n\n消耗：行动力x{0} 和 时间(开通月卡无需等待)", row->actionPoints());
    liftOverWindows(CharacterManage::GI()->ShowCharacterWin(
        about, {.isAdd = true, .type = CW_TypeEnum::奇遇, .cbd = Ref(this)}));
  });
}

void QiYu_WinOne::ChooseOk(bool isPre) { chooseAdventure(idx, chooseID, isPre); }

void QiYu_WinOne::claim() {
  const Ptr<QiYuDataOneD> row = QiYuData::GI().getD(chooseID);
  if (row && row->fb_id != 0) {
    const Ptr<FuBenOne_D> trial = trialOfAdventures(toText(row->fb_id));
    if (!trial) return;
    const Ptr<CharacterOne_D> about = G_Fun::getOneD(*trial);
    liftOverWindows(CharacterManage::GI()->ShowCharacterWin(
        about, {.type = CW_TypeEnum::副本, .cbd = trial, .fixY = 90}));
    return;
  }
  if (row && row->specialKind()) return ShowAdventureOutcome(row, idx);
  WS_QY_GetOneC ask;
  ask.idx = idx;
  request(kQY_GetOne, ask, [] { QiYu_Win::WS_QY_List(); }, {.owner = QiYu_Win::GI().get()});
}

void QiYu_WinOne::JiaSuCB() {
  WS_QY_GetOneC ask;
  ask.idx = idx;
  ask.isJiaSu = ask.isAds = ask.isJiaSu4Time = true;
  const auto send = [ask] {
    request(kQY_GetOne, ask, [] {
      showToast("加速成功");
      if (QiYu_Win::GI()) QiYu_Win::WS_QY_List();
    });
  };
  const Text question = ManageAds::isAvailable()
                            ? "观看一次广告可以直接加速完成，你确定要观看广告加速吗？"
                            : "你确定要加速完成这个奇遇吗？";
  UIManage::GI()->ShowConfirmWin(question,
                                 [send] { ManageAds::afterAnyOutcome(false, "奇遇", send); });
}
