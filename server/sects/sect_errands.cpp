// The ground of a players' sect, and its errands.
#include "server/sects/sect_errands.h"

#include <algorithm>
#include <cmath>

#include "activities/rules/task_system.h"
#include "base/number.h"
#include "base/type_of.h"
#include "core/random.h"
#include "core/tools.h"
#include "craft/rules/lian_qi_ma.h"
#include "craft/rules/lj_gen.h"
#include "data/game_data_load.h"
#include "data/goods_info_data.h"
#include "data/manage_explains.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/task_messages.h"
#include "server/accounts/privileges.h"
#include "server/goods/bag.h"
#include "server/goods/spirit_pool.h"
#include "server/sects/sect_store.h"
#include "server/trials/trials.h"
#include "server/world/nodes.h"
#include "server/world/tasks.h"

namespace server::sects {

struct SectErrandKind : Record {
  int jade = 0;                      // pieces of 灵玉 that stand in for the goods
  List<Dic<Text, int>> goods = New;  // for each realm: the choices, with their counts
  FIELDS(SectErrandKind, jade, goods)
};

struct SectErrandKinds : Record {
  Dic<Text, Ptr<SectErrandKind>> byType = New;
  FIELDS(SectErrandKinds, byType)
};

struct SectErrandBook : Record {
  Dic<Text, Ptr<FB_CostN>> open = New;  // by type
  Dic<Text, int> doneOnDay = New;       // the last few days, by their numbers
  FIELDS(SectErrandBook, open, doneOnDay)
};

namespace {

constexpr const char *kCommonErrand = "宗门", *kPieceErrand = "宗门-神兵";
constexpr const char* kHandInWord = "宗门给予";
constexpr int kErrandDaysKept = 7;

const SectErrandKind& errandKind(const Text& type) {
  return *numbers<SectErrandKinds>("sect_errands").byType[type];
}

const Dic<Text, int>& errandChoices(Seat& seat, const Text& type) {
  return errandKind(type).goods[bag::realmServed(seat) - 1];
}

// Never the same goods twice in a row, where there is a choice.
void drawSectErrand(Seat& seat, FB_CostN& errand) {
  const Dic<Text, int>& choices = errandChoices(seat, errand.special_type);
  List<Text> names = choices.keys();
  if (names.count() > 1) names.remove(errand.costName.get(0));
  const Text name = names[chance::next(0, names.count())];
  errand.costName = {name};
  errand.costNum = List<int>{choices[name]};
  errand.jj_idx = bag::realmServed(seat);
  errand.create_t = now();
}

int errandsLeft(Seat& seat, int day) {
  const int done = day == today() ? tasks::errandsToday(seat)
                                  : seat.accountRecord<SectErrandBook>().doneOnDay.get(toText(day));
  return TaskSystem::kErrandsADay - done;
}

void needErrandsLeft(Seat& seat, int count) {
  if (count <= errandsLeft(seat, today())) return;
  refuse(format("宗门任务一天最多完成{0}次。", TaskSystem::kErrandsADay));
}

// Books what errands bring besides their nodes' rewards, and returns the contribution gained.
int bookErrands(Seat& seat, int count, int day) {
  Dic<Text, int>& days = seat.accountRecord<SectErrandBook>().doneOnDay;
  for (const Text& earlier : days.keys()) {
    if (G_Fun::String2Int(earlier) < day - kErrandDaysKept) days.remove(earlier);
  }
  days.need(toText(day)) += count;
  if (day == today()) tasks::countErrands(seat, count);

  Member member = needMember(seat);
  Sect sect = needSect(member.sect);
  const double rate = privileges::rateOf(seat, privileges::kContributionRate);
  const int gain = count * toInt(std::round(sectNumbers().errandContribution * rate));
  addContribution(member, gain);
  addErrands(sect, count);
  store(member);
  store(sect);
  hooks::afterSectErrands(seat, count);
  return gain;
}

void tellContribution(Seat& seat, int gain) { seat.log(format("你获得了 {0} 宗门贡献", gain)); }

// The template of the common errand, for errands that are done away from the ground.
const MC_ActionOne_D& commonErrandNode() {
  static const Ptr<MC_ActionOne_D> node =
      G_Fun::loadTable<MC_Action_D>(
          format("/100/config_character_action_100_{0}.json", kSectGroundId))
          ->data.values()
          .find([](const Ptr<MC_ActionOne_D>& one) { return one->special_type == kCommonErrand; });
  return *node;
}

void payCommonErrands(Seat& seat, int count, Tell tell) {
  Dic<Text, double> sums = New;
  for (int i = 0; i < count; ++i) {
    for (const NodeReward& reward : drawRewards(commonErrandNode(), {})) {
      sums.need(reward.word) += reward.amount;
    }
  }
  for (const auto& [name, sum] : sums) seat.give(name, sum, {.tell = tell});
}

Text keyOfHandedPiece(Seat& seat, const Text& key, const Text& wanted) {
  const bag::Held piece = bag::held(seat, key);
  const Ptr<LianQiOne_D> recipe =
      piece.item->gi_id ? LianQi_Ma::GI()->getByGI_ID(piece.item->gi_id, piece.item->gi_type)
                        : nullptr;
  if (!recipe || recipe->name != wanted) refuse(format("宗门要的是炼制出来的{0}。", wanted));
  bag::refuseIfWorn(seat, piece);
  return piece.key;
}

// Puts the errand's goods, the chosen piece or 灵玉 in place of the table's costs.
void chargeSectErrand(NodeRun& run) {
  if (!run.path.to->rewardName.has(kHandInWord)) return;
  const Ptr<FB_CostN> errand = openErrand(run.c, *run.path.to);
  needErrandsLeft(run.c, 1);
  const Text& wanted = errand->costName[0];
  WS_FreeFB_RunOneRC offer;
  offer.tb->tb_idx = errand->jj_idx;
  offer.tb->tb_num = errandKind(errand->special_type).jade;

  run.costs = {};
  if (run.ask.is_tb) {
    const Ptr<explainsData> jade = ME::ManageExplains::GI()->getTypeList("灵玉").find(
        [&](const Ptr<explainsData>& one) { return one->JJ_Idx == errand->jj_idx; });
    if (run.c.count(jade->name) < offer.tb->tb_num) refuse(jade->name + "不足。");
    run.costs.goods.set(jade->name, offer.tb->tb_num);
  } else if (!errand->special_type.has(kPieceErrand)) {
    run.costs.goods.set(wanted, errand->costNum[0]);
    if (!canAfford(run.c.player(), run.costs)) {
      refuse(format("宗门需要{0}个{1}，你的不够。", errand->costNum[0], wanted), offer);
    }
  } else if (run.ask.zb_n) {
    run.costs.goods.set(keyOfHandedPiece(run.c, run.ask.zb_n, wanted), 1);
  } else {
    offer.zb_n = wanted;
    run.question = make<WS_FreeFB_RunOneRC>(offer);
  }
}

// The word's amount is the node with the errand's rewards.
void finishSectErrand(Seat& seat, const NodeReward& word) {
  const Ptr<FB_CostN> errand = openErrand(seat, word.node);
  ++errand->times;
  drawSectErrand(seat, *errand);
  bookNode(seat, *seat.map().m_oMCA->getActionByID(toText(toInt(word.amount))), word.person);
  tellContribution(seat, bookErrands(seat, 1, today()));
}

// The mean essence of what a common errand of his realm asks for.
Dic<Text, int> essenceOfErrand(Seat& seat) {
  const Dic<Text, int>& choices = errandChoices(seat, kCommonErrand);
  Dic<Text, int> essence = New;
  for (const char* element : Game_LJ::kElements) {
    double sum = 0;
    for (const auto& [name, count] : choices) {
      sum += count * Game_LJ::LJ_Gen::GI().getD4Name(name)->get(element);
    }
    if (sum > 0) essence.set(element, toInt(std::ceil(sum / choices.count())));
  }
  return essence;
}

void needSectTask(Call& c, const Text& name) {
  if (name != TaskSystem::kSectTask) refuse("该任务不能一键完成。");
  needMember(c);
}

WS_TS_OneKeyInfoRC quoteErrands(Call& c, const WS_TS_OneKeyInfoC& ask) {
  needSectTask(c, ask.name);
  needErrandsLeft(c, 1);
  WS_TS_OneKeyInfoRC reply;
  reply.dic_wg_avg = essenceOfErrand(c);
  reply.nowT = tasks::errandsToday(c);
  return reply;
}

void doErrandsByEssence(Call& c, const WS_TS_OneKeyCompleteC& ask) {
  needSectTask(c, ask.name);
  if (ask.num < 1) refuse("数量不对。");
  needErrandsLeft(c, ask.num);
  spiritPool::take(c, essenceOfErrand(c), ask.num);
  payCommonErrands(c, ask.num, Tell::Shown);
  tellContribution(c, bookErrands(c, ask.num, today()));
}

const Feature kSectErrands("sect errands", [] {
  on(kZM_In, [](Call& c) { needMember(c); });
  trials::addKind({.name = "sect ground",
                   .owns = [](const Text& id) { return id == kSectGroundId; },
                   .begin = [](Call& c, trials::Run&) { needMember(c); },
                   .skipsCheckCode = true});
  hooks::beforeNode.add(chargeSectErrand);
  onNodeWord(kHandInWord, finishSectErrand);

  on(kTS_OneKeyInfo, quoteErrands);
  on(kTS_OneKeyComplete, doErrandsByEssence);
  hooks::beforeTaskTaken.add([](Seat& seat, const Text& task) {
    if (task == TaskSystem::kSectTask) needMember(seat);
  });

  // `server errand 宗门 灵草 2` makes this the open errand of a type.
  onTestOrder("errand", [](Account& account, const Text& line) {
    const List<Text> words = split(line, " ");
    MC_ActionOne_D node;
    node.special_type = words[0];
    Seat seat(account.id());
    const Ptr<FB_CostN> errand = openErrand(seat, node);
    errand->costName = {words[1]};
    errand->costNum = List<int>{G_Fun::String2Int(words[2])};
    return Text();
  });
});

}  // namespace

bool isAskedFor(const Text& goods) {
  for (const auto& [type, kind] : numbers<SectErrandKinds>("sect_errands").byType) {
    for (const Dic<Text, int>& choices : kind->goods) {
      if (choices.has(goods)) return true;
    }
  }
  return false;
}

Ptr<FB_CostN> openErrand(Seat& seat, const MC_ActionOne_D& node) {
  needMember(seat);
  Ptr<FB_CostN>& errand = seat.accountRecord<SectErrandBook>().open.need(node.special_type);
  if (!errand) {
    errand = New;
    errand->special_type = node.special_type;
    drawSectErrand(seat, *errand);
  }
  // The common errand is told with the count of the day, the others with their own.
  if (node.special_type == kCommonErrand) errand->times = tasks::errandsToday(seat);
  return errand;
}

void giveUpErrand(Seat& seat, const MC_ActionOne_D& node, int most) {
  const Ptr<FB_CostN> errand = openErrand(seat, node);
  seat.daily("sect errands given up").use(most, "今天放弃的次数已经用完。");
  drawSectErrand(seat, *errand);
}

int doErrandsWithoutGoods(Seat& seat, int count, int time) {
  const int day = std::min(dayOf(time), today());
  count = actsInSect(seat) ? std::min(count, errandsLeft(seat, day)) : 0;
  if (count < 1) return 0;
  payCommonErrands(seat, count, Tell::Quiet);
  bookErrands(seat, count, day);
  return count;
}

}  // namespace server::sects
