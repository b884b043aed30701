#include "craft/craft_win.h"

#include <algorithm>

#include "core/kv.h"
#include "core/toast.h"
#include "craft/rules/crafting.h"
#include "data/manage_explains.h"
#include "engine/controls.h"
#include "persons/rules/manage_person.h"
#include "trade/item_text.h"
#include "trade/rules/item_use.h"
#include "ui/live_text.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"

void CraftCell::flushRate(int r) { m_oS->setValue(std::clamp(float(r) / 100, 0.001f, 1.f)); }

void CraftCell::markIf(const Text& chosen) {
  object()->need<Sprite>().setSprite(m_sName == chosen ? "button_chosen" : "button");
}

void CraftCell::onClick() {
  if (const auto run = pressed) run();
}

Text CraftWin::getNext(const List<Text>& kinds, const Text& kind) {
  for (int i = 0; i + 1 < kinds.count(); ++i) {
    if (kinds[i] == kind) return kinds[i + 1];
  }
  return kinds.first();
}

Label& CraftWin::captionOf(const Ref<BtnC>& button) {
  return button->object()->find("l")->need<Label>();
}

bool CraftWin::refusesFullBag() {
  const Text why = itemUse::objectionToMoreGoods(player());
  if (!why || KV::GI().isTest) return false;
  showToast(why);
  showToast("可在三界商人处出售多余物品");
  return true;
}

void CraftWin::showThing(const explainsData& e, const Text& material) {
  itemText::showTile(*m_oZB_S, e);
  m_oNameL->setText(e.name);
  m_oExplainL->setText(e.explain);
  showLive(m_oLS_L, [] { return format("灵石:{0:N1}", player().getGoodsNum("灵石")); });
  showLive(m_oStockL,
           [material] { return format("{0}:{1:N1}", material, player().getGoodsNum(material)); });
  for (const Ref<CraftCell>& cell : listP) cell->markIf(m_sName);
}

void CraftWin::showRecipe(const explainsData& e) {
  showThing(e, e.MatK.first());
  Text asked = crafting::realmAskedFor(e);
  if (e.skill_k) asked += format("\n{0}等级x{1}", e.skill_k, e.skill_v);
  m_oJJ_L->setText(asked);
  const auto material = [&](int i) {
    return i < e.MatK.count() ? format("{0}x{1}", e.MatK[i], e.MatV[i]) : Text("");
  };
  m_oCaiLiao1_L->setText(material(0));
  m_oCaiLiao2_L->setText(material(1));
  showLive(m_oXDL_L, [] { return format("行动力:{0:N1}", player().getXDL()); });
}

void CraftWin::offerRules(const Text& name) {
  m_oRules->setCB([this, name] {
    const Ptr<explainsData> rules = ME::ManageExplains::GI()->getExplainByName(name);
    UIManage::GI()->ShowExplainAt(captionOf(m_oRules), rules->name, rules->explain,
                                  {.type = rules->type});
  });
}

void CraftWin::clearCells() { G_Fun::RemoveListGo(listP); }

CraftCell& CraftWin::addCell(const Text& name, const Text& caption, std::function<void()> pressed) {
  CraftCell& cell = G_Fun::addRow(listP, m_oOne, m_oSV, {{-218, 180}, 80, 3, 218});
  cell.m_sName = name;
  cell.m_oL->setText(caption);
  cell.markIf(m_sName);
  cell.pressed = std::move(pressed);
  return cell;
}

void CraftWin::scrollToTop() { m_oSV->above<ScrollView>()->resetPosition(); }
