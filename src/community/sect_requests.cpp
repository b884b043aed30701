#include "community/sect_requests.h"

#include "activities/li_lian_ma.h"
#include "community/chat_history.h"
#include "community/zm_base_info.h"
#include "community/zm_ren_mian.h"
#include "core/toast.h"
#include "interact/character_manage.h"
#include "net/manage_ws.h"
#include "net/protocol/sect_messages.h"
#include "net/request.h"
#include "progression/zm_wu_dao.h"
#include "ui/ui_manage.h"
#include "world/ask_from_cell.h"

namespace sectRequests {
namespace {

void closeSectPopup() {
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveCharacterWin();
}

// The chat of his former sect gives way to that of the new one.
void refreshSectChat() {
  ChatHistory::ofCurrentSave().dropLines(ChatMode::ZongMen);
  ManageWS::WS_FreeGetChatNum(true);
}

void confirmSectRequest(const Text& question, std::function<void()> ok) {
  if (const Ref<UIManage> ui = UIManage::GI()) ui->ShowConfirmWin(question, std::move(ok));
}

}  // namespace

void WS_ZM_Create(const Text& name) {
  WS_ZM_CreateC ask;
  ask.name = name;
  request(kZM_Create, ask, [] {
    showToast("创建宗门成功");
    refreshSectChat();
    closeSectPopup();
  });
}

void WS_ZM_In() {
  request(kZM_In, [] { LiLianMa::EnterFuBen4ID(kSectGroundId); });
}

void WS_ZM_ChaKan(int checkID) {
  auto ask = askFromCell<WS_ZM_ChaKanC>();
  ask.checkID = checkID;
  request(kZM_ChaKan, ask, [](const WS_ZM_ChaKanRC& reply) {
    if (!reply.zm_rc) return;
    ShowZongMen(*reply.zm_rc, reply.min_ft);
    closeSectPopup();
  });
}

void WS_ZM_RenMian(int id, int idx, bool isPre, bool isRenM) {
  auto ask = askFromCell<WS_ZM_RenMianC>();
  ask.id = id;
  ask.idx = idx;
  ask.isPre = isPre;
  ask.isRenM = isRenM;
  const auto show = [](const WS_ZM_RenMianRC& reply) {
    if (!reply.zm_rc) return;
    if (const Ref<ZM_RenMian> open = ZM_RenMian::GI()) return open->init(reply);
    ShowRenMian(reply);
    closeSectPopup();
  };
  request(kZM_RenMian, ask, show, {.owner = ZM_RenMian::GI()});
}

void WS_ZM_GetName(int id, int idx) {
  WS_ZM_GetNameC ask;
  ask.id = id;
  ask.idx = idx;
  request(kZM_GetName, ask, [](const WS_ZM_GetNameRC& reply) {
    if (const Ref<ZM_RenMian> open = ZM_RenMian::GI()) {
      open->QueDingRenMing(reply.nick, reply.id, reply.idx);
    }
  });
}

void WS_ZM_Join(int id, bool isCheck) {
  WS_ZM_JoinC ask;
  ask.zm_id = id;
  ask.isCheck = isCheck;
  request(kZM_Join, ask, [id](const WS_ZM_JoinRC& reply) {
    if (!reply.isCheck) {
      showToast("加入成功，你可以前往宗门了");
      closeSectPopup();
      return refreshSectChat();
    }
    confirmSectRequest("你确定要加入【" + reply.name + "】吗？", [id] { WS_ZM_Join(id, false); });
  });
}

void WS_ZM_WuDaoList(bool isLearn, const Text& pd_name) {
  auto ask = askFromCell<WS_ZM_WuDaoListC>();
  ask.isLearn = isLearn;
  request(kZM_WuDaoList, ask, [pd_name](Ptr<WS_ZM_WuDaoListRC> reply) {
    ShowWuDao(reply, pd_name);
    closeSectPopup();
  });
}

void WS_ZM_KuoJian(bool isPre) {
  WS_ZM_KuoJianC ask;
  ask.pre = isPre;
  request(kZM_KuoJian, ask, [](const WS_ZM_KuoJianRC& reply) {
    if (!reply.pre) return showToast("扩建成功");
    confirmSectRequest(format("扩建需消耗{0}宗门灵石和{1}发展度，你确定要扩建么？"
                              "扩建可以拥有更多的人数上限和更高级的技能。",
                              reply.ls, reply.fzd),
                       [] { WS_ZM_KuoJian(false); });
  });
}

void WS_ZM_JuanXian(int num) {
  WS_ZM_JuanXianC ask;
  ask.num = num;
  const auto done = [](const WS_ZM_JuanXianRC& reply) {
    showToast(format("宗门灵石增加了{0}个", reply.ls));
    showToast(format("你获得了 {0} 宗门贡献", reply.gx));
    if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  };
  confirmSectRequest(format("你确定要捐献{0}个灵石么?", num),
                     [=] { request(kZM_JuanXian, ask, done); });
}

void WS_ZM_Leave(bool isZhuChu, int id) {
  WS_ZM_LeaveC ask;
  ask.isZhuChu = isZhuChu;
  ask.id = id;
  const auto done = [](const WS_ZM_LeaveRC& reply) {
    if (!reply.isZhuChu) {
      showToast("退出成功");
      return refreshSectChat();
    }
    if (const Ref<ZM_BaseInfo> open = ZM_BaseInfo::GI()) open->SubOneID(reply.id);
    showToast("逐出成功");
  };
  confirmSectRequest(isZhuChu ? "你确定要逐出他么？他将5天内无法再次加入本宗门。"
                              : "你确定要离开宗门么？这将5天内无法再次加入该宗门。",
                     [=] { request(kZM_Leave, ask, done); });
}

void WS_ZM_SetMinFT(int ft) {
  WS_ZM_SetMinFT_C ask;
  ask.ft = ft;
  const auto done = [] { showToast("设定战力成功，可在宗门信息查看"); };
  confirmSectRequest(format("你确定要设定战力{0}为最低加入战力要求么？该操作将花费10个灵石。", ft),
                     [=] { request(kZM_SetMinFT, ask, done); });
}

}  // namespace sectRequests
