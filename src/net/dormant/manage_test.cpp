#include "net/dormant/manage_test.h"

#include "core/kv.h"
#include "core/root/manage.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/service_messages.h"
#include "net/request.h"
#include "persons/jia_zu_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"

ManageTest& ManageTest::GI() {
  return m_sManageTest ? *m_sManageTest : *Object::create("auto-test")->add<ManageTest>();
}

void ManageTest::onStart() {
  constexpr float kTickSeconds = 1.5f;
  num = 0;
  if (!KV::GI().isAutoTest || m_oMBTimer) return;
  m_oMBTimer = this;
  repeat(kTickSeconds, kTickSeconds, [this] { timer_Elapsed(); });
}

bool ManageTest::OnStart() {
  if (KV::GI().isTest) ShowPD_FT_Win(nullptr, ManagePerson::GI()->getPlayerD());
  return false;
}

void ManageTest::WS_FreeJZ_TongFangFun(const WS_FreeJZ_TongFangRC& reply) {
  JiaZuMa::TongFangCB(reply);
  WS_FreeTest_GetNextUid();
}

void ManageTest::WS_FreeTest_GetNextUid() {
  request(kFreeTest_GetNextUid, [] { Manage::LoginAgain(); });
}
