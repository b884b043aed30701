// The card that others see of a player or of one of his companions (1801).
#include "net/protocol/ranking_messages.h"
#include "server/call.h"
#include "server/other_world/rooms.h"

namespace server {
namespace {

// What the card shows of a person, and what its battle values are computed from: nothing else of
// his bag, his arts or his affairs.
Ptr<M_PData> cardOf(const Ptr<M_PData>& person) {
  // The card starts as a new person and receives field by field what may be shown. Whatever isn't
  // copied here keeps its default, so a new field that affects battle values has to be added by
  // hand.
  Ptr<M_PData> card = New;
  card->setName(person->getName());
  card->isFeMale = person->isFeMale;
  card->m_uBodyExp = person->m_uBodyExp;
  card->m_uXiuZhenExp = person->m_uXiuZhenExp;
  card->m_uJJ_Idx = person->m_uJJ_Idx;
  card->m_uB_ZhiZi = person->m_uB_ZhiZi;
  card->m_uX_ZhiZi = person->m_uX_ZhiZi;
  card->m_oLS->ld_zz = person->m_oLS->ld_zz;
  card->m_oLS->lq_zz = person->m_oLS->lq_zz;
  card->m_uLiChang = person->m_uLiChang;
  card->m_uTongQian = person->m_uTongQian;
  // These are shared with the person and not cloned, so the card is for reading: a change made
  // through it would reach the save's own data.
  card->m_oJD = person->m_oJD;
  card->m_oZM_SK = person->m_oZM_SK;
  card->m_oWH_D = person->m_oWH_D;
  card->m_oTF_D = person->m_oTF_D;
  card->m_uXinJing = person->m_uXinJing;

  card->m_sWaiGong1 = person->m_sWaiGong1;
  card->m_sWaiGong2 = person->m_sWaiGong2;
  card->m_sWaiGong3 = person->m_sWaiGong3;
  card->m_sZhuNeiG = person->m_sZhuNeiG;
  card->m_sFuNeiG = person->m_sFuNeiG;
  for (const auto& [kind, arts] : person->m_dicPD_BagWG) {
    // Arts with idx -1 aren't in use. They are removed from a copy, so the person's own bag keeps
    // them.
    List<Ptr<PDWuGongData>> inUse = arts.copy();
    inUse.removeIf([](const Ptr<PDWuGongData>& art) { return art->idx == -1; });
    card->m_dicPD_BagWG.set(kind, inUse);
    for (const Ptr<PDWuGongData>& art : inUse) {
      if (person->m_dicPD_WG.has(art->lsName)) card->m_dicPD_WG.set(art->lsName, art->lsName);
      if (person->m_dicPD_NG.has(art->lsName)) card->m_dicPD_NG.set(art->lsName, art->lsName);
    }
  }

  card->m_dicPDED = person->m_dicPDED;
  for (const auto& [place, worn] : person->m_dicPDED) {
    // The worn piece is looked up among the person's goods and is the one thing taken from there
    // besides the spirit stones below. If it isn't found, the card has no entry for it.
    if (const auto piece = worn->getGID(person)) card->m_dicGoodsNum.set(worn->lsName, piece);
  }
  if (const auto stones = person->m_dicGoodsNum.get("灵石"))
    card->m_dicGoodsNum.set("灵石", stones);
  return card;
}

// Only those in his room see a descendant.
SaveDataE saveToShow(const Account& viewer, const Account& owner, bool wantsDescendant) {
  // The viewer's room is looked up first, then the owner in that same room. If either fails, or
  // the owner has no descendant, the ancestor's save is shown instead of a refusal.
  const std::optional<rooms::Member> he = wantsDescendant ? rooms::memberOf(viewer) : std::nullopt;
  const bool isRoomMate = he && rooms::member(he->room, owner.id());
  return isRoomMate && owner.hasSave(rooms::kDescendant) ? rooms::kDescendant : SaveDataE::YueKa_FS;
}

WS_FreeRK_One_PD_InfoRC showPlayerCard(Call& c, const WS_FreeRK_One_PD_InfoC& ask) {
  std::optional<Account> owner = Account::find(ask.id);
  // `saveToShow` falls back on this save, so an owner without it is refused before a seat is
  // opened.
  if (!owner || !owner->hasSave(SaveDataE::YueKa_FS)) refuse("没有这个人。");
  WS_FreeRK_One_PD_InfoRC reply;
  reply.id = ask.id;
  reply.sd_name = ask.sd_name;
  reply.isJB = ask.isJB;
  reply.isYJ = ask.isYJ;

  // The rows of a room's ranking don't set `isYJ`.
  const bool asksAsDescendant = c.isPlaying() && c.kind() == rooms::kDescendant;
  Seat seat(ask.id, saveToShow(c, *owner, ask.isYJ || asksAsDescendant));
  // Without `sd_name` the card is the owner's and the list is filled with his companions' names.
  // With it the list stays empty and the loop looks for that companion; a name not in the team
  // leaves `person` null.
  Ptr<M_PData> person = ask.sd_name ? nullptr : seat.save().m_oPlayer;
  reply.pd_sd_list = New;
  for (const Ptr<PDDuiWuData>& member : seat.player().getAryDW()) {
    if (!ask.sd_name) reply.pd_sd_list.add(member->n);
    else if (member->n == ask.sd_name) person = member->getPD();
  }
  if (!person) refuse("他的队伍里没有这个人。");
  reply.pd = cardOf(person);
  return reply;
}

const Feature kPlayerCards("player cards", [] {
  on(kFreeRK_One_PD_Info, {.needs = Needs::Account}, showPlayerCard);
});

}  // namespace
}  // namespace server
