#include "trade/rules/tao_zhuang_ma.h"

#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "persons/rules/manage_person.h"

List<double> TaoZhuangOne_D::getAddKV(int num) const {
  if (num == 0) return nullptr;
  List<double> out = New;
  for (int i = 0; i < AddK.count(); ++i) out.add(AddV.get(i) * (num == 6 ? 7 : num));
  return out;
}

Ptr<TaoZhuang_Ma> TaoZhuang_Ma::GI() {
  static Ptr<TaoZhuang_Ma> m_sTaoZhuang_Ma = New;
  return m_sTaoZhuang_Ma;
}

void TaoZhuang_Ma::OnStart() {
  m_oData = G_Fun::loadTable<TaoZhuang_D>("/100/config_taozhuang.json", &TaoZhuangOne_D::name);
}

Ptr<TaoZhuangShowD> TaoZhuang_Ma::getTZShowD(const Text& n, M_PData& wearer) const {
  const TaoZhuangOne_D& set = *getDByName(n);
  int count = wearer.getTZNum(n);
  Ptr<TaoZhuangShowD> show = New;
  show->name = set.name;
  show->explain = set.explain;
  show->num = Text("个数:") + count;
  List<Text> lines = New;
  for (int i = 0; i < set.AddK.count(); ++i) {
    List<Text> values = New;
    for (int k = count; k <= std::min(count + 1, 6); ++k) {
      Text v = toText(set.getAddKV(k).get(i));
      values.add(k == count ? "[00FFFF]" + v + "[-]" : v);
    }
    lines.add(set.AddK[i].sub(0, 2) + ":+(" + join(values, "/") + ")%");
  }
  show->addV = join(lines, "\n");
  return show;
}
