#include "interact/action_btn_click.h"

#include "core/not_built.h"
#include "core/root/manage.h"
#include "data/manage_explains.h"
#include "interact/character_win.h"
#include "persons/manage_person.h"
#include "story/click_guide.h"

namespace {

// What spends an action point when a step gives it.
bool costsPoint(const MC_ActionOne_D& to, int reward) {
  const Text& name = to.rewardName[reward];
  if (name == "行动力") return to.rewardNum.get(reward) <= 0;
  for (const char* one : {"请教", "炼体", "修真", "缴纳保护费", "保护费失败"}) {
    if (name == one) return true;
  }
  return name == "休息" && ManagePerson::GI()->m_oPlayerPD->m_uPD_NowHP != -1;
}

bool isDangerous(const MC_ActionOne_D& to) {
  for (int i = 0; i < to.rewardName.count(); ++i) {
    const Text& name = to.rewardName[i];
    for (const char* one : {"战斗", "进攻据点", "围攻据点", "被攻击", "缴纳保护费", "遣散"}) {
      if (name == one) return true;
    }
    if (name == "立场" && to.rewardNum.get(i) < 0) return true;
  }
  return false;
}

// What the player has to bring, in the colour of a loss where he can't.
Text priceOf(const MC_ActionOne_D& to, const Text& caption) {
  List<Text> parts = New;
  const M_PData& player = *ManagePerson::GI()->m_oPlayerPD;
  for (int i = 0; i < to.costName.count(); ++i) {
    const Text& name = to.costName[i];
    const int num = i < to.costNum.count() ? to.costNum[i] : 1;
    const bool isCopper = name == "铜钱";
    if (!isCopper && !ME::ManageExplains::GI()->getExplainByName(name)) continue;
    // Some captions name their price themselves.
    if (isCopper && caption.has("文")) continue;
    const Text part = num == 1 ? name : name + " " + num;
    parts.add(player.getGoodsNum(name) >= num ? part : "[D8705C]" + part + "[-]");
  }
  for (int i = 0; i < to.rewardName.count(); ++i) {
    if (!costsPoint(to, i)) continue;
    parts.add("行动力 1");
    break;
  }
  return join(parts, " · ");
}

}  // namespace

Label* ActionBtnClick::getL() const { return &object()->find("Name")->need<Label>(); }

void ActionBtnClick::show(const Text& caption, const Ptr<MC_ActionOne_D>& to) {
  getL()->setText(caption);
  m_oCostL->setText(to ? priceOf(*to, caption) : Text(""));
  if (to && isDangerous(*to)) object()->need<Sprite>().setSprite("button_danger");
  layOut();
}

void ActionBtnClick::setSize(float width, float height) {
  object()->need<Sprite>().setSize(width, height);
  layOut();
}

// Caption and price stand side by side in the middle, or below each other where that is too wide.
void ActionBtnClick::layOut() {
  constexpr float kGap = 14, kMargin = 20;
  Label& name = *getL();
  const float room = object()->need<Sprite>().width - kMargin;
  const float price = m_oCostL->printedWidth();
  name.width = room;
  name.refresh();
  const float caption = name.printedWidth();
  const bool isBeside = price > 0 && caption + kGap + price <= room;
  if (price <= 0) {
    name.object()->setPosition({0, 0});
  } else if (isBeside) {
    const float left = -(caption + kGap + price) / 2;
    name.object()->setPosition({left + caption / 2, 0});
    m_oCostL->object()->setPosition({left + caption + kGap + price / 2, -1});
  } else {
    name.object()->setPosition({0, 13});
    m_oCostL->object()->setPosition({0, -19});
  }
}

void ActionBtnClick::onClick() {
  ClickGuide::tapped(object());
  Ref<CharacterWin> win = object()->above<CharacterWin>();
  Ref<CharacterManage> all = CharacterManage::GI();
  if (!win || !all || win->isClosing()) return;
  all->finishClosing();
  if (zx_s) return notBuiltTap("stance actions of the popup");
  if (all->Click4COD(m_uIdx)) return;
  const Ptr<MC_ActionOne_D> next = all->getOneD(m_uIdx);
  if (!Manage::isStory() && next && next->a_cb_type.empty()) {
    notBuilt("steps that the game server decides");
  }
  win->ClickAction(m_uIdx);
}
