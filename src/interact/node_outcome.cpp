// What happens when the player's dealings reach a step: what he gains and loses, and what changes
// in the world.
#include "interact/node_outcome.h"

#include "activities/rules/illusion.h"
#include "base/log.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "craft/qiang_hua_manage.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "data/xing_ge_data.h"
#include "faction/shi_li_ma.h"
#include "interact/bao_hu_fei_manage.h"
#include "interact/character_manage.h"
#include "interact/move_words.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/xiu_lian_manage.h"
#include "story/epilogue.h"
#include "story/game_end_win.h"
#include "ui/chat_window.h"
#include "world/grub_manage.h"

namespace {

void befriend(const Text& name, int amount) {
  const double r = ManageSave::GI()->AddFriend(name, amount);
  if (r != 0) ChatWindow::addText(ChatWindow::getAddFriendS(toInt(r), name));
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

// Flags of the story, and persons who come and go.
void changeWorld(const MC_ActionOne_D& step) {
  constexpr int kMark = 5;  // characters of either word
  ManageCharacterAction& flags = *ManageCharacterAction::GI();
  for (const Text& key : step.rewardName) {
    if (key.has("副本添加_")) flags.AddFuBenCondi("副本_" + key.sub(kMark));
    if (key.has("副本删除_")) flags.RemoveFuBenCondi("副本_" + key.sub(kMark));
  }
  const auto& places = ExplorePosDataManage::GI();
  for (int i = 0; places && i < step.posTo.count(); ++i) {
    places->RunPosD(step.posTo[i], i + 1 == step.posTo.count());
  }
}

constexpr const char* kTrials = "trials of the online world (LiLianMa)";

void heal(M_PData& pd) { pd.m_uPD_NowHP = pd.m_uPD_NowMP = -1; }  // −1: full

// The rewards of one step, applied one after the other.
class Outcome {
 public:
  Outcome(const MC_ActionOne_D& step, const Text& name) : step_(step), name_(name) {
    const auto cap = XiuLianJingJie::GI()->getCanToJJ(player().m_uJJ_Idx, false, true);
    cap_ = cap ? cap->to : 0;
  }

  // False when the story goes elsewhere, and nothing more counts.
  bool apply(const Text& key, float v);
  const Text& gained() const { return gained_; }
  static bool knows(const Text& key);

 private:
  const Text& speaker() const { return step_.name ? step_.name : name_; }
  void give(const Text& key, float v);
  void presentFromFriend(float v);
  void takePresent(const Ptr<MC_ActionOne_D>& carried);
  void friendship(float v);
  void experience(JJEnum track, float v);
  void dig();
  void actionPoints(int v);
  static bool ends(const Text& key);
  // What each word does, beside the names of things that are given.
  using Deed = void (*)(Outcome&, const Text& key, float v);
  static const Dic<Text, Deed>& deeds();

  const MC_ActionOne_D& step_;
  const Text& name_;
  int cap_ = 0;
  Text gained_ = "";
};

void Outcome::give(const Text& key, float v) {
  const float amount = std::max(1.f, v);
  player().addGoods4Bag(key, amount, false, 1, "");
  gained_ += " " + key + " x" + toText(amount);
}

void Outcome::presentFromFriend(float v) {
  const Text& giver = speaker();
  ChatWindow::addText(ChatWindow::getRoleSayS(giver, Text("十分感谢你的帮助！")));
  const bool isFriend = ManageSave::GI()->getFriend(giver) >= 20;
  if (isFriend) {
    const Ptr<CharacterOne_D> one = CharacterManage::GI()->getDByName(giver);
    ChatWindow::addText(
        ChatWindow::getDefaltCol(),
        Text("说完好像") + (one && !one->isMale ? "她" : "他") + "给予了你什么物品。");
    // In the story the amount names the step that tells what he carries.
    if (Manage::isStory()) {
      takePresent(ManageCharacterAction::GI()->getActionByID(toText(toInt(v)), true));
    }
    if (step_.getGiveType() != GiveType::Friend) return;
  }
  befriend(giver, 10);
}

void Outcome::takePresent(const Ptr<MC_ActionOne_D>& carried) {
  if (!carried) return;
  for (int i = 0; i < carried->rewardName.count(); ++i) {
    const Text& key = carried->rewardName[i];
    const int chance = carried->rewardRand.get(i);  // 0: certain
    if (key == "好友给予" || (chance != 0 && !G_Fun::getIsRandIn(chance, 100))) continue;
    apply(key, carried->rewardNum.get(i));
  }
}

void Outcome::friendship(float v) {
  float a = v;
  if (!Manage::isStory()) {
    const float rate = XingGeData::GI()->getXG_Rate4PD(ManagePerson::GI()->m_oPlayerPD, name_);
    a *= rate;
    ChatWindow::addText(
        ChatWindow::getRoleSayS(speaker(), Text(rate > 1 ? "十分感谢你的帮助！(该人物和你合得来)"
                                                : rate < 1 ? "...，谢谢。(该人物好像不喜欢你)"
                                                           : "谢谢你的帮助！")));
    showToast("该人物对你好友度 +" + toText(a));
  }
  befriend(name_, toInt(a));
  if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->StartRemoveCharacterWin();
}

void Outcome::experience(JJEnum track, float v) {
  const bool isBody = track == JJEnum::炼体;
  const double own = isBody ? player().m_uBodyExp : player().m_uXiuZhenExp;
  if (!Manage::isStory() && cap_ < own + v) {
    ManageSave::GI()->SaveXiuLian(player().getName(), track, cap_);
    ChatWindow::addText(XiuLianJingJie::GI()->getFullString(isBody));
    return;
  }
  gained_ += " " + toText(v) + (isBody ? " 炼体经验" : " 修真经验");
  XiuLianManage::GI()->AddXiuLian(track, toInt(v));
}

// Ends of the game and of its chapters.
bool Outcome::ends(const Text& key) {
  if (key == "游戏胜利") {
    ShowGameEndWin(true, "");
  } else if (key.has("游戏失败")) {
    ShowGameEndWin(false, key == "游戏失败" ? Text("") : key);
  } else if (key == "战胜凌霸") {
    ShowSecondStartWin();
  } else if (key == "游戏结束") {
    ChatWindow::addText(key);
  } else {
    return false;
  }
  return true;
}

void Outcome::dig() {
  if (!player().m_dicGoodsNum.has("洛阳铲")) return showToast("洛阳铲是挖掘的必需品。");
  if (Ref<GrubManage> digging = GrubManage::GI()) digging->Grub(name_, step_.id);
}

void Outcome::actionPoints(int v) {
  XiuLianManage& training = *XiuLianManage::GI();
  if (v > 0) {
    training.addXDL(v);
  } else {
    training.subXDL();
  }
  training.CheckXDL(false);
}

const Dic<Text, Outcome::Deed>& Outcome::deeds() {
  static const Deed strengthen = [](Outcome&, const Text& key, float) {
    QiangHuaManage::GI().QiangHua(key.replace("强化", ""));
  };
  static const Dic<Text, Deed> all = {
      {"城北深挖", [](Outcome& o, const Text&, float) { o.dig(); }},
      {"压制叶知秋", [](Outcome&, const Text&, float) { ShiLiMa::YaZhiYeZhiQiu(); }},
      {"阿飞驻守", [](Outcome&, const Text&, float) { ShiLiMa::AFeiZhuShou(); }},
      {"好友给予", [](Outcome& o, const Text&, float v) { o.presentFromFriend(v); }},
      {"好友度", [](Outcome& o, const Text&, float v) { o.friendship(v); }},
      {"缴纳保护费",
       [](Outcome& o, const Text&, float) { BaoHuFeiManage::GI().getBHF(o.name_, true); }},
      {"保护费失败",
       [](Outcome& o, const Text&, float) { BaoHuFeiManage::GI().getBHF(o.name_, false); }},
      {"帮忙_铜钱",
       [](Outcome&, const Text&, float v) { BaoHuFeiManage::GI().getBangMang(toInt(v)); }},
      {"铜钱",
       [](Outcome& o, const Text&, float v) {
         player().saveTongQian(player().m_uTongQian + v);
         o.gained_ += " " + toText(v) + "铜钱";
       }},
      {"强化武器", strengthen},
      {"强化铠甲", strengthen},
      {"强化头盔", strengthen},
      {"强化鞋子", strengthen},
      {"青竹帮帮众",
       [](Outcome&, const Text& key, float) {
         player().AddChengHao(key);
         showToast("你成为了青竹帮帮众。");
       }},
      {"立场", [](Outcome&, const Text&, float v) { BaoHuFeiManage::GI().addLiChang(toInt(v)); }},
      {"行动力", [](Outcome& o, const Text&, float v) { o.actionPoints(toInt(v)); }},
      {"恢复气血", [](Outcome&, const Text&, float) { heal(player()); }},
      {"恢复他人气血",
       [](Outcome&, const Text&, float) {
         for (const auto& [id, pd] : ManagePerson::GI()->getRunningPD()) {
           if (!pd->m_bIsPlayer) heal(*pd);
         }
       }},
      {"炼体增加", [](Outcome& o, const Text&, float v) { o.experience(JJEnum::炼体, v); }},
      {"修真增加", [](Outcome& o, const Text&, float v) { o.experience(JJEnum::修真, v); }},
      {"突破瓶颈",
       [](Outcome&, const Text&, float v) {
         player().m_uJJ_Idx = toInt(v);
         ChatWindow::addText(UI_Fun::magenta, "战胜雷劫后，你终于已经突破瓶颈！");
       }},
      {"副本结束", [](Outcome&, const Text&, float) { notBuilt(kTrials); }},
      {"异界_立场独立", [](Outcome&, const Text&, float) { notBuilt(kTrials); }},
  };
  return all;
}

bool Outcome::apply(const Text& key, float v) {
  logDebug("getRewardS_4Goods " + key.str());
  if (ends(key)) return false;
  if (key.has("幻境_")) notBuiltTap("choices of the illusion realm (HuanJingMa::Select)");
  const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(key);
  if (item && item->type) give(key, v);
  if (const Deed* deed = deeds().find(key)) (*deed)(*this, key, v);
  if (key.has("自动前往End_")) walkWord(key, "自动前往End_", 0.75f, 0.1f);
  return true;
}

bool Outcome::knows(const Text& key) {
  for (const char* one : {"副本添加_", "副本删除_", "自动前往End_", "幻境_", "游戏胜利", "游戏失败",
                          "游戏结束", "战胜凌霸"}) {
    if (key.has(one)) return true;
  }
  const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(key);
  return deeds().has(key) || (item && item->type);
}

}  // namespace

bool isOutcome(const Text& word) { return Outcome::knows(word); }

Text ChatWindow::getRewardS_4Goods(const Ptr<MC_ActionOne_D>& _d, const Text& _name, const Text&,
                                   bool isFromWin) {
  showStepText(*_d, _name);
  changeWorld(*_d);
  if (!_d->rewardName) return nullptr;
  if (_d->rewardRand) {
    // Only the server draws what such a step gives.
    for (int i = 0; i < _d->rewardName.count(); ++i) {
      if (_d->rewardName[i] == "好友度") befriend(_name, toInt(_d->rewardNum.get(i)));
    }
    return nullptr;
  }
  if (_d->f_pk_id) return nullptr;
  Outcome outcome(*_d, _name);
  for (int i = 0; i < _d->rewardName.count(); ++i) {
    if (!outcome.apply(_d->rewardName[i], _d->rewardNum.get(i))) return "";
  }
  if (!Manage::isStory() && !isFromWin) notBuilt("actions of online instances");
  const Text& gained = outcome.gained();
  if (gained.empty()) return gained;
  const Text told = "你获得了" + gained + "。";
  showToast(told);
  Manage::playerMusic("收获");
  return UI_Fun::getUILabelString(UI_Fun::cyan, told);
}
