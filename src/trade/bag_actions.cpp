// What the actions of the bag do to the player.
#include <algorithm>

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/json.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "craft/planting.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/goods_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/xiu_lian_manage.h"
#include "trade/bag_manage.h"
#include "trade/rules/buy_info_manage.h"
#include "ui/chat_window.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"

using Kind = SWBPOneClickType;

namespace {

void take(const Text& n, double count = 1) { player().subGoods4Bags(n, count, true); }

// Learns what a book teaches; a talent goes to the person `tagN`. False when nothing was learned.
bool learn(const explainsData& e, const Text& n, const Text& tagN) {
  if (e.name == "五行诀") {
    showToast("此心法对你来说太过于深奥。");
    return false;
  }
  if (e.type == "天赋") {
    const Ptr<M_PData> pupil =
        tagN ? ManagePerson::GI()->getPDByName(tagN) : Ptr<M_PData>(&player());
    if (!pupil) return false;
    LearnSkill& talents = *pupil->m_oTF_D->learn_d;
    if (talents.m_oHaveDic.has(e.name)) {
      showToast(pupil->m_bIsPlayer ? "你已经学会该技能。" : "该人物已经学会该技能。");
      return false;
    }
    Text slot = "-1";
    for (const char* free : {"3", "2", "1"}) {
      if (!talents.m_oIdxDic.has(free)) slot = free;
    }
    talents.LearnOne4LV(slot, e.name, 1);
    if (!pupil->m_bIsPlayer) ManageSave::GI()->SaveArts(*pupil);
    take(n);
    showToast("该人物习得" + e.name);
    return true;
  }
  const auto art = ManageWuGong::GI()->getBRByName(e.name);
  player().learnNewWG(!art || !art->IsNG(), e.name, e.type == "武技" ? 0 : 1, true, true, 1, false);
  take(n);
  showToast("你习得" + e.name);
  return true;
}

void joinBooks() {
  if (player().getGoodsNum("半本书籍") < 1 || player().getGoodsNum("另半本书籍") < 1) {
    return showToast("你缺少另一半书籍，无法合成。");
  }
  take("半本书籍");
  take("另半本书籍");
  player().addGoods4Bag("五行诀", 1);
  showToast("你获得了五行诀。");
}

void askToSplit(const explainsData& e) {
  const int have = toInt(player().getGoodsNum(e.name));
  const bool talent = e.type == "天赋", stone = e.type == "五行";
  const Text what = talent ? "个该天赋，用1个" : stone ? "个该物品，用1个" : "个该功法，用1个";
  const Text gives = talent ? "可以分解10个天赋碎片，请选择需要分解的数量。"
                     : stone ? "可以分解1.5个更低阶的属性灵石，请选择需要分解的数量。"
                             : "可以分解20个该功法碎片，请选择需要分解的数量。";
  UIManage::GI()->ShowConfirmWin("你有" + toText(have) + what + e.name + gives,
                                 [] { notBuiltTap("composing and splitting (WS_FreeHeCheng)"); },
                                 {.showsSlider = true, .sliderMax = std::min(99, have)});
}

// False when nobody needs it.
bool healAll() {
  bool isBetter = BagL_Click::fullHP_PD(3, ManagePerson::GI()->m_oPlayerPD);
  for (const auto& member : player().getAryDW()) {
    if (const Ptr<M_PData> pd = member->getPD()) isBetter |= BagL_Click::fullHP_PD(3, pd);
  }
  for (const auto& [name, saved] : ManageSave::GI()->SD->m_dicPD_SD) {
    if (saved->nowSD_HP == -1) continue;
    const Ptr<M_PData> pd = saved->toPD();
    isBetter |= BagL_Click::fullHP_PD(3, pd);
    saved->nowSD_HP = pd->m_uPD_NowHP;
    saved->nowSD_MP = pd->m_uPD_NowMP;
  }
  return isBetter;
}

// False when the player may not use anything yet.
bool use(const explainsData& e, const Ptr<GoodsInfoData>& g, const Text& n, int use_num) {
  if (Manage::m_uNowChapter == 1 && TimeManage::GI().getTimeD()->getNum() == 1) {
    showToast("第一日还是先熟悉下环境。");
    return false;
  }
  if (e.name == "疗伤丹") {
    if (!healAll()) {
      showToast("你的状态已是最佳");
      return false;
    }
    take(n);
    showToast("你回复了部分状态。");
  } else if (ME::ManageExplains::GI()->isTeShuDanYao(e.name)) {
    BagL_Click::UseDaoYao(g, n);
  } else if (e.type == "商城") {
    if (e.AddKey == "铜钱") {
      const double sum = double(e.AddValue) * use_num;
      if (Manage::isStory()) player().saveTongQian(player().m_uTongQian + sum);
      showToast("你获得了" + toText(sum) + "铜钱");
    }
    take(n, use_num);
  } else {
    BuyInfoManage::FixBI(e.name, -1);
    Ptr<WS_BuyOne4UseRC> answer = New;
    answer->isSuc = true;
    answer->name = n;
    BagL_Click::WS_BuyOne4UseFun(G_Fun::getObToJosn(answer));
  }
  return true;
}

}  // namespace

