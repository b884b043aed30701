// What the words of a step make happen.
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "faction/shi_li_ma.h"
#include "interact/character_win.h"
#include "interact/move_words.h"
#include "interact/node_outcome.h"
#include "persons/dw_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "story/story_windows.h"
#include "trade/market_win.h"
#include "ui/chat_window.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/player_move_ma.h"

namespace {

// The day ends behind the curtain of the night, as if the player had touched it.
void sleep() {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return TimeManage::GI().DayEnd();
  if (ui->m_oParent->below<TimeEndClick>()) return;
  Object* night = spawn("main_screen/day_end", ui->m_oParent.get());
  ui->ShowCenterGo(night, false);
  TimeEndClick* curtain = &night->need<TimeEndClick>();
  curtain->delay(0.02f, [curtain] { curtain->onClick(); });
}

bool isNumber(const Text& typed) {
  int number;
  return G_Fun::readInt(typed, number);
}

// Words of features that are still to come; a press that asks for one is answered.
const char* awaited(const Text& name) {
  static constexpr struct {
    const char *word, *feature;
  } kAwaited[] = {
      {"进入幻境", "illusion realm of the story"},
      {"幻境扬善", "illusion realm of the story"},
      {"幻境杀戮", "illusion realm of the story"},
      {"幻境提示", "illusion realm of the story"},
      {"查看幻境圆柱", "illusion realm of the story"},
      {"打开幻境宝箱", "illusion realm of the story"},
      {"移除", "illusion realm of the story"},
      {"联合", "policies for taken cities (ShiLiMa::StormCity)"},
      {"压制", "policies for taken cities (ShiLiMa::StormCity)"},
      {"降服", "policies for taken cities (ShiLiMa::StormCity)"},
      {"劫掠", "policies for taken cities (ShiLiMa::StormCity)"},
      {"历练验证确定", "codes of trials (WS_FreeFB_YZM)"},
      {"fs_主角改名", "renaming the player (WS_FreeUseGoods)"},
      {"副本-领取奖励", "rewards of idle trials (WS_FreeFB_SaoDang)"},
  };
  for (const auto& one : kAwaited) {
    if (name == one.word) return one.feature;
  }
  return nullptr;
}

Ptr<PlayerMoveC> walk(int part, int x, int y, float seconds) {
  Ptr<PlayerMoveC> move = make<PlayerMoveC>(part, x, y);
  move->m_fMoveTime = move->m_fDelayTime = seconds;
  return move;
}

using Deed = void (*)(CharacterWin&);

const Dic<Text, Deed>& deeds() {
  static const Dic<Text, Deed> all = {
      {"帮派准备就绪", [](CharacterWin&) { player().AddChengHao("帮派准备就绪"); }},
      {"拉拢", [](CharacterWin& win) { ShiLiMa::LaLongPD(win.getCharacterName()); }},
      {"妹妹加入", [](CharacterWin&) { ShiLiMa::MeiMeiJoin(); }},
      {"资助炼体",
       [](CharacterWin& win) { XiuLianManage::GI()->ZhiZhuLianTi(win.getCharacterName()); }},
      {"资助修真",
       [](CharacterWin& win) { XiuLianManage::GI()->ZhiZhuXiuZhen(win.getCharacterName()); }},
      {"查看详情", [](CharacterWin& win) { win.ShowState(true, "默认"); }},
      {"去秦家", [](CharacterWin& win) { win.GoToQinJia(); }},
      {"去村庄", [](CharacterWin& win) { win.GoToChunZhuang(); }},
      {"下回合", [](CharacterWin&) { sleep(); }},
      {"求亲", [](CharacterWin&) { notBuiltTap("ShowDaTiWin"); }},
      {"遣散", [](CharacterWin& win) { DW_Ma::GI()->LeftDW(win.getCharacterName()); }},
      {"铁匠交易", [](CharacterWin& win) { ShowMarket(win.getCharacterName()); }},
      {"赌馆老板赌", [](CharacterWin& win) { win.Du(); }},
  };
  return all;
}

void redeemInvitation(CharacterWin& win) {
  ManageSave& saves = *ManageSave::GI();
  if (saves.getIsLingQuYaoQing()) return showToast("你已经领取过了~");
  if (win.getInputS() != CharacterWin::getYanZhengMaS()) return showToast("邀请码错误。");
  saves.setIsLingQuYaoQing(true);
  XiuLianManage::GI()->LingQuYaoQingMa();
  showToast("领取成功。");
}

// After these the popup has done its work.
const Dic<Text, Deed>& lastDeeds() {
  static const Dic<Text, Deed> all = {
      {"炼体", [](CharacterWin&) { XiuLianManage::GI()->LianTi(); }},
      {"休息", [](CharacterWin&) { XiuLianManage::GI()->XiuXi(); }},
      {"修真", [](CharacterWin&) { XiuLianManage::GI()->XiuZhen(); }},
      {"验证验证码", redeemInvitation},
  };
  return all;
}

// Whether something happens at this word. The others belong to the online world, to sects, friends
// and instances.
bool isKnown(const Text& name) {
  for (const char* one : {"派遣", "进入城市", "加入队伍", "关闭对话框", "第三章结束"}) {
    if (name == one) return true;
  }
  return name.has("前往_") || deeds().has(name) || lastDeeds().has(name) ||
         CharacterWin::isFightWord(name) || isOutcome(name);
}

}  // namespace

