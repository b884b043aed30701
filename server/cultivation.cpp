// The player's base data, without which no entry ends. Nothing grows yet.
#include "net/protocol/cultivation_messages.h"
#include "server/call.h"

namespace server {
namespace {

const Feature kCultivation("cultivation", [] {
  on(kFreeGetPD_Base, [](Call& c) {
    WS_FreeGetPD_BaseRC reply;
    reply.start = worldStart();
    reply.now = now();
    reply.b = c.player().m_uBodyExp;
    reply.x = c.player().m_uXiuZhenExp;
    reply.yj_rate = reply.vip_rate = 1;
    return reply;
  });
});

}  // namespace
}  // namespace server
