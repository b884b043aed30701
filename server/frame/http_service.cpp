#include "server/frame/http_service.h"

#include <algorithm>
#include <boost/url/pct_string_view.hpp>
#include <utility>

#include "base/files.h"
#include "base/log.h"
#include "base/platform.h"
#include "core/cheat_fun.h"
#include "core/deployment.h"
#include "core/json.h"
#include "core/tools.h"
#include "net/protocol/frames.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/login_records.h"
#include "promo/rules/more_game.h"
#include "server/frame/bounds.h"
#include "server/frame/connection.h"
#include "server/frame/passwords.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

constexpr int kLongestCredential = 64;
constexpr const char* kNoOutsideLogin = "本服务器不支持第三方登录，请使用账号和密码。";

// The client sends Base64 unescaped, so "+" is a plus. A value with a bad "%" is taken as it is.
Text queryValue(const Text& query, const Text& name) {
  for (const Text& pair : split(query, "&")) {
    if (!pair.startsWith(name + "=")) continue;
    const std::string raw = pair.str().substr(name.str().size() + 1);
    const auto value = boost::urls::make_pct_string_view(raw);
    return value ? value->decode() : raw;
  }
  return "";
}

// None when the query doesn't hold such a record under this key.
template <class Ask>
Ptr<Ask> readQuery(const Text& query, const Text& key) {
  try {
    const Text plain = CheatFun::AES_Decrypt(queryValue(query, "v"), key);
    return plain ? frames::readBody<Ask>(plain) : nullptr;
  } catch (const std::exception&) {
    return nullptr;
  }
}

HttpAnswer enciphered(const Record& reply, const Text& key) {
  return {.body = CheatFun::AES_Encrypt(frames::body(reply), key)};
}

HttpAnswer refusedOverHttp(const Text& tip, const Text& key) {
  WS_NormalRC reply;
  reply.tips = tip;
  return enciphered(reply, key);
}

HttpAnswer versionAnswer() {
  static const int version = deployedVersion();
  QoxVersionData reply;
  reply.version = version;
  reply.title = "服务器的版本比你的新，请先更新游戏。";
  return {.body = frames::body(reply)};
}

HttpAnswer moreGamesAnswer(const Text& channel) {
  List<Text> games = New;
  for (const auto& game : MoreGame::GI()->getDic4QuDao(channel)) games.add(frames::body(*game));
  return {.body = "[" + join(games, ",") + "]"};
}

// An outside identity carries no proof, so only a test may use one.
HttpAnswer identityAnswer(const Text& query, const Text& key) {
  const Ptr<WS_Login4HaveUID_C> ask = readQuery<WS_Login4HaveUID_C>(query, key);
  if (!ask) return {.status = 400};
  if (!isTest()) return refusedOverHttp(kNoOutsideLogin, key);
  WS_Login4HaveUID_RC reply;
  reply.isSuc = true;
  reply.isHave = sqlNumber("SELECT 1 FROM accounts WHERE identity = ?", ask->uid) != 0;
  return enciphered(reply, key);
}

int accountByIdentity(const Text& identity, const Text& address, WS_Login4UserNameRC& reply) {
  std::optional<Row> row =
      sqlRow("SELECT id, user_name FROM accounts WHERE identity = ?", identity);
  reply.isCreate = !row;
  if (!row) {
    row = sqlRow(
        "INSERT INTO accounts (user_name, identity, created, created_address) VALUES (?, ?, ?, ?) "
        "RETURNING id, user_name",
        "QQ" + CheatFun::GetMD5_8(identity), identity, now(), address);
  }
  reply.user_name = row->text(1);
  reply.pwd = "";
  return row->integer(0);
}

void checkCredentials(const WS_Login4UserNameC& ask) {
  for (const Text& text : {ask.UserName, ask.Pwd}) {
    if (const Text why = objectionToCredential(text)) refuse(why);
    if (text.length() > kLongestCredential) refuse("账号或密码太长了。");
  }
}