Text CharacterWin::cellKey() const { return m_oCOD ? CellKey::getPosS(m_oCOD->m_vPos) : Text(""); }

void CharacterWin::getReward(const Text& name, float num, int idx, const Ptr<MC_ActionOne_D>& d,
                             int getOneIdx) {
  if (getOneIdx == 0) {
    const Text gained = ChatWindow::getRewardS_4Goods(d, title_, {}, true);
    if (gained) ChatWindow::addText(gained);
  }
  if (!storyReward(name, idx, d)) return;
  getReward4ThirdPart(name, num, idx, d, getOneIdx);
  if ((name == "历练验证确定" && !isNumber(m_sInput)) || (name == "fs_主角改名" && !m_sInput)) {
    showToast("输入错误");
  } else if (const char* feature = awaited(name)) {
    notBuiltTap(feature);
  } else if (!isKnown(name)) {
    notBuiltTap("the word " + name.str() + " in the popup");
  }
}

void CharacterWin::getReward4ThirdPart(const Text& name, float, int, const Ptr<MC_ActionOne_D>&,
                                       int) {
  if (name == "第三章结束") ShowThirdEndWin();
}

void CharacterWin::getReward4A_CB(const Text&, const Ptr<MC_ActionOne_D>& d, int) {
  if (d->a_cb_type) notBuiltTap("events of random maps (FB_Ma)");
}

bool CharacterWin::enterCity() {
  if (Manage::isGameOver) {
    showToast("你游戏已经结束。");
    return false;
  }
  ExploreManage& map = *ExploreManage::GI();
  if (map.CheckStopAction("")) return false;
  const int part = map.getCityD_ByPos(m_oCOD->m_vPos)->ToPart;
  Manage::GI()->SetNowC_Part(make<PlayerMoveC>(part), true);
  return true;
}

bool CharacterWin::storyReward(const Text& name, int idx, const Ptr<MC_ActionOne_D>& d) {
  if (const Deed* deed = deeds().find(name)) (*deed)(*this);
  if (const Deed* deed = lastDeeds().find(name)) {
    (*deed)(*this);
    close();
  }
  if (name == "派遣") {
    if (!Manage::isStory()) return false;
    notBuiltTap("ShowShiLiGo");
  }
  if (name.has("自动前往_")) {
    walkWord(name, "自动前往_", 1, 1);
  } else if (name.has("前往_")) {
    Manage::GI()->SetNowC_Part(readMove(name, "前往_"), true);
  }
  if (name == "进入城市" && !enterCity()) return false;
  if (name == "加入队伍") {
    DW_Ma::GI()->JoinDW(title_, d);
    close();
  }
  if (name == "关闭对话框" && !isRemoveWin) close();
  if (isFightWord(name)) beginFight(idx, d, name);
  return true;
}

void CharacterWin::GoToChunZhuang() {
  ShowPlayerMove(List<Ptr<PlayerMoveC>>{walk(2, 0, 1, 0.5f)}, true);
}

void CharacterWin::GoToQinJia() {
  ShowPlayerMove(List<Ptr<PlayerMoveC>>{walk(2, 0, 2, 1), walk(3, -1, 2, 1)}, true);
}

void CharacterWin::Du() {
  constexpr int kPrize = 200000;
  const bool isWon = G_Fun::getIsRandIn(30, 100);
  ChatWindow::addText(ChatWindow::getDefaltCol(),
                      Text("买定离手，经过一阵博弈，最终你") + (isWon ? "胜利了。" : "失败了。"));
  if (!isWon) return;
  player().saveTongQian(player().m_uTongQian + kPrize);
  ChatWindow::addText(ChatWindow::getYaoQingMaS(kPrize));
  const Ptr<M_PData> owner = ManagePerson::GI()->getPDByName("赌馆老板");
  if (owner) owner->saveTongQian(std::max(0.0, owner->m_uTongQian - kPrize));
}
