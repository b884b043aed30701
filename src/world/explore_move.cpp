// How the player gets from place to place, and what holds him back.
#include "activities/rules/illusion.h"
#include "base/log.h"
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "editor/em_control.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

bool ExploreManage::goToPos(Vec2 pos, const MoveHow& how) {
  ExploreMap& layer = *m_oKuangParent;
  const Text key = getPosS(pos);
  // On a new map there is nowhere yet that he could come from.
  const bool isHere = bool(m_oSelKuang);
  if (isHere) {
    if (m_oSelKuang->getD()->over_to_pos && layer.isRunPosMove()) return false;
    if (how.isCheckSame && pos == m_vNowPos) return false;
    if (isStopByCharacter(pos)) return false;
    if (how.isCheckMoveTo && (isStopByHJ(pos) || isStopByMoveTo(pos))) return false;
  }
  if (how.isCheckStop && CheckStopAction("")) return false;
  if (layer.isAni()) return false;
  const Ref<ExploreKuangClick> cell = m_dicKuang.get(key);
  if (!cell && KV::GI().isAutoTest) return false;
  if (!Manage::isStory()) HideKuang(pos);
  if (!cell) {
    logWarning("no place at " + key.str());
    return false;
  }
  if (m_oSelKuang) m_oSelKuang->setUnSel();
  m_oSelKuang = cell;
  m_oPlaceL->setText(cell->getD()->description);
  m_oPlaceNameL->setText(cell->getD()->name);
  if (!how._a || how.isForceShowNPC || !how.isAni) enterPlace(*cell);
  layer.LookAtGo(cell.get(), how.isAni, how._a, how.delay, how.time);
  cell->setSel();
  if (FuBenD_Ma::GI()->isOneStepShowMap() && !how.isAuto) HideKuangShow2(m_vNowPos, pos);
  m_vNowPos = pos;
  if (const Ref<EM_Control> editor = EM_Control::GI()) editor->GoToPos(pos);
  return true;
}

void ExploreManage::enterPlace(ExploreKuangClick& cell) {
  const Ptr<ExploreOne_D>& place = cell.getD();
  const Text key = getPosS(cell.getPos());
  if (m_dicFirstEnter.tryAdd(key, true) && place->firstEnterText) {
    ChatWindow::addText(ChatWindow::getRoleSayS(place->name, place->firstEnterText));
  }
  showNPC(key, true);
}

bool ExploreManage::isStopByCharacter(Vec2 to) const {
  if (KV::GI().isTest) return false;
  const List<Ptr<ExplorePosC_One_D>> stops = m_dicStopPosC_D.get(getStopPosS(m_vNowPos, to));
  if (stops.empty()) return false;
  showToast(stops[0]->name + "拦住了你");
  return true;
}

bool ExploreManage::isStopByHJ(Vec2 to) const {
  if (to == Vec2() || to == m_vNowPos || m_vNowPos == Vec2()) return false;
  if (KV::GI().isTest || !F_HuanJing::isHJ()) return false;
  const Ref<ExploreKuangClick> from = m_dicKuang.get(getNowPosS());
  const Ref<ExploreKuangClick> next = m_dicKuang.get(getPosS(to));
  if (!from || !next || from->getNum() == 0 || next->getNum() == 0) return false;
  showToast("你需处理当前事务");
  return true;
}

bool ExploreManage::isStopByMoveTo(Vec2 to) const {
  for (const Ptr<ExplorePosClass>& way : m_dicMovePath.get(getNowPosS())) {
    if (way->toPos == to) return false;
  }
  return true;
}

Ptr<ExplorePosC_One_D> ExploreManage::getHolder() const {
  Ptr<ExplorePosC_One_D> first;
  for (const Ptr<ExplorePosC_One_D>& one : m_listStopActions) {
    if (!first || one->StopPriority > first->StopPriority) first = one;
  }
  return first;
}

bool ExploreManage::CheckStopAction(const Text& s) {
  const Ptr<ExplorePosC_One_D> first = getHolder();
  if (KV::GI().isTest || s == "查看此地" || !first) return false;
  for (const Ptr<ExplorePosC_One_D>& one : m_listStopActions) {
    if (one->name == s) return false;
  }
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  const bool own = player && first->name == player->getName();
  showToast(own ? Text("你在这里还有事要处理") : first->name + "拦住了你");
  return true;
}

void ExploreManage::ResetMapAni() {
  ExploreKuangClick::SetAni(false);
  if (m_oKuangParent) m_oKuangParent->ForceStopAni();
}

namespace {

struct Start {
  bool moves = true;
  Vec2 pos = {};
  bool isCheckStop = true, isAni = false;
};

// Where the days of a chapter's part begin.
Start startOf(const Ptr<PlayerMoveC>& move) {
  const int part = Manage::m_uChapterPart;
  switch (Manage::m_uNowChapter) {
    case 1:
      if (KV::GI().isTest) return {.pos = {2, 4}, .isAni = true};
      return {.pos = {0, -8}};
    case 2:
      if (part == 1) return {.pos = {1, -2}, .isCheckStop = false};
      return {.pos = {0, part == 3 ? -3.f : 0.f}};
    case 3:
      if (part == 1) return {.pos = {-1, 2}};
      return {.moves = part >= 2 && part <= 5};
    case 100: {
      if (onlinePart::isHome(part) || part == onlinePart::kRanking) return {};
      if (part == onlinePart::kWorldMap) {
        const Ptr<ShiLiData> own = ManageSave::GI()->getSLD_ByName(Manage::m_sNickName);
        if (own && own->BaseCampPosS) return {.pos = CellKey::getVecFromS(own->BaseCampPosS)};
        // Nowhere: the first place of the map will do.
        return {.pos = {ExplorePosC_One_D::kNowhere, ExplorePosC_One_D::kNowhere}};
      }
      if (move && move->x != -10000) return {.pos = {float(move->x), float(move->y)}};
      return {.pos = {0, 4}};
    }
    default: return {.moves = false};
  }
}

}  // namespace

void ExploreManage::DayStart(const Ptr<PlayerMoveC>& move) {
  const bool hasCell = move && move->x != -10000 && move->y != -10000;
  if (hasCell) {
    goToPos({float(move->x), float(move->y)}, {.isAni = move->m_fDelayTime != 0,
                                               ._a = move->m_oEndCB,
                                               .delay = move->m_fDelayTime,
                                               .time = move->m_fMoveTime,
                                               .isCheckStop = true});
  }
  // Wherever he was sent, he must stand somewhere.
  if (!hasCell || !m_oSelKuang) {
    const Start start = startOf(move);
    if (!start.moves) return;
    Vec2 pos = start.pos;
    if (!m_dicKuang.has(getPosS(pos)) && !m_dicKuang.empty()) {
      logWarning("the day can't begin at " + getPosS(pos).str());
      pos = m_dicKuang.at(0).value->getPos();
    }
    goToPos(pos, {.isAni = start.isAni, .isCheckStop = start.isCheckStop});
  }
  if (FuBenD_Ma::GI()->isOneStepShowMap()) HideKuang2(m_vNowPos);
}
