// Founding, joining and leaving a players' sect, its posts, and what its officers decide.
#include <algorithm>

#include "base/page.h"
#include "data/game_tools.h"
#include "net/protocol/sect_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/community/chat.h"
#include "server/sects/sect_store.h"

namespace server::sects {
namespace {

Member needLeader(Call& c) {
  const Member member = needMember(c);
  if (member.post != sectPosts::kLeader) refuse("只有宗主可以这么做。");
  return member;
}

Member needFellow(const Member& asker, int account) {
  const std::optional<Member> other = membership(Account(account));
  if (!other || other->sect != asker.sect) refuse("此人不在本宗门。");
  return *other;
}

Ptr<ZM_BaseInfoRC> describeSect(const Sect& sect) {
  const Ptr<ZM_BaseInfoRC> info = New;
  info->zm_id = sect.id;
  info->zm_name = sect.name;
  info->yx_name = sect.study;
  info->lv = sect.level;
  info->ls = sect.stones;
  info->lq = sect.energy;
  info->fzd = sect.development;
  for (const Member& member : members(sect.id)) {
    ++info->numPD;
    if (!member.post) continue;
    const Ptr<ZM_BaseInfoOne> holder = New;
    holder->id = member.account;
    holder->name = Account(member.account).nick();
    holder->ft = powerOf(member);
    info->dicHX_PD.need(member.post).add(holder);
  }
  return info;
}

void foundSect(Call& c, const WS_ZM_CreateC& ask) {
  const SectNumbers& n = sectNumbers();
  needAncestorForSect(c);
  if (sectOf(c) != 0) refuse("你已经有宗门了。");
  if (G_Fun::getPD_JJ_Idx(c.player()) < n.foundingRealm) {
    refuse(format("修为到了{0}才能创立宗门。", XiuLianJingJie::GI()->realmWord(n.foundingRealm)));
  }
  if (ask.name.empty() || ask.name.length() > n.longestName) {
    refuse(format("宗门名称不能为空或者大于{0}个字。", n.longestName));
  }
  checkNameCharacters(ask.name);
  if (sqlRow("SELECT 1 FROM sects WHERE name = ?", ask.name)) refuse(kNameTaken);
  c.take("灵石", n.foundingStones);
  const Sect sect = found(ask.name, c);
  c.log(format("你创立了【{0}】，宗门编号是{1}。", sect.name, sect.id));
  c.report("入宗门", 1, sect.name);
}

WS_ZM_JoinRC joinSect(Call& c, const WS_ZM_JoinC& ask) {
  needAncestorForSect(c);
  const Sect sect = needSect(ask.zm_id);
  if (const Text objection = objectionToJoining(sect, c)) {
    refuse(objection);
  }
  if (!ask.isCheck) {
    admit(sect.id, c);
    c.report("入宗门", 1, sect.name);
  }
  WS_ZM_JoinRC reply;
  reply.isCheck = ask.isCheck;
  reply.name = sect.name;
  return reply;
}

void removeMember(const Member& member) {
  sql("DELETE FROM sect_members WHERE account = ?", member.account);
  sql("INSERT OR REPLACE INTO sect_bans (sect, account, until) VALUES (?, ?, ?)", member.sect,
      member.account, now() + sectNumbers().banDays * kDay);
  if (!members(member.sect).empty()) return;
  sql("DELETE FROM sects WHERE id = ?", member.sect);
  sql("DELETE FROM sect_skills WHERE sect = ?", member.sect);
  sql("DELETE FROM sect_bans WHERE sect = ?", member.sect);
  chat::forget(chat::ofSect(member.sect).scope);
}

WS_ZM_LeaveRC leaveOrExpel(Call& c, const WS_ZM_LeaveC& ask) {
  const Member leaving = ask.isZhuChu ? needFellow(needLeader(c), ask.id) : needMember(c);
  if (leaving.post == sectPosts::kLeader) {
    if (ask.isZhuChu) refuse("宗主不能被逐出。");
    if (members(leaving.sect).size() > 1) refuse("请先把宗主之位传给别人。");
  }
  if (ask.isZhuChu) {
    chat::tell(Account(leaving.account),
               format("你被逐出了【{0}】。", needSect(leaving.sect).name));
    chat::announce(chat::ofSect(leaving.sect));  // he, too, asks for its lines, and gets no list
  }
  removeMember(leaving);
  WS_ZM_LeaveRC reply;
  reply.isZhuChu = ask.isZhuChu;
  reply.id = leaving.account;
  return reply;
}

WS_ZM_ChaKanRC viewSect(Call& c, const WS_ZM_ChaKanC& ask) {
  if (ask.checkID == 0 && sectOf(c) == 0) refuse("你还没有加入宗门。");
  const Sect sect = needSect(ask.checkID != 0 ? ask.checkID : sectOf(c));
  WS_ZM_ChaKanRC reply;
  reply.zm_rc = describeSect(sect);
  reply.min_ft = sect.leastPower;
  return reply;
}

// 1 for somebody who was here today; 0 for a resident.
int daysSinceSeen(const Member& member) {
  if (member.lastSeen == 0) return 0;
  return Account(member.account).isOnline() ? 1 : today() - dayOf(member.lastSeen) + 1;
}

WS_ZM_AllPD_RC listMembers(Call& c, const WS_ZM_AllPD_C& ask) {
  std::vector<std::pair<int, Member>> byPower;
  for (const Member& member : members(needSect(ask.zm_id).id)) {
    byPower.emplace_back(powerOf(member), member);
  }
  std::ranges::stable_sort(byPower, std::greater(), &std::pair<int, Member>::first);
  const int count = int(byPower.size());
  if (ask.page < 1) refuse(kBadRequest);
  const Page page(ask.page, count);
  if (page.number != ask.page) refuse("已经是最后一页");

  const std::optional<Member> asker = membership(c);
  WS_ZM_AllPD_RC reply;
  reply.page = ask.page;
  reply.isZongZhu = asker && asker->sect == ask.zm_id && asker->post == sectPosts::kLeader;
  for (int i = page.first; i < page.end; ++i) {
    const auto& [power, member] = byPower[i];
    const Ptr<WS_ZM_AllPD_One> row = New;
    row->id = member.account;
    row->nick = Account(member.account).nick();
    row->ft = power;
    row->gx = member.contribution;
    row->max_gx = member.contributionEver;
    if (reply.isZongZhu) row->loginDay = daysSinceSeen(member);
    reply.list.add(row);
  }
  return reply;
}

// The member who may take the post of a slot. He gives up the one that he holds.
Member needCandidate(const Member& leader, int account, int slot) {
  const Text post = ZM_PD_BaseC::getS(slot);
  if (!post) refuse(kBadRequest);
  const Member candidate = needFellow(leader, account);
  if (candidate.post == post) refuse(format("此人已经是{0}了。", post));
  if (candidate.account == leader.account) refuse("请先把宗主之位传给别人。");
  const auto held = std::ranges::count(members(leader.sect), post, &Member::post);
  const auto slots =
      std::ranges::count_if(sectPosts::kSlots, [&](Text one) { return one == post; });
  if (post != sectPosts::kLeader && held >= slots) refuse("这个职位没有空缺。");
  return candidate;
}

void appointMember(Call& c, Member leader, const WS_ZM_RenMianC& ask) {
  Member appointed = needCandidate(leader, ask.id, ask.idx);
  c.take("灵石", sectNumbers().appointmentStones);
  appointed.post = ZM_PD_BaseC::getS(ask.idx);
  store(appointed);
  chat::tell(Account(appointed.account), format("你被任命为{0}。", appointed.post));
  if (appointed.post != sectPosts::kLeader) return;
  leader.post = {};
  store(leader);
}

void dismissMember(const Member& leader, const WS_ZM_RenMianC& ask) {
  Member dismissed = needFellow(leader, ask.id);
  if (dismissed.post == sectPosts::kLeader) refuse("宗主不能被罢黜，只能传位。");
  if (!dismissed.post || dismissed.post != ZM_PD_BaseC::getS(ask.idx))
    refuse("此人不在这个职位上。");
  chat::tell(Account(dismissed.account), format("你不再是{0}了。", dismissed.post));
  dismissed.post = {};
  store(dismissed);
}

WS_ZM_RenMianRC changePost(Call& c, const WS_ZM_RenMianC& ask) {
  const Member leader = needLeader(c);
  if (!ask.isPre) {
    if (ask.isRenM) appointMember(c, leader, ask);
    else dismissMember(leader, ask);
  }
  WS_ZM_RenMianRC reply;
  reply.isPre = ask.isPre;
  reply.isRenM = ask.isRenM;
  reply.zm_rc = describeSect(needSect(leader.sect));
  return reply;
}

WS_ZM_GetNameRC nameCandidate(Call& c, const WS_ZM_GetNameC& ask) {
  WS_ZM_GetNameRC reply;
  reply.id = needCandidate(needLeader(c), ask.id, ask.idx).account;
  reply.idx = ask.idx;
  reply.nick = Account(reply.id).nick();
  return reply;
}

WS_ZM_JuanXianRC donateToSect(Call& c, const WS_ZM_JuanXianC& ask) {
  Member member = needMember(c);
  const int least = sectNumbers().stonesPerContribution;
  if (ask.num < least) refuse(format("捐献不能低于{0}个灵石。", least));
  c.take("灵石", ask.num);
  WS_ZM_JuanXianRC reply;
  reply.ls = ask.num;
  reply.gx = ask.num / least;
  Sect sect = needSect(member.sect);
  addStones(sect, reply.ls);
  addContribution(member, reply.gx);
  store(sect);
  store(member);
  return reply;
}

WS_ZM_KuoJianRC enlargeSect(Call& c, const WS_ZM_KuoJianC& ask) {
  Sect sect = needSect(needInCharge(c).sect);
  const Enlargement price = priceOfEnlarging(sect);
  // Whoever can't pay yet may still ask for the price.
  if (!ask.pre || sect.level >= sectNumbers().highestLevel) {
    if (const Text objection = tryToEnlarge(sect)) refuse(objection);
    store(sect);
  }
  WS_ZM_KuoJianRC reply;
  reply.pre = ask.pre;
  reply.ls = price.stones;
  reply.fzd = price.development;
  return reply;
}

void setLeastPower(Call& c, const WS_ZM_SetMinFT_C& ask) {
  Sect sect = needSect(needInCharge(c).sect);
  if (ask.ft < 0) refuse("战力要求不能是负数。");
  c.take("灵石", sectNumbers().leastPowerStones);
  sect.leastPower = ask.ft;
  store(sect);
}

// Only players can be reported, so a sect's name is reported through its leader. No typed name can
// equal the new one, which has a "·".
void renameSectOfReported(Account& reported) {
  const std::optional<Member> member = membership(reported);
  if (!member || member->post != sectPosts::kLeader) return;
  const Sect sect = needSect(member->sect);
  const Text name = format("无名宗·{0}", sect.id);
  if (sect.name == name) return;
  sql("UPDATE sects SET name = ? WHERE id = ?", name, sect.id);
  chat::post(chat::ofSect(sect.id),
             {.text = format("宗主被多人举报，本宗已改名为【{0}】。", name)});
  hooks::afterSectRenamed(sect.id, name);
}

const Feature kSectRequests("sect requests", [] {
  on(kZM_Create, foundSect);
  on(kZM_Join, joinSect);
  on(kZM_Leave, leaveOrExpel);
  on(kZM_ChaKan, viewSect);
  on(kZM_AllPD, listMembers);
  on(kZM_RenMian, changePost);
  on(kZM_GetName, nameCandidate);
  on(kZM_JuanXian, donateToSect);
  on(kZM_KuoJian, enlargeSect);
  on(kZM_SetMinFT, setLeastPower);
  hooks::afterMuted.add(renameSectOfReported);
});

}  // namespace
}  // namespace server::sects
