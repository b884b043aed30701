#include "trade/item_text.h"

#include <cmath>

#include "core/json.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "data/manage_wu_gong.h"
#include "engine/widget.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/rules/tao_zhuang_ma.h"

namespace itemText {

Text mood(const Text& art) {
  Ptr<BR_BaseAction> a = ManageWuGong::GI()->getBRByName(art);
  if (!a) return "";
  const bool hp = a->m_fAbsorbHPBodyRate > 0, mp = a->m_fAbsorbMPMofaRate > 0;
  if (hp && !mp) return "[ff0000]心境:杀戮[-]";
  return mp && !hp ? "[00ff00]心境:扬善[-]" : "";
}

Text maker(const GoodsInfoData& gi, bool withRealm) {
  if (!gi.LQ_N) return "";
  Text s = gi.isSystem ? Text("") : "[A1A1A1]制作者:" + gi.LQ_N + "[-]";
  if (gi.gi_type == "炼器符") return s;
  if (withRealm) {
    Ptr<LianQiID> id = G_Fun::getObFromJosn<LianQiID>(gi.gi_id);
    const int jj = id ? id->getJJ() : 0;
    s += "\n[A1A1A1]要求:" +
         (jj > 0 ? XiuLianJingJie::GI()->getCanToJJ(jj, false, true)->name : Text("炼气期")) +
         "[-]";
  }
  return s + "\n[A1A1A1]耐久:" + toInt(gi.NaiJiu) + "[-]";
}

Ptr<TaoZhuangShowD> set(const Ptr<GoodsInfoData>& gi, const explainsData& e,
                        const Ptr<M_PData>& holder) {
  const TaoZhuang_Ma& sets = *TaoZhuang_Ma::GI();
  Ptr<TaoZhuangShowD> shown;
  if (gi && gi->TZ_N && sets.getDByName(gi->TZ_N)) {
    shown = sets.getTZShowD(gi->TZ_N, holder ? *holder : player());
  }
  const Text asks = holder ? G_Fun::getUseString(e, holder) : Text();
  if (!asks) return shown;
  const Text red = "[FF2F2F]" + asks + "[-]";
  if (shown) {
    shown->explain = red;
  } else {
    shown = New;
    shown->center = red;
  }
  return shown;
}

Text firstLine(const Text& s) { return split(s.trim(), "\n").get(0); }

Text summary(const explainsData& e, const Ptr<GoodsInfoData>& gi, bool isWorn) {
  Text s = e.type ? e.type : Text("");
  const Text effect = firstLine(gi ? gi->getAddKeyV_S(e.name) : e.getAddKV(1, 0));
  if (effect) s += (s ? " · " : "") + effect;
  return isWorn ? s + " · [6FB79B]已装备[-]" : s;
}

Text coloured(const Text& colour, const Text& s) {
  return colour ? "[" + colour + "]" + s + "[-]" : s;
}

// Arts have the colour of their element; equipment and pills shine by their price. Anything else
// has the colour of what it is, until its realm rises.
static Text gradeOf(const explainsData& e) {
  if (explainsData::isArt(e.type)) {
    const auto art = ManageWuGong::GI()->getBRByName(e.name);
    return art && art->getWXType(0) != BR_WXType::无 ? nameOf(art->getWXType(0)) : Text("凡");
  }
  const bool isPill = e.type == "丹药";
  if (!(isPill || explainsData::isEquipment(e.type)) || e.buyMoney <= 0) {
    return e.JJ_Idx > 1 ? toText(e.JJ_Idx) : Text("");
  }
  static constexpr int steps[2][4] = {{3000, 9000, 25000, 70000}, {500, 1500, 4000, 20000}};
  int grade = 1;
  for (int price : steps[isPill]) grade += e.buyMoney >= price;
  return toText(grade);
}

void showTile(Sprite& tile, const explainsData& e) {
  tile.sprite = e.name;
  tile.hint = e.type;
  tile.grade = gradeOf(e);
}

Text price(double v) { return v == std::floor(float(v)) ? toText(v) : format("{0:N1}", v); }

}  // namespace itemText
