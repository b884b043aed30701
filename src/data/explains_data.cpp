#include "data/explains_data.h"

#include "base/number.h"
#include "battle/rules/br_ng.h"
#include "core/numerals.h"
#include "core/tools.h"
#include "data/key_value.h"
#include "data/m_pdata.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/wu_xing_data.h"

namespace {

// The first lines of a text; "..." may stand for the rest. −1 means all.
Text fixString4Line(const Text& s, int lineNum, bool isAddSkip) {
  if (lineNum == -1) return s;
  List<Text> lines = split(s, "\n");
  if (lines.last().empty()) lines.removeAt(lines.count() - 1);
  bool cut = lines.count() > lineNum;
  if (cut) lines.resize(lineNum);
  return join(lines, "\n") + (cut && isAddSkip ? "\n..." : "");
}

Text talentText(const TianFuDataOneD& talent) {
  Text s = "";
  int last = talent.AddK.count() - 1;
  for (int i = 0; i <= last; ++i) {
    s += "每级+" + toText(talent.AddV[i]) + talent.AddK[i] + (i < last ? "\n" : "");
  }
  s += "\n";
  for (int i = 0; i <= last; ++i) {
    float base = talent.baseV.get(i);
    if (base != 0) s += "基础+" + toText(base) + talent.AddK[i] + (i < last ? "\n" : "");
  }
  return s;
}

// One value of an inner art: "+5", "+5%" for the chance of a critical hit, ":…" for what isn't a
// number.
Text innerArtLine(const Text& key, const Text& value) {
  Text end = key.has("暴") ? "%" : "";
  if (int n; G_Fun::readInt(value, n)) return key + (n > 0 ? "+" : "") + n + end;
  return key + (key.has("暴") ? "" : key.has("减免") ? ":" : "+") + value + end;
}

Text artText(const BR_BaseAction& row, int lv, int xinJing, const Ptr<M_PData>& pd) {
  Ptr<BR_BaseAction> art = row.clone();
  art->uLV = lv;
  art->uXinJing = xinJing;
  Text element = nameOf(art->getWXType(0));
  if (pd) {
    art->WH_Rate =
        1 + float(WuXingData::GI()->getWH_FixC(pd->m_oWH_D->m_oDic, element)->add_rate) / 100;
  }
  Text s = "";
  auto line = [&](bool shown, const char* pattern, const auto&... values) {
    if (shown) s += (s ? "\n" : "") + format(pattern, values...);
  };
  line(art->AddHp_BodyRate() != 0, "物理治疗:{0:F2}", art->AddHp_BodyRate());
  line(art->AddHp_MofaRate() != 0, "魔法治疗:{0:F2}", art->AddHp_MofaRate());
  line(art->is_revive, "可复活队友");
  line(art->is_un_controll, "可恢复队友异常状态");
  line(art->BodyAtk_BodyRate() != 0, "物伤威力:{0:F2}", art->BodyAtk_BodyRate());
  line(art->MofaAtk_MofaRate() != 0, "魔伤威力:{0:F2}", art->MofaAtk_MofaRate());
  line(art->m_fLianTiRate != 0, "炼体效率:{0:F1}", art->m_fLianTiRate);
  line(art->m_fXiuZhenRate != 0, "修真效率:{0:F1}", art->m_fXiuZhenRate);
  line(art->AbsorbHPBodyRate() > 0, "物理吸血:{0:F2}", art->AbsorbHPBodyRate());
  line(art->AbsorbMPMofaRate() > 0, "魔法吸蓝:{0:F2}", art->AbsorbMPMofaRate());
  line(art->Buff_YunXuanRate() > 0, "晕眩强度:{0:F2}", art->Buff_YunXuanRate());
  line(art->getTargetNum() != 0 && art->m_uSubMp != 0, "目标:{0}人 消耗真气:{1}",
       art->getTargetNum(), art->m_uSubMp);
  if (art->m_sTeamBuff) {
    line(true, "加持:{0} 强度:{1:F2}", art->m_sTeamBuff, art->getTeamBuffQiangDu());
    s = "\n" + s;
  }
  if (art->IsNG()) {
    List<Text> values = New;
    for (const Ptr<KeyValueO>& v : art->getAddValueS(true)) {
      values.add(innerArtLine(v->key, v->value));
    }
    s += (s ? "\n" : "") + join(values, "\n");
  }
  line(true, "五行属性:{0}", element);
  return s;
}

}  // namespace

