#include "interact/rules/node_rewards.h"

#include <algorithm>

#include "base/number.h"
#include "core/session.h"
#include "core/tools.h"
#include "craft/rules/crafting.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/xing_ge_data.h"
#include "interact/rules/manage_character_action.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/word_key.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"

namespace {

struct Booking : NodeReward {
  M_PData& pd;
  BookedReward booked;
};

constexpr char kSetFlag[] = "副本添加_", kClearFlag[] = "副本删除_";

void bookItem(Booking& b) {
  const float count = std::max(1.f, b.amount);
  b.pd.addGoods4Bag(b.word, count);
  b.booked.gained += " " + b.word + " x" + toText(count);
}

void bookGift(Booking& b) {
  ManageSave& saves = *ManageSave::GI();
  const Text& receiver = b.node.name ? b.node.name : b.person;
  b.booked.isFriend = saves.getFriend(receiver) >= 20;
  if (b.booked.isFriend && b.node.getGiveType() != GiveType::Friend) return;
  b.booked.change = saves.AddFriend(receiver, 10);
}

void bookFriendship(Booking& b) {
  if (!Session::isStory()) b.booked.liking = XingGeData::GI()->getXG_Rate4PD(Ptr(&b.pd), b.person);
  b.booked.change = ManageSave::GI()->AddFriend(b.person, toInt(b.amount * b.booked.liking));
}

void bookCopper(Booking& b) {
  b.pd.saveTongQian(b.pd.m_uTongQian + b.amount);
  b.booked.gained += " " + toText(b.amount) + "铜钱";
}

// Whatever is not a gain spends one point.
void bookActionPoints(Booking& b) {
  const int points = toInt(b.amount);
  if (points > 0) {
    b.pd.m_uXingDongLi += points;
    b.booked.change = points;
  } else if (b.pd.subXingDongLi()) {
    b.booked.change = -1;
  }
}

void healFully(M_PData& pd) { pd.m_uPD_NowHP = pd.m_uPD_NowMP = -1; }

void healOthers(Booking&) {
  for (const auto& [id, pd] : ManagePerson::GI()->getRunningPD()) {
    if (!pd->m_bIsPlayer) healFully(*pd);
  }
  cultivation::healSavedPersons();
}

void bookExperience(Booking& b, JJEnum track) {
  const bool isBody = track == JJEnum::炼体;
  const double own = isBody ? b.pd.m_uBodyExp : b.pd.m_uXiuZhenExp, cap = cultivation::capOf(b.pd);
  double gain = toInt(b.amount);
  b.booked.isCapped = !Session::isStory() && cap < own + b.amount;
  if (b.booked.isCapped) {
    gain = std::max(0.0, cap - own);
  } else {
    b.booked.gained += " " + toText(b.amount) + (isBody ? " 炼体经验" : " 修真经验");
  }
  if (isBody) {
    b.pd.AddBodyExp(gain);
  } else {
    b.pd.AddXiuZhenExp(gain);
  }
}

void bookStance(Booking& b) { b.booked.change = shiftStance(b.pd, toInt(b.amount)); }

// Why a reward would change nothing; none when it would.

Text objectionToItem(const Booking& b) {
  if (!explainsData::isArt(ME::ManageExplains::GI()->getExplainByName(b.word)->type)) return {};
  if (b.pd.getWGData(b.word)) return "你已经学会该技能。";
  return b.pd.m_dicGoodsNum.has(b.word) ? "你已经拥有该物品。" : nullptr;
}

Text objectionToFriendship(const Booking& b) {
  const bool isFull = b.amount > 0 && ManageSave::GI()->getFriend(b.person) >= 100;
  return isFull ? "你们的交情，已经不能再深了。" : nullptr;
}

Text objectionToShift(const Booking& b) { return objectionToStance(b.pd, toInt(b.amount)); }

Text objectionToHealing(const Booking& b) {
  return cultivation::isWeakened(b.pd) ? nullptr : "你的状态已是最佳";
}

// Strangers are healed as well, but nobody pays for them.
Text objectionToHealingOthers(const Booking& b) {
  if (b.pd.getAryDW().empty()) return objectionToHealing(b);
  for (const Ptr<PDDuiWuData>& member : b.pd.getAryDW()) {
    const Ptr<M_PData> one = member->getPD();
    if (one && cultivation::isWeakened(*one)) return {};
  }
  return "同伴的状态也是最佳";
}

Text objectionToExperience(const Booking& b) {
  const double own = b.word == "炼体增加" ? b.pd.m_uBodyExp : b.pd.m_uXiuZhenExp;
  return !Session::isStory() && own >= cultivation::capOf(b.pd) ? "你已经到达瓶颈。" : nullptr;
}

Text objectionToSmith(const Booking& b) {
  return crafting::objectionToSmithsWork(b.pd, b.word.replace("强化", ""));
}

struct BookingRow {
  WordKey key;
  void (*book)(Booking&);
  Gain gain = Gain::Other;
  Text (*objection)(const Booking&) = [](const Booking&) { return Text(); };
};

constexpr BookingRow kBookings[] = {
    {isItemWord, bookItem, Gain::Goods, objectionToItem},
    {"好友给予", bookGift},
    {"好友度", bookFriendship, Gain::Friendship, objectionToFriendship},
    {"铜钱", bookCopper, Gain::Copper},
    {"青竹帮帮众", [](Booking& b) { b.pd.AddChengHao(b.word); }},
    {"立场", bookStance, Gain::Stance, objectionToShift},
    {"free_立场", bookStance, Gain::Stance, objectionToShift},
    {"行动力", bookActionPoints, Gain::ActionPoints},
    {"恢复气血", [](Booking& b) { healFully(b.pd); }, Gain::Other, objectionToHealing},
    {"恢复他人气血", healOthers, Gain::Other, objectionToHealingOthers},
    {"炼体增加", [](Booking& b) { bookExperience(b, JJEnum::炼体); }, Gain::Body,
     objectionToExperience},
    {"修真增加", [](Booking& b) { bookExperience(b, JJEnum::修真); }, Gain::Mind,
     objectionToExperience},
    // `QiangHuaManage` books it.
    {beginning("强化"), [](Booking&) {}, Gain::Other, objectionToSmith},
    {"突破瓶颈", [](Booking& b) { b.pd.m_uJJ_Idx = toInt(b.amount); }},
};

// Why booking it would change nothing; none when it would, or when the word isn't booked here.
Text objectionTo(const Booking& b) {
  Text why;
  for (const BookingRow& row : kBookings) {
    if (!row.key.matches(b.word)) continue;
    why = row.objection(b);
    if (!why) break;
  }
  return why;
}

bool changesFlag(const Text& word) {
  const auto flags = ManageSave::GI()->SD->getFuBenCondi();
  return word.has(kSetFlag) ? !flags.has(word.replace(kSetFlag, "副本_"))
                            : flags.has(word.replace(kClearFlag, "副本_"));
}

}  // namespace

