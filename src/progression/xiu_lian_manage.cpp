#include "progression/xiu_lian_manage.h"

#include "base/log.h"
#include "base/number.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "data/zx_pd_gen.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/ui_manage.h"

namespace {

constexpr int kPointsOfADay = 3;

// "心法" leads the cultivation, any other art the body.
bool isXiuZhen(const Text& type) { return type == "心法"; }

// The art that a person uses for a track, or none.
Ptr<BR_BaseAction> artOf(const Text& type, const M_PData& pd) {
  const Ptr<PDWuGongData> worn = pd.GetEquipWuGong4Bag(type);
  return worn ? ManageWuGong::GI()->getBRByName(worn->lsName) : nullptr;
}

}  // namespace

bool XiuLianManage::subXDL() {
  if (!player().subXingDongLi()) return false;
  ChatWindow::addText(ChatWindow::getSubXingDongLiS(1));
  flushXDL();
  return true;
}

void XiuLianManage::addXDL(int num) {
  player().setXingDongLi(player().getXingDongLi() + num);
  ChatWindow::addText(ChatWindow::getAddXingDongLiS(num));
  flushXDL();
}

void XiuLianManage::CheckXDL(bool isCheckFB) {
  flushXDL();
  if (player().getXingDongLi() != 0 || (!Manage::isStory() && !isCheckFB)) return;
  Ref<UIManage> ui = UIManage::GI();
  if (ui && !ui->m_oParent->below<TimeEndClick>()) ui->ShowDayEnd();
}

void XiuLianManage::flushXDL() {
  if (m_oXDL) m_oXDL->setText(toText(player().getXingDongLi()));
}

void XiuLianManage::fullHP_Mp(bool isFull_XDL) {
  const auto heal = [](const Ptr<M_PData>& pd) {
    if (pd) pd->m_uPD_NowHP = pd->m_uPD_NowMP = -1;
  };
  heal(ManagePerson::GI()->m_oPlayerPD);
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) heal(member->getPD());
  for (const auto& [name, saved] : ManageSave::GI()->SD->m_dicPD_SD) {
    saved->nowSD_HP = saved->nowSD_MP = -1;
  }
  if (isFull_XDL) player().setXingDongLi(kPointsOfADay);
  flushXDL();
}

void XiuLianManage::XiuXi() {
  if (player().m_uPD_NowHP == -1) return showToast("你的状态已是最佳");
  if (!Manage::isStory()) {
    showToast("你已经恢复了状态");
    return fullHP_Mp(false);
  }
  if (subXDL()) {
    ChatWindow::addText(ChatWindow::getXiuXiS());
    fullHP_Mp(false);
  }
  CheckXDL(false);
}

void XiuLianManage::LianTi() { train("内功"); }
void XiuLianManage::XiuZhen() { train("心法"); }

void XiuLianManage::train(const Text& type) {
  // Nothing is used up for a turn that can't be taken.
  if (player().getXingDongLi() <= 0) return CheckXDL(false);
  if (!artOf(type, player())) return showToast("你还没有装备" + type + "，无从练起。");
  int pill = 0;
  double gain = 0;
  const Ptr<M_PData> me = ManagePerson::GI()->m_oPlayerPD;
  UseYao(type, me, pill, 1, gain, true, true);
  AddExp4Yao(type, me, gain, pill);
}

void XiuLianManage::AddExp4Yao(const Text& type, const Ptr<M_PData>& player, double add,
                               int addRate) {
  if (subXDL()) {
    AddExp4Free(type, player, add, addRate);
    const Ptr<PDWuGongData> worn = player->GetEquipWuGong4Bag(type);
    const Text art = worn ? worn->lsName : Text("");
    ChatWindow::addText(isXiuZhen(type) ? ChatWindow::getXiuZhenS(toInt(add), addRate != 0, art)
                                        : ChatWindow::getLianTiS(toInt(add), addRate != 0, art));
  }
  CheckXDL(false);
}

