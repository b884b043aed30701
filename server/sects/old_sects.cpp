// The five old sects. Sect, contribution and reputation lie in the player's record; friendships and
// the day's gains lie beside his save.
#include <algorithm>

#include "base/number.h"
#include "base/type_of.h"
#include "community/rules/zm_cs.h"
#include "data/manage_explains.h"
#include "interact/rules/mc_action.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/world_sect_messages.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/zm_npc_ma.h"
#include "server/goods/bag.h"
#include "server/sects/sects.h"
#include "server/trials/trials.h"

namespace server {

// What the master gives for a bow, from this friendship on. "{0}" in a name is the sect's element.
struct BowGift : Record {
  int friendship = 0;
  Dic<Text, int> goods = New;
  FIELDS(BowGift, friendship, goods)
};

// assets/server/old_sects.json
struct OldSectNumbers : Record {
  int bowContribution = 0, taskContribution = 0, taskReputation = 0, errandReputation = 0;
  int contributionADay = 0, reputationADay = 0;
  List<Ptr<BowGift>> bowGifts = New;  // by rising friendship
  List<Text> walkTasks = New;         // the nodes of the daily walk that complete a task
  FIELDS(OldSectNumbers, bowContribution, taskContribution, taskReputation, errandReputation,
         contributionADay, reputationADay, bowGifts, walkTasks)
};

namespace {

const OldSectNumbers& oldSectNumbers() { return numbers<OldSectNumbers>("old_sects"); }

const ZM_NPC_OneD& needOldSect(Seat& seat) {
  const Ptr<ZM_NPC_OneD> sect = ZM_NPC_Ma::GI().sectOf(seat.player());
  if (!sect) refuse("你尚未加入宗门。");
  return *sect;
}

// The friendship with the holder of a post that the client has named.
int friendshipWithPost(Seat& seat, const Text& post) {
  needOldSect(seat);
  if (!ZM_CS::getZM_NPC_D4Name(post)) refuse("门派里没有这个人。");
  return seat.record<DB_ZM_NPC_D>().getF(post);
}

int contributionLeftToday(const DB_ZM_NPC_D& book) {
  const int gained = dayOf(book.flushGX_T) == today() ? book.dayAddGX : 0;
  return std::max(0, oldSectNumbers().contributionADay - gained);
}

int reputationLeftToday(const DB_ZM_NPC_D& book) {
  const int gained = dayOf(book.flushSW_T) == today() ? book.dayAddSW : 0;
  return std::max(0, oldSectNumbers().reputationADay - gained);
}

void pushOldSectStanding(Seat& seat, int contributionGained = 0) {
  WS_FreeFlushZM_NPC_D_RC standing;
  standing.add_gx = contributionGained;
  standing.now_gx = seat.player().m_oZM_NPC_D->zm_gx;
  standing.now_sw = seat.player().m_oZM_NPC_D->zm_sw;
  seat.push(kFreeFlushZM_NPC_D, standing);
}

// Books as much as the day has left; nothing for somebody in no old sect.
void gainInOldSect(Seat& seat, int contribution, int reputation) {
  if (!ZM_NPC_Ma::GI().sectOf(seat.player())) return;
  auto& book = seat.record<DB_ZM_NPC_D>();
  contribution = std::min(contribution, contributionLeftToday(book));
  reputation = std::min(reputation, reputationLeftToday(book));
  if (contribution == 0 && reputation == 0) return;
  if (dayOf(book.flushGX_T) != today()) book.dayAddGX = 0;
  if (dayOf(book.flushSW_T) != today()) book.dayAddSW = 0;
  book.flushGX_T = book.flushSW_T = now();
  book.dayAddGX += contribution;
  book.dayAddSW += reputation;
  seat.player().m_oZM_NPC_D->zm_gx += contribution;
  seat.player().m_oZM_NPC_D->zm_sw += reputation;
  pushOldSectStanding(seat, contribution);
}

// The client sets and clears `zm_n` by itself.
void joinOldSect(Call& c, const WS_ZM_NPC_JoinC& ask) {
  if (ZM_NPC_Ma::GI().sectOf(c.player())) refuse("你已经拜入门派了。");
  const Ptr<ZM_NPC_OneD> sect = ZM_NPC_Ma::GI().getDByName(ask.zm_n);
  if (!sect) refuse("没有这个门派。");
  if (!sect->admits(c.player())) {
    refuse("你的资质和境界都还不够。\n五行资质可以请欧阳立鉴定。");
  }
  c.player().m_oZM_NPC_D->zm_n = sect->name;
  c.report("入门派", 1, sect->name);
}

void leaveOldSect(Call& c) {
  needOldSect(c);
  auto& book = c.record<DB_ZM_NPC_D>();
  if (dayOf(book.leaveT) == today()) refuse("一天只可离开一次宗门。");
  book.leaveT = now();
  book.dic_npc_d = New;
  PD_ZM_NPC_D& standing = *c.player().m_oZM_NPC_D;
  standing.zm_n = {};
  standing.zm_gx = 0;
  standing.zm_sw /= 2;
  pushOldSectStanding(c);
}

void bowToOldMaster(Call& c) {
  const ZM_NPC_OneD& sect = needOldSect(c);
  c.dailyOfSave("bows").use(1, "今天已经请过安了，零点以后再来。");
  const int friendship = friendshipWithPost(c, ZM_CS::kMaster);
  Dic<Text, int> goods;
  for (const Ptr<BowGift>& gift : oldSectNumbers().bowGifts) {
    if (friendship >= gift->friendship) goods = gift->goods;
  }
  for (const auto& [name, count] : goods) c.give(format(name, sect.wuhang), count);
  gainInOldSect(c, oldSectNumbers().bowContribution, 0);
  c.report("请安");
}

// The client raises the art on the reply.
WS_ZM_NPC_XueXiRC learnFromOfficer(Call& c, const WS_ZM_NPC_XueXiC& ask) {
  const int friendship = friendshipWithPost(c, ask.zw);
  const Ptr<explainsData> art = ME::ManageExplains::GI()->getExplainByName(ask.n);
  const Ptr<ZM_NPC_ED_D> lesson = art ? art->zm_npc_ed_d : nullptr;
  if (!lesson || lesson->wh != needOldSect(c).wuhang) refuse("本门没有这门功法。");
  const ZM_NPC_ED_SW_D& terms = *lesson->sw_d;
  if (terms.zhiwei != ask.zw) refuse(format("这门功法要向{0}请教。", terms.zhiwei));

  M_PData& pupil = c.player();
  PD_ZM_NPC_D& standing = *pupil.m_oZM_NPC_D;
  const int next = sectLessons::levelOf(pupil, art->name) + 1;
  if (const Text why = sectLessons::objectionToOfficersLesson(*art, pupil, friendship)) refuse(why);

  bag::takeStonesBoundFirst(c, lesson->need_ls(next));
  standing.zm_gx -= lesson->NeedGX(next);
  pushOldSectStanding(c);
  c.record<DB_ZM_NPC_D>().addF(ask.zw, -terms.sub_f);
  sectLessons::teachArt(pupil, art->name);
  c.report("学功法", 1, art->name);
  WS_ZM_NPC_XueXiRC reply;
  reply.sub_f = terms.sub_f;
  return reply;
}

WS_ZM_NPC_ZengSongRC giveAntiques(Call& c, const WS_ZM_NPC_ZengSongC& ask) {
  const int friendship = friendshipWithPost(c, ask.zw);
  const int worth = ZM_CS::ZengSong4F(ask.zw, ask.n);
  if (worth < 1) refuse(ask.zw + "看不上这件东西。");
  if (friendship >= ZM_CS::kMostFriendship) refuse("好友度已经满了。");
  bag::checkedCount(ask.num, ZM_CS::mostPieces(worth, friendship, toInt(c.count(ask.n))));
  c.take(ask.n, ask.num);
  auto& book = c.record<DB_ZM_NPC_D>();
  book.addF(ask.zw, worth * ask.num);
  WS_ZM_NPC_ZengSongRC reply;
  reply.addF = book.getF(ask.zw) - friendship;
  return reply;
}

void countWalkTask(Seat& seat, const MC_ActionOne_D& node) {
  const OldSectNumbers& terms = oldSectNumbers();
  if (!terms.walkTasks.has(node.id)) return;
  if (const trials::Run* run = trials::runOf(seat); run && run->kind == trials::kWalk) {
    gainInOldSect(seat, terms.taskContribution, terms.taskReputation);
  }
}

const Feature kOldSects("old sects", [] {
  on(kZM_NPC_Join, joinOldSect);
  on(kZM_NPC_Leave, leaveOldSect);
  on(kZM_NPC_KeTou, bowToOldMaster);
  on(kZM_NPC_XueXi, learnFromOfficer);
  on(kZM_NPC_ZengSong, giveAntiques);
  on(kZM_NPC_Friend, [](Call& c, const WS_ZM_NPC_FriendC& ask) {
    WS_ZM_NPC_FriendRC reply;
    reply.f = friendshipWithPost(c, ask.n);
    return reply;
  });
  on(kZM_NPC_GetD, [](Call& c) {
    needOldSect(c);
    WS_ZM_NPC_GetD_RC reply;
    reply.d = make<DB_ZM_NPC_D>(c.record<DB_ZM_NPC_D>());
    return reply;
  });
  on(kZM_NPC_DayGetInfo, [](Call& c, const WS_ZM_NPC_DayGetInfoC& ask) {
    needOldSect(c);
    const auto& book = c.record<DB_ZM_NPC_D>();
    WS_ZM_NPC_DayGetInfoRC reply;
    reply.can_get_v = ask.is_sw ? reputationLeftToday(book) : contributionLeftToday(book);
    return reply;
  });
  hooks::afterNode.add(countWalkTask);
  hooks::afterSectErrands.add([](Seat& seat, int count) {
    gainInOldSect(seat, 0, count * oldSectNumbers().errandReputation);
  });
});

}  // namespace
}  // namespace server