BookedReward bookReward(M_PData& pd, const NodeReward& reward) {
  Booking booking{reward, pd, {}};
  for (const BookingRow& row : kBookings) {
    if (row.key.matches(reward.word)) row.book(booking);
  }
  return booking.booked;
}

Gain gainOf(const Text& word) {
  for (const BookingRow& row : kBookings) {
    if (row.key.matches(word)) return row.gain;
  }
  return Gain::Other;
}

bool isFlagWord(const Text& word) { return word.has(kSetFlag) || word.has(kClearFlag); }

bool isBookedWord(const Text& word) { return hasRowFor(kBookings, word) || isFlagWord(word); }

bool isItemWord(const Text& word) {
  const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(word);
  return item && item->type;
}

void bookFlags(const MC_ActionOne_D& node) {
  SaveData& save = *ManageSave::GI()->SD;
  for (const Text& word : node.rewardName) {
    if (word.has(kSetFlag)) save.AddFuBenCondi(word.replace(kSetFlag, "副本_"));
    if (word.has(kClearFlag)) save.RemoveFuBenCondi(word.replace(kClearFlag, "副本_"));
  }
}

bool isDrawnByServer(const MC_ActionOne_D& node) { return node.rewardRand || node.f_pk_id; }

std::vector<NodeReward> listRewards(const MC_ActionOne_D& node, const Text& person) {
  std::vector<NodeReward> all;
  for (int i = 0; i < node.rewardName.count(); ++i) {
    all.push_back(
        {node, person, node.rewardName[i], node.rewardNum.get(i), node.rewardType.get(i)});
  }
  return all;
}

std::vector<NodeReward> drawRewards(const MC_ActionOne_D& node, const Text& person) {
  std::vector<NodeReward> drawn;
  int i = 0;
  for (const NodeReward& reward : listRewards(node, person)) {
    const int chance = node.rewardRand.get(i++);  // 0: certain
    if (chance == 0 || G_Fun::getIsRandIn(chance, 100)) drawn.push_back(reward);
  }
  return drawn;
}

double bookSureFriendship(const MC_ActionOne_D& node, const Text& person) {
  double change = 0;
  for (const NodeReward& reward : listRewards(node, person)) {
    if (reward.word == "好友度")
      change += ManageSave::GI()->AddFriend(person, toInt(reward.amount));
  }
  return change;
}

std::vector<NodeReward> drawReturnGift(const NodeReward& gift) {
  const auto carried = ManageCharacterAction::GI()->getActionByID(toText(toInt(gift.amount)), true);
  std::vector<NodeReward> drawn;
  if (!carried) return drawn;
  for (const NodeReward& one : drawRewards(*carried, gift.person)) {
    if (one.word != "好友给予")
      drawn.push_back({gift.node, one.person, one.word, one.amount, one.type});
  }
  return drawn;
}

int shiftStance(M_PData& pd, int by) {
  const int old = pd.m_uLiChang;
  pd.setLiChang(std::clamp(old + by, -100, 100));
  return pd.m_uLiChang - old;
}

Text objectionToStance(const M_PData& pd, int by) {
  if (by > 0 && pd.m_uLiChang >= 100) return "你的正义值已经满了。";
  return by < 0 && pd.m_uLiChang <= -100 ? "你的邪恶值已经满了。" : nullptr;
}

List<Text> objectionsToGains(M_PData& pd, const MC_ActionOne_D& node, const Text& person) {
  List<Text> objections = New;
  for (const NodeReward& reward : listRewards(node, person)) {
    if (reward.word == "关闭对话框") continue;
    if (isFlagWord(reward.word) && !changesFlag(reward.word)) continue;
    if (reward.word == "行动力" && toInt(reward.amount) <= 0) continue;
    const Text why = objectionTo({reward, pd, {}});
    if (!why) return {};
    if (!objections.has(why)) objections.add(why);
  }
  return hasPrice(node) && node.posTo.empty() ? objections : List<Text>();
}

bool isFightWord(const Text& word) {
  for (const char* one : {"战斗", "请教", "进攻据点", "被攻击", "围攻据点"}) {
    if (word == one) return true;
  }
  return false;
}

bool startsFight(const MC_ActionOne_D& node) {
  return bool(node.rewardName.find([](const Text& word) { return isFightWord(word); }));
}

bool isSubWindowWord(const Text& word) { return word == "子窗口" || word == "子窗口_跳转"; }
