#include "trade/rules/ed_cs.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "base/number.h"
#include "community/rules/contest_rules.h"
#include "community/rules/zm_cs.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "data/zx_pd_gen.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace {

const TD_WG_Learn td_list[] = {{.n = "天谕之书", .min_lv = 10, .max_lv = 13, .xy = 30}};
Dic<Text, List<Ptr<TZ_ScoreD>>> tz_dic = New;    // the program's
Dic<Text, ED_CS::Entries> npc_zm_wh_data = New;  // the program's

ME::ManageExplains& derivedFrom() { return *ME::ManageExplains::GI(); }

Ptr<BR_BaseAction> artNamed(const Text& name) { return ManageWuGong::GI()->getBRByName(name); }

int gradeOfArt(const Text& name) {
  const Ptr<BR_BaseAction> art = artNamed(name);
  return art ? art->br_lv : 0;
}

// "筑基" for realm 2.
Text realmPrefix(int realm) { return XiuLianJingJie::GI()->getJJ4Idx(realm)->name.sub(0, 2); }

Ptr<explainsData> boundEntry(const Text& name, const Text& type, int realm, const Text& explain) {
  Ptr<explainsData> e = New;
  e->name = name;
  e->type = type;
  e->JJ_Idx = realm;
  e->explain = explain;
  e->isBD = true;
  e->showColor = derivedFrom().getColorByJJ(std::max(realm, 1));
  return e;
}

void enterUnlessKnown(const Ptr<explainsData>& e) {
  if (!derivedFrom().getDicExplains().has(e->name)) derivedFrom().enter(e);
}

Ptr<ED_DH_C> exchangeFor(const Text& name, ED_DH_C_TypeE howMany) {
  Ptr<ED_DH_C> target = New;
  target->to_n = name;
  target->to_num = 1;
  target->checkJJ = true;
  target->e = howMany;
  return target;
}

// The contest division whose shop sells the arts of a realm; 0 for none.
int divisionOfRealm(int realm) {
  switch (realm) {
    case 3:
    case 4: return 101;
    case 5: return 103;
    case 6: return 105;
    case 7: return 106;
    default: return 0;
  }
}

Ptr<ZM_NPC_ED_SW_D> lessonTerms(int realm, int grade) {
  const Text post = ZM_CS::getZM_NPC_IdxD(std::max(realm, 4))->n;
  if (realm < 4) return make<ZM_NPC_ED_SW_D>(post, 0, 0, 0);
  const int prestige = (realm < 5 ? 50 * realm - 150 : 200 * realm - 800) + 100 * grade;
  return make<ZM_NPC_ED_SW_D>(post, std::min(100, 10 * realm + 20), 15, prestige);
}

// What the challenge shop asks for an art; 0 when it doesn't sell it.
int challengeScore(int realm, int grade) {
  static const struct {
    int realm, grade, score;
  } kScores[] = {{3, 0, 9}, {4, 0, 15}, {4, 1, 27}, {5, 0, 18}, {5, 1, 36}, {5, 2, 60}};
  for (const auto& row : kScores) {
    if (row.realm == realm && row.grade == grade) return row.score;
  }
  return 0;
}

}  // namespace

void ED_CS::initAll() {
  tz_dic = New;
  init4SellLS();
  init4SellXK_Score();
  init4NPC_ZM();
  init4NPC_ZB();
  init4GF_TY();
  init4Equip4XY();
  init4YJ_ED();
  init4Ext();
}

double ED_CS::getSellOneLs(const Text& name, const Text& type, int jj_idx, int br_lv) {
  if (name == "疗伤丹") return 0;
  if (name == "虚空石") return 50;
  const float above = float(jj_idx - 1);
  if (type == "宝石") return 35;
  if (type == "矿石") return 0.5f + 0.5f * above;
  if (type == "丹药") return 0.3f + 0.4f * above;
  if (type == "植物") return (0.3f + 0.4f * above) * 2.5f;
  if (explainsData::isArt(type, true)) {
    const double book = (br_lv == 1 ? 2 : br_lv == 2 ? 4 : 1) * (90 * jj_idx - 90) + 20;
    return type == "碎片" ? std::ceil(book / 20) : book;
  }
  if (explainsData::isEquipment(type)) return 60 * jj_idx - 50;
  if (type == "图纸") return 40 * jj_idx - 35;
  if (type == "五行") return 2 * jj_idx;
  if (type == "维修") return 20 * jj_idx - 18;
  if (type == "食材") return 0.2 + double(0.3f * above);
  if (type == "食物") return 1 + 1.5 * (jj_idx - 1);
  if (type == "炼器") return 3 * jj_idx - 2;
  return 0;
}

