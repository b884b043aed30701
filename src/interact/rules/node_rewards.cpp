#include "interact/rules/node_rewards.h"

#include <algorithm>

#include "base/number.h"
#include "core/session.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/xing_ge_data.h"
#include "interact/rules/word_key.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace {

struct Booking : NodeReward {
  M_PData& pd;
  BookedReward booked;
};

constexpr char kSetFlag[] = "副本添加_", kClearFlag[] = "副本删除_";

void bookItem(Booking& b) {
  const float count = std::max(1.f, b.amount);
  b.pd.addGoods4Bag(b.word, count, false, 1, "");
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
}

void bookExperience(Booking& b, JJEnum track) {
  const bool isBody = track == JJEnum::炼体;
  const auto row = XiuLianJingJie::GI()->getCanToJJ(b.pd.m_uJJ_Idx, false, true);
  const double own = isBody ? b.pd.m_uBodyExp : b.pd.m_uXiuZhenExp, cap = row ? row->to : 0;
  double gain = toInt(b.amount);
  b.booked.isCapped = !Session::isStory() && cap < own + b.amount;
  if (b.booked.isCapped) {
    gain = std::max(0.0, cap - own);
    ManageSave::GI()->SaveXiuLian(b.pd.getName(), track, cap);
  } else {
    b.booked.gained += " " + toText(b.amount) + (isBody ? " 炼体经验" : " 修真经验");
  }
  if (isBody) {
    b.pd.AddBodyExp(gain);
  } else {
    b.pd.AddXiuZhenExp(gain);
  }
}

struct BookingRow {
  WordKey key;
  void (*book)(Booking&);
};

constexpr BookingRow kBookings[] = {
    {isItemWord, bookItem},
    {"好友给予", bookGift},
    {"好友度", bookFriendship},
    {"铜钱", bookCopper},
    {"青竹帮帮众", [](Booking& b) { b.pd.AddChengHao(b.word); }},
    {"立场", [](Booking& b) { shiftStance(b.pd, toInt(b.amount)); }},
    {"行动力", bookActionPoints},
    {"恢复气血", [](Booking& b) { healFully(b.pd); }},
    {"恢复他人气血", healOthers},
    {"炼体增加", [](Booking& b) { bookExperience(b, JJEnum::炼体); }},
    {"修真增加", [](Booking& b) { bookExperience(b, JJEnum::修真); }},
    {"突破瓶颈", [](Booking& b) { b.pd.m_uJJ_Idx = toInt(b.amount); }},
};

}  // namespace

BookedReward bookReward(M_PData& pd, const NodeReward& reward) {
  Booking booking{reward, pd, {}};
  for (const BookingRow& row : kBookings) {
    if (row.key.matches(reward.word)) row.book(booking);
  }
  return booking.booked;
}

bool isBookedWord(const Text& word) {
  return hasRowFor(kBookings, word) || word.has(kSetFlag) || word.has(kClearFlag);
}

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

void shiftStance(M_PData& pd, int by) { pd.setLiChang(std::clamp(pd.m_uLiChang + by, -100, 100)); }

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
