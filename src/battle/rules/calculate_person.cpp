// From a person to a fighter.
#include <set>

#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "core/lifetimes.h"
#include "data/explains_data.h"
#include "data/m_pdata.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/zm_skill_ma.h"
#include "trade/rules/tao_zhuang_ma.h"

namespace Calculate {
namespace {

constexpr int kSoulPerPoint = 3;
constexpr int kOnlineCriticalRate = 20, kOnlineProtectRate = 15;  // percent, beside his own

// The fighter of a replay whose card is open.
Ptr<BattleRoleData> m_oCalBackBRD;
ENDS_WITH(Save, m_oCalBackBRD);

int whole(double v) { return toInt(v); }

// Percentage bonus on a whole value.
int grown(int stat, int percent) { return toInt(float(int64_t(stat) * (percent + 100)) / 100); }

// A forged item that is worn out gives nothing.
bool isBroken(const GoodsInfoData& item) { return item.NaiJiu == 0 && !item.gi_id.empty(); }

void setSoul(BattleRoleData& brd, const M_PData& d) {
  auto stage = [](double exp, JJEnum track) {
    auto row = XiuLianJingJie::GI()->getD(whole(exp), track, true, true);
    return row ? row->sub_jj : 0;
  };
  int base = 10 * (stage(d.m_uBodyExp, JJEnum::炼体) + stage(d.m_uXiuZhenExp, JJEnum::修真));
  brd.ShenShiQD = getShenShiAtk(std::max(1, base), d);
  brd.ShenShiQD_FY = getShenShiDef(std::max(1, base), d);
  brd.jj_Base = toInt(base + double(d.m_uJJ_Idx) * kSoulPerPoint * 2);
}

}  // namespace

void setBackBRD(const Ptr<BattleRoleData>& brd) { m_oCalBackBRD = brd; }

Ptr<BattleRoleData> getShownFighter(const Ptr<M_PData>& d) {
  const bool isHe = m_oCalBackBRD && m_oCalBackBRD->name == d->getName();
  return isHe ? m_oCalBackBRD : getBRD_ByPData(d, true);
}

Ptr<BattleRoleData> getBRD_ByPData(const Ptr<M_PData>& d, bool isAddEquit) {
  Ptr<BattleRoleData> brd = New;
  setSoul(*brd, *d);
  setBRD(*brd, *d);
  brd->m_oPD_WH = d->m_oWH_D->Clone();
  initBRD(*brd, true);
  if (isAddEquit) genBRD4Equipment(*brd, d);
  genBRD4TianFu(*brd, *d);
  ZM_Skill_Ma::fixBattleSkill(*brd, *d);
  brd->max_hp = std::max(brd->max_hp, 1);
  brd->max_mp = std::max(brd->max_mp, 0);
  brd->setFT(getBattleFT(*brd, -1));
  // What the last fight left him; nobody enters a fight dead.
  brd->hp = std::clamp(d->m_uPD_NowHP == -1 ? brd->hp : d->m_uPD_NowHP, 1, brd->max_hp);
  brd->mp = std::clamp(d->m_uPD_NowMP == -1 ? brd->mp : d->m_uPD_NowMP, 0, brd->max_mp);
  return brd;
}

Ptr<BattleRoleData> getOnlineFighter(const Ptr<M_PData>& d) {
  const Ptr<BattleRoleData> brd = getBRD_ByPData(d, true);
  brd->m_uBaoJiRate += kOnlineCriticalRate;
  brd->m_uMoFaBaoJiRate += kOnlineCriticalRate;
  brd->m_uProtectRate += kOnlineProtectRate;
  return brd;
}

Ptr<BattleRoleData> getStoryFighter(const Ptr<M_PData>& d, bool isLeader) {
  const Ptr<BattleRoleData> brd = getBRD_ByPData(d, true);
  brd->m_uBaoJiRate = brd->m_uMoFaBaoJiRate = isLeader ? 60 : 30;
  if (!isLeader) brd->m_uProtectRate = 30;
  return brd;
}

BattleRoleData& setBRD(BattleRoleData& ret, M_PData& d) {
  ret.hp = ret.max_hp = getHP(d);
  ret.mp = ret.max_mp = getMP(d);
  ret.body_atk = getBodyAtk(d);
  ret.body_def = getBodyDef(d);
  ret.mofa_atk = getXiuZhenAtk(d);
  ret.mofa_def = getXiuZhenDef(d);
  ret.m_uXinJing = d.m_uXinJing;
  ret.m_bIsPlayerC = d.m_bIsPlayer;
  ret.setBRDSpeed(getSpeed(d));
  ret.setFT(getBattleFT(ret, -1));
  ret.name = d.getName();
  ret.m_uID = d.id;
  if (&ret != &scratch()) ret.setWG(d);
  return ret;
}

void initBRD(BattleRoleData& ret, bool isAddBrd) {
  ret.init();
  if (!isAddBrd) return;
  for (const Ptr<BattleRoleData>& bonus : ret.m_oBRDA->getNG_BRD()) ret.addBRD(bonus);
}

double JJ_Fix(const M_PData& d, bool isB, float OneJJAdd, int baseFix) {
  double e = isB ? d.m_uBodyExp : d.m_uXiuZhenExp;
  if (e < 12000) return e / baseFix;
  const auto& caps = XiuLianJingJie::GI()->dicX_JJ_YaZhi;
  Ptr<JingJieOneData> row, below;
  int k = 0, belowKey = 0;
  for (const auto& cap : caps) {
    if (cap.value->from <= e && e <= cap.value->to) {
      row = cap.value;
      k = cap.key;
      break;
    }
    // A gap of the table counts as the row before it.
    if (cap.value->from <= e && (!below || cap.value->from > below->from)) {
      below = cap.value;
      belowKey = cap.key;
    }
  }
  if (!row) {
    if (!below) return double(12000.f / float(baseFix));
    row = below;
    k = belowKey;
    e = row->to;
  }
  double part = row->to > row->from ? (e - row->from) / (row->to - row->from) : 0;
  return double(float(k - 1) * OneJJAdd) + part * double(OneJJAdd) +
         double(12000.f / float(baseFix));
}

int getHP(const M_PData& d) {
  return whole(JJ_Fix(d, true, 500, 2)) + 200 * d.JD_getPD("体质") + 70 * d.JD_getPD("耐力") +
         100 * d.JD_getPD("力量");
}
int getMP(const M_PData& d) { return whole(JJ_Fix(d, false, 200, 5)) + 10 * d.JD_getPD("灵力"); }
int getBodyAtk(const M_PData& d) {
  return whole(JJ_Fix(d, true, 100, 10)) + 20 * d.JD_getPD("力量") + 5;
}
int getBodyDef(const M_PData& d) {
  return whole(JJ_Fix(d, true, 10, 100)) + 20 * d.JD_getPD("耐力") + 1;
}
int getXiuZhenAtk(const M_PData& d) {
  return whole(JJ_Fix(d, false, 100, 10)) + 15 * d.JD_getPD("灵力") + 5;
}
int getXiuZhenDef(const M_PData& d) {
  return whole(JJ_Fix(d, false, 10, 100)) + 20 * d.JD_getPD("神识") + 5;
}
float getSpeed(const M_PData& d) {
  return float(JJ_Fix(d, true, 0.0005f, 2000000)) + 0.025f +
         float(JJ_Fix(d, false, 0.0005f, 2000000)) + float(d.JD_getPD("敏捷")) / 10000;
}
int getShenShiAtk(int baseD, const M_PData& d) {
  return baseD + kSoulPerPoint * d.JD_getPD("灵力") + kSoulPerPoint * d.JD_getPD("神识");
}
int getShenShiDef(int baseD, const M_PData& d) {
  return baseD + kSoulPerPoint * d.JD_getPD("耐力") + kSoulPerPoint * d.JD_getPD("神识");
}

BattleRoleData& genBRD4Equipment(BattleRoleData& brd, const Ptr<M_PData>& d) {
  brd.m_dicREE = New;
  for (const auto& worn : d->m_dicPDED) {
    Ptr<GoodsInfoData> item = worn.value->getGID(d);
    Ptr<explainsData> entry = item ? worn.value->toED(d) : nullptr;
    if (!entry || isBroken(*item)) continue;
    Ptr<roleEquipEffect> effects = New;
    const List<int> values = item->getSumAddV(entry->name);
    if (entry->N_AddK) {
      for (int i = 0; i < entry->N_AddK.count() && i < values.count(); ++i) {
        addEquipEffect(brd, *effects, entry->N_AddK[i], values[i]);
      }
    } else if (!values.empty()) {
      addEquipEffect(brd, *effects, entry->AddKey, values[0]);
    }
    brd.m_dicREE.set(entry->name, effects);
  }
  addTZ_EquipEffect(brd, d);
  return brd;
}

void addTZ_EquipEffect(BattleRoleData& brd, const Ptr<M_PData>& d) {
  std::set<Text> names;
  for (const auto& worn : d->m_dicPDED) {
    Ptr<GoodsInfoData> item = worn.value->getGID(d);
    if (item && !item->TZ_N.empty() && !isBroken(*item)) names.insert(item->TZ_N);
  }
  for (const Text& name : names) {
    auto set = TaoZhuang_Ma::GI()->getDByName(name);
    if (!set) continue;
    List<double> values = set->getAddKV(d->getTZNum(name));
    Ptr<roleEquipEffect> effects = New;
    for (int i = 0; i < set->AddK.count() && i < values.count(); ++i) {
      addEquipEffect(brd, *effects, set->AddK[i], toInt(values[i]));
    }
    brd.m_dicREE.set(name, effects);
  }
}

void addEquipEffect(BattleRoleData& b, roleEquipEffect& ree, const Text& key, int v) {
  if (key == "气血") b.max_hp = b.hp = b.hp + v;
  else if (key == "真气") b.max_mp = b.mp = b.mp + v;
  else if (key == "物伤") b.body_atk += v;
  else if (key == "物防") b.body_def += v;
  else if (key == "魔伤") b.mofa_atk += v;
  else if (key == "魔防") b.mofa_def += v;
  else if (key == "速度") b.setBRDSpeed(b.m_fSpeed + float(v) / 10000);
  else if (key == "魔防加成") b.mofa_def = grown(b.mofa_def, v);
  else if (key == "魔伤加成") b.mofa_atk = grown(b.mofa_atk, v);
  else if (key == "物伤加成") b.body_atk = grown(b.body_atk, v);
  else if (key == "物防加成") b.body_def = grown(b.body_def, v);
  else if (key == "气血加成") b.max_hp = b.hp = grown(b.hp, v);
  else if (key == "真气加成") b.max_mp = b.mp = grown(b.mp, v);
  else if (key == "速度加成") b.setBRDSpeed(float(v + 100) / 100 * b.m_fSpeed);
  else if (key == "神识攻击") b.ShenShiQD += v;
  else if (key == "神识防御") b.ShenShiQD_FY += v;
  ree.listREEO.add(make<roleEquipEffectOne>(key, v));
}

BattleRoleData& genBRD4TianFu(BattleRoleData& b, const M_PData& d) {
  const LearnSkill& learned = *d.m_oTF_D->learn_d;
  for (const auto& slot : learned.m_oIdxDic) {
    Ptr<LearnSkillOneD> one = learned.m_oHaveDic.get(slot.value);
    auto row = TianFuData::GI()->getDByName(slot.value);
    if (!one || !row) continue;
    for (int i = 0; i < row->AddK.count(); ++i) {
      const Text& key = row->AddK[i];
      int v = toInt(row->getAdd(i, one->lv));
      if (key == "真气") b.max_mp = b.mp = b.mp + v;
      else if (key == "速度") b.setBRDSpeed(b.m_fSpeed + float(v) / 10000);
      else if (key == "气血") b.max_hp = b.hp = b.hp + v;
      else if (key == "法暴几率") b.m_uMoFaBaoJiRate += v;
      else if (key == "物连几率") b.m_uBodyLianJiRate += v;
      else if (key == "法连几率") b.m_oMoFaLianJiRate += v;
      else if (key == "突破保护几率") b.m_uWuJi_ThroughRate += v;
      else if (key == "物理穿透比例") b.m_uBodyAtk_PenetrateRate += v;
      else if (key == "法术穿透比例") b.m_uMofaAtk_PenetrateRate += v;
    }
    b.m_oTF_Dic.set(slot.value, one->Clone());
  }
  return b;
}

}  // namespace Calculate
