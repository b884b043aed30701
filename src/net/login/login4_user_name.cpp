// The account login over HTTP. No password, ticket, address or reply of it may be logged.
#include "net/login/login4_user_name.h"

#include "base/type_of.h"
#include "core/cheat_fun.h"
#include "core/http.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_setting.h"
#include "engine/services.h"
#include "net/local_server.h"
#include "net/login/loading.h"
#include "net/login/start_menu.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/sever_info.h"
#include "promo/pelsha_c.h"
#include "promo/qq_records.h"
#include "ui/ui_manage.h"
#include "ui/update_win.h"

Ptr<WS_Login4VerifyC> Login4UserName::m_oVC, Login4UserName::m_oChangeVC;

namespace {

constexpr const char* kRegionListKey = "sever_info";
constexpr const char* kNoticedVersionKey = "check_v";

Text lastUserKey() { return "user_" + Manage::deviceUniqueIdentifier; }
Text historyKey(const Text& user) { return "user_His_" + user; }
Text lastPasswordKey() { return "pwd_" + Manage::deviceUniqueIdentifier; }

// Tells the server which region list this device has kept.
Text regionListFingerprint() {
  const Text placeholder = "5555";
  try {
    const auto kept = G_Fun::getObFromJosn<SeverInfoD>(platform::storedValue(kRegionListKey));
    if (kept) return kept->md5 ? kept->md5 : placeholder;
  } catch (const std::exception&) {
    logWarning("the kept region list can't be read");
  }
  return CheatFun::GetMD5_32(placeholder);
}

// Sends an enciphered record to the account service. `done` gets a successful reply on the main
// thread; a refusal is shown.
template <class Reply>
void askAccountService(const char* path, const Record& ask,
                       std::function<void(const Ptr<Reply>&)> done) {
  localServer::revive();
  const KV& kv = KV::GI();
  const Text sealed = CheatFun::AES_Encrypt(G_Fun::getObToJosn(ask), kv.CheatKey);
  G_Fun::GetHttpWebRequestThread("http://" + kv.m_sURL + path + "?v=" + sealed, [done](Text s) {
    const Ptr<Reply> reply = G_Fun::getObFromJosn<Reply>(s);
    if (!reply) return;
    Loom::QueueOnMainThread([done, reply] {
      if (ManageWS4Normal::ShowNormalRC(*reply)) done(reply);
    });
  });
}

}  // namespace

Ptr<WS_Login4VerifyC> Login4UserName::getVC() { return m_oVC; }
void Login4UserName::setVC(const Ptr<WS_Login4VerifyC>& vc) { m_oChangeVC = vc; }

void Login4UserName::SetShowPlot(bool showNick, bool haveFreeSD) {
  isShowNick = showNick;
  isHaveFreeSD = haveFreeSD;
  const auto& settings = MS::ManageSetting::GI();
  SetUserAndPwd(settings.GetString(lastUserKey(), true),
                settings.GetString(lastPasswordKey(), true));
  if (KV::GI().isAutoLogin) OnClick();
}

void Login4UserName::SetUserAndPwd(const Text& user, const Text& pwd) {
  if (user.empty()) return;
  m_oUserL->setValue(user);
  m_oPwdL->setValue(pwd);
}

void Login4UserName::OnClick() {
  if (isQQ) return Authorize4QQ();
  for (const Text& text : {m_oUserL->value(), m_oPwdL->value()}) {
    const Text why = objectionToCredential(text);
    if (why && !KV::GI().isAutoTest) return UIManage::GI()->ShowCenterText(why, true);
  }
  login(nullptr);
}

void Login4UserName::login(const Text& qq_uid) {
  const KV& kv = KV::GI();
  WS_Login4UserNameC ask;
  ask.uid = Manage::deviceUniqueIdentifier;
  ask.id = kv.isAutoLogin ? kv.login_id : 0;
  ask.QQ_UID = qq_uid;
  ask.UserName = m_oUserL->value();
  ask.Pwd = m_oPwdL->value();
  ask.sever_md5 = regionListFingerprint();
  askAccountService<WS_Login4UserNameRC>("/login", ask, [self = Ref(this)](const auto& reply) {
    if (self) self->WS_Login4UserNameFun(reply);
  });
}

