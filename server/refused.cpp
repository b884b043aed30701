// What this server doesn't do: memory dumps, payments, text messages and outside accounts.
#include "net/protocol/gift_messages.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/service_messages.h"
#include "server/call.h"

namespace server {
namespace {

template <class Ask, class Reply>
void alwaysRefuse(const Message<Ask, Reply>& message, const char* tip) {
  on(message, {.needs = Needs::Ticket}, [tip](Call&) { refuse(tip); });
}

const Feature kRefused("refused", [] {
  alwaysRefuse(kDumpNow, "本服务器不导出内存。");
  alwaysRefuse(kFreeBuy_JiaQun, "本游戏不收款。");
  alwaysRefuse(kUI_GetYZM, "本服务器不发短信。不绑定手机也能交易。");
  alwaysRefuse(kUI_BangDingPhone, "本服务器不绑定手机。不绑定也能交易。");
  alwaysRefuse(kUI_BangDingQQ, "本服务器不绑定第三方账号。不绑定也能交易。");
});

}  // namespace
}  // namespace server
