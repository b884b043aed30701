// The way into a save, and from one port to the other.
#include "server/accounts/entry.h"

#include "base/type_of.h"
#include "core/cell_key.h"
#include "core/json.h"
#include "net/protocol/entry_messages.h"
#include "server/battle/fights.h"
#include "server/battle/versus.h"
#include "server/call.h"
#include "server/trials/trial_progress.h"
#include "server/world/tasks.h"

namespace server {
namespace {

// assets/server/ancestor.json
struct AncestorNumbers : Record {
  Ptr<M_PData> person;
  Dic<Text, double> goods;
  FIELDS(AncestorNumbers, person, goods)
};

constexpr Handling kBeforeSave{.needs = Needs::Account};

// Without an ancestor the reply has no save, and the client asks for one to be made.
WS_FreeFS_GetPD_RC fetchAncestor(Call& c) {
  WS_FreeFS_GetPD_RC reply;
  reply.m_oN_C = c.ticket();
  if (!c.hasSave(SaveDataE::YueKa_FS)) return reply;
  c.enter(SaveDataE::YueKa_FS);
  // Wounds end with a trial. The editor's map has no end but this one.
  if (!trials::runOf(c)) c.player().m_uPD_NowHP = c.player().m_uPD_NowMP = -1;
  reply.sd = c.saveText();
  reply.fb_c = trials::sceneOf(c);
  reply.rec_data = fights::runningRecord(c);
  return reply;
}

// An ancestor who exists is handed out as he is.
WS_FreeFS_InitPD_RC makeAncestor(Call& c) {
  if (c.port() != Port::Region) refuse(kBadRequest);
  if (!c.hasSave(SaveDataE::YueKa_FS)) {
    const Ptr<SaveData> save = newAncestor(c.nick());
    save->m_oBirthT = now();  // his popup counts his age from here
    c.createSave(SaveDataE::YueKa_FS, *save, kUpperWorld);
  }
  c.enter(SaveDataE::YueKa_FS);
  versus::noteStanding(c);
  WS_FreeFS_InitPD_RC reply;
  reply.sd = c.saveText();
  return reply;
}

WS_FreeChangeYJ_PreRC prepareChangeOfPort(Call& c, const WS_FreeChangeYJ_PreC& ask) {
  if (ask.isToFS && !c.hasSave(SaveDataE::YueKa_FS)) refuse("你并没有先祖飞升上界。");
  WS_FreeChangeYJ_PreRC reply;
  reply.isToFS = ask.isToFS;
  reply.m_oVC = c.ticket();
  return reply;
}

const Feature kEntry("entry", [] {
  on(kFreeFS_GetPD, kBeforeSave, fetchAncestor);
  on(kFreeFS_InitPD, kBeforeSave, makeAncestor);
  on(kFreeChangeYJ_Pre, kBeforeSave, prepareChangeOfPort);
  // Sent at every entry. There is no script update.
  on(kUpdate4Lua, kBeforeSave, [](Call&) {});
  on(kFreeInitSD_End, [](Call& c) {
    WS_FreeInitSD_EndRC reply;
    trials::resumeCompanionRun(c, reply);
    reply.ts_dic = tasks::stateOf(c);
    return reply;
  });
});

}  // namespace

Ptr<SaveData> newSaveFrom(const Ptr<M_PData>& model, const Text& factionName) {
  Ptr<SaveData> save = New;
  save->m_oPlayer = G_Fun::getObFromJosn<M_PData>(G_Fun::getObToJosn(model));
  save->m_oPlayer->setIsPlayer(true);
  Ptr<ShiLiData> faction = New;
  faction->BaseCampPosS = CellKey::getPosS(0, 0);
  faction->AddPD(factionName, faction->BaseCampPosS);
  save->m_dicShiLiD.add(factionName, faction);
  return save;
}

Ptr<SaveData> newAncestor(const Text& nick) {
  const auto& start = numbers<AncestorNumbers>("ancestor");
  Ptr<SaveData> save = newSaveFrom(start.person, nick);
  M_PData& ancestor = *save->m_oPlayer;
  ancestor.setName(nick);
  ancestor.learnFirstArts();
  for (const auto& [name, count] : start.goods) ancestor.addGoods4Bag(name, count);
  return save;
}

}  // namespace server
