// What the actions of the bag do to the player.
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "craft/planting.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "net/protocol/goods_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/xiu_lian_manage.h"
#include "trade/bag_manage.h"
#include "trade/rules/buy_info_manage.h"
#include "trade/rules/item_use.h"
#include "trade/trade_dialogs.h"
#include "ui/chat_window.h"

using Kind = SWBPOneClickType;

namespace {

void take(const Text& n, double count = 1) { player().subGoods4Bags(n, count, true); }

// Learns what a book teaches; a talent goes to the person `tagN`. False when nothing was learned.
bool learn(const explainsData& e, const Text& n, const Text& tagN) {
  if (e.type == "天赋") {
    const Ptr<M_PData> pupil =
        tagN ? ManagePerson::GI()->getPDByName(tagN) : Ptr<M_PData>(&player());
    if (!pupil) return false;
    if (!itemUse::learnTalent(*pupil->m_oTF_D->learn_d, e.name)) {
      showToast(pupil->m_bIsPlayer ? "你已经学会该技能。" : "该人物已经学会该技能。");
      return false;
    }
    if (!pupil->m_bIsPlayer) ManageSave::GI()->SaveArts(*pupil);
    take(n);
    showToast("该人物习得" + e.name);
    return true;
  }
  itemUse::learnArt(player(), e);
  take(n);
  showToast("你习得" + e.name);
  if (e.ResetType != ResetEnum::Default && !Manage::isStory()) {
    WS_BuyOne4UseC ask;
    ask.name = n;
    request(kBuyOne4Use, ask, nullptr);
  }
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

void HeChengOK(const Text& name, bool isHC, int count) {
  WS_FreeHeChengC ask;
  ask.n = name;
  ask.num = count;
  ask.isHC = isHC;
  request(kFreeHeCheng, ask, BagL_Click::refreshAll);
}

void askToCompose(const explainsData& e) {
  ShowCountWin(
      format("你有{0}个该物品，用2个{1}可以合成1个更高阶的属性灵石，请选择需要合成的数量。",
             toInt(player().getGoodsNum(e.name)), e.name),
      99, [name = e.name](int count) { HeChengOK(name, true, count); });
}

void askToSplit(const explainsData& e) {
  const int have = toInt(player().getGoodsNum(e.name));
  const bool talent = e.type == "天赋", stone = e.type == "五行";
  const Text what = talent ? "个该天赋，用1个" : stone ? "个该物品，用1个" : "个该功法，用1个";
  const Text gives = talent ? "可以分解10个天赋碎片，请选择需要分解的数量。"
                     : stone ? "可以分解1.5个更低阶的属性灵石，请选择需要分解的数量。"
                             : "可以分解20个该功法碎片，请选择需要分解的数量。";
  ShowCountWin("你有" + toText(have) + what + e.name + gives, have,
               [name = e.name](int count) { HeChengOK(name, false, count); });
}

void comprehend(const explainsData& e, const Text& n, const Text& tagN) {
  take(n, itemUse::piecesToComprehend(e));
  if (!tagN || tagN == player().getName()) player().JD_addPJ_Num(1);
  showToast("参悟成功，人物战斗界面可加新的属性");
}

// Books a meal or a prop that the server, or the story's ledger, has granted.
void consume(const Text& n) {
  const Ptr<GoodsInfoData> g = player().m_dicGoodsNum.get(n);
  const Ptr<explainsData> e = g ? g->toED(n, false) : ME::ManageExplains::GI()->getExplainByName(n);
  const bool story = ManageSave::getSDE() == SaveDataE::JuQing;
  if (story) ManageSave::GI()->SD->AddUse(n, 1);
  if (e && e->AddKey == "行动力") {
    if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->addXDL(e->AddValue);
    showToast("你获得了" + toText(e->AddValue) + "点" + e->AddKey);
  } else if (e && story && e->AddKey == "铜钱") {
    player().saveTongQian(player().m_uTongQian + e->AddValue);
    showToast("你获得了" + toText(e->AddValue) + e->AddKey);
  }
  take(n);
  BagL_Click::refreshAll();
}

// False when the player may not use anything yet.
bool use(const explainsData& e, const Ptr<GoodsInfoData>& g, const Text& n, int use_num) {
  if (Manage::m_uNowChapter == 1 && TimeManage::GI().getTimeD()->getNum() == 1) {
    showToast("第一日还是先熟悉下环境。");
    return false;
  }
  if (e.name == "疗伤丹") {
    // Online the server has judged the need, and has taken the pill.
    const Text why = itemUse::healAll(&player(), *ManageSave::GI()->SD);
    if (why && Manage::isStory()) {
      showToast(why);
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
  } else if (Manage::isStory()) {
    BuyInfoManage::FixBI(e.name, -1);
    consume(n);
  } else {
    WS_BuyOne4UseC ask;
    ask.name = n;
    request(kBuyOne4Use, ask, [n](const auto& reply) {
      if (reply.isSuc) consume(n);
      else showToast("使用失败。");
    });
  }
  return true;
}

// Tells of an action that the server has booked whole; the item may be gone. False for any other.
bool tellOfServerAction(Kind kind, const Text& n) {
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(n);
  if (kind == Kind::升级) showToast("该天赋经验值提升");
  else if (kind == Kind::学习 && e && e->type == "天赋") showToast("该人物习得" + n);
  else return false;
  return true;
}

}  // namespace

void BagL_Click::Click(Kind _type, const Text& n, const Text& tagN, int use_num,
                       const Text& c_tag) {
  if (Manage::isStory() && (_type == Kind::赠送 || _type == Kind::升级)) {
    return showToast("该功能剧情模式无法使用。");
  }
  if (!Manage::isStory() && tellOfServerAction(_type, n)) return refreshAll();
  const Ptr<GoodsInfoData> g = player().m_dicGoodsNum.get(n);
  const Ptr<explainsData> e = g ? g->toED(n, false) : ME::ManageExplains::GI()->getExplainByName(n);
  if (!e || !g) return;  // gone since it was shown
  switch (_type) {
    case Kind::学习:
      if (!learn(*e, n, tagN)) return;
      break;
    case Kind::合成:
      if (Manage::isStory()) joinBooks();
      else askToCompose(*e);
      break;
    case Kind::参悟: comprehend(*e, n, tagN); break;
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

void BagL_Click::UseDaoYao(const Ptr<GoodsInfoData>& gid, const Text& n) {
  const Ptr<explainsData> e = gid->toED(n, false);
  const int gain = itemUse::raiseAptitude(player(), *e, gid->lv);
  if (gain == 0) return showToast("你的" + e->AddKey + "已经很高，它不再管用。");
  take(n);
  showToast("你的" + e->AddKey + "+" + gain);
}
