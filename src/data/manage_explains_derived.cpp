// The catalogue's entries and values that are derived from other tables.
#include <algorithm>

#include "base/log.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/zm_skill_ma.h"

namespace ME {

using Entry = Ptr<explainsData>;

namespace {

Entry newEntry(const Text& name, const Text& type, const Text& explain, int JJ_Idx) {
  Entry e = New;
  e->name = name;
  e->type = type;
  e->explain = explain;
  e->JJ_Idx = JJ_Idx;
  return e;
}

}  // namespace

void ManageExplains::InitZhongZhi() {
  for (const Entry& plant : oExplainsDataList->data.values()) {
    if (!plant->ZhongZhi) continue;
    Entry seed = newEntry(plant->name + "种子", "种子",
                          "它是" + plant->name + "的种子。它是" + plant->explain, plant->JJ_Idx);
    // The price moves from the plant to its seed.
    seed->buyLS = plant->buyLS;
    plant->buyLS = 0;
    seed->sellName = {"炼丹童子", "青龙-材料 Lv.1"};
    seed->isDieJia = true;
    if (seed->JJ_Idx <= 2) {
      seed->sellName.add("罗老板");
      seed->buyMoney = 5000;
    }
    enter(seed);
    for (const Text& seller : seed->sellName) AddED_ToSellName(seller, seed);
  }
}

void ManageExplains::Init4SuiPian() {
  for (const Entry& book : oExplainsDataList->data.values()) {
    if (!explainsData::isArt(book->type)) continue;
    Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(book->name);
    Text what = art ? getDJ_S(art->br_lv) + "功法【" + book->name + "】" : book->name;
    Entry piece = newEntry(book->name + "碎片", "碎片",
                           "它是" + what + "的碎片，获得一定数量可以升级该技能。", book->JJ_Idx);
    piece->isDieJia = true;
    piece->bigJJ = book->bigJJ;
    piece->b_num = book->b_num;
    piece->Use_JJ = book->Use_JJ = book->JJ_Idx - 1;
    if (book->b_rate) {
      piece->b_rate = New;
      for (int rate : book->b_rate) piece->b_rate.add(rate * 10);
    }
    if (art && art->br_lv == 0) book->is_zm_use_sp = false;
    enter(piece);
  }
}

void ManageExplains::Init4DanYao() {
  for (const Entry& pill : oExplainsDataList->data.values()) {
    if (!(pill->type == "丹药") || pill->AddKey.isNone() || pill->MatK.isNone()) continue;
    if (pill->AddKey.has("炼体速度")) {
      dicYao.need("炼体").add(pill);
    } else if (pill->AddKey.has("修真速度")) {
      dicYao.need("修真").add(pill);
    } else if (pill->AddKey.has("难度")) {
      dicYao.need("渡劫").add(pill);
    } else {
      dicYao.need("特殊").add(pill);
      Entry formula = newEntry(pill->name + "丹方", "丹方",
                               "它是" + pill->name + "的丹方，拥有丹方才可以炼制该丹药。", 1);
      pill->MatK.add(formula->name);
      pill->MatV.add(1);
      enter(formula);
    }
  }
}

void ManageExplains::Init4TuZhi() {
  for (const Ptr<LianQiOne_D>& recipe : LianQi_Ma::GI()->getD().values()) {
    Entry drawing =
        newEntry(recipe->name + "图纸", "图纸",
                 "它是" + recipe->name + "的图纸，使用图纸才可以炼制该装备。", recipe->JJ_Idx);
    drawing->bigJJ = recipe->bigJJ;
    drawing->b_num = recipe->b_num;
    drawing->b_rate = recipe->b_rate;
    if (recipe->bigJJ.get(0) == 1) {
      drawing->sellName = {"三界商人2"};
      drawing->buyLS = 5;
      drawing->isDieJia = true;
      AddED_ToSellName("三界商人2", drawing);
    }
    // The piece no longer drops by itself; its drawing does.
    Entry piece = oExplainsDataList->name_data[recipe->name];
    piece->bigJJ = nullptr;
    piece->b_num = nullptr;
    piece->b_rate = nullptr;
    enter(drawing);
  }
}

void ManageExplains::initTalents() {
  for (const auto& [id, talent] : TianFuData::GI()->getDic()) {
    Entry book = newEntry(talent->name, "天赋",
                          format("我命由我不由天，使用此物，可以获得【{0}】天赋。", talent->name),
                          talent->JJ_Idx);
    Entry essence = newEntry(talent->name + "精魄", "精魄",
                             "该精魄可以用来升级天赋。" + talent->explain, talent->JJ_Idx);
    book->isBD = essence->isBD = true;
    enter(book);
    enter(essence);
  }
}

void ManageExplains::InitWH_LS() {
  for (const auto& [id, realm] : XiuLianJingJie::GI()->getD_List()->data) {
    int tier = (realm->sub_jj - 1) / 9 + 1;
    if (!list_jj.has(tier)) list_jj.add(tier);
  }
  List<Text> elements = WuXingData::GI()->getWH_List();
  for (const Text& w : elements) {
    for (int tier : list_jj) {
      Entry stone =
          newEntry(getWH_LS_Name(w, tier), "五行",
                   "这是升级五行所需的特殊属性灵石，在该属性升级时，效率将提升10倍。", tier);
      stone->wh_type = w;
      enter(stone);
    }
  }
  for (const Text& w : elements) {
    for (int tier : list_jj) {
      enter(
          newEntry(getWH_LS_KeyName(w, tier), "钥匙", "这个可以打开对应五行之境内的宝箱。", tier));
    }
  }
}

void ManageExplains::InitBuTianShi() {
  for (int tier : list_jj) {
    enter(newEntry(getBTS_Name(tier), "维修", "用这个可以恢复对应境界的装备100点耐久。", tier));
  }
}

void ManageExplains::InitShiCai() {
  for (int tier : list_jj) {
    Text name = getSC_Name(tier);
    enter(newEntry(name, "食材", "这个是" + name + "，可以制作成食物恢复行动力。", tier));
  }
}

void ManageExplains::InitLQF() {
  Ptr<ZM_SkillOneD> refining = ZM_Skill_Ma::GI()->getDByName("炼器");
  if (!refining) {
    logError("config_zm_skills.json needs a skill 炼器");
    return;
  }
  int cap = refining->max_lv.last();
  for (int n = 1; cap > 19 && n < cap / 10; ++n) {
    Text name = getLQF_Name(n);
    Text realm = XiuLianJingJie::GI()->realmWord(n);
    enter(newEntry(name, "炼器",
                   "这个是" + name + "，不会炼器的修真者可以通过它炼制【" + realm + "】装备。", n));
  }
}

void ManageExplains::initColor() {
  for (const auto& [id, e] : oExplainsDataList->data) e->showColor = getColorByJJ(e->JJ_Idx);
}

void ManageExplains::initExpain() {
  for (const auto& [name, e] : oExplainsDataList->name_data) {
    if (e->explain || !explainsData::isArt(e->type, true)) continue;
    Text artName = e->type == "碎片" ? name.replace("碎片", "") : name;
    Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(artName);
    if (!art) {
      logError("neither an art nor a description for " + name);
      continue;
    }
    e->explain = artName + "是" + XiuLianJingJie::GI()->realmWord(e->JJ_Idx) + getDJ_S(art->br_lv) +
                 e->type + "。";
    if (art->CanWuGF) e->explain += "该功法可以参悟出" + art->CanWuGF + "。";
  }
}

void ManageExplains::Init4SXG() {
  for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
    Entry e = art->br_lv > 0 ? getExplainByName(art->m_sName) : Entry();
    if (!e) continue;
    int t = std::min(e->JJ_Idx, 6) - 3;
    int price = t * (10 * t + 65) + 100;
    if (art->br_lv == 1) price = e->JJ_Idx == 3 ? 20 : int(float(price) / 2.6f);
    e->buyXY4Lou = price;
  }
}

}  // namespace ME
