#include "progression/person_figures.h"

#include <map>

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "progression/battle_state_menu.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/xiu_lian_zhi_zi.h"
#include "ui/ui_manage.h"

namespace {

struct Track {
  explicit Track(const M_PData& pd, JJEnum e)
      : exp(toInt(e == JJEnum::修真 ? pd.m_uXiuZhenExp : pd.m_uBodyExp)),
        aptitude(e == JJEnum::修真 ? pd.m_uX_ZhiZi : pd.m_uB_ZhiZi),
        realm(XiuLianJingJie::GI()->realmOf(pd, e)),
        band(XiuLianZhiZi::GI()->getD(aptitude, e)) {}

  int exp, aptitude;
  Ptr<JingJieOneData> realm;
  Ptr<ZhiZiOneData> band;
};

// The figures that come from several sources.
using Value = int (*)(BattleRoleData&);
const std::map<Text, Value> kValues{
    {"气血", [](BattleRoleData& b) { return b.max_hp; }},
    {"真气", [](BattleRoleData& b) { return b.max_mp; }},
    {"物伤", [](BattleRoleData& b) { return b.body_atk; }},
    {"物防", [](BattleRoleData& b) { return b.body_def; }},
    {"魔伤", [](BattleRoleData& b) { return b.mofa_atk; }},
    {"魔防", [](BattleRoleData& b) { return b.mofa_def; }},
    {"速度", [](BattleRoleData& b) { return b.getSpeed4Show(); }},
};

// "修为 13", "功法 +3", "装备 +12": a figure grows from the one to the next.
Text sources(const Ptr<M_PData>& pd, Value value) {
  Ptr<BattleRoleData> born = New;
  Calculate::setBRD(*born, *pd);
  const int own = value(*born), skilled = value(*Calculate::getBRD_ByPData(pd, false)),
            dressed = value(*Calculate::getBRD_ByPData(pd, true));
  Text s = "修为 " + toText(own);
  const auto more = [&](const char* from, int v) {
    if (v != 0) s += Text("\n") + from + (v > 0 ? " +" : " ") + v;
  };
  more("功法、天赋", skilled - own);
  more("装备", dressed - skilled);
  return s;
}

Text progressOf(const Track& t) {
  Text s = "境界 " + t.realm->name + "\n经验 " + t.exp;
  if (t.exp < t.realm->to) s += "，到下一重还差 " + toText(t.realm->to - t.exp);
  return s + "\n资质 " + t.aptitude + "，" + t.band->name;
}

}  // namespace

void PersonFigure::onClick() {
  const Text& name = object()->name;
  const auto e = ME::ManageExplains::GI()->getExplainByName(name + "-说明");
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  if (!e || !panel) return;
  const Ptr<M_PData>& pd = panel->getPD();
  Text more = "";
  if (name == "炼体") more = progressOf(Track(*pd, JJEnum::炼体));
  if (name == "修真") more = progressOf(Track(*pd, JJEnum::修真));
  if (auto known = kValues.find(name); known != kValues.end()) more = sources(pd, known->second);
  const Rect area = object()->need<Widget>().worldBounds();
  UIManage::GI()->ShowExplain(area.centre(), {area.width, area.height}, name, e->explain,
                              {.effect = more});
}

void PersonTrack::show(const M_PData& pd, JJEnum track) {
  const Track t(pd, track);
  m_oRealm->setText(t.realm->getColS("", true));
  m_oZhiZi->setText("资质 " + toText(t.aptitude));
  const int come = t.exp - t.realm->from, way = std::max(1, t.realm->to - t.realm->from);
  m_oExp->setText(toText(come) + "/" + way);
  m_oBar->setValue(std::min(1.f, float(come) / float(way)));
}
