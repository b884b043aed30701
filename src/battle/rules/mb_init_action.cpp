#include "battle/rules/mb_init_action.h"

#include "base/log.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/battles.h"
#include "battle/rules/mb_role_do_action.h"
#include "core/kv.h"

void MB_InitAction::init(Battles& manager, MB_RoleDoAction& roleDo) {
  mb = &manager;
  m_oRoleDo = &roleDo;
  bool isNew = KV::GI().isNewBattleUI;
  for (int i = 0; i < 5; ++i) {
    float y = isNew ? 300.f - 150.f * float(i) : 380.f - 195.f * float(i);
    if (!isNew && i >= 2) y = -10.f - 195.f * float(i - 2);
    m_ary_Left.push_back({isNew ? -311.f : -322.f, y});
    m_ary_Right.push_back({isNew ? 28.f : 77.f, y});
  }
}

void MB_InitAction::DestoryOver(const Ptr<MB_RecData>& record) {
  oRecData = record;
  m_ary_L_GO = New;
  m_ary_R_GO = New;
  m_dic_go = New;
  record->m_aryInitRoleD = New;
  for (Ptr<BattleRoleData> brd : record->m_aryRunRoleD) {
    initAry(brd->m_bIsLeft, brd);
    Fighters& side = brd->m_bIsLeft ? m_ary_L_GO : m_ary_R_GO;
    BattleRoleC& c = *side[brd->m_uIdx];
    c.m_oBRD->flushUI();
    record->m_aryInitRoleD.add(c.m_oInitData);
    setRoleIdx(c, brd->m_bIsLeft ? m_ary_Left : m_ary_Right);
  }
  UpdateTeamBuffUI();
  roleInitOver(m_ary_L_GO);
  roleInitOver(m_ary_R_GO);
  if (record->isAtStart()) {
    for (const Ptr<BattleRoleC>& c : m_ary_L_GO) c->init4BattleStart();
    for (const Ptr<BattleRoleC>& c : m_ary_R_GO) c->init4BattleStart();
  }
  for (const Ptr<BattleRoleData>& brd : record->m_aryRunRoleD) brd->m_oBRC->initEnd4Action();
  for (const auto& e : m_dic_go) e.value->updateMP();
  mb->announce(NC_Msg::allRoleInitOver, Ref<MB_InitAction>(this), sRecBattleName);
  RunBuff();
  if (!bRecIsBattleEnd && record->isImmediatelyEnd &&
      (!record->bIsBattleHaveView || record->isOnlyShow)) {
    batlleImmediatelyEndOne();
  }
}

void MB_InitAction::initAry(bool isLeft, const Ptr<BattleRoleData>& brd) {
  Ptr<BattleRoleC> c = New;
  c->m_sRecName = sRecBattleName;
  c->init(oRecData->bIsBattleHaveView ? mb->makeView(*c) : nullptr, brd, *this);
  (isLeft ? m_ary_L_GO : m_ary_R_GO).add(c);
}

void MB_InitAction::setRoleIdx(BattleRoleC& c, const std::vector<Vec2>& places) {
  if (FighterView* view = c.view()) view->placeAt(places[size_t(c.m_oBRD->m_uIdx)]);
}

void MB_InitAction::roleInitOver(const Fighters& list) {
  for (const Ptr<BattleRoleC>& c : list) {
    c->initOver();
    m_dic_go.add(c->m_oBRD->getD_Name(), c);
  }
}

void MB_InitAction::UpdateTeamBuffUI() {
  if (!oRecData->bIsBattleHaveView) return;
  mb->ResetTeamBuff();
  for (const auto& e : oRecData->m_dicTeamBuff) {
    mb->SetTeamBuffName(e.key, e.value->sub_name, e.value->m_uZhenQi);
  }
}

void MB_InitAction::RunBuff() {
  if (!oRecData->buf_dic) return;
  for (const auto& e : m_dic_go) {
    Dic<Text, Ptr<BR_Buff>> kept = oRecData->buf_dic.get(e.key);
    if (!kept) continue;
    BattleRoleC& c = *e.value;
    c.SetBuffDic(kept);
    for (const auto& buff : kept) {
      if (FighterView* v = c.view()) v->addBuff(buff.key);
      buff.value->setBRC(&c);
    }
    c.updateBuff();
  }
}

void MB_InitAction::onBR_Dead(BattleRoleData& brd) {
  if (!bIsAtOnce) logInfo(("onBR_Dead " + brd.getD_Name() + " " + brd.fActionV).str());
  // The winners prepare no further action.
  if (mb->getRoles(brd.m_bIsLeft, sRecBattleName, true).empty()) {
    return battleEnd(!brd.m_bIsLeft, false);
  }
  for (const Ptr<BattleRoleC>& c : mb->getAllRoles(sRecBattleName, true)) {
    c->m_oBRD->m_oBRDA->updataTargetD(brd);
  }
}

void MB_InitAction::battleEnd(bool left, bool isForceEnd) {
  if (bIsOver) return;
  bIsOver = true;
  bRecIsForceEnd = isForceEnd;
  if (!bIsAtOnce) {
    logInfo(format("battle {0} {1} is over, the left side won: {2}", sRecBattleName,
                   oRecData->sPAName, left)
                .str());
  }
  for (const auto& e : m_dic_go) e.value->setIsBattleEnd(true);
  oRecData->isLeftWin = left;
  Ref<MB_InitAction> self(this);
  mb->announce(NC_Msg::BattleEnd, self, self);
  mb->announce(NC_Msg::BattleEndOver, self, self);
}

bool MB_InitAction::runToNextTurn() {
  constexpr int kMaxTicks = 100001;
  bIsPause = false;
  for (int i = 0; i < kMaxTicks && !bIsPause && !bIsOver; ++i) mb->tick(*this);
  return bIsPause || bIsOver;
}

void MB_InitAction::batlleImmediatelyEndOne() {
  constexpr int kMaxTurns = 10000;
  bIsAtOnce = true;
  Ptr<MB_InitAction> alive(this);
  try {
    for (int turn = 0; !bRecIsBattleEnd && !bIsOver; ++turn) {
      if (turn == kMaxTurns || !runToNextTurn()) throw GameError("nobody can win");
    }
  } catch (const std::exception&) {
    logCaught("batlleImmediatelyEndOne");
    battleEnd(false, false);
  }
}

bool MB_InitAction::Check(const Fighters& list) const {
  for (const Ptr<BattleRoleC>& c : list) {
    if (c->getActionV() >= 1) return true;
  }
  return false;
}

void MB_InitAction::Run4NetShowV() {
  Fighters all = m_dic_go.values();
  all.sort(&Battles::SortSpeed);
  for (int pass = 0; pass < 100 && !Check(all); ++pass) {
    for (const Ptr<BattleRoleC>& c : all) {
      if (Check(all)) break;
      c->updateActionV4Net();
    }
  }
  for (const Ptr<BattleRoleC>& c : all) c->updateActionV();
}

void MB_InitAction::FlushRoleV() {
  for (const auto& e : m_dic_go) {
    e.value->updateHP();
    e.value->updateMP();
  }
}

MB_InitAction::Fighters MB_InitAction::getList(const Text& type) const {
  return type == "l" ? m_ary_L_GO : type == "r" ? m_ary_R_GO : Fighters();
}

Text MB_InitAction::getHP_S() const {
  Text out = "";
  for (const auto& e : m_dic_go) out += " " + e.key + " " + e.value->m_oBRD->hp;
  return out;
}