void XiuLianManage::AddExp4Free(const Text& type, const Ptr<M_PData>& player, double add, int) {
  if (isXiuZhen(type)) {
    player->AddXiuZhenExp(add);
  } else {
    player->AddBodyExp(add);
  }
}

void XiuLianManage::AddXiuLian(JJEnum e, int v) {
  if (e == JJEnum::修真) {
    player().AddXiuZhenExp(v);
  } else {
    player().AddBodyExp(v);
  }
}

Ptr<GoodsInfoData> XiuLianManage::getUseG(const Text& type, const Ptr<M_PData>& player,
                                          int& addRate, double& times, bool isUse, Text& g_name,
                                          bool isShowUse, const List<Text>& without) {
  const char* effect = isXiuZhen(type) ? "修真速度" : "炼体速度";
  addRate = 0;
  g_name = "";
  Text stack;  // the bag's own key: a better pill has its level behind the name
  Ptr<GoodsInfoData> best;
  for (const auto& [key, entry] : player->m_dicGoodsNum) {
    if (entry->num <= 0 || without.has(key)) continue;
    const Text name = entry->GetN(key);
    const Ptr<explainsData> pill = ME::ManageExplains::GI()->getExplainByName(name);
    if (!pill) {
      logInfo("null " + name.str());
      continue;
    }
    if (pill->type != "丹药" || !(pill->AddKey == effect)) continue;
    const int strength = pill->getYaoAddV(entry->lv);
    if (strength <= addRate) continue;
    addRate = strength;
    best = entry;
    stack = key;
    g_name = name;
  }
  const double before = times;
  times = best ? std::max(0.0, before - best->num) : 0;
  if (isUse && best) {
    if (isShowUse) ChatWindow::addText(ChatWindow::getCostS("你失去了1个" + g_name + "。"));
    player->subGoods4Bags(stack, before - times, true);
  }
  if (best) best->Name = stack;
  return best;
}

void XiuLianManage::UseYao(const Text& type, const Ptr<M_PData>& player, int& addR, double times,
                           double& added, bool isUse, bool isShowUse,
                           const Ptr<ShowTagExplain>& explain_d, double fix_rate) {
  const int apt = isXiuZhen(type) ? player->m_uX_ZhiZi : player->m_uB_ZhiZi;
  const Ptr<BR_BaseAction> art = artOf(type, *player);
  const float rate = !art ? 0 : isXiuZhen(type) ? art->m_fXiuZhenRate : art->m_fLianTiRate;
  const float base = Manage::isStory() ? 20 : 15;
  const int plain = toInt(rate * (float(apt) / 100 * base));
  List<Text> used = New;
  while (true) {
    const double before = times;
    int strength = 0;
    Text name;
    const Ptr<GoodsInfoData> pill =
        getUseG(type, player, strength, times, isUse, name, isShowUse, used);
    if (pill || used.empty()) addR = strength;
    added += (before - times) * (strength + plain) * fix_rate;
    if (times <= 0 || !pill) break;
    // One kind of pill didn't last: the next best one follows.
    used.add(pill->Name);
    isShowUse = true;
    fix_rate = 1;
  }
  if (!explain_d) return;
  constexpr float kPerStep = 0.008333334f;
  ZX_PD_Gen::AddOneExplain(explain_d, "基础值", base * kPerStep, false);
  ZX_PD_Gen::AddOneExplain(explain_d, "丹药加成", float(addR) * kPerStep, false);
  ZX_PD_Gen::AddOneExplain(explain_d, "资质加成", apt, true);
  ZX_PD_Gen::AddOneExplain(explain_d, "功法加成", rate * 100, true);
}

void XiuLianManage::LingQuYaoQingMa() {
  constexpr int kReward = 5000;
  player().saveTongQian(player().m_uTongQian + kReward);
  ChatWindow::addText(ChatWindow::getYaoQingMaS(kReward));
}
