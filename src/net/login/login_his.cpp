#include "net/login/login_his.h"

#include "core/deployment.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "net/login/login4_user_name.h"
#include "net/login/start_menu.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace {

constexpr const char* kLastRegionKey = "lastDQ";

int regionNumberOf(const SeverInfo::Region& region) {
  int id = 0;
  G_Fun::readInt(region->id, id);
  return id;
}

bool isRegionListed(const SeverInfoOneD& region) {
  const Text testAccount = deployment("test_account");
  const bool isTester = testAccount && Login4UserName::m_sUserName == testAccount;
  return (!region.is_test || isTester) &&
         (region.platform == "Android" || region.platform == "All");
}

}  // namespace

void LoginHis::init(bool chooseSever) {
  isChooseSever = chooseSever;
  m_oUpdate->setActive(isChooseSever);
  m_oCloseDQ->object()->setActive(isChooseSever && !SeverInfo::GI().getCloseD().empty());
  if (isChooseSever) {
    m_oUpdate->setX(100);
    m_oBack->setPosition({-100, m_oUpdate->position().y});
    m_oCloseDQ->setCB([this] { CloseDQ(); });
  }
  Flush();
}

void LoginHis::Flush() {
  G_Fun::RemoveListGo(listGO);
  if (isChooseSever) return listRegions();
  for (const Ptr<MS::UserC>& account : MS::ManageSetting::GI().getUserHis()) {
    const int idx = listGO.count();
    addRow().setD(account, idx);
  }
}

void LoginHis::listRegions() {
  m_oTitle->setText("请选择大区");
  const Text last = MS::ManageSetting::GI().GetString(kLastRegionKey);
  for (const SeverInfo::Region& region : getSortDic(SeverInfo::GI().getOpenD(last), last)) {
    if (!isRegionListed(*region)) continue;
    const int number = getQuName(region->showName);
    addRow().setSeverD(region, (number != 0 ? number : regionNumberOf(region)) - 1);
  }
}

LoginHisOne& LoginHis::addRow() {
  return G_Fun::addRow(listGO, m_oOne, sv, {{0, 190}, 75}).need<LoginHisOne>();
}

List<SeverInfo::Region> LoginHis::getSortDic(const SeverInfo::Regions& dic, const Text& firstDQ) {
  auto rank = [&](const SeverInfo::Region& region) {
    const int id = regionNumberOf(region);
    return std::pair(toText(id) == firstDQ, id);
  };
  List<SeverInfo::Region> regions = dic.values();
  regions.sort([&](const auto& a, const auto& b) { return rank(a) > rank(b); });
  return regions;
}

int LoginHis::getQuName(const Text& showName) {
  const int end = showName.lastIndexOf("区");
  int number = 0;
  if (end > 2) G_Fun::readInt(showName.sub(2, end - 2), number);
  return number;
}

void LoginHis::CloseDQ() {
  Ptr<SimpleSelWinD> list = New;
  list->title = "已合并大区";
  list->colName = {"大区名称", "大区ID"};
  list->ClickText = "选择";
  for (const SeverInfo::Region& region : getSortDic(SeverInfo::GI().getCloseD(), nullptr)) {
    list->sel_listD.add({region->name, region->id});
  }
  list->ClickCB = [self = Ref(this)](const Text& name) {
    if (self) self->CloseDQ_OK(name);
  };
  list->m_oWinRemoveCB = [self = Ref(this)] {
    if (self) self->object()->setActive(true);
  };
  object()->setActive(false);
  UIManage::GI()->ShowSimpleWin(list);
}

void LoginHis::CloseDQ_OK(const Text& s) {
  SeverInfo::Region chosen;
  for (const auto& [key, region] : SeverInfo::GI().getCloseD()) {
    if (region->name == s) chosen = region;
  }
  object()->setActive(true);
  SimpleSelWin::removeAll();
  LoginHisOne::SelSD(chosen);
}

void LoginHisOne::setD(const Ptr<MS::UserC>& c, int idx) {
  m_oC = c;
  m_oName->setText(toText(idx + 1) + ". " + c->name);
  m_oCB->setCB([this] { Click(); });
  m_oDel->setCB([this] { Del(); });
}

void LoginHisOne::setSeverD(const SeverInfo::Region& s_d, int idx) {
  m_oSD = s_d;
  s_d->idx = idx;
  m_oName->setText(toText(idx + 1) + ". " + s_d->name + (s_d->isNew ? "（新）" : ""));
  m_oDel->object()->setActive(false);
  m_oCB->setCB([this] { Click(); });

  const KV& kv = KV::GI();
  const bool isReconnect = kv.isAutoLogin && s_d->id == toText(kv.auto_login_qu_id);
  const bool isRemembered =
      StartMenu::isAutoLogin4Save && s_d->id == MS::ManageSetting::GI().GetString(kLastRegionKey);
  if (isReconnect || isRemembered) Click();
}

void LoginHisOne::Click() {
  if (m_oSD) return SelSD(m_oSD);
  Ref<StartMenu> menu = StartMenu::GI();
  menu->m_oLoginUserClick->SetUserAndPwd(m_oC->name, m_oC->pwd);
  menu->ShowHis(false, false);
}

void LoginHisOne::Del() {
  UIManage::GI()->ShowConfirmWin("你确定要删除 " + m_oC->name + " 么", [name = m_oC->name] {
    MS::ManageSetting::GI().DelUser(name);
    if (Ref<LoginHis> list = LoginHis::GI()) list->Flush();
  });
}

void LoginHisOne::SelSD(const SeverInfo::Region& sd) {
  // A closed region is served by region "1".
  const SeverInfo::Region target = sd && sd->is_close ? SeverInfo::GI().getDByID("1") : sd;
  if (!target) return showToast("参数错误，需更新客户端");
  KV& kv = KV::GI();
  Manage::m_oDaQuID = sd->id;
  MS::ManageSetting::GI().SetString(kLastRegionKey, sd->id);
  kv.auto_login_qu_id = sd->idx + 1;
  kv.m_sURL = sd->is_test ? deployment("dev_server") : KV(deployment("server")).m_sURL;
  Manage::ConnectIP(target->port, sd->is_close ? &Login4UserName::WS_HeBing : nullptr);
}
