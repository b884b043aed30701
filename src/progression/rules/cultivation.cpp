#include "progression/rules/cultivation.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/session.h"
#include "data/goods_info_data.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "data/zx_pd_gen.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace cultivation {
namespace {

// What a turn without pills is made of.
struct PlainTurn {
  float base = 0, artRate = 0;
  int aptitude = 0;
  int gain() const { return toInt(artRate * (float(aptitude) / 100 * base)); }
};

PlainTurn plainTurnOf(const M_PData& pd, const Text& kind) {
  const bool isMind = trackOf(kind) == JJEnum::修真;
  const Ptr<PDWuGongData> worn = pd.GetEquipWuGong4Bag(kind);
  const Ptr<BR_BaseAction> art = worn ? ManageWuGong::GI()->getBRByName(worn->lsName) : nullptr;
  PlainTurn turn;
  turn.base = Session::isStory() ? 20 : 15;
  turn.aptitude = isMind ? pd.m_uX_ZhiZi : pd.m_uB_ZhiZi;
  if (art) turn.artRate = isMind ? art->m_fXiuZhenRate : art->m_fLianTiRate;
  return turn;
}

}  // namespace

bool isKind(const Text& kind) { return kind == "内功" || kind == "心法"; }
JJEnum trackOf(const Text& kind) { return kind == "心法" ? JJEnum::修真 : JJEnum::炼体; }

double experienceOf(const M_PData& pd, const Text& kind) {
  return trackOf(kind) == JJEnum::修真 ? pd.m_uXiuZhenExp : pd.m_uBodyExp;
}

void addExperience(M_PData& pd, const Text& kind, double amount) {
  if (trackOf(kind) == JJEnum::修真) {
    pd.AddXiuZhenExp(amount);
  } else {
    pd.AddBodyExp(amount);
  }
}

Text objectionToTraining(const M_PData& pd, const Text& kind) {
  return pd.GetEquipWuGong4Bag(kind) ? nullptr : "你还没有装备" + kind + "，无从练起。";
}

double capOf(const M_PData& pd) {
  const Ptr<JingJieOneData> row = XiuLianJingJie::GI()->getCanToJJ(pd.m_uJJ_Idx, false, true);
  return row ? row->to : 0;
}

std::vector<Pills> speedPills(const M_PData& pd, const Text& kind) {
  const char* effect = trackOf(kind) == JJEnum::修真 ? "修真速度" : "炼体速度";
  std::vector<Pills> all;
  for (const auto& [key, entry] : pd.m_dicGoodsNum) {
    const Text name = entry->GetN(key);
    const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(name);
    if (!item || item->type != "丹药" || item->AddKey != effect) continue;
    const int strength = item->getYaoAddV(entry->lv);
    if (strength > 0 && entry->num > 0) all.push_back({key, name, strength, entry->num});
  }
  std::stable_sort(all.begin(), all.end(),
                   [](const Pills& a, const Pills& b) { return a.strength > b.strength; });
  return all;
}

Yield yieldOf(const M_PData& pd, const Text& kind, const Effort& effort) {
  const int plain = plainTurnOf(pd, kind).gain();
  Yield yield;
  // Spends up to so many turns with a pill of that strength, and returns how many it were.
  const auto spend = [&](double turns, int strength) {
    const double perTurn = (plain + strength) * effort.rate, room = effort.most - yield.gain;
    turns = std::min(turns, effort.turns - yield.turns);
    if (perTurn <= 0 || room <= 0 || turns <= 0) return 0.0;
    if (turns * perTurn < room) {
      yield.gain += turns * perTurn;
    } else {
      turns = std::min(turns, room / perTurn);
      yield.gain = effort.most;
    }
    yield.turns += turns;
    return turns;
  };
  for (Pills stack : effort.usesPills ? speedPills(pd, kind) : std::vector<Pills>()) {
    stack.count = spend(stack.count, stack.strength);
    if (stack.count > 0) yield.pills.push_back(stack);
  }
  spend(effort.turns, 0);
  return yield;
}

void explainHour(const M_PData& pd, const Text& kind, const Ptr<ShowTagExplain>& into) {
  constexpr float kHour = 0.008333334f;
  const PlainTurn turn = plainTurnOf(pd, kind);
  const std::vector<Pills> pills = speedPills(pd, kind);
  // A rate acts on the sources above it, and neither aptitude nor art strengthens a pill.
  ZX_PD_Gen::AddOneExplain(into, "基础值", turn.base * kHour, false);
  ZX_PD_Gen::AddOneExplain(into, "资质加成", turn.aptitude, true);
  ZX_PD_Gen::AddOneExplain(into, "功法加成", std::round(turn.artRate * 100), true);
  if (!pills.empty()) {
    ZX_PD_Gen::AddOneExplain(into, "丹药加成", float(pills.front().strength) * kHour, false);
  }
}

bool isWeakened(M_PData& pd) {
  if (pd.m_uPD_NowHP == -1 && pd.m_uPD_NowMP == -1) return false;  // −1: full
  const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(Ptr(&pd), true);
  return fighter->hp < fighter->max_hp || fighter->mp < fighter->max_mp;
}

Text objectionToRest(M_PData& pd) {
  if (isWeakened(pd)) return nullptr;
  for (const Ptr<PDDuiWuData>& member : pd.getAryDW()) {
    const Ptr<M_PData> one = member->getPD();
    if (one && isWeakened(*one)) return nullptr;
  }
  return "你的状态已是最佳";
}

void healSavedPersons() {
  for (const auto& [name, saved] : ManageSave::GI()->SD->m_dicPD_SD) {
    saved->nowSD_HP = saved->nowSD_MP = -1;
  }
}

void healEverybody(M_PData& pd) {
  pd.m_uPD_NowHP = pd.m_uPD_NowMP = -1;
  for (const Ptr<PDDuiWuData>& member : pd.getAryDW()) {
    if (const Ptr<M_PData> one = member->getPD()) one->m_uPD_NowHP = one->m_uPD_NowMP = -1;
  }
  healSavedPersons();
}

}  // namespace cultivation