void ED_CS::init4SellLS() {
  for (const auto& [name, e] : derivedFrom().getDicExplains()) {
    const double pawn =
        getSellOneLs(name, e->type, e->JJ_Idx, gradeOfArt(name.replace("碎片", "")));
    if (pawn == 0) continue;
    e->Sell_BD_LS = pawn;
    if (e->buyLS != 0 && e->buyLS <= pawn) e->buyLS = std::ceil(pawn * double(1.2f));
  }
}

void ED_CS::init4SellXK_Score() {
  for (const auto& [name, e] : derivedFrom().getDicExplains()) {
    const int grade = gradeOfArt(name);
    if (grade <= 0) continue;
    const int division = divisionOfRealm(e->JJ_Idx);
    if (division == 0) logError("setED_XK_Score: no division sells " + name);
    e->Score4XK_Idx.add(toText(division));
    if (e->JJ_Idx == 3 || e->JJ_Idx == 4) e->Score4XK_Num = name == "天元剑法" ? 15 : 10;
    else e->Score4XK_Num = 30 * grade - (e->JJ_Idx < 6 ? 20 : 15);
  }
}

void ED_CS::init4NPC_ZM() {
  npc_zm_wh_data = New;
  for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
    const Ptr<explainsData> e = derivedFrom().getExplainByName(art->m_sName);
    const Text element = nameOf(art->getWXType(0));
    if (!e || element == "无" || e->un_learn || e->JJ_Idx > 5) continue;
    e->zm_npc_ed_d = make<ZM_NPC_ED_D>(e->name, e->type, art->br_lv, e->JJ_Idx, element,
                                       e->Sell_BD_LS, lessonTerms(e->JJ_Idx, art->br_lv));
    npc_zm_wh_data.need(element).add(e);
  }
}

void ED_CS::init4NPC_ZB() {
  for (int realm = 4; realm <= derivedFrom().getMaxJJ(true); ++realm) {
    enterUnlessKnown(
        boundEntry("古董玩物" + toText(realm - 3), "古玩", realm,
                   format("此物为【{0}】修真者喜爱之物，十分拥有收藏价值，可以用来赠送他人。",
                          realmPrefix(realm) + "期")));
  }
}

void ED_CS::init4GF_TY() {
  for (const TD_WG_Learn& band : td_list) {
    const Ptr<explainsData> any =
        boundEntry(band.n, "悟道", 0, "此物可以根据自身的境界兑换所有天谕之书。");
    any->dui_huan_list = New;
    enterUnlessKnown(any);
    for (int realm = 1; realm <= derivedFrom().getMaxJJ(true); ++realm) {
      const Ptr<explainsData> book =
          boundEntry(band.n + toText(realm), "悟道", realm,
                     format("此物为可以突破【{0}】期功法等级的上限，最高为{1}级。",
                            realmPrefix(realm), band.max_lv));
      book->buyXY4Lou = band.xy;
      enterUnlessKnown(book);
      any->dui_huan_list.add(exchangeFor(book->name, ED_DH_C_TypeE::仅仅一个));
    }
  }
}

void ED_CS::init4Equip4XY() {
  static constexpr int kJade[] = {10, 18, 26, 35, 10, 12, 15};
  for (int realm = 1; realm <= derivedFrom().getMaxJJ(true); ++realm) {
    const bool isWholeSet = realm < 5;
    const Text prefix = realmPrefix(realm);
    const Ptr<explainsData> voucher =
        boundEntry(prefix + (isWholeSet ? "套装" : "装备"), "装备", realm,
                   isWholeSet ? format("使用该物品可以兑换一套【{0}期】装备，总共7件。", prefix)
                              : format("使用该物品可以兑换任意一个【{0}期】装备。", prefix));
    voucher->isDieJia = true;
    voucher->r_num = {3};
    voucher->buyXY = kJade[std::min(realm, 7) - 1];
    voucher->sellName = {"装备商城"};
    voucher->dui_huan_list = New;
    for (const Ptr<LianQiOne_D>& recipe : LianQi_Ma::GI()->getListD4Idx(realm)) {
      voucher->dui_huan_list.add(
          exchangeFor(recipe->name, isWholeSet ? ED_DH_C_TypeE::所有 : ED_DH_C_TypeE::仅仅一个));
    }
    derivedFrom().AddED_ToSellName("装备商城", voucher);
    derivedFrom().enter(voucher);
  }
}

