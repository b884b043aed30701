// The activities of `FS_Ma` that are one request and nothing more.
#include "activities/fs_ma.h"
#include "core/toast.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/pushes/pushes.h"
#include "net/request.h"
#include "ui/chat_window.h"

namespace {

void tellAppraisersReaction(int average) {
  const auto say = [](const Text& text) {
    ChatWindow::addText(ChatWindow::getRoleSayS("欧阳立", text));
  };
  if (average > 100) {
    ChatWindow::addText(ChatWindow::getDefaltCol(), "石柱突然大放异彩，这好像预示着什么。");
    say("这，这，公子看来日后前途不可限量，未来必将成就一番丰功伟业！");
  } else if (average > 90 && average < 100) {
    say("石柱居然有反应了，小兄弟真是天生修炼的人才！");
  } else if (average > 80 && average < 90) {
    say("咦，年轻人看起来天赋不错！");
  }
}

void takeAppraisal(const WS_WH_JianDingRC& reply) {
  if (reply.avg_num == 0) return showToast("你已经鉴定过了");
  const Ptr<M_PData> self = onlinePlayer();
  if (!self) return;
  if (reply.m_oDicZZ) self->m_oWH_D->m_oZZ_Dic = reply.m_oDicZZ;
  showToast("鉴定成功");
  showToast("在人物战斗信息界面可以查看五行");
  tellAppraisersReaction(reply.avg_num);
}

}  // namespace

void FS_Ma::WS_WH_JianDing() {
  confirm("你确定要鉴定五行么？一个人一个属性一生只可鉴定一次，且只受修真天赋影响。", false,
          [] { request(kWH_JianDing, &takeAppraisal); });
}

void FS_Ma::WS_CanWuJS() {
  confirm("参与剑法有可能走火入魔，你确定要参悟么？", true,
          [] { request(kFreeFS_CanWuJS, nullptr); });
}

void FS_Ma::WS_TanXunLS() { request(kFreeFS_TanXunLS, {}, nullptr); }

void FS_Ma::WS_NaQuSonLS() {
  confirm("你确定要全部拿取么？该操作无法返回。", false,
          [] { request(kFreeFS_NaQuSonLS, {}, nullptr); });
}
