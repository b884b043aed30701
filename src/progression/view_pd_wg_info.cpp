#include "progression/view_pd_wg_info.h"

#include "battle/rules/calculate.h"
#include "data/key_value.h"
#include "data/manage_wu_gong.h"
#include "data/ui_fun.h"
#include "engine/tween.h"
#include "ui/windows.h"

namespace {

constexpr float kColumnWidth = 274, kLinePitch = 70;
constexpr float kArtViewHead = 130, kArtViewMostHeight = 1240;

const bool artViewKnown = addScriptOpener("ShowWGWin4Name", [](const List<Text>& words) {
  ManageWuGong::GI()->ShowWGWin4Name(words[0]);
});

// What the art needs for its next level. Nobody keeps progress on an art as a fighter holds it.
Text upgradeExp(const BR_BaseAction& art) {
  const Ptr<BR_BaseAction> levels =
      ManageWuGong::GI()->getWGByID_LV(toText(art.getID()), BR_BALVType::平时每级);
  const int need = levels ? levels->getNextLvExp(art.uLV) : -1;
  return need == -1 ? Text("已满级") : toText(need);
}

}  // namespace

void ArtViewOpener::onCreate() {
  const auto open = [](const Notification& n) {
    openWindow<View_PD_WG_Info>(
        {.file = "progression/art_view", .place = WindowKind::Normal},
        [&](View_PD_WG_Info& view) { view.showWG(*n.data.get<Ptr<BR_BaseAction>>()); });
  };
  NC::DC().AddO({NC_Msg::Show_PersonWGInfoWin, open, this});
}

void View_PD_WG_Info::showWG(const BR_BaseAction& art) {
  m_oTitle->setText(art.m_sName + art.uLV + "级");
  used_ = kArtViewHead;
  showWG4One(&art, *m_oBattleFT_V, *m_oBattleWG, *m_oBattleTitle, true);
  showWG4One(art.getBR4PerLV().get(), *m_oPerLV_WG_FT_V, *m_oPerLV_WG, *m_oPerLVTitle, false);
  showWG4One(art.getBR4BattlePerLV().get(), *m_oB_PerLV_FT_V, *m_oB_PerLV_WG, *m_oB_PerLVTitle,
             false);
  const float scale = std::min(1.f, kArtViewMostHeight / used_);
  m_oFrame->setSize(m_oFrame->width, used_);
  m_oFrame->object()->setScale({scale, scale});
  m_oFrame->object()->setY(used_ * scale / 2);
}

void View_PD_WG_Info::showWG4One(const BR_BaseAction* art, Label& power, Object& block,
                                 Label& title, bool isWithTarget) {
  Object& group = *block.parent();
  group.setActive(art != nullptr);
  if (!art) return;
  power.setText(toText(Calculate::getBattleFT4WG(*art->getD(), *art)));
  title.setText(block.name);
  List<Ptr<KeyValueO>> lines = art->getAddValueS(isWithTarget);
  if (isWithTarget) lines.add(make<KeyValueO>("升级经验", upgradeExp(*art), UI_Fun::green));
  for (int i = 0; i < lines.count(); ++i) {
    Object& line = G_Fun::addRow(i, m_oOneText, &block, {{-252, -60}, kLinePitch, 2, 284});
    Label& key = line.need<Label>();
    Label& value = line.find("value")->need<Label>();
    key.setText(lines[i]->key);
    key.setColour(lines[i]->keyColor);
    value.object()->setX(key.printedWidth() + 10);
    value.width = kColumnWidth - value.object()->position().x;
    value.setText(lines[i]->value);
  }
  group.setY(-used_);
  used_ += kLinePitch * float((lines.count() + 1) / 2 + 1);
  block.alpha = 0;
  block.setScale({0.9f, 0.9f});
  Tween::alpha(&block, 1, 0.2f);
  Tween::scale(&block, {1, 1}, 0.2f);
}
