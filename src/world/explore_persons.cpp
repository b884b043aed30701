// Who stands where on a map, and the buttons of those at the player's place.
#include "base/log.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "faction/shi_li_ma.h"
#include "interact/character_manage.h"
#include "persons/dw_ma.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "ui/scene_tools.h"
#include "world/explore_manage.h"
#include "world/map_widgets.h"
#include "world/npc_button.h"
#include "world/rules/placement.h"

void ExploreManage::initCharacterPosD() {
  ExplorePosDataManage::m_sExplorePosDataManage = m_oMEP;
  m_oPosCharacterData = m_oMEP->loadData(getFileName("config_character_pos"), true);
  if (const auto& actions = ManageCharacterAction::GI()) actions->initOver();
  UpdataCharacterPosD();
}

void ExploreManage::UpdataCharacterPosD() {
  UpdataCharacter4AnyPosD(m_dicPosC_D, m_dicStopPosC_D, "", false);
  initPlacePersonNum();
  initPlaceNameCol();
}

void ExploreManage::UpdataCharacter4AnyPosD(PosDic& dicPos, PosDic& dicStop,
                                            const Text& posFileName, bool isAll) {
  dicPos.clear();
  dicStop.clear();
  const bool isMain = posFileName.empty();
  const Ptr<ExplorePosC_D> table =
      isMain ? m_oPosCharacterData : m_oMEP->loadData(posFileName, false);
  if (!table) return;
  for (const auto& one : isAll ? table->data.values() : entriesPlacedToday(*table)) {
    const Text key = getPosS(one->m_vPos);
    if (isMain && one->pos && !m_dicKuang.has(key)) {
      logError(one->name.str() + "填写地点错误 无此地点 " + one->id.str() + " " + key.str());
    }
    dicPos.need(key).add(one);
    if (one->m_vStopToPos.x != ExplorePosC_One_D::kNowhere) {
      dicStop.need(key + "_" + getPosS(one->m_vStopToPos)).add(one);
    }
    for (const Ptr<M_Vector2>& to : one->m_vStopToPosList) {
      dicStop.need(key + "_" + getPosS(to->x, to->y)).add(one);
    }
  }
}

void ExploreManage::initPlacePersonNum() {
  m_dicPersonNumD.clear();
  if (Manage::isStory()) {
    countStory();
  } else {
    countOnline();
  }
}

// Those inside a city, without members of the faction whose post is elsewhere.
int ExploreManage::countInside(const ExploreCityPosD_One& city, const Ptr<ShiLiData>& own) {
  PosDic inside = New, stops = New;
  const int chapter = Manage::m_uNowChapter;
  UpdataCharacter4AnyPosD(inside, stops, getChapterS("config_character_pos", chapter, city.ToPart),
                          false);
  const Text here = city.getPosS();
  int count = 0;
  for (const auto& [key, persons] : inside) {
    for (const Ptr<ExplorePosC_One_D>& one : persons) {
      const Text post = own ? own->dicPD_Name.get(one->name) : Text();
      if (post.isNone() || post == here) ++count;
    }
  }
  m_dicPersonNumD.set(here, count);
  return count;
}

void ExploreManage::countStory() {
  const ManageSave& saves = *ManageSave::GI();
  const Ptr<ShiLiData> own = saves.getSLD_ByName(ManageSave::kPlayerFaction);
  const auto posted = ShiLiMa::getCityDic(own);
  const auto posted2 = ShiLiMa::getCityDic(saves.getSLD_ByName(ManageSave::kRivalFaction));
  for (const auto& [key, cell] : m_dicKuang) {
    const Ptr<ExploreCityPosD_One> city = getCityD_ByPos(key);
    if (!city) {
      cell->SetNumL(m_dicPosC_D.get(key).count());
    } else if (city->ToPart != -1) {
      cell->SetNumL(countInside(*city, own));
    } else {
      cell->SetNumL(posted.get(key).count() + posted2.get(key).count());
    }
  }
}

void ExploreManage::countOnline() {
  if (getIsWorldMap()) {
    for (const auto& [key, cell] : m_dicKuang) {
      const Ptr<ExploreCityPosD_One> city = getCityD_ByPos(key);
      const List<Text> defend = city ? city->getDefend() : nullptr;
      const int count = defend.empty() || defend[0] == "当地修真者" ? 0 : defend.count();
      if (count > 0) m_dicPersonNumD.set(key, count);
      cell->SetNumL(count);
    }
    return;
  }
  initPlacePersonNum4FreeColor();
  const Ptr<ShiLiData> own = ManageSave::GI()->getSLD_ByName(Manage::m_sNickName);
  PosDic all = New, stops = New;
  if (KV::GI().isEditMode) UpdataCharacter4AnyPosD(all, stops, "", true);
  for (const auto& [key, cell] : m_dicKuang) {
    const Ptr<ExploreCityPosD_One> city = getCityD_ByPos(key);
    int count = 0, hidden = 0;
    if (!city) {
      count = m_dicPosC_D.get(key).count();
      hidden = std::max(0, all.get(key).count() - count);
    } else if (city->ToPart != -1) {
      count = countInside(*city, own);
    }
    cell->SetHideNumL(hidden);
    cell->SetNumL(count);
  }
}

