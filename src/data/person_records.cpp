#include "data/person_records.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "core/copy.h"
#include "core/tools.h"
#include "data/m_pdata.h"

bool readArtText(const Text& s, Text& name, int& lv) {
  List<Text> parts = split(s, "-");
  name = parts[0];
  lv = 1;
  if (parts.count() < 2) return true;
  if (G_Fun::readInt(parts[1], lv)) {
    lv = std::min(lv, PDWuGongData::kHighestLevel);
    return true;
  }
  logError("unreadable level of an art: " + s);
  return false;
}

Ptr<GoodsInfoData> PDEquipData::getGID(const Ptr<M_PData>& pd) const {
  return m_oGid ? m_oGid : pd->m_dicGoodsNum.get(lsName);
}

Ptr<explainsData> PDEquipData::toED(const Ptr<M_PData>& pd) const {
  Ptr<GoodsInfoData> item = getGID(pd);
  return item ? item->toED(lsName, false) : Ptr<explainsData>();
}

Ptr<PD_LingChiOneD> PD_LingChiD::getD(const Text& s) const {
  Ptr<PD_LingChiOneD> d = m_oDic.get(s);
  return d ? d : Ptr<PD_LingChiOneD>(New);
}

void PD_LingChiD::AddD(const Text& n, int num) {
  Ptr<PD_LingChiOneD>& d = m_oDic.need(n);
  if (!d) d = New;
  d->avg = float(num + d->getSum()) / (d->volume + 1);
  d->volume += 1;
}

int PD_LingChiD::SubD(const Text& n, int num) {
  Ptr<PD_LingChiOneD> d = m_oDic.get(n);
  if (!d) return num;
  int total = d->getSum();
  // An empty pool has nothing to divide.
  d->volume = d->avg != 0 ? d->volume - float(num) / d->avg : -1;
  if (d->volume < 0) m_oDic.remove(n);
  return std::min(total, num);
}

Ptr<PD_TF_D> PD_TF_D::Clone() const { return G_Fun::copyOf(*this).as<PD_TF_D>(); }

Ptr<PD_ZM_SkillD> PD_ZM_SkillD::Clone() const { return G_Fun::copyOf(*this).as<PD_ZM_SkillD>(); }

int PD_SL_D::getNum(const Text& k) const {
  return k == "杂务"   ? za_wu
         : k == "灵石" ? ls
         : k == "宗门" ? zongmen
         : k == "天衍" ? research
                       : 0;
}

int PD_SL_D::getShouMing(int worldT) const {
  return std::max(0, toInt(std::ceil(float(shou_ming - worldT) / float(getYearT()))));
}
