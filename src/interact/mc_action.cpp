#include "interact/mc_action.h"

#include "core/copy.h"
#include "base/log.h"

void MC_ActionOne_D::init() {
  if (rewardName && rewardNum && rewardName.count() != rewardNum.count()) {
    logError("rewardName.Length != rewardNum.Length " + id.str() + " " + name.str());
  }
}

Text MC_ActionOne_D::getShowText(const Text&) { return showText; }

Ptr<MC_ActionOne_D> MC_ActionOne_D::Clone() const {
  return G_Fun::copyOf(*this).as<MC_ActionOne_D>();
}

Ptr<MCA_XG_OneD> MC_ActionOne_D::getXG_One(const Text& s) const {
  const int i = xg_type.indexOf(s);
  if (i < 0) return nullptr;
  Ptr<MCA_XG_OneD> one = New;
  one->type = s;
  one->key = xg_k[i];
  one->num = xg_v[i];
  return one;
}