List<Ptr<ExplorePosC_One_D>> ExploreManage::personsAt(const Text& key) const {
  const List<Ptr<ExplorePosC_One_D>> list = m_dicPosC_D.get(key);
  // The city's own button goes with the player.
  const Ptr<ExplorePosC_One_D> look = getCityD_ByPos(key) ? m_oMEP->getDById("1") : nullptr;
  if (!look) return list;
  look->SetPos(getVecFromS(key));
  if (list.find([&](const Ptr<ExplorePosC_One_D>& one) { return one->name == look->name; })) {
    return list;
  }
  List<Ptr<ExplorePosC_One_D>> all{look};
  all.addAll(list);
  return all;
}

namespace {

// The first words of somebody, and what is to be seen of him: once a day.
void greet(const Ptr<ExplorePosC_One_D>& one) {
  const auto& actions = ManageCharacterAction::GI();
  const Ptr<MC_ActionOne_D> node = actions ? actions->getFirstAction(one->name, one) : nullptr;
  if (!node || node->isFirstShow) return;
  // Another of his nodes may have had the same words today.
  bool isSaid = false, isShown = false;
  for (const Ptr<MC_ActionOne_D>& other : actions->getNowD()->name_data.get(one->name)) {
    if (!other->isFirstShow) continue;
    isSaid |= join(other->speakText, "\n") == join(node->speakText, "\n");
    isShown |= other->showText == node->showText;
  }
  node->isFirstShow = true;
  if (!isSaid && !node->speakText.empty()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(one->name, node->speakText));
  }
  const Text shown = node->getShowText(one->name);
  if (!isShown && shown) ChatWindow::addText(ChatWindow::getEnterShowS(shown));
}

}  // namespace

void ExploreManage::showNPC(const Text& key, bool isShowSpeak) {
  // What was read about a place makes room for the persons of the next one.
  if (Ref<MapTextWin> text = MapTextWin::GI(); text && text->object()->active()) text->onClick();
  G_Fun::RemoveListGo(m_ListNPCBtn);
  m_listStopActions.clear();
  const List<Ptr<ExplorePosC_One_D>> list = personsAt(key);
  const int count = std::min(6, list.count());
  if (Ref<NPC_Win> window = NPC_Win::GI()) window->SetEmpty(count == 0);
  for (int i = 0; i < count; ++i) {
    const Ptr<ExplorePosC_One_D> one = list[i];
    if (one->isStopAction) m_listStopActions.add(one);
    if (isShowSpeak) greet(one);
    Object* button = Object::copy(count > 3 ? m_oNPCBtnSmall : m_oNPCBtn, m_oNPCWin.get());
    NPCButton& btn = button->need<NPCButton>();
    btn.setD(one);
    // Rows of three; fewer stand in the middle.
    const float column = float(i % 3) + (count < 3 ? float(3 - count) / 2 : 0);
    const float row = float(i / 3) - (count > 3 ? 0.5f : 0);
    btn.appear(personStart + Vec2{personStep.x * column, personStep.y * row}, 0.05f * float(i));
    m_ListNPCBtn.add(&btn);
  }
}

void ExploreManage::ShowNPC_Btns(bool b) {
  for (const Ref<NPCButton>& btn : m_ListNPCBtn) {
    if (btn) btn->object()->setActive(b);
  }
}

void ExploreManage::ShowScaleAni(const Text& name) {
  for (const Ref<NPCButton>& btn : m_ListNPCBtn) {
    if (btn && btn->getL_Name() == name) btn->ShowScaleAni();
  }
}

namespace {

const bool movesPlayer = gameHooks::movePlayer.set([](Vec2 to) {
  if (Ref<ExploreManage> map = ExploreManage::GI()) {
    map->goToPos(to, {.isAni = true, .isCheckStop = true});
  }
});

void showPersonsAgain() {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) return;
  map->UpdataCharacterPosD();
  map->showNPC(map->getNowPosS(), true);
}

const bool showsPersonsAgain = [] {
  gameHooks::showPersonsAgain.set(showPersonsAgain);
  // In the story a companion stays where he stands.
  DW_Ma::changed.add([] {
    if (!Manage::isStory()) showPersonsAgain();
  });
  return true;
}();

}  // namespace
