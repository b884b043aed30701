// How the popup's parts lie: each gets the room that its content needs.
#include <cmath>
#include <vector>

#include "battle/rules/post_cb_data.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/ui_fun.h"
#include "interact/action_btn_click.h"
#include "interact/character_win.h"
#include "progression/character_state.h"
#include "ui/click_guide.h"

namespace {

constexpr float kFirst = -120;               // the first button's place
constexpr float kBetween = 12;               // from one button to the next
constexpr float kHead = 142;                 // height of seal, name and labels
constexpr float kMargin = 26;                // from the frame to what is in it
constexpr float kTop = 596, kBottom = -596;  // the popup stays between them
constexpr float kWide = 596, kHalf = (kWide - kBetween) / 2;

void resize(ScrollView& view, float width, float height) {
  view.width = width;
  view.height = height;
  Panel& window = view.object()->need<Panel>();
  window.width = width;
  window.height = height;
  view.object()->need<TouchArea>().size = {width, height};
}

}  // namespace

ActionBtnClick* CharacterWin::addBtn(const Text& s, int idx, int sum, const C_WinSetting& c_setting,
                                     const Text& zx_s) {
  Object* made = Object::copy(m_oActionBtnGo, m_oBtnParent.get());
  ActionBtnClick& button = made->need<ActionBtnClick>();
  const float h = made->need<Sprite>().height + kBetween;
  if (sum >= 6) {
    const float side = idx % 2 == 0 ? -1 : 1;
    made->setPosition({side * (kHalf + kBetween) / 2, kFirst - h * float(idx / 2)});
  } else {
    const float n = float(m_uBtnNum++);
    const bool isUp = c_setting.btn_direction == "d2u";
    made->setPosition(
        {0, isUp ? h * float(sum) + float(c_setting.add_btnH) - h * n - 430 : kFirst - h * n});
  }
  made->setScale({1, 1});
  button.setIdx(idx);
  button.setZX_S(zx_s);
  const Text to = zx_s || !m_MCA_One_D ? Text() : m_MCA_One_D->resultTo.get(idx);
  button.show(s, to ? CharacterManage::GI()->m_oMCA->getActionByID(to, true) : nullptr);
  button.setSize(sum >= 6 ? kHalf : kWide, made->need<Sprite>().height);
  ClickGuide::offer(made, XXYD_AddType::人物弹窗按钮, title_ + "_" + s);
  return &button;
}

void CharacterWin::makeButtons(const C_WinSetting& c_setting) {
  list_b.clear();
  const List<Text> texts = m_MCA_One_D ? m_MCA_One_D->actionText : nullptr;
  float widest = 0;
  for (int i = 0; i < texts.count(); ++i) {
    ActionBtnClick* button = addBtn(texts[i], i, texts.count(), c_setting);
    list_b.add(button);
    widest = std::max(widest, button->getL()->printedWidth());
    if (c_setting.btnL_Size != 0) {
      button->getL()->setFontSize(float(c_setting.btnL_Size));
    }
  }
  for (const Ref<ActionBtnClick>& one : list_b) {
    const Sprite& look = one->object()->need<Sprite>();
    const float width = c_setting.fixBtnW ? std::max(kHalf, widest + 35) : look.width;
    const float height = c_setting.btnH != 0 ? float(c_setting.btnH) : look.height;
    one->setSize(width, height);
  }
}

// What is seen of him, and what he says to the player's coming. An online line-up opens with the
// words of the step into the fight; in the story they follow.
void CharacterWin::showSpeech() {
  Ptr<MC_ActionOne_D> step;
  if (m_oE_Type == CW_TypeEnum::Default) step = m_MCA_One_D;
  if (m_oE_Type == CW_TypeEnum::队友 && !Session::isStory()) step = m_oPCBD->listCBD[0]->m_oData;
  Text s = "";
  if (step && step->showText) s = step->showText;
  if (step && !step->speakText.empty()) {
    s += (s ? "\n" : "") + UI_Fun::getUILabelString(
                               UI_Fun::yellow, "「" + G_Fun::getListRand(step->speakText) + "」");
  }
  m_oSpeakL->setText(s);
}