Text storedPasswordHash(const Text& userName) {
  const auto row =
      sqlRow("SELECT coalesce(password_hash, '') FROM accounts WHERE user_name = ?", userName);
  return row ? row->text(0) : Text();
}

}  // namespace

struct HttpService::Login {
  Ptr<WS_Login4UserNameC> ask;
  Text address;
  Done done;
  Text storedHash;  // none for a new name
  // Set off the game thread.
  Text newHash;
  bool isRight = false;

  Text triesKey() const { return address + " " + ask->UserName; }
};

int HttpService::Tally::count(const Text& key) const {
  const auto found = entries_.find(key);
  return found != entries_.end() && found->second.until > now() ? found->second.count : 0;
}

void HttpService::Tally::add(const Text& key, int seconds) {
  std::erase_if(entries_, [](const auto& entry) { return entry.second.until <= now(); });
  ++entries_.try_emplace(key, Entry{0, now() + seconds}).first->second.count;
}

void HttpService::answer(const Text& target, const Text& address, const Done& done) {
  const size_t mark = target.str().find('?');
  const Text path = target.str().substr(0, mark);
  const Text query = mark == std::string::npos ? "" : target.str().substr(mark + 1);
  if (path == "/login") return beginLogin(query, address, done);
  if (path == "/loginHaveUID") return done(identityAnswer(query, options_.key));
  if (path == "/qox_version") return done(versionAnswer());
  if (path == "/MoreGame") return done(moreGamesAnswer(queryValue(query, "qu_dao")));
  // An empty body says that there is no newer game.
  if (path == "/Universal" && queryValue(query, "fun") == "CheckNewGame") return done({});
  done({.status = 404});
}

void HttpService::checkTries(const Login& login) const {
  const bool isAddressLocked =
      !isThisMachine(login.address) &&
      wrongPasswords_.count(login.address) >= bounds().wrongPasswordsPerAddress;
  if (isAddressLocked || wrongPasswords_.count(login.triesKey()) >= bounds().wrongPasswords) {
    refuse("密码错误次数太多，请过几分钟再试。");
  }
}

// Counts before the password is hashed: else one stranger's new names keep all logins waiting.
void HttpService::countNewAccount(const Text& address) {
  if (!isThisMachine(address) && newAccounts_.count(address) >= bounds().newAccountsPerHour) {
    refuse("新建的账号太多了，请稍后再试。");
  }
  newAccounts_.add(address, kHour);
}

// A game whose keys are not this server's can only tell its player that the network fails.
void HttpService::warnOfOtherKeys(const Text& address) {
  if (unreadable_.count(address) == 0) {
    logWarning("a login from " + address +
               " can't be read: that game's deployment.json isn't this world's players.json");
  }
  unreadable_.add(address, kHour);
}

void HttpService::beginLogin(const Text& query, const Text& address, const Done& done) {
  const auto login = std::make_shared<Login>();
  login->ask = readQuery<WS_Login4UserNameC>(query, options_.key);
  login->address = address;
  login->done = done;
  if (!login->ask) {
    warnOfOtherKeys(address);
    return done({.status = 400});
  }
  try {
    if (login->ask->QQ_UID) {
      if (!isTest()) refuse(kNoOutsideLogin);
      return finishLogin(*login);
    }
    checkCredentials(*login->ask);
    checkTries(*login);
    login->storedHash = storedPasswordHash(login->ask->UserName);
    enqueue(login);
  } catch (const Refusal& refusal) {
    return done(refusedOverHttp(refusal.tip, options_.key));
  }
  hashNextPassword();
}

void HttpService::enqueue(const std::shared_ptr<Login>& login) {
  const Text& address = login->address;
  auto own = std::ranges::find_if(
      queue_, [&](const auto& logins) { return logins.front()->address == address; });
  const bool isFull = own != queue_.end() && int(own->size()) >= bounds().waitingLoginsPerAddress;
  if (isFull && !isThisMachine(address)) refuse("服务器繁忙，请稍后再试。");
  if (login->storedHash.isNone()) countNewAccount(address);
  if (own == queue_.end()) own = queue_.emplace(own);
  own->push_back(login);
}

