#include "craft/qiang_hua_manage.h"

#include "core/toast.h"
#include "craft/rules/crafting.h"
#include "data/explains_data.h"
#include "data/ui_fun.h"
#include "engine/touch.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "ui/chat_window.h"

QiangHuaManage& QiangHuaManage::GI() {
  static QiangHuaManage m_sQiangHuaManage;  // the program's
  return m_sQiangHuaManage;
}

void QiangHuaManage::QiangHua(const Text& s) {
  const Ptr<M_PData> player = ManagePerson::GI()->m_oPlayerPD;
  if (const Text why = crafting::objectionToSmithsWork(*player, s)) return showToast(why);
  const Ptr<PDEquipData> worn = player->getPDEDByType(s);
  const Ptr<GoodsInfoData> item = worn->getGID(player);
  const double price = crafting::smithsPrice(item->lv);
  player->saveTongQian(player->m_uTongQian - price);
  ++item->lv;
  touch::renewClicked();  // the next level costs far more
  const Ptr<explainsData> e = item->toED(worn->lsName, false);
  const Text name = e ? e->name : worn->lsName;
  showToast(name + item->getLV_S() + "，再强化需" + toText(crafting::smithsPrice(item->lv)) +
            "铜钱");
  ChatWindow::addText(ChatWindow::getCostS("你失去了" + toText(price) + "铜钱"));
  ChatWindow::addText(UI_Fun::magenta, name + " 的等级提升了！！！");
  BagL_Click::refreshAll();
}
