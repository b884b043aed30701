#pragma once
#include <cstdint>

#include "base/fields.h"

// The result of a QQ login, as the platform's native side writes it.
namespace QQ_Ios {

struct Credential : Record {
  double expires_in = 0;
  Text access_token, pf_key, unionid, pf, pay_token, msg;
  int64_t ret = 0;
  Text openid;
  FIELDS(Credential, expires_in, access_token, pf_key, unionid, pf, pay_token, msg, ret, openid)
};

struct QqIos : Record {
  Ptr<Credential> credential;
  Text nickname, unionid, gender, constellation, province, city, msg;
  Text figureurl, figureurl_1, figureurl_2, figureurl_qq, figureurl_qq_1, figureurl_qq_2;
  int64_t ret = 0, year = 0, level = 0, gender_type = 0, figureurl_type = 0, is_lost = 0;
  int64_t vip = 0, is_yellow_vip = 0, yellow_vip_level = 0, is_yellow_year_vip = 0;
  FIELDS(QqIos, figureurl_qq, constellation, vip, msg, figureurl_qq_2, year, figureurl_qq_1, ret,
         credential, nickname, level, gender_type, figureurl, province, is_lost, is_yellow_vip,
         yellow_vip_level, city, figureurl_type, unionid, is_yellow_year_vip, gender, figureurl_1,
         figureurl_2)
};

}  // namespace QQ_Ios

// What the game reads of an authorisation.
struct QQ_LoginData : Record {
  // From the text that `Pelsha_C::Authorize` hands over; none when it names nobody. A native login
  // has no `userID`, and its `openid` takes that place.
  static Ptr<QQ_LoginData> read(const Text& json);

  Text userID, nickname;
  Ptr<QQ_Ios::Credential> credential;
  FIELDS(QQ_LoginData, userID, nickname, credential)
};
