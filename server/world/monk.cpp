// What a hero chooses once at the temple: personality, stance and first talent (3303, 3307).
#include <algorithm>
#include <utility>

#include "base/type_of.h"
#include "core/tools.h"
#include "data/xing_ge_data.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/tian_fu_data.h"
#include "server/world/nodes.h"
#include "trade/rules/item_use.h"

namespace server {

struct MonkChoices : Record {
  bool hasChosenStance = false;
  FIELDS(MonkChoices, hasChosenStance)
};

namespace {

constexpr int kChosenStance = 10;

// Whether a button on the player's map makes this offer.
bool isMonksOffer(Call& c, const Text& offer) {
  const ManageCharacterAction& nodes = *c.map().m_oMCA;
  return std::ranges::any_of(
      openPaths(nodes, *ExplorePosDataManage::GI()->m_oData),
      [&](const NodePath& path) { return path.to->rewardName.has("僧人_右_" + offer); });
}

void needMonksOffer(Call& c, const Text& offer) {
  if (!isMonksOffer(c, offer)) refuse("僧人摇了摇头。");
}

void pushMonksWork(Call& c) {
  WS_FreeFlushTF_RC push;
  push.tf_d = c.player().m_oTF_D;
  c.push(kFreeFlushTF, push);
}

void appraisePersonality(Call& c) {
  needMonksOffer(c, "鉴定性格");
  Text& personality = c.player().m_oTF_D->m_sTF_XG;
  if (personality) refuse("看过了，施主是个" + personality + "的人。再看也还是。");
  const Ptr<XingGeDataOneD> drawn = G_Fun::getListRand(XingGeData::GI()->getDic().values());
  personality = drawn->name;
  pushMonksWork(c);
  const Text verdict = "施主是个" + drawn->name + "的人。";
  c.toast(verdict);  // his popup stays open, over the log
  c.log("僧人看了你半晌：“" + verdict + "这样的人贫僧见过一位：" + drawn->explain +
        "跟施主合得来的，是" + join(drawn->xg_like, "、") + "的人。”");
  c.report("鉴定性格");
}

void chooseStance(Call& c, const Text& side) {
  needMonksOffer(c, "选择立场_" + side);
  if (std::exchange(c.record<MonkChoices>().hasChosenStance, true)) {
    refuse("嘴上只能选一回，往后要看你怎么做。");
  }
  WS_FreeFlushLC_RC push;
  push.add_lc = side == "善" ? kChosenStance : -kChosenStance;
  shiftStance(c.player(), push.add_lc);
  c.push(kFreeFlushLC, push);
}

// A talent from elsewhere leaves him the choice, unless he is an heir, who was born with one. Only
// an heir has a portrait.
void chooseFirstTalent(Call& c, const Text& name) {
  if (!TianFuData::GI()->getDByName(name)) refuse(kBadRequest);
  needMonksOffer(c, name);
  const PD_TF_D& self = *c.player().m_oTF_D;
  for (const Text& known : self.learn_d->m_oHaveDic.keys()) {
    if (self.m_sTX || isMonksOffer(c, known)) refuse("你已经有天赋了。想换，去找住持。");
  }
  itemUse::learnTalent(*self.learn_d, name);
  pushMonksWork(c);
  c.report("天赋", 1, name);
}

WS_TA_JianDingTF_RC askMonk(Call& c, const WS_TA_JianDingTF_C& ask) {
  if (!ask.n) refuse(kBadRequest);
  if (ask.n == "性格") appraisePersonality(c);
  else if (ask.n == "善" || ask.n == "恶") chooseStance(c, ask.n);
  else chooseFirstTalent(c, ask.n);
  WS_TA_JianDingTF_RC reply;
  reply.n = ask.n;
  return reply;
}

void resetFirstTalent(Call& c) {
  Ptr<LearnSkill>& talents = c.player().m_oTF_D->learn_d;
  if (talents->m_oHaveDic.empty()) refuse("你还没有天赋。");
  if (talents->m_oHaveDic.count() > 1) refuse("拥有一个以上的天赋，不能再重置。");
  talents = New;
  pushMonksWork(c);
}

const Feature kMonk("monk", [] {
  on(kTA_JianDingTF, askMonk);
  on(kTA_ResetTF, resetFirstTalent);
  hooks::beforeSuccession.add([](Seat& seat) {
    seat.record<MonkChoices>().hasChosenStance = false;
    seat.player().setLiChang(0);
  });
});

}  // namespace
}  // namespace server
