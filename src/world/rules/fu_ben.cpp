#include "world/rules/fu_ben.h"

#include "core/copy.h"
#include "core/list_tools.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "world/rules/map_additions.h"

namespace {

// What an instance can bring on average: amount and chance of each reward of its interactions.
class AutoRewards {
 public:
  explicit AutoRewards(FuBenOne_D& fb) : fb_(fb) {}

  void add(MC_ActionOne_D& node) {
    node.init();
    if (!node.rewardName || !G_Fun::CompareListNum(node.rewardName, node.rewardNum)) return;
    for (int i = 0; i < node.rewardName.count(); ++i) {
      const Text& name = node.rewardName[i];
      if (name == "副本结束") fb_.fb_target_pd = node.name;
      const bool free = node.cost_id || !node.costName;
      const bool counts = G_Fun::getListD_4Idx(node.rewardType, i) == 1 || name == "灵石";
      if (!free || !counts || node.priorityName) continue;
      const float copies = node.copyPos ? float(node.copyPos.count()) : 1;
      add(name, node.rewardNum[i] * copies, G_Fun::getListD_4Idx(node.rewardRand, i));
    }
  }

  void write() {
    fb_.rewardS = New;
    fb_.rewardNum = New;
    fb_.rewardRand = New;
    for (const auto& [name, one] : all_) {
      fb_.rewardS.add(name);
      fb_.rewardNum.add(toText(one.amount * float(one.chance) / 100));
      fb_.rewardRand.add(100);
    }
  }

 private:
  struct One {
    float amount = 0;
    int chance = 0;
  };
  void add(const Text& name, float amount, int chance) {
    if (One* one = all_.find(name)) {
      const float expected = (one->amount * float(one->chance) + amount * float(chance)) / 100;
      one->amount += amount;
      one->chance = toInt(expected / one->amount * 100);
    } else {
      all_.set(name, {amount, chance});
    }
  }
  FuBenOne_D& fb_;
  Dic<Text, One> all_ = New;
};

void computeRewards(FuBenOne_D& fb) {
  const Text file = format("/100/config_character_action_100_{0}.json", fb.id);
  AutoRewards rewards(fb);
  const Ptr<MC_Action_D> table = G_Fun::loadTable<MC_Action_D>(file);
  for (const auto& [id, node] : table->data) rewards.add(*node);
  rewards.write();
}

}  // namespace

float FuBenOne_D::rewardAmount(int idx) const {
  return idx < rewardNum.count() ? G_Fun::String2Float(rewardNum[idx]) : 1;
}

Ptr<FuBenOne_D> FuBenOne_D::Clone() const {
  return G_Fun::Copy(Ptr<FuBenOne_D>(const_cast<FuBenOne_D*>(this)));
}

void FuBenD_Ma::OnStart() {
  m_sFuBenD_Ma = this;
  m_oData = G_Fun::loadTable<FuBen_D>("/100/config_fuben.json");
  for (const auto& [id, fb] : m_oData->data) {
    file(fb);
    if (fb->parent && fb->isAuoReward) computeRewards(*fb);
  }
}

void FuBenD_Ma::file(const Ptr<FuBenOne_D>& fb) {
  if (!m_oData->to_data.tryAdd(fb->CPart, fb)) {
    logError(format("two instances on part {0}", fb->CPart));
  }
  if (fb->parent) G_Fun::addToListDic(fb, fb->parent, m_oData->p_data);
}

void FuBenD_Ma::GameInitEnd() {
  const Ptr<XiuLianJingJie> realms = XiuLianJingJie::GI();
  const List<Text> elements = WuXingData::GI()->getWH_List();
  for (int r : ME::ManageExplains::GI()->getJJ_List()) {
    const int first = std::max(9 * r - 8, 1);
    const Ptr<JingJieOneData> low = realms->getSubJJ4Idx(first);
    const Ptr<JingJieOneData> high = realms->getSubJJ4Idx(first + 8);
    const int step = (toInt(high->to) - toInt(low->from)) / elements.count();
    for (int i = 0; i < elements.count(); ++i) {
      const auto element = WuXingData::GI()->getDByName(elements[i]);
      if (element && r < element->minJJ) continue;
      Ptr<FuBenOne_D> fb = New;
      fb->name = elements[i] + "之境" + r;
      fb->CPart = r + 20 * i + 1100;
      fb->id = toText(fb->CPart);
      fb->costName = {"行动力"};
      fb->costNum = {1};
      fb->costType = {0};
      fb->pos = {0, -6};
      fb->jingjie = toInt(low->from) + (i + 1) * step;
      fb->parent = realms->getJJ4Idx(r)->name.sub(0, 2);
      if (m_oData->data.tryAdd(fb->id, fb)) file(fb);
    }
  }
}

Text FuBenD_Ma::getPreID(const Text& id) const {
  const Ptr<FuBenOne_D> fb = getD4ID(id);
  return fb && fb->pre_id != 0 ? toText(fb->pre_id) : id;
}

Text FuBenD_Ma::getBaseP(const Text& p) const {
  Text id = p;
  Dic<Text, bool> seen = New;  // rows may lead back to each other
  while (seen.tryAdd(id, true)) {
    const Ptr<FuBenOne_D> fb = getD4ID(id);
    if (!fb || !fb->is_pd_mini) break;
    id = toText(fb->pre_id);
  }
  return id;
}

bool FuBenD_Ma::isBaseP() const {
  const Text now = toText(Session::m_uChapterPart);
  return now == getBaseP(now);
}

Ptr<FuBenOne_D> FuBenD_Ma::nowD() const {
  return Session::isStory() ? nullptr : getD4ID(toText(Session::m_uChapterPart));
}

bool FuBenD_Ma::isPD_FB() const {
  const Ptr<FuBenOne_D> fb = nowD();
  return fb && fb->isPD_FB();
}

bool FuBenD_Ma::isOneStepShowMap() const {
  if (Session::isStory()) return false;
  const Text part = toText(Session::m_uChapterPart);
  const Ptr<GenMapSaveGo> made = SentMaps::GetGenMap(part);
  Ptr<FuBenOne_D> fb = made ? made->dic_fb.get(part) : nullptr;
  if (!fb) fb = nowD();
  return fb && fb->is1StepMap;
}

void FuBenD_Ma::setOneTagDic(const Dic<Text, bool>& dic) {
  oneTagDic = dic;
  for (const auto& [name, taken] : dic) logDebug("one-time reward " + name);
}

List<Ptr<FuBenOne_D>> FuBenD_Ma::getListD4YJ() const {
  List<Ptr<FuBenOne_D>> out = New;
  for (const auto& [id, fb] : m_oData->data) {
    if (fb->is_yj && !fb->isUnShow) out.add(fb);
  }
  return out;
}
