// Giving and taking: each change is booked by the rule that the client's push handler calls.
#include <cmath>

#include "core/json.h"
#include "data/manage_explains.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/cultivation.h"
#include "server/frame/refusal.h"
#include "server/frame/seat.h"

namespace server {
namespace {

constexpr const char *kCopper = "铜钱", *kJade = "仙玉", *kActionPoints = "行动力";

// False for 0, with which there is nothing to do.
bool isCountToBook(double count) {
  if (!std::isfinite(count) || count < 0) refuse(kBadRequest);
  return count > 0;
}

void bookCopper(Seat& seat, double change, Tell tell) {
  M_PData& player = seat.player();
  const Seat own(seat.id(), seat.kind());
  player.saveTongQian(player.m_uTongQian + change);
  WS_FreeFlushPlayerTQ_RC body;
  body.now = player.m_uTongQian;
  if (tell == Tell::Shown) (change > 0 ? body.add : body.sub) = std::abs(change);
  if (tell != Tell::Silent) seat.push(kFreeFlushPlayerTQ, body);
}

void bookActionPoints(Seat& seat, double change, Tell tell) {
  M_PData& player = seat.player();
  // In hundredths, so that five times 0.6 is 3.
  player.setXDL(std::round((player.getXDL() + change) * 100) / 100);
  WS_FreeFlushXDL_RC body;
  body.isSuc = true;
  body.now = player.getXDL();
  if (tell == Tell::Shown && change > 0) body.add = toInt(change);
  if (tell == Tell::Shown && change < 0) body.sub = -change;
  if (tell != Tell::Silent) seat.push(kFreeFlushXDL, body);
}

double experienceOn(const M_PData& player, JJEnum track) {
  return track == JJEnum::炼体 ? player.m_uBodyExp : player.m_uXiuZhenExp;
}

void bookExperience(Seat& seat, JJEnum track, double change, bool isFull, Tell tell) {
  M_PData& player = seat.player();
  const bool isBody = track == JJEnum::炼体;
  const double total = experienceOn(player, track) + change;
  if (isBody) player.setBodyExp(total);
  else player.setXiuZhenExp(total);
  WS_FreeFlushJJ_RC body;
  body.s_e = seat.kind();
  body.isFull = isFull && tell == Tell::Shown;
  (isBody ? body.now_b : body.now_x) = total;
  // The client ignores a total of 0.
  if (tell == Tell::Shown || total == 0) (isBody ? body.add_b : body.add_x) = change;
  if (tell != Tell::Silent) seat.push(kFreeFlushJJ, body);
}

WS_FreeFlushGoods4GameRC goodsGained(const Text& name, double count, const Giving& how) {
  WS_FreeFlushGoods4GameRC body;
  body.name = name;
  body.add = count;
  body.lv = how.level;
  body.isBD = how.bound;
  body.isShowC = how.tell == Tell::Shown;
  return body;
}

}  // namespace

double Seat::count(const Text& name) {
  if (name == kJade) return jade();
  return name == kActionPoints ? player().getXDL() : player().getGoodsNum(name);
}

void Seat::give(const Text& name, double count, const Giving& how) {
  if (!isCountToBook(count)) return;
  if (name == kCopper) return giveCopper(count, how.tell);
  if (name == kJade) return giveJade(toInt(count), how.tell);
  if (name == kActionPoints) return giveActionPoints(toInt(count), how.tell);
  WS_FreeFlushGoods4GameRC body = goodsGained(name, count, how);
  body.baseN = split(name, "+").first();
  if (!ME::ManageExplains::GI()->getExplainByName(body.baseN)) {
    throw GameError("the catalogue has no " + name.str());
  }
  player().addGoods4Bag(name, count, {.lv = how.level, .isBD = how.bound});
  body.now = player().getGoodsNum(name);
  if (how.tell != Tell::Silent) push(kFreeFlushGoods4Game, body);
}

void Seat::givePiece(const Ptr<GoodsInfoData>& piece, const Giving& how) {
  M_PData& owner = player();
  const Seat own(id_, kind());
  if (owner.m_dicGoodsNum.has(piece->gi_id)) throw GameError("the piece is in the bag already");
  WS_FreeFlushGoods4GameRC body = goodsGained(piece->gi_id, piece->num, how);
  body.now = piece->num;
  body.lv = piece->lv;
  body.gid = G_Fun::getObToJosn(piece);
  owner.addGoods4Bag(piece->gi_id, piece->num, {.lv = piece->lv, .gi = piece, .isBD = how.bound});
  if (how.tell != Tell::Silent) push(kFreeFlushGoods4Game, body);
}

void Seat::take(const Text& name, double count, const Taking& how) {
  if (!isCountToBook(count)) return;
  if (name == kCopper) return takeCopper(count, how.tell);
  if (name == kJade) return takeJade(toInt(std::ceil(count)), how.tell);
  if (name == kActionPoints) return takeActionPoints(toInt(std::ceil(count)), how.tell);
  const Ptr<GoodsInfoData> held = player().m_dicGoodsNum.get(name);
  if (!held || held->num < count) refuse(name + "不足。");
  if (how.unboundOnly && held->num - held->bd_num < count) refuse("未绑定的" + name + "不足。");
  player().subGoods4Bags(name, count, !how.unboundOnly);
  WS_FreeFlushGoods4GameRC body;
  body.name = name;
  body.baseN = held->baseN;
  body.lv = held->lv;
  body.sub = count;
  body.now = player().getGoodsNum(name);
  body.isBD_Sub = !how.unboundOnly;
  body.isShowC = how.tell == Tell::Shown;
  if (how.tell != Tell::Silent) push(kFreeFlushGoods4Game, body);
}

void Seat::giveCopper(double count, Tell tell) {
  if (isCountToBook(count)) bookCopper(*this, count, tell);
}

void Seat::takeCopper(double count, Tell tell) {
  if (!isCountToBook(count)) return;
  if (player().m_uTongQian < count) refuse("铜钱不足。");
  bookCopper(*this, -count, tell);
}

void Seat::giveActionPoints(int count, Tell tell) {
  if (isCountToBook(count)) bookActionPoints(*this, count, tell);
}

void Seat::takeActionPoints(double count, Tell tell) {
  if (!isCountToBook(count)) return;
  if (player().getXDL() < count) refuse(format("行动力不足，需要{0}点。", count));
  bookActionPoints(*this, -count, tell);
}

double Seat::giveExperience(JJEnum track, double amount, Tell tell) {
  if (!isCountToBook(amount)) return 0;
  const double cap = cultivation::capOf(player());
  const double room = std::max(cap - experienceOn(player(), track), 0.0);
  const double gain = std::min(amount, room);
  bookExperience(*this, track, gain, amount >= room, tell);
  return gain;
}

void Seat::takeExperience(JJEnum track, double amount, Tell tell) {
  if (!isCountToBook(amount)) return;
  if (experienceOn(player(), track) < amount) refuse("经验不足。");
  bookExperience(*this, track, -amount, false, tell);
}

}  // namespace server
