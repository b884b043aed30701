#include "world/explore_kuang_click.h"

#include "activities/huan_jing_ma.h"
#include "activities/rules/illusion.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "editor/em_control.h"
#include "editor/em_ui_ma.h"
#include "engine/tween.h"
#include "ui/click_guide.h"
#include "world/explore_manage.h"
#include "world/map_widgets.h"
#include "world/rules/fu_ben.h"

namespace {

void stepSound() {
  Manage::StopPlayMusic();
  Manage::playerMusic("走路");
}

}  // namespace

void ExploreKuangClick::setD(const Ptr<ExploreOne_D>& d) {
  m_oData = d;
  m_sName = d->name;
  m_oLabel->setText(d->name);
}

Sprite* ExploreKuangClick::getSp() {
  if (!m_oSp) m_oSp = object()->get<Sprite>();
  return m_oSp.get();
}

void ExploreKuangClick::SetNumL(int n) {
  num = F_HuanJing::isHJ() && getPos() == Vec2() ? 0 : n;
  m_uNumL->setText(num == 0 ? Text("") : toText(num));
  showNum();
}

void ExploreKuangClick::showNum() {
  // Who is at the player's own place, the panel below shows.
  m_uNumL->object()->parent()->setActive(num != 0 && !here_);
}

void ExploreKuangClick::SetHideNumL(int n) {
  m_oHideNum = n;
  m_oHideL->object()->setActive(n != 0);
  m_oHideL->setText(toText(n));
}

void ExploreKuangClick::SetNumL_Color(const Colour& c) { m_uNumL->setColour(c); }

void ExploreKuangClick::SetIcon(const Text& s) {
  if (KV::GI().isNewUI) return;
  m_oIcon->object()->setActive(!s.empty());
  m_oIcon->setSprite(s);
  const float size = !ExploreManage::GI()->getIsWorldMap() ? 45 : isCityPosS() ? 32 : 40;
  m_oIcon->setSize(size, size);
}

void ExploreKuangClick::copyLabels(const ExploreKuangClick& from) {
  for (const auto label : {&ExploreKuangClick::m_oLabel, &ExploreKuangClick::m_oEndL}) {
    const Label& source = *(from.*label);
    Label& copy = *(this->*label);
    copy.setText(source.text());
    copy.object()->setPosition(source.object()->position());
    copy.object()->setActive(source.object()->active());
  }
  SetNumL(from.getNum());
  SetNumL_Color(from.m_uNumL->colour);
  SetHideNumL(from.getHideNum());
}

void ExploreKuangClick::setSel() {
  getSp()->setSprite("button_chosen");
  m_oLabel->setColour(palette::gold);
  if (!std::exchange(here_, true)) {
    object()->setScale({1.12f, 1.12f});
    Tween::scale(object(), {1, 1}, 0.3f);
  }
  showNum();
}

void ExploreKuangClick::setUnSel() {
  getSp()->setSprite("button");
  m_oLabel->setColour(palette::text);
  here_ = false;
  showNum();
}

void ExploreKuangClick::onClick() {
  Ref<ExploreManage> map = ExploreManage::GI();
  // A cell drawn in the window of the whole map stands for the map's own.
  const Ref<ExploreKuangClick> own = map->getKuang().get(CellKey::getPosS(getPos()));
  if (own && own != this) {
    if (Ref<MapMa> window = MapMa::GI()) window->Close();  // the walk is worth seeing
    isMoveAni = false;
    return own->goWhenStill();
  }
  ClickGuide::tapped(object());
  if (isMoveAni) return;
  if (const Ref<EM_UIMa> editor = EM_UIMa::GI()) {
    editor->ShowMapOne(m_uPosX, m_uPosY);
    if (!EM_Control::GI()->PreGoToPos(m_uPosX, m_uPosY)) return;
  }
  if (map->getIsViewMap() && walkThere()) return;
  if (map->goToPos(
          getPos(),
          {.isCheckMoveTo = true, .isCheckSame = true, .isAni = true, .isCheckStop = true})) {
    stepSound();
  }
  isMoveAni = false;
}

void ExploreKuangClick::goWhenStill() {
  if (!ExploreManage::GI()->isMoving()) return onClick();
  delay(0.02f, [this] { goWhenStill(); });
}

bool ExploreKuangClick::walkThere() {
  Ref<ExploreManage> map = ExploreManage::GI();
  PathFind::Astar::Grid grid = New;
  for (const auto& [key, cell] : map->getKuang()) {
    PathFind::Astar::AddToGrid(cell->m_uPosX, cell->m_uPosY, true, grid);
  }
  PathFind::Astar::Links links = New;
  for (const auto& [key, ways] : map->getPathDic()) {
    for (const Ptr<ExplorePosClass>& way : ways) links.need(CellKey::getPosS(way->toPos)).add(key);
  }
  const List<Ptr<PathFind::Node>> steps =
      PathFind::Astar(grid, links).FindPath(map->getNowPos(), getPos());
  if (steps.count() < 2) return false;
  if (HuanJingMa::isInHJ() || F_HuanJing::isHJ()) {
    showToast("幻境中不能自动移动");
  } else if (FuBenD_Ma::GI()->isOneStepShowMap()) {
    showToast("此地不能自动移动");
  } else {
    list_N = steps;
    isMoveAni = true;
    isMoveAni = nextStep(0);
  }
  return true;
}

bool ExploreKuangClick::nextStep(float delay) {
  const bool moved =
      ExploreManage::GI()->goToPos(list_N.first()->Position, {.isCheckSame = true,
                                                              .isAni = true,
                                                              ._a = [this] { DoListPos(); },
                                                              .delay = delay,
                                                              .time = 0.25f,
                                                              .isCheckStop = true,
                                                              .isForceShowNPC = true});
  if (moved) stepSound();
  return moved;
}

void ExploreKuangClick::DoListPos() {
  if (!isMoveAni) return;  // the player was carried elsewhere
  if (!list_N.empty()) list_N.removeAt(0);
  isMoveAni = !list_N.empty() && nextStep(0.1f);
}
