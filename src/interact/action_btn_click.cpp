#include "interact/action_btn_click.h"

#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_explains.h"
#include "interact/answer.h"
#include "interact/character_win.h"
#include "interact/character_win4zx.h"
#include "interact/rules/node_costs.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/click_guide.h"

namespace {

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

struct Price {
  Text text;
  bool isMissing = false;  // the player lacks a part of it
};

bool canBring(const Text& name, int num) {
  if (name == "行动力") return player().getXDL() >= num;
  NodeCosts part;
  part.goods.set(name, num);
  return canAfford(player(), part) || ActionBtnClick::piecesNamed(name).count() >= num;
}

// What the player has to bring, in the colour of a loss where he can't. What the caption says
// itself isn't said again.
Price shownPrice(const MC_ActionOne_D& to, const Text& caption, const CharacterWin& win) {
  if (objectionToRepeating(to))
    return {Manage::isStory() && Manage::m_uNowChapter > 1 ? "本月已经做过" : "今天已经做过"};
  // The server names the goods of an errand; the table only lists what it may choose from.
  if (to.special_type || to.isCostNet || to.DiaoLuoID != 0) return {""};
  List<Text> parts = New;
  bool isMissing = false;
  const auto add = [&](const Text& part, bool isHeld) {
    parts.add(isHeld ? part : "[FF0000]" + part + "[-]");
    isMissing = isMissing || !isHeld;
  };
  const Ptr<MC_ActionOne_D> shown = win.getMCA_OneD();
  const NodeCosts price =
      priceOf(to, {.payer = player(),
                   .person = win.getCharacterName(),
                   .sponsorships = XiuLianManage::GI() ? XiuLianManage::GI()->getZZNum() : 0,
                   .stonesAsked = shown ? shown->yq_num : 0});
  if (price.copper > 0) {
    const bool isHeld = player().m_uTongQian >= price.copper;
    if (!caption.has("文")) add(VerUI_Ma::GI().getExactMoneyS(price.copper), isHeld);
    else if (!isHeld) add("不够", false);
  }
  for (const auto& [name, num] : price.goods) {
    const bool isThere = canBring(name, num), isCounted = name == "灵石" || name == "行动力";
    if (!caption.has(name)) add(num == 1 && !isCounted ? name : name + " " + num, isThere);
    else if (!isThere) add("没有", false);
  }
  if (to.rewardName.has("城北深挖")) {
    const bool isHeld = !objectionToDigging(player());
    add(isHeld ? "洛阳铲" : "没有洛阳铲", isHeld);
  }
  return {join(parts, " · "), isMissing};
}

// Whether the game server, and not this device, decides what a step of the online world brings.
bool isServers(const MC_ActionOne_D& next, CW_TypeEnum mode) {
  // A duel against several shows its line-up first, and is sent from there.
  const bool isDuel = next.costName.get(0) == "决斗许可" && next.roleNames;
  return goesToServer(next) && !(isDuel && mode == CW_TypeEnum::Default);
}

}  // namespace

Label* ActionBtnClick::getL() const { return &object()->find("Name")->need<Label>(); }

void ActionBtnClick::show(const Text& caption, const Ptr<MC_ActionOne_D>& to) {
  getL()->setText(caption);
  const Price price = to ? shownPrice(*to, caption, *object()->above<CharacterWin>()) : Price{""};
  m_oCostL->setText(price.text);
  const bool isDone = to && objectionToRepeating(*to);
  const bool isWarning = to && !isDone && isDangerous(*to);
  object()->need<Sprite>().setSprite(isWarning ? "button_danger" : "button");
  if (to) object()->need<Button>().setFaded(isDone || price.isMissing);
  layOut();
  if (to && to->DiaoLuoID != 0 && !Manage::isStory()) askWhatIsWanted(caption, to);
}

void ActionBtnClick::refresh() {
  const Text caption = getL()->text();
  if (!zx_s) show(caption, nextStep());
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
  if (zx_s) return CharacterWin4ZX::RunS(zx_s, win);
  if (all->Click4COD(m_uIdx)) return;
  const Ptr<MC_ActionOne_D> next = Manage::isStory() ? nullptr : nextStep();
  if (!next || !isServers(*next, win->getE())) return runHere();
  if (win->Check4RunPos(m_uIdx)) return;
  if (next->isCostNet) return WS_FreeFB_GetCostN();
  if (next->isFangQi) return WS_FreeFB_FangQi();
  RunOne(false);
}

void ActionBtnClick::runHere(bool isConfirmed) {
  Ref<CharacterWin> win = object()->above<CharacterWin>();
  const Answer::Hearing answer(win->m_oTouXiangSp->sprite);
  if (isConfirmed) {
    win->runConfirmed(m_uIdx);
  } else {
    win->ClickAction(m_uIdx);
  }
  if (!win || win->isClosing() || !(CharacterManage::GI()->getTopWin() == win)) return;
  win->tell(ChatWindow::heard);
}
