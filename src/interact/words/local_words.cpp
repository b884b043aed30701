// The words of the story, and those that all chapters share.
#include "activities/huan_jing_ma.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "faction/shi_li_ma.h"
#include "interact/answer.h"
#include "interact/move_words.h"
#include "interact/rules/node_rewards.h"
#include "interact/words/words.h"
#include "minigames/da_ti_win.h"
#include "net/manage_ws4_normal.h"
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
void sleepUntilMorning(Press&) {
  if (ShiLiMa::refusesNight()) return;
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return TimeManage::GI().DayEnd();
  if (ui->m_oParent->below<TimeEndClick>()) return;
  Object* night = spawn("main_screen/day_end", ui->m_oParent.get());
  ui->ShowCenterGo(night, false);
  TimeEndClick* curtain = &night->need<TimeEndClick>();
  curtain->delay(0.02f, [curtain] { curtain->onClick(); });
}

constexpr const char* kLeavesParty = "离队_";

void dismissNamedMember(Press& p) {
  const Text name = p.word.sub(Text(kLeavesParty).length());
  if (player().getAryDW().find([&](const auto& one) { return one->n == name; })) {
    DW_Ma::GI()->LeftDW(name);
  }
  const Ptr<ShiLiData> faction = ManageSave::GI()->getSLD_ByName(ManageSave::kPlayerFaction);
  if (faction) faction->dicPD_Name.remove(name);
}

Ptr<PlayerMoveC> walk(int part, int x, int y, float seconds) {
  Ptr<PlayerMoveC> move = make<PlayerMoveC>(part, x, y);
  move->m_fMoveTime = move->m_fDelayTime = seconds;
  return move;
}

void redeemInvitation(Press& p) {
  ManageSave& saves = *ManageSave::GI();
  if (saves.getIsLingQuYaoQing()) return showToast("你已经领取过了~");
  if (p.input() != CharacterWin::getYanZhengMaS()) return showToast("邀请码错误。");
  saves.setIsLingQuYaoQing(true);
  XiuLianManage::GI()->LingQuYaoQingMa();
  showToast("领取成功。");
}

bool isJumpWord(const Text& word) { return word.has("前往_") && !word.has("自动前往_"); }

// What is said at the new place is no answer of the signpost, and mustn't cover those who say it.
void jumpTo(const Ptr<PlayerMoveC>& move) {
  Manage::GI()->SetNowC_Part(move, true);
  Answer::Hearing::forget();
}

void enterCityOfCell(Press& p) {
  if (Manage::isGameOver) {
    UIManage::GI()->ShowConfirmWin("你游戏已经结束，要回上界么？", &Manage::BackPort);
    return;
  }
  ExploreManage& map = *ExploreManage::GI();
  if (map.CheckStopAction("")) return;
  const int part = map.getCityD_ByPos(p.win->getPosD()->m_vPos)->ToPart;
  jumpTo(make<PlayerMoveC>(part));
}

void dispatchToCity(Press& p) {
  if (Manage::isStory()) ShowShiLiGo(CellKey::getPosS(p.win->getPosD()->m_vPos));
}

// The popup closes first: a city gets one policy, and the win node may open something else.
void choosePolicy(Press& p) {
  const Text cell = CellKey::getPosS(p.win->getPosD()->m_vPos);
  const Any& data = p.win->getPostD();
  const Text winNode = data.is<Text>() ? data.get<Text>() : Text();
  p.win->close();
  ShiLiMa::StormCity(cell, p.word, winNode);
}

void removeEntry(Press& p) {
  if (const Ptr<ExplorePosC_One_D>& entry = p.win->getPosD()) HuanJingMa::GI().RemovePD(entry->id);
}

void sendTrialCode(Press& p) {
  int code = 0;
  if (!G_Fun::readInt(p.input(), code)) return showToast("输入错误");
  ManageWS4Normal::WS_FreeFB_YZM(code);
}

void renamePlayer(Press& p) {
  if (!p.input()) return showToast("输入错误");
  ManageWS4Normal::WS_FreeUseGoods("改名卡", SWBPOneClickType::使用, p.input(), 1);
}