void HttpService::hashNextPassword() {
  if (queue_.empty() || std::exchange(isHashing_, true)) return;
  const std::shared_ptr<Login> login = queue_.front().front();
  queue_.front().pop_front();
  if (queue_.front().empty()) queue_.pop_front();
  else queue_.splice(queue_.end(), queue_, queue_.begin());
  options_.runAside(
      [login, isCheap = isTest()] {
        if (login->storedHash.isNone()) login->newHash = hashPassword(login->ask->Pwd, isCheap);
        else login->isRight = matchesPassword(login->ask->Pwd, login->storedHash);
      },
      [this, login] {
        isHashing_ = false;
        finishLogin(*login);
        hashNextPassword();
      });
}

int HttpService::accountByPassword(const Login& login, WS_Login4UserNameRC& reply) {
  const Text& name = login.ask->UserName;
  // Tries that were sent side by side count as well, and so does an account made meanwhile.
  checkTries(login);
  if (storedPasswordHash(name) != login.storedHash) refuse("请再试一次。");
  reply.user_name = name;
  reply.pwd = login.ask->Pwd;  // the client remembers what the reply says
  reply.isCreate = login.storedHash.isNone();
  if (reply.isCreate) {
    if (!login.newHash) throw GameError("the password wasn't hashed");
    sql("INSERT INTO accounts (user_name, password_hash, created, created_address) "
        "VALUES (?, ?, ?, ?)",
        name, login.newHash, now(), login.address);
  } else if (!login.isRight) {
    wrongPasswords_.add(login.triesKey(), bounds().lockSeconds);
    wrongPasswords_.add(login.address, bounds().lockSeconds);
    refuse("密码错误。");
  }
  wrongPasswords_.forget(login.triesKey());
  return sqlNumber("SELECT id FROM accounts WHERE user_name = ?", name);
}

void HttpService::finishLogin(const Login& login) {
  WS_Login4UserNameRC reply;
  const Text ticket = newTicket();
  try {
    transact([&] {
      const Text& identity = login.ask->QQ_UID;
      reply.id = identity ? accountByIdentity(identity, login.address, reply)
                          : accountByPassword(login, reply);
      reply.nick = Account(reply.id).nick();
      sql("UPDATE accounts SET ticket_hash = ?, login_address = ? WHERE id = ?", hashTicket(ticket),
          login.address, reply.id);
    });
  } catch (const Refusal& refusal) {
    return login.done(refusedOverHttp(refusal.tip, options_.key));
  } catch (...) {
    logCaught("login");
    return login.done({.status = 500});
  }
  if (Connection* earlier = sessionOf(reply.id)) earlier->end("你的账号在别处登录了。");
  reply.isSuc = true;
  reply.tips = "登录成功。";
  reply.m_oVC = New;
  reply.m_oVC->id = reply.id;
  reply.m_oVC->key = ticket;
  // Free ports change with every start, so the client's cached list is never good enough.
  reply.sever_info = regionList();
  reply.is_use_server_info = true;
  login.done(enciphered(reply, options_.key));
}

Text HttpService::regionList() const {
  SeverInfoD list;
  for (const auto& [id, listed] : numbers<SeverInfoD>("regions").data) {
    if (listed->is_close && !isTest()) continue;
    const auto region = make<SeverInfoOneD>(*listed);
    region->port = region->platform == "YJ_Sever" ? options_.otherPort : options_.regionPort;
    // The client finds its region by the port, so a closed one must not share it.
    if (region->is_close) region->port = 0;
    list.data.add(id, region);
  }
  list.md5 = CheatFun::GetMD5_32(frames::body(list));
  return frames::body(list);
}

}  // namespace server
