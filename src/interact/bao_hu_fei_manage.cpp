#include "interact/bao_hu_fei_manage.h"

#include "core/toast.h"
#include "data/ui_fun.h"
#include "interact/rules/node_rewards.h"
#include "interact/rules/story_gains.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/explain_entry.h"

namespace {

// Changes the player's copper and tells by how much.
void pay(double amount) {
  const double old = player().m_uTongQian, now = std::max(0.0, old + amount);
  player().saveTongQian(now);
  ChatWindow::addText(UI_Fun::yellow, "你获得了" + toText(now - old) + "铜钱。");
}

void explain(const Object& touched, const Text& word) {
  if (const Label* label = touched.get<Label>()) explainEntry(word, *label);
}

}  // namespace

BaoHuFeiManage& BaoHuFeiManage::GI() {
  static BaoHuFeiManage one;  // the program's
  return one;
}

void BaoHuFeiManage::addLiChang(int addE) {
  shiftStance(player(), addE);
  tellLiChang(addE);
}

void BaoHuFeiManage::tellLiChang(int addE) {
  const Text told =
      "你获得了" + toText(std::abs(int64_t(addE))) + (addE < 0 ? "点邪恶值。" : "点正义值。");
  showToast(told);
  ChatWindow::addText(addE < 0 ? UI_Fun::red : UI_Fun::green, told);
}

void BaoHuFeiManage::getBangMang(int baseNum) { pay(storyGains::ofHelp(player(), baseNum)); }

void BaoHuFeiManage::getBHF(const Text& s, bool isAdd) {
  Ref<XiuLianManage> points = XiuLianManage::GI();
  if (points) points->subXDL();
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(s);
  if (isAdd && pd) {
    const int v = storyGains::ofProtection(player(), *pd);
    pd->saveTongQian(pd->m_uTongQian - v);
    addLiChang(-5);
    pay(v);
  }
  if (points) points->CheckXDL(false);
}

void LiChangClick::onClick() { explain(*object(), "立场"); }
void XinJingClick::onClick() { explain(*object(), "心境"); }
