#pragma once
// Logging in: the account over HTTP, then the ticket on the socket.

#include "core/raw_json.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// The ticket: the server issues it at the login, and the client sends it back.
struct WS_Login4VerifyC : Record {
  int id = 0;  // player id
  int changeID = 0, t = 0;
  Text key;         // the secret that admits a socket
  Text from_dq_hb;  // the closed region that is merged
  Ptr<RawJson> go;
  FIELDS(WS_Login4VerifyC, id, changeID, t, key, from_dq_hb, go)
};

// Why a text is too short for a user name or a password; none when it isn't.
inline Text objectionToCredential(const Text& text) {
  return text.length() < 6 ? "账号或密码需大于6个字符。" : nullptr;
}

// 21: logs in by name and password; a new name makes an account. Travels over HTTP.
struct WS_Login4UserNameC : Record {
  Text uid;  // device id
  Text UserName;
  Text sever_md5;  // fingerprint of the cached region list
  Text Pwd;
  Text QQ_UID;  // an outside identity, in place of name and password
  int id = 0, ver = 0;
  bool isIos = false;
  FIELDS(WS_Login4UserNameC, uid, UserName, sever_md5, Pwd, QQ_UID, id, ver, isIos)
};
struct WS_Login4UserNameRC : WS_NormalRC {
  Text nick, pwd, user_name;
  Text sever_info;  // the region list as JSON text, or empty
  int id = 0;
  Ptr<WS_ReportErrorC> error;
  Ptr<WS_Login4VerifyC> m_oVC;
  bool isCreate = false;            // this login made the account
  bool is_use_server_info = false;  // use the cached region list
  FIELDS_OF(WS_Login4UserNameRC, WS_NormalRC, nick, pwd, user_name, sever_info, id, error, m_oVC,
            isCreate, is_use_server_info)
};

// 26: asks whether an outside identity has an account. Travels over HTTP.
struct WS_Login4HaveUID_C : Record {
  Text type;
  Text uid;  // the identity
  FIELDS(WS_Login4HaveUID_C, type, uid)
};
struct WS_Login4HaveUID_RC : WS_NormalRC {
  bool isHave = false;
  FIELDS_OF(WS_Login4HaveUID_RC, WS_NormalRC, isHave)
};

// 25: shows the ticket; the first request on every connection.
struct WS_Login4VerifyRC : WS_NormalRC {
  Ptr<F_BaseC> baseC;  // the player's base record
  int id = 0;
  Ptr<WS_ReportErrorC> error;     // error report record; not read
  Text nick;                      // nickname; none means the player must choose one
  Ptr<WS_Login4VerifyC> loginVC;  // replacement verification record
  bool isShowBanner = false;      // show the banner ad
  FIELDS_OF(WS_Login4VerifyRC, WS_NormalRC, baseC, id, error, nick, loginVC, isShowBanner)
};
inline const Message<WS_Login4VerifyC, WS_Login4VerifyRC> kLogin4Verify{WS_Enum::WS_Login4Verify};

// 7: picks the nickname.
struct WS_RegisterC : Record {
  Text nickName;                // the chosen nickname
  Ptr<WS_Login4VerifyC> m_oVC;  // the verification record of the login (sent back)
  FIELDS(WS_RegisterC, nickName, m_oVC)
};
struct WS_SucResultC : Record {
  bool isSuc = false;  // the registration succeeded
  Text showS;          // nickname; "没有用户名" means none
  Text tag1;
  Text tag2;  // "T" when the player has an online save
  FIELDS(WS_SucResultC, isSuc, showS, tag1, tag2)
};
inline const Message<WS_RegisterC, WS_SucResultC> kRegister{WS_Enum::WS_Register};

// 306: asks about, or carries out, the merge of an account from a closed region.
struct WS_HeBingPreC : Record {
  Text dq;            // the chosen region id
  bool isHB = false;  // carry out the merge (false: only ask)
  int id = 0;         // the `id` of the login verification record
  FIELDS(WS_HeBingPreC, dq, isHB, id)
};
struct WS_HeBingPreRC : WS_NormalRC {
  bool isNeedHB = false;  // the account must be merged before entering
  bool isHB = false;      // the merge was carried out
  FIELDS_OF(WS_HeBingPreRC, WS_NormalRC, isNeedHB, isHB)
};
inline const Message<WS_HeBingPreC, WS_HeBingPreRC> kHeBingPre{WS_Enum::WS_HeBingPre};

// 22: keeps the connection alive.
inline const Message<NoBody, WS_NormalRC> kPing{WS_Enum::WS_Ping};

// 3100: has a verification code sent to a phone.
struct WS_UI_GetYZM_C : Record {
  Text phone;  // phone number typed
  FIELDS(WS_UI_GetYZM_C, phone)
};
struct WS_UI_GetYZM_RC : WS_NormalRC {
  Text phone;   // phone number the code went to
  int yzm = 0;  // not read by the client
  FIELDS_OF(WS_UI_GetYZM_RC, WS_NormalRC, phone, yzm)
};
inline const Message<WS_UI_GetYZM_C, WS_UI_GetYZM_RC> kUI_GetYZM{WS_Enum::WS_UI_GetYZM};

// 3101: binds the account to a phone.
struct WS_UI_BangDingPhoneC : Record {
  int tj_id = 0;  // referrer id typed
  int yzm = 0;    // code typed
  Text phone;     // the phone number
  FIELDS(WS_UI_BangDingPhoneC, tj_id, yzm, phone)
};
struct WS_UI_BangDingPhoneRC : WS_NormalRC {
  FIELDS_OF(WS_UI_BangDingPhoneRC, WS_NormalRC)
};
inline const Message<WS_UI_BangDingPhoneC, WS_UI_BangDingPhoneRC> kUI_BangDingPhone{
    WS_Enum::WS_UI_BangDingPhone};

// 3102: asks whether the account can be bound.
struct WS_UI_GetCanBD_C : Record {
  int tj_id = 0;  // referrer id typed
  FIELDS(WS_UI_GetCanBD_C, tj_id)
};
struct WS_UI_GetCanBD_RC : WS_NormalRC {
  FIELDS_OF(WS_UI_GetCanBD_RC, WS_NormalRC)
};
inline const Message<WS_UI_GetCanBD_C, WS_UI_GetCanBD_RC> kUI_GetCanBD{WS_Enum::WS_UI_GetCanBD};

// 3150: binds the account to a social account.
struct WS_UI_BangDingQQ_C : Record {
  int id = 0;
  Text type;
  Text uid;  // user id of the social account
  FIELDS(WS_UI_BangDingQQ_C, id, type, uid)
};
struct WS_UI_BangDingQQ_RC : WS_NormalRC {
  FIELDS_OF(WS_UI_BangDingQQ_RC, WS_NormalRC)
};
inline const Message<WS_UI_BangDingQQ_C, WS_UI_BangDingQQ_RC> kUI_BangDingQQ{
    WS_Enum::WS_UI_BangDingQQ};
