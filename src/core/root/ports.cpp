// The end of a login, and the way between the region's server and the other-world server.
#include "base/log.h"
#include "core/root/manage.h"
#include "net/login/login4_user_name.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "progression/dormant/create_role_ma.h"
#include "progression/xiu_lian_ui_ma.h"

namespace {

// Ends the connection without the reconnect dialog, and opens one to that server.
void changePortTo(const SeverInfo::Region& server) {
  if (!server) {
    logError("the region list lacks the server to change to");
    return Manage::ShowReLogin();
  }
  Manage::ConnectIP(server->port);
}

}  // namespace

void Manage::loginEnd() {
  if (std::exchange(isBacking, false)) ManageWS4Normal::ChangeToXianZu();
  if (!SeverInfo::GI().isYJ()) return ManageWS::WS_Update4Lua();
  if (Ref<CreateRoleMa> creation = CreateRoleMa::GI()) creation->Remove();
  if (isToFS_SD) ManageWS4Normal::ChangeToXianZu();
  else ManageWS4Normal::ChangeToSon();
}

void Manage::ChangePortPre(bool isToFS) {
  WS_FreeChangeYJ_PreC ask;
  ask.isToFS = isToFS;
  request(kFreeChangeYJ_Pre, ask, [](const WS_FreeChangeYJ_PreRC& reply) {
    if (reply.isToFS) XiuLianUI_Ma::Close();
    if (reply.isToFS && reply.m_oVC) Login4UserName::setVC(reply.m_oVC);
    isToFS_SD = reply.isToFS;
    changePortTo(SeverInfo::GI().getYJ());
  });
}

void Manage::BackPort() {
  isBacking = true;
  changePortTo(SeverInfo::GI().getDByID(m_oDaQuID));
}

void Manage::WS_GetFreeSD() {
  m_sCityFreeS = "";
  ChangePortPre(false);
}
