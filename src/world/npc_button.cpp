#include "world/npc_button.h"

#include "activities/huan_jing_ma.h"
#include "core/root/manage.h"
#include "data/tou_xiang_d.h"
#include "engine/tween.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "ui/click_guide.h"
#include "world/explore_manage.h"

void NPCButton::setD(const Ptr<ExplorePosC_One_D>& d) {
  m_oData = d;
  m_oLabel->setText(d->name);
  m_oSp->setSprite(isLookAround() ? Text("看") : TouXiangD::GI()->pictureOf(d->name));
  ClickGuide::offer(object(), XXYD_AddType::NPC按钮, d->name);
}

void NPCButton::appear(Vec2 place, float after) {
  object()->setPosition(place - Vec2{0, 24});
  object()->alpha = 0;
  Tween::position(object(), place, 0.22f)->startDelay = after;
  Tween::alpha(object(), 1, 0.22f)->startDelay = after;
}

void NPCButton::ShowScaleAni() {
  object()->setScale({0.9f, 0.9f});
  Tween* pulse = Tween::scale(object(), {1.1f, 1.1f}, 1);
  pulse->pingPong = true;
  pulse->ease = Tween::EaseInOut;
}

void NPCButton::HideScaleAni() {
  if (!Tween::isRunning(object(), Tween::Scale)) return;
  Tween::stop(object(), Tween::Scale);
  object()->setScale({1, 1});
}

void NPCButton::onPress(bool down) {
  if (down) ExploreKuangClick::SetAni(false);
}

void NPCButton::onClick() {
  ClickGuide::tapped(object());
  const Text name = m_oData->name;
  Ref<ExploreManage> map = ExploreManage::GI();
  const bool isInAbode = !Manage::isStory() && Manage::m_uChapterPart == LiLianMa4DongFu::kPart;
  if (isInAbode && LiLianMa4DongFu::FixMCA(name)) return;
  if (isLookAround()) {
    const Ptr<ExploreOne_D> place = map->getPosD_ByPos(m_oData->m_vPos);
    if (place) map->ShowMapText(format("[79C572]{0}[-]", place->description));
    return;
  }
  if (m_oData->cp_tag && TagLogic()) return;
  if (map->CheckStopAction(name)) return;
  openPopup(CW_TypeEnum::Default, {}, true);
  HideScaleAni();
}

void NPCButton::openPopup(CW_TypeEnum type, const Any& data, bool isHjCheck) {
  Ref<CharacterManage> persons = CharacterManage::GI();
  if (!persons) return;
  const bool isMonster = m_oData->name == "幻境怪物";
  const Ptr<CharacterOne_D> about =
      isMonster ? HuanJingMa::GI().getGuaiWu() : persons->getDByName(m_oData->name);
  if (isMonster && !about) return;
  persons->ShowCharacterWin(about,
                            {.COD = m_oData, .type = type, .cbd = data, .isHjCheck = isHjCheck});
}

void NPC_Win::BackMap() {
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->BackMap();
}
