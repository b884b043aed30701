#pragma once
// Reports, the server's time, and test aids.

#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 5000: uploads the settings and the story save after an error.
struct WS_ReportErrorRC : WS_NormalRC {
  FIELDS_OF(WS_ReportErrorRC, WS_NormalRC)
};
inline const Message<WS_ReportErrorC, WS_ReportErrorRC> kReportError{WS_Enum::WS_ReportError};

// 573: reports another player.
struct WS_FreeJuBaoC : Record {
  int id = 0;  // the reported player
  Text uid;    // device id of the reporter
  FIELDS(WS_FreeJuBaoC, id, uid)
};
struct WS_FreeJuBaoRC : WS_NormalRC {
  FIELDS_OF(WS_FreeJuBaoRC, WS_NormalRC)
};
inline const Message<WS_FreeJuBaoC, WS_FreeJuBaoRC> kFreeJuBao{WS_Enum::WS_FreeJuBao};

// 5001: asks the server for a memory dump.
struct WS_DumpNowRC : WS_NormalRC {
  FIELDS_OF(WS_DumpNowRC, WS_NormalRC)
};
inline const Message<NoBody, WS_DumpNowRC> kDumpNow{WS_Enum::WS_DumpNow};

// 5003: asks for the server's time.
struct WS_GetNowT_RC : WS_NormalRC {
  int nowT = 0;
  FIELDS_OF(WS_GetNowT_RC, WS_NormalRC, nowT)
};
inline const Message<NoBody, WS_GetNowT_RC> kGetNowT{WS_Enum::WS_GetNowT};

// 10000: hands the test driver its next device id.
struct WS_FreeTest_GetNextUidRC : Record {
  Text uid;  // next device id for the auto-test driver
  FIELDS(WS_FreeTest_GetNextUidRC, uid)
};
inline const Message<NoBody, WS_FreeTest_GetNextUidRC> kFreeTest_GetNextUid{
    WS_Enum::WS_FreeTest_GetNextUid};