constexpr Word kLocalRows[] = {
    // The illusion realm.
    {"进入幻境", [](Press&) { HuanJingMa::GI().ReadyEnter(); }, Word::Close},
    {"幻境扬善", [](Press&) { HuanJingMa::GI().ChooseXJ(true); }},
    {"幻境杀戮", [](Press&) { HuanJingMa::GI().ChooseXJ(false); }},
    // The faction.
    {"帮派准备就绪", [](Press& p) { player().AddChengHao(p.word); }},
    {"派遣", dispatchToCity},
    // The illusion realm's hint.
    {"幻境提示", [](Press&) { HuanJingMa::GI().TiShi(); }},
    // Policies for a taken city.
    {"联合", choosePolicy},
    {"压制", choosePolicy},
    {"降服", choosePolicy},
    {"劫掠", choosePolicy},
    // The illusion realm's pillar.
    {"查看幻境圆柱", [](Press&) { HuanJingMa::GI().CheckState(); }},
    // Sponsoring, and the person's sheet.
    {"资助炼体", [](Press& p) { XiuLianManage::GI()->ZhiZhuLianTi(p.person()); }},
    {"查看详情", [](Press& p) { p.win->ShowState(!p.win->isStateShown(), "默认"); }},
    {"资助修真", [](Press& p) { XiuLianManage::GI()->ZhiZhuXiuZhen(p.person()); }},
    // Ways.
    {"去秦家", [](Press& p) { p.win->GoToQinJia(); }},
    {"去村庄", [](Press& p) { p.win->GoToChunZhuang(); }},
    {containing("自动前往_"), [](Press& p) { walkWord(p.word, "自动前往_", 1, 1); }},
    {isJumpWord, [](Press& p) { jumpTo(readMove(p.word, "前往_")); }},
    // Things in the illusion realm.
    {"打开幻境宝箱", [](Press&) { HuanJingMa::GI().OpenBox(); }},
    {"移除", removeEntry, Word::Close},
    // The day, the party and the popup.
    {"拉拢", [](Press& p) { ShiLiMa::LaLongPD(p.person()); }},
    {"下回合", sleepUntilMorning},
    {"进入城市", enterCityOfCell},
    {"加入队伍", [](Press& p) { DW_Ma::GI()->JoinDW(p.person(), p.node); }, Word::Close},
    {"关闭对话框", [](Press& p) { p.win->closeUnlessFighting(); }},
    // A proposal of marriage.
    {"求亲", [](Press&) { ShowDaTiWin({}); }, Word::Close},
    // Training, fights and trade.
    {"炼体", [](Press&) { XiuLianManage::GI()->LianTi(); }, Word::Close},
    {"遣散", [](Press& p) { DW_Ma::GI()->LeftDW(p.person()); }},
    // Somebody else leaves the party and the faction: "离队_阿飞".
    {beginning(kLeavesParty), dismissNamedMember},
    {"休息", [](Press&) { XiuLianManage::GI()->XiuXi(); }, Word::Close},
    {"修真", [](Press&) { XiuLianManage::GI()->XiuZhen(); }, Word::Close},
    {"验证验证码", redeemInvitation, Word::Close},
    {isFightWord, [](Press& p) { p.win->beginFight(p.idx, p.node, p.word); }},
    {"铁匠交易", [](Press& p) { ShowMarket(p.person()); }},
    {"赌馆老板赌", [](Press& p) { p.win->Du(); }},
    {"妹妹加入", [](Press&) { ShiLiMa::MeiMeiJoin(); }},
    // The code that a trial asks for.
    {"历练验证确定", sendTrialCode},
    // The rename card.
    {"fs_主角改名", renamePlayer},
};

constexpr Word kThirdChapterRows[] = {
    {"第三章结束", [](Press&) { ShowThirdEndWin(); }},
};

}  // namespace

constinit const Words kWords4Local = kLocalRows;
constinit const Words kWords4ThirdPart = kThirdChapterRows;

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