void CharacterWin::showPrices() {
  for (const Ref<ActionBtnClick>& one : list_b) one->refresh();
}

void CharacterWin::tell(const List<Text>& lines) {
  showPrices();
  if (lines.empty()) return;
  m_oSpeakL->setText(join(lines, "\n"));
  layOut();
}

void CharacterWin::layOut() {
  // The buttons stand where they are; the rest lies above them.
  float upper = kFirst + 36, lower = kFirst + 36;
  bool any = false;
  for (const Ref<ActionBtnClick>& one : list_b) {
    const float y = one->object()->position().y, half = one->object()->need<Sprite>().height / 2;
    upper = any ? std::max(upper, y + half) : y + half;
    lower = any ? std::min(lower, y - half) : y - half;
    any = true;
  }
  const float bottom = std::max(lower, kBottom + kMargin);
  const float buttons = upper - bottom;
  m_oBtnSV->object()->setPosition({0, upper - buttons / 2});
  resize(*m_oBtnSV, kWide + 20, buttons + kBetween);  // low buttons have higher captions
  m_oBtnParent->setPosition({0, -m_oBtnSV->object()->position().y});
  m_oBtnSV->resetPosition();

  float under = upper + 28;
  if (m_oInput->object()->active()) {
    m_oInput->object()->setPosition({0, upper + 48});
    under += 84;
  }
  // The sheet takes the description's place, below what is said.
  if (m_oStateGoClone) {
    m_oStateGoClone->setPosition({0, under + CharacterState::kHeight / 2});
    under += CharacterState::kHeight;
  }
  m_oLabel->setFontSize(m_oSpeakL->text().empty() ? 26 : 24);
  const float told = m_oStateGoClone || m_oLabel->text().empty() ? 0 : m_oLabel->printedHeight();
  const float said = m_oSpeakL->text().empty() ? 0 : m_oSpeakL->printedHeight();
  const float gap = told > 0 && said > 0 ? 22 : 0;
  const float room = std::max(40.f, kTop - 2 * kMargin - kHead - under);
  const float height = std::clamp(std::ceil(told + gap + said), m_oStateGoClone ? 1.f : 40.f, room);
  resize(*m_oTextSV, kWide + 4, height);
  m_oTextSV->object()->setPosition({0, under + height / 2});
  // What he says comes first; beside it, the description is in quiet type.
  m_oSpeakL->object()->setPosition({-kWide / 2, height / 2});
  m_oLabel->object()->setPosition({-kWide / 2, height / 2 - said - gap});
  m_oLabel->setColour(said > 0 ? palette::quiet : palette::text);
  m_oTextSV->resetPosition();

  const float top = under + height + 16 + kHead + kMargin;
  m_oHead->setPosition({0, top - kMargin});
  layOutHead();
  const float end = bottom - kMargin;
  m_oFrame->setSize(660, top - end);
  m_oFrame->object()->setPosition({0, (top + end) / 2});
}

// The figures that have a text close up, two on a line. Name and figures together stand in the
// middle of the seal's height.
void CharacterWin::layOutHead() {
  constexpr float kLine = 32, kColumn = 220, kBelowName = 42;
  std::vector<Object*> figures;
  for (const Ref<Label>& one : {m_oFriendL, m_oLiChangL, m_oRoleNumL, m_oMoneyL}) {
    if (!one->text().empty()) figures.push_back(one->object());
  }
  const float lines = float((figures.size() + 1) / 2);
  Object* name = m_oNameLabel->object();
  name->setY(m_oTouXiangSp->object()->position().y + lines * kLine / 2);
  for (size_t i = 0; i < figures.size(); ++i) {
    figures[i]->setPosition(name->position() +
                            Vec2{kColumn * float(i % 2), -kBelowName - kLine * float(i / 2)});
  }
}