void ED_CS::init4YJ_ED() {
  for (const auto& [name, e] : derivedFrom().getDicExplains()) {
    if (e->JJ_Idx <= 3 && LianQi_Ma::GI()->getDByName(name)) {
      e->buyLS4YJ_QY = toInt(e->Sell_BD_LS * 1.5);
    }
    if (e->type == "丹药") e->buyTQ4YJ_QY = toInt(100.0 * e->buyMoney);
    if (e->JJ_Idx == derivedFrom().getMaxJJ(true)) continue;
    if (e->type == "五行") e->Score4YJ = 1;
    else if (name == "无字天书1") e->Score4YJ = 6;
  }
}

void ED_CS::init4Ext() {
  static constexpr int kBase[] = {50, 20, 15}, kPerFailure[] = {15, 10, 8};
  for (const auto& [name, e] : derivedFrom().getDicExplains()) {
    const Ptr<BR_BaseAction> art = artNamed(name);
    if (!art || e->JJ_Idx > 3 || e->un_learn) continue;
    const int grade = std::clamp(art->br_lv, 0, 2);
    Ptr<ED_QY_GF> chances = New;
    chances->baseRate = kBase[grade];
    chances->per_fail_add_rate = kPerFailure[grade];
    chances->per_lv_sub_rate = 10;
    chances->ed = e.get();
    e->m_oExt->m_oQY = chances;
  }
}

const Dic<Text, List<Ptr<TZ_ScoreD>>>& ED_CS::getTZ_ScoreList() {
  if (tz_dic.count() > 0) return tz_dic;
  auto add = [](const explainsData& e, int score, int grade) {
    if (score == 0) return;
    Ptr<TZ_ScoreD> line = New;
    line->name = e.name;
    line->type = e.type;
    line->score = score;
    line->br_lv = grade;
    tz_dic.need(e.type).add(line);
  };
  for (const auto& [name, e] : derivedFrom().getDicExplains()) {
    if (const Ptr<BR_BaseAction> art = artNamed(name)) {
      add(*e, challengeScore(e->JJ_Idx, art->br_lv), art->br_lv);
    }
  }
  for (const auto& [id, talent] : TianFuData::GI()->getDic()) {
    add(*derivedFrom().getExplainByName(talent->name), talent->tz_score, 0);
  }
  for (List<Ptr<TZ_ScoreD>> lines : tz_dic.values()) {
    lines.sort([](const auto& a, const auto& b) { return a->score > b->score; });
  }
  return tz_dic;
}

Ptr<TZ_ScoreD> ED_CS::getTZ_Score(const Text& name) {
  for (const auto& [type, lines] : getTZ_ScoreList()) {
    for (const Ptr<TZ_ScoreD>& line : lines) {
      if (line->name == name) return line;
    }
  }
  return nullptr;
}

Text ED_CS::getTD_FromWG_N(const Text& wg_n, int now_lv) {
  for (const TD_WG_Learn& band : td_list) {
    if (now_lv < band.min_lv || now_lv >= band.max_lv) continue;
    const Ptr<explainsData> e = derivedFrom().getExplainByName(wg_n);
    return e && e->JJ_Idx != 0 ? band.n + toText(e->JJ_Idx) : Text();
  }
  return {};
}

ED_CS::Entries ED_CS::getNPC_ZM_ED(const Text& d) { return npc_zm_wh_data.get(d); }

ED_CS::Entries ED_CS::getList4XK_Idx(const Text& idx) {
  const Text division = contestRules::purseOf(idx);
  Entries goods = New;
  for (const auto& [name, e] : derivedFrom().getDicExplains()) {
    if (e->Score4XK_Idx.has(division)) goods.add(e);
  }
  return goods;
}

Ptr<ShowTagExplain> ED_QY_GF::getSumRateExp(const M_PData& pd) const {
  const auto& art = static_cast<const explainsData&>(*ed.get());
  const Ptr<PDWuGongData> known = pd.getWGData(art.name);
  const int realmsAbove = G_Fun::getPD_JJ_Idx(pd) - art.JJ_Idx;
  Ptr<ShowTagExplain> rate = New;
  rate->n = art.name;
  auto add = [&](const char* source, int v) { ZX_PD_Gen::AddOneExplain(rate, source, v, false); };
  add("基础值", baseRate);
  add("等级难度", known ? -known->lsLV * per_lv_sub_rate : 0);
  add("失败次数", per_fail_add_rate * pd.m_o_QY_D->getGF_Fail_T(art.name));
  add("等阶差距", std::min(realmsAbove, 0) * 1000);
  return rate;
}