Text explainsData::getExplain(int lv) const {
  if (!(type == "丹药") || lv < 2) return explain;
  return explain + "[FFEB04FF]它看起来有" + numToString(lv - 1) + "道丹纹。[-]";
}

int explainsData::getYaoAddV(int lv) const {
  if (lv == 10) return 2 * AddValue;
  return toInt((1 + float(lv - 1) / 10) * float(AddValue));
}

Text explainsData::getPM_Name() const {
  if (type == "图纸" || type == "碎片") return name.replace("碎片", "").replace("图纸", "");
  return type == "丹方" ? name.replace("丹方", "") : name;
}

Text explainsData::getPM_Type() const {
  return type == "图纸" ? "图" : type == "碎片" ? "碎" : type == "丹方" ? "方" : "";
}

bool explainsData::isEquipment(const Text& type) {
  return type == "武器" || type == "铠甲" || type == "头盔" || type == "鞋子" || type == "饰品" ||
         type == "灵器";
}

bool explainsData::isArt(const Text& type, bool orFragment) {
  return type == "武技" || type == "法术" || type == "心法" || type == "内功" ||
         (orFragment && type == "碎片");
}

Text explainsData::getTypeSpriteName(const Text& type) {
  static const Dic<Text, Text> icons{
      {"武器", "Atk"},        {"丹药", "练气丹药"},   {"丹方", "练气丹药"},
      {"碎片", "修炼技能书"}, {"内功", "修炼技能书"}, {"心法", "修炼技能书"},
      {"武技", "修炼技能书"}, {"法术", "修炼技能书"}, {"任务", "卷轴"},
      {"剧情", "卷轴"},       {"图纸", "卷轴"},       {"商城", "卷轴"},
      {"植物", "卷轴"},       {"矿石", "卷轴"},       {"宝石", "卷轴"},
      {"灵玉", "卷轴"},       {"炼器", "卷轴"},       {"精魄", "卷轴"},
      {"天赋", "卷轴"},       {"食物", "食物"},       {"食材", "食物"}};
  Text* icon = icons.find(type);
  return icon ? *icon : "盾牌";
}

Ptr<ED_DH_C> explainsData::getDuiHuanD(const Text& n) const {
  return dui_huan_list.find([&](const Ptr<ED_DH_C>& d) { return d->to_n == n; });
}

Text explainsData::getAddKV(int lv, int xinJing, int lineNum, const Ptr<M_PData>& pd,
                            bool isAddSkip) const {
  if (AddType == "比例") return AddKey + ":" + AddValue;

  Text art = dataName ? dataName : name;
  if (type == "碎片") art = art.replace("碎片", "");
  if (type == "天赋" || type == "精魄") {
    Ptr<TianFuDataOneD> talent = TianFuData::GI()->getDByName(art.replace("精魄", ""));
    return talent ? fixString4Line(talentText(*talent), lineNum, isAddSkip) : Text();
  }
  if (Ptr<BR_BaseAction> row = ManageWuGong::GI()->getBRByName(art)) {
    if (Text s = fixString4Line(artText(*row, lv, xinJing, pd), lineNum, isAddSkip)) return s;
  }
  if (N_AddK) {
    List<Text> lines = New;
    for (int i = 0; i < N_AddK.count(); ++i) lines.add(N_AddK[i] + "+" + N_AddV[i]);
    return join(lines, "\n");
  }
  if (!AddKey) return {};
  if (AddKey == "铜钱") return toText(AddValue) + AddKey;
  if (isEquipment(type)) return AddKey + "+" + getAddV(lv);
  if (type == "丹药") {
    int v = getYaoAddV(lv);
    return AddKey == "难度" ? AddKey + v + "%" : AddKey + "+" + v;
  }
  return AddKey + "+" + AddValue;
}
