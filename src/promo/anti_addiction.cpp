/*
 * Starts the platform's play-time service unless this device already holds a stored pass, and acts
 * on the code that comes back. The callbacks are handed over in start before check asks about the
 * device. The answer reaches handleCB, which either stores the pass and lets the player in, or
 * keeps bringing up a dialog that can only quit.
 */
#include "promo/anti_addiction.h"

#include "base/log.h"
#include "core/deployment.h"
#include "engine/app.h"
#include "engine/services.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"

namespace {
constexpr const char* kAdmittedKey = "is_sm";
}

void AntiAddiction::onStart() {
  if (!playTimeLimits().available()) return;
  if (platform::storedValue(kAdmittedKey) == "1") return logInfo("已经实名");
  playTimeLimits().start({.clientId = deployment("gate_client_id"),
                          .result =
                              [self = Ref(this)](int code) {
                                if (self) self->handleCB(code);
                              },
                          .error = [](const Text& message) { logWarning(message); }});
  playTimeLimits().check(platform::deviceId());
}

void AntiAddiction::handleCB(int code) {
  // Ends the repeat of an earlier refusal, so that the dialog doesn't return after a later
  // admission.
  cancelAll();
  if (code == PlayTimeLimits::kAdmitted) {
    playTimeLimits().enterGame();
    logInfo("玩家登录后判断当前玩家可以进行游戏");
    return platform::storeValue(kAdmittedKey, "1");
  }
  logInfo("实名失败，退出游戏");
  // Any later question replaces the dialog, so it has to come back.
  repeat(0, 0.2f, [this] { showRefusal(); });
}

void AntiAddiction::showRefusal() {
  const Ref<UIManage> ui = UIManage::GI();
  if (refusal_ || !ui) return;
  refusal_ = ui->ShowConfirmWin("未实名或未成年用户无法游玩本游戏，点击确定按钮会自动退出。",
                                &quitApp, {.closesOnBackground = false, .onlyOk = true});
}
