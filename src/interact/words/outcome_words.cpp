// The outcome of a node, with or without a popup: its text, the persons who come and go, and each
// reward. The rules book a reward first; its row here tells of it, or does what needs the screen.
#include "activities/huan_jing_ma.h"
#include "activities/li_lian_ma.h"
#include "base/log.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "craft/qiang_hua_manage.h"
#include "data/game_hooks.h"
#include "data/game_tools.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "faction/shi_li_ma.h"
#include "interact/bao_hu_fei_manage.h"
#include "interact/move_words.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/node_rewards.h"
#include "interact/words/words.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/xiu_lian_manage.h"
#include "story/epilogue.h"
#include "story/game_end_win.h"
#include "ui/chat_window.h"
#include "world/grub_manage.h"
#include "world/rules/fu_ben.h"

namespace {

struct Outcome : NodeReward {
  BookedReward booked;
  const Text& speaker() const { return node.name ? node.name : person; }
};

struct OutcomeWord {
  // After `Stop` the story goes elsewhere, and the node's further rewards don't count.
  enum After { GoOn, Stop };

  WordKey key;
  void (*run)(Outcome&);
  After after = GoOn;
};

// Books and tells one reward, and adds to `gained`. False when its word stops the outcome.
bool applyReward(const NodeReward& reward, Text& gained);

void tellNewFriendship(const Text& name, double change) {
  if (change != 0) ChatWindow::addText(ChatWindow::getAddFriendS(toInt(change), name));
}

void showStepText(MC_ActionOne_D& step, const Text& name) {
  const Text shown = step.getShowText(name);
  if (!shown) return;
  if (step.showTextType == "屏幕") {
    for (const Text& line : split(shown, "\n")) showToast(line);
  } else {
    ChatWindow::addText(ChatWindow::getEnterPlaceS(shown));
  }
}

void runPositions(const MC_ActionOne_D& step) {
  const auto& places = ExplorePosDataManage::GI();
  for (int i = 0; places && i < step.posTo.count(); ++i) {
    places->RunPosD(step.posTo[i], i + 1 == step.posTo.count());
  }
}

void digHere(Outcome& o) {
  if (const Text why = objectionToDigging(player())) return showToast(why);
  if (Ref<GrubManage> digging = GrubManage::GI()) digging->Grub(o.person, o.node.id);
}

void tellGift(Outcome& o) {
  ChatWindow::addText(ChatWindow::getRoleSayS(o.speaker(), Text("十分感谢你的帮助！")));
  if (o.booked.isFriend) {
    const Ptr<CharacterOne_D> one = CharacterManage::GI()->getDByName(o.speaker());
    ChatWindow::addText(
        ChatWindow::getDefaltCol(),
        Text("说完好像") + (one && !one->isMale ? "她" : "他") + "给予了你什么物品。");
    // Online the server pushes it.
    if (Manage::isStory()) {
      for (const NodeReward& one : drawReturnGift(o)) applyReward(one, o.booked.gained);
    }
  }
  tellNewFriendship(o.speaker(), o.booked.change);
}

void tellFriendship(Outcome& o) {
  if (!Manage::isStory()) {
    const float liking = o.booked.liking;
    const char* thanks = liking > 1   ? "十分感谢你的帮助！(该人物和你合得来)"
                         : liking < 1 ? "...，谢谢。(该人物好像不喜欢你)"
                                      : "谢谢你的帮助！";
    ChatWindow::addText(ChatWindow::getRoleSayS(o.speaker(), Text(thanks)));
    showToast("该人物对你好友度 +" + toText(o.amount * liking));
  }
  tellNewFriendship(o.person, o.booked.change);
  if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->StartRemoveCharacterWin();
}

void strengthenWorn(Outcome& o) { QiangHuaManage::GI().QiangHua(o.word.replace("强化", "")); }

void tellActionPoints(Outcome& o) {
  const int change = toInt(o.booked.change);
  if (change > 0) ChatWindow::addText(ChatWindow::getAddXingDongLiS(change));
  if (change < 0) ChatWindow::addText(ChatWindow::getSubXingDongLiS(-change));
  XiuLianManage::GI()->CheckXDL(false);
}

void tellCap(Outcome& o) {
  if (!o.booked.isCapped) return;
  ChatWindow::addText(XiuLianJingJie::GI()->getFullString(o.word == "炼体增加"));
}

void loseGame(Outcome& o) { ShowGameEndWin(false, o.word == "游戏失败" ? Text("") : o.word); }

void tellBreakthrough(Outcome&) {
  ChatWindow::addText(UI_Fun::magenta, "战胜雷劫后，你终于已经突破瓶颈！");
}

constexpr OutcomeWord kOutcomeRows[] = {
    // A choice in the illusion realm.
    {containing("幻境_"), [](Outcome& o) { HuanJingMa::GI().Select(o.word); }},
    // The story's dealings.
    {"城北深挖", digHere},
    {"压制叶知秋", [](Outcome&) { ShiLiMa::YaZhiYeZhiQiu(); }},
    {"阿飞驻守", [](Outcome&) { ShiLiMa::AFeiZhuShou(); }},
    {"好友给予", tellGift},
    {"好友度", tellFriendship},
    {"缴纳保护费", [](Outcome& o) { BaoHuFeiManage::GI().getBHF(o.person, true); }},
    {"保护费失败", [](Outcome& o) { BaoHuFeiManage::GI().getBHF(o.person, false); }},
    {"帮忙_铜钱", [](Outcome& o) { BaoHuFeiManage::GI().getBangMang(toInt(o.amount)); }},
    {"强化武器", strengthenWorn},
    {"强化铠甲", strengthenWorn},
    {"强化头盔", strengthenWorn},
    {"强化鞋子", strengthenWorn},
    {"青竹帮帮众", [](Outcome&) { showToast("你成为了青竹帮帮众。"); }},
    {"立场", [](Outcome& o) { BaoHuFeiManage::tellLiChang(toInt(o.amount)); }},
    {"行动力", tellActionPoints},
    {"炼体增加", tellCap},
    {"修真增加", tellCap},
    // The ends of the game and of its chapters.
    {"游戏胜利", [](Outcome&) { ShowGameEndWin(true, ""); }, OutcomeWord::Stop},
    {containing("游戏失败"), loseGame, OutcomeWord::Stop},
    {"战胜凌霸", [](Outcome&) { ShowSecondStartWin(); }, OutcomeWord::Stop},
    {"突破瓶颈", tellBreakthrough},
    // The end of a trial.
    {"副本结束", [](Outcome&) { LiLianMa::FuBenEnd(); }},
    // The camp in the other world.
    {"异界_立场独立", [](Outcome&) { LiLianMa::YJ_DuLi(); }},
    // Last words and ways.
    {"游戏结束", [](Outcome& o) { ChatWindow::addText(o.word); }, OutcomeWord::Stop},
    {containing("自动前往End_"), [](Outcome& o) { walkWord(o.word, "自动前往End_", 0.75f, 0.1f); }},
};

bool applyReward(const NodeReward& reward, Text& gained) {
  logDebug("getRewardS_4Goods " + reward.word.str());
  Outcome outcome{reward, bookReward(player(), reward)};
  for (const OutcomeWord& row : kOutcomeRows) {
    if (!row.key.matches(reward.word)) continue;
    row.run(outcome);
    if (row.after == OutcomeWord::Stop) return false;
  }
  gained += outcome.booked.gained;
  return true;
}

Text runOutcome(const Ptr<MC_ActionOne_D>& _d, const Text& _name, bool isFromWin) {
  showStepText(*_d, _name);
  bookFlags(*_d);
  runPositions(*_d);
  if (!_d->rewardName) return nullptr;
  if (_d->rewardRand) tellNewFriendship(_name, bookSureFriendship(*_d, _name));
  if (isDrawnByServer(*_d)) return nullptr;
  const Ptr<FuBenOne_D> dungeon = Manage::isStory() || isFromWin ? nullptr : G_Fun::getNowFB();
  Text gained = "";
  for (const NodeReward& reward : listRewards(*_d, _name)) {
    if (!applyReward(reward, gained)) return "";
    if (dungeon) CharacterWin::getReward4FB(reward.word, dungeon, nullptr, _d);
  }
  if (gained.empty()) return gained;
  const Text told = "你获得了" + gained + "。";
  showToast(told);
  Manage::playerMusic("收获");
  return UI_Fun::getUILabelString(UI_Fun::cyan, told);
}

const bool runsOutcomes = gameHooks::runOutcome.set(runOutcome);

}  // namespace

bool isOutcomeWord(const Text& word) { return isBookedWord(word) || hasRowFor(kOutcomeRows, word); }
