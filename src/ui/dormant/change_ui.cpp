/*
 * Gives the chat box and the areas around it one of two fixed layouts. `Delay` reads the switch
 * from `KV`, picks a table and writes each of its values, so nothing in the table is left over
 * from the other look. `Reset` works apart from the tables, with numbers for a type 1 screen; both
 * place the chat box and the explore area, so the later call decides where these lie.
 */
#include "ui/dormant/change_ui.h"

#include <cmath>

#include "core/kv.h"
#include "ui/ui_manage.h"

namespace {

// The tables below fill this by position, so a new field needs its value at the same place in
// both.
struct ScreenLayout {
  Vec2 chatSize;
  Colour chatColour, titleColour, personsColour;
  float titleSize;
  Vec2 chat, chatText, explore;
  int mapOrder;
};

constexpr ScreenLayout kNewLook{{780, 470}, rgb(0xFFFFFF), rgb(0),  rgb(0), 25,
                                {0, -500},  {-337, 180},   {0, 55}, 1};
constexpr ScreenLayout kPresentLook{{750, 400},
                                    rgb(0x444444),
                                    rgb(0x79C572, 178 / 255.f),
                                    rgb(0xDDDDDD, 114 / 255.f),
                                    33,
                                    {0, 140},
                                    {-363, 189},
                                    {0, -552},
                                    0};

}  // namespace

void ChangeUI::onStart() {
  if (m_oTop) m_oTop->setPosition({0, UIManage::getFixH()});
}

void ChangeUI::Delay() {
  const bool isNew = KV::GI().isNewUI;
  const ScreenLayout& layout = isNew ? kNewLook : kPresentLook;
  // These three show in the present look and the two after the loop in the new one, never both
  // sets.
  for (Object* o : {m_oTopBG->object(), m_oTitleBG->object(), m_oNPC_BG->object()}) {
    o->setActive(!isNew);
  }
  m_oNewBG->object()->setActive(isNew);
  m_oExploreBG->object()->setActive(isNew);
  m_oChatBG->object()->setActive(true);
  m_oChatBG->setSize(layout.chatSize.x, layout.chatSize.y);
  m_oChatBG->colour = layout.chatColour;
  m_oChatBG->setSprite(isNew ? newUI : o_BattleUI);
  m_oTitleL->setColour(layout.titleColour);
  m_oTitleL->setFontSize(layout.titleSize);
  m_oNPC_HaveL->setColour(layout.personsColour);
  m_oChatT->setPosition(layout.chat);
  m_oChatL->object()->setPosition(layout.chatText);
  m_oExploreT->setPosition(layout.explore);
  m_oMapPanel->order = layout.mapOrder;
}

void ChangeUI::Reset() {
  if (m_oType != 1) return;
  m_oExploreT->setPosition({0, -545});
  m_oNPC_BG->object()->setPosition({0, -130});
  // The fraction is cut before doubling: a `getFixH` of 60.5 gives 2 * 60 + 415 = 535.
  m_oTitleBG->object()->setPosition({0, 2 * std::trunc(UIManage::getFixH()) + 415});
  m_oChatT->setPosition({0, 410});
  m_oNPC_BG->object()->find("go")->need<Sprite>().height = 230;
  auto& title = m_oTitleBG->object()->find("Label")->need<Label>();
  // With pivot 0 on x the label hangs by its left edge, so its 700 units run from -357 to 343.
  title.pivot = {0, 1};
  title.width = 700;
  title.object()->setX(-357);
  m_oChatT->need<Widget>().height = 450;
}
