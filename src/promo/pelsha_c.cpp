#include "promo/pelsha_c.h"

#include "base/log.h"
#include "base/type_of.h"
#include "core/deployment.h"
#include "core/json.h"
#include "core/session.h"
#include "core/toast.h"
#include "engine/draw/look.h"
#include "engine/services.h"
#include "net/protocol/sever_info.h"
#include "promo/qq_records.h"
#include "promo/rules/ads_kv.h"

namespace {

constexpr const char* kNoSocialService = "该功能暂未开放";
constexpr int kSharePicturePixels = 256;

// Logs a cancel or a failure.
bool isSocialSuccess(const SocialResult& result) {
  if (result.state == SocialResult::State::Cancel) logInfo("cancel !");
  if (result.state == SocialResult::State::Failure) {
    logInfo("fail! throwable stack = " + result.table.get("stack") +
            "; error msg = " + result.table.get("msg"));
  }
  return result.state == SocialResult::State::Success;
}

// Returns the file's path.
Text writeSharePicture(const Text& seal) {
  const auto canvas = Canvas::inMemory(kSharePicturePixels, kSharePicturePixels);
  canvas->begin();
  drawSeal(*canvas, seal.str(), canvas->view());
  canvas->end();
  const Text path = platform::dataFolder() + "/Share.png";
  canvas->savePng(path.str());
  return path;
}

}  // namespace

void Pelsha_C::Authorize(Callback cb) {
  const Ref<Pelsha_C> self = GI();
  if (!self || !outsideLogin().available()) return showToast(kNoSocialService);
  self->SetCB(std::move(cb));
  outsideLogin().authorize([self](const SocialResult& result) {
    if (self) self->onAuthorized(result);
  });
}

void Pelsha_C::SignInWithStore(Callback cb) {
  if (!outsideLogin().available()) return showToast(kNoSocialService);
  outsideLogin().signInWithStore([cb](const Text& userId) {
    if (!userId.empty()) cb(userId);
  });
}

void Pelsha_C::onAuthorized(const SocialResult& result) {
  if (!isSocialSuccess(result)) return;
  logInfo("authorize success !Platform :QQ");
  if (const Callback cb = m_oAuthorizeCB; cb && result.table.count() > 0) {
    cb(G_Fun::getObToJosn(result.table));
  }
}

void Pelsha_C::LoginSuccess4QQ(const Text& openid) {
  QQ_Ios::QqIos login;
  login.credential = New;
  login.credential->openid = openid;
  if (const Callback cb = m_oAuthorizeCB) cb(G_Fun::getObToJosn(login));
}

void Pelsha_C::Share4JQ(Callback done) {
  share(std::move(done), "道友仙缘已到~", "快来体验新的修仙游戏吧！");
}

void Pelsha_C::Share(Callback done, const Text& code) {
  const auto region = SeverInfo::GI().getDByID(Session::m_oDaQuID);
  share(std::move(done), ADS_KV::GI().game_name,
        format("快来修仙！填{0}邀请码{1},灵石先到先得！", region ? region->showName : Text(""),
               code));
}

void Pelsha_C::share(Callback done, const Text& title, const Text& text) {
  const Ref<Pelsha_C> self = GI();
  if (!self || !sharing().available()) return showToast(kNoSocialService);
  self->m_oShareCB = std::move(done);
  sharing().share({title, text, deployment("store_page"), writeSharePicture(self->m_oIcon)},
                  [self](const SocialResult& result) {
                    if (self) self->onShared(result);
                  });
}

void Pelsha_C::onShared(const SocialResult& result) {
  if (!isSocialSuccess(result)) return;
  logInfo("share successfully - share result :");
  if (const Callback done = std::exchange(m_oShareCB, nullptr)) done("");
}