void Login4UserName::WS_Login4UserNameFun(const Ptr<WS_Login4UserNameRC>& reply) {
  // The player has chosen the story while the reply was under way.
  if (StartMenu::GI()->m_oJuQingClick->click) return;
  if (!KV::GI().isAutoLogin) SetUserAndPwd(reply->user_name, reply->pwd);
  auto finish = [self = Ref(this), reply] {
    if (self) self->finishLogin(*reply);
  };
  // After "重连" the update notice waits for the next login by hand.
  if (!reply->isCreate) return KV::GI().isAutoLogin ? finish() : CheckShowUpate(finish);
  UIManage::GI()->ShowConfirmWin("创建账号成功，请牢记的你的账号密码，账号" + reply->user_name +
                                     "，密码" + std::string(size_t(reply->pwd.length()), '*') +
                                     "，推荐截图这个界面保存。",
                                 finish, {.okCaption = "确定", .onlyOk = true});
}

void Login4UserName::finishLogin(const WS_Login4UserNameRC& reply) {
  if (reply.sever_info) platform::storeValue(kRegionListKey, reply.sever_info);
  try {
    if (reply.is_use_server_info) SeverInfo::GI().LoadSeverS(platform::storedValue(kRegionListKey));
  } catch (const std::exception&) {
    logWarning("the server's region list can't be read");
  }
  if (!KV::GI().isAutoLogin) {
    auto& settings = MS::ManageSetting::GI();
    settings.SetString4User(historyKey(reply.user_name), reply.pwd);
    settings.SetString4User(lastUserKey(), reply.user_name);
    settings.SetString4User(lastPasswordKey(), reply.pwd);
  }
  m_sUserName = KV::GI().UserName = reply.user_name;
  if (reply.tips) UIManage::GI()->ShowCenterText(reply.tips, true);
  Manage::m_sID = toText(reply.id);
  Manage::m_oRunRecData = nullptr;
  isShowNick = Manage::m_sNickName.empty();
  m_oVC = reply.m_oVC;
  m_oChangeVC = nullptr;
  StartMenu::GI()->ShowHis(true, true);
}

void Login4UserName::CheckShowUpate(std::function<void()> a) {
  const Text version = toText(Load_KV::game_ver);
  if (Load_KV::game_ver == -1 || platform::storedValue(kNoticedVersionKey) == version) return a();
  platform::storeValue(kNoticedVersionKey, version);
  UIManage::GI()->ShowConfirmWin(
      "最近版本内容有所更新，点击确定按钮即可前往查看，或者在游戏内【迎新使者】处也可以查看。",
      [a] { ShowUpdate(nullptr, "", a); }, {.cancel = a, .closesOnBackground = false});
}

void Login4UserName::probe(const Text& uid, std::function<void(bool)> done) {
  WS_Login4HaveUID_C ask;
  ask.type = "QQ";  // for both services
  ask.uid = uid;
  askAccountService<WS_Login4HaveUID_RC>("/loginHaveUID", ask,
                                         [self = Ref(this), done](const auto& reply) {
                                           if (self) done(reply->isHave);
                                         });
}

void Login4UserName::Authorize4QQ() {
  Pelsha_C::Authorize([self = Ref(this)](const Text& data) {
    if (self) self->AuthorizeCB(data);
  });
}

void Login4UserName::AuthorizeCB(const Text& data) {
  const Ptr<QQ_LoginData> identity = QQ_LoginData::read(data);
  if (!identity) return;
  m_sQQ_Authorize = data;
  probe(identity->userID, [this, identity](bool isHave) {
    if (isHave) return loginThird();
    UIManage::GI()->ShowConfirmWin("请注意一个QQ只能绑定一个账号，绑定后无法修改，你确定使用【" +
                                       identity->nickname + "】绑定新建账号吗？",
                                   [self = Ref(this)] {
                                     if (self) self->loginThird();
                                   });
  });
}

void Login4UserName::loginThird() { login(QQ_LoginData::read(m_sQQ_Authorize)->userID); }

void Login4UserName::AuthorizeAppStore(const Text& uid) {
  m_oAppStore_Authorize = uid;
  try {
    probe(uid, [this](bool) { login(m_oAppStore_Authorize); });
  } catch (const std::exception&) {
    showToast("连接失败，请检查网络后重试");
  }
}
