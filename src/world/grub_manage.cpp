#include "world/grub_manage.h"

#include "activities/li_lian_ma.h"
#include "base/log.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "world/rules/finds.h"

namespace {
constexpr const char* kNothingFound = "你忙碌了一阵，并没有发现有价值的东西。";
}

void GrubManage::Grub(const Text& s, const Text& id) {
  if (!Manage::isStory()) return LiLianMa::Grub(s, id);
  const bool isDuan = G_Fun::getIsRandIn(50, 100);
  Ref<XiuLianManage> points = XiuLianManage::GI();
  if (G_Fun::getIsRandIn(10, 100)) {
    if (points) points->subXDL();
    ChatWindow::addText(ChatWindow::getDefaltCol(), "挖了一阵，你感觉十方疲劳。");
  }
  ShowDuanS(isDuan);

  if (const Ptr<explainsData> find = drawFind(s)) ShowExplain(find);
  if (points) points->CheckXDL(false);
}

void GrubManage::ShowDuanS(bool isDuan) {
  if (!isDuan) return;
  ManagePerson::GI()->m_oPlayerPD->subGoods4Bags("洛阳铲", 1, true);
  ChatWindow::addText(UI_Fun::red, "咔！突然一声清响，洛阳铲已经断成两截。");
}

void GrubManage::ShowExplainByID(const Text& id) {
  if (id.empty()) return ChatWindow::addText(ChatWindow::getDefaltCol(), kNothingFound);
  const Ptr<explainsData> find = ME::ManageExplains::GI()->getExplainByID(id);
  if (!find) return logError("nothing has the number " + id.str());
  ShowExplain(find);
}

void GrubManage::ShowExplain(const Ptr<explainsData>& find) {
  const Colour quiet = ChatWindow::getDefaltCol();
  if (isBlankFind(*find)) return ChatWindow::addText(quiet, kNothingFound);
  ChatWindow::addText(quiet, "你好像挖到了什么。");
  ChatWindow::addText(UI_Fun::cyan, findText(*find));
  Manage::playerMusic("收获");
  bookFind(player(), *find);
  logDebug("dug up " + find->name.str());
}
