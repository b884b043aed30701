#pragma once
#include "core/time_data.h"

// What every reply of the server begins with.
struct WS_NormalRC : Record {
  bool isSuc = false;  // the request was carried out
  Text tips;           // a text for the player
  FIELDS(WS_NormalRC, isSuc, tips)
};

// What a player sends when something went wrong: his settings and his story.
struct WS_ReportErrorC : Record {
  Text setting, jq_sd, error, game, uid;
  FIELDS(WS_ReportErrorC, setting, jq_sd, error, game, uid)
};

// The account's base record: month card, year card and bought currency.
struct F_BaseC : Record {
  Ptr<TimeInfoC> yk_T, nk_T;
  int xy = 0;
  FIELDS(F_BaseC, yk_T, nk_T, xy)
};

// A saved game handed over as if a server had sent it.
struct WS_GetSaveDataRC : Record {
  Text sd;
  Text buyInfo;  // what was bought on this device
  int xy = 0;
  FIELDS(WS_GetSaveDataRC, sd, buyInfo, xy)
};

// The state of a dungeon instance to be entered again.
struct WS_SaveFB_C : Record {
  Text nowFB;                 // the instance's id
  Dic<Text, bool> dicFB_Run;  // actions that have run in it
  Dic<Text, bool> OneTagDic;  // flags for once only
  int x = 0, y = 0;           // the player's cell; −10000: the start cell
  FIELDS(WS_SaveFB_C, nowFB, dicFB_Run, OneTagDic, x, y)
};