void BagL_Click::Click(Kind _type, const Text& n, const Text& tagN, int use_num,
                       const Text& c_tag) {
  if (_type == Kind::赠送 || _type == Kind::升级) {
    return showToast("该功能剧情模式无法使用。");
  }
  const Ptr<GoodsInfoData> g = player().m_dicGoodsNum.get(n);
  const Ptr<explainsData> e = g ? g->toED(n, false) : ME::ManageExplains::GI()->getExplainByName(n);
  if (!e || !g) return;  // gone since it was shown
  switch (_type) {
    case Kind::学习:
      if (!learn(*e, n, tagN)) return;
      break;
    case Kind::合成: joinBooks(); break;
    case Kind::装备:
      player().AddPD_ED(e->type, n);
      ChatWindow::addText(ChatWindow::getEquipS("你装备上了 " + e->name + "。"));
      break;
    case Kind::卸下:
      if (c_tag && !(c_tag == player().getName())) break;
      player().SubEDByName(e->type);
      ChatWindow::addText(ChatWindow::getEquipS("你卸下了 " + e->name + "。"));
      break;
    case Kind::使用:
      if (!use(*e, g, n, use_num)) return;
      break;
    case Kind::种植: Planting::WS_ZZ_Plant(n, false, 1); break;
    case Kind::分解: askToSplit(*e); break;
    default: break;
  }
  refreshAll();
}

void BagL_Click::refreshAll() {
  if (Ref<BagManage> bag = BagManage::GI()) bag->Flush();
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
  player().flushPlayerUI();
}

bool BagL_Click::fullHP_PD(int rate, const Ptr<M_PData>& pd) {
  const auto fighter = Calculate::getBRD_ByPData(pd, true);
  const auto heal = [rate](int& now, int max) {
    if (now == -1) return false;  // full
    const int before = std::exchange(now, std::min(now + max / rate, max));
    return now > before;
  };
  const bool hp = heal(pd->m_uPD_NowHP, fighter->max_hp);
  return heal(pd->m_uPD_NowMP, fighter->max_mp) || hp;
}

bool BagL_Click::UseDaoYao(const Ptr<GoodsInfoData>& gid, const Text& n) {
  const Ptr<explainsData> e = gid->toED(n, false);
  M_PData& pd = player();
  int none = 0;
  int& aptitude = e->AddKey == "修真资质"   ? pd.m_uX_ZhiZi
                  : e->AddKey == "炼体资质" ? pd.m_uB_ZhiZi
                  : e->AddKey == "炼器资质" ? pd.m_oLS->lq_zz
                  : e->AddKey == "炼丹资质" ? pd.m_oLS->ld_zz
                                            : none;
  const int old = aptitude;
  if (old >= e->AddRange) {
    showToast("你的" + e->AddKey + "已经很高，它不再管用。");
    return true;
  }
  aptitude = std::min(old + e->getYaoAddV(gid->lv), e->AddRange);
  take(n);
  showToast("你的" + e->AddKey + "+" + (aptitude - old));
  return true;
}

void BagL_Click::WS_BuyOne4UseFun(const Text& d) {
  const auto answer = G_Fun::getObFromJosn<WS_BuyOne4UseRC>(d);
  if (!answer || !answer->isSuc) return showToast("使用失败。");
  const Ptr<GoodsInfoData> g = player().m_dicGoodsNum.get(answer->name);
  const Ptr<explainsData> e =
      g ? g->toED(answer->name, false) : ME::ManageExplains::GI()->getExplainByName(answer->name);
  const bool story = ManageSave::getSDE() == SaveDataE::JuQing;
  if (story) ManageSave::GI()->SD->AddUse(answer->name, 1);
  if (e && e->AddKey == "行动力") {
    if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->addXDL(e->AddValue);
    showToast("你获得了" + toText(e->AddValue) + "点" + e->AddKey);
  } else if (e && story && e->AddKey == "铜钱") {
    player().saveTongQian(player().m_uTongQian + e->AddValue);
    showToast("你获得了" + toText(e->AddValue) + e->AddKey);
  }
  take(answer->name);
  refreshAll();
}
