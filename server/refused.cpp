// What this server never does.
#include "net/protocol/gift_messages.h"
#include "net/protocol/service_messages.h"
#include "server/call.h"

namespace server {
namespace {

const Feature kRefused("refused", [] {
  on(kDumpNow, {.needs = Needs::Ticket}, [](Call&) { refuse("本服务器不导出内存。"); });
  on(kFreeBuy_JiaQun, {.needs = Needs::Ticket}, [](Call&) { refuse("本游戏不收款。"); });
});

}  // namespace
}  // namespace server
