#pragma once
// Records that many messages extend or carry.

#include "core/time_data.h"

// The account's base record: month card, year card and bought currency.
struct F_BaseC : Record {
  Ptr<TimeInfoC> yk_T, nk_T;
  int xy = 0;
  FIELDS(F_BaseC, yk_T, nk_T, xy)
};

// What most replies begin with.
struct WS_NormalRC : Record {
  bool isSuc = false;  // the request was carried out
  Text tips;           // text for the player
  FIELDS(WS_NormalRC, isSuc, tips)
};

// What a request for a chosen quantity begins with.
struct WS_NumCheck : Record {
  int num = 0;
  FIELDS(WS_NumCheck, num)
};

// A saved game handed over as if a server had sent it.
struct WS_GetSaveDataRC : Record {
  Text sd;       // the save game as JSON text
  Text buyInfo;  // purchase record as JSON text
  int xy = 0;    // copied into the player's `F_BaseC`.`xy`
  FIELDS(WS_GetSaveDataRC, sd, buyInfo, xy)
};

// What a player sends when something went wrong: his settings and his story.
struct WS_ReportErrorC : Record {
  Text setting;  // the general settings as JSON text (not the user settings)
  Text jq_sd;    // the story save as text, or "没有发现存档。"
  Text error;    // error text
  Text game;     // game text
  Text uid;      // device id
  FIELDS(WS_ReportErrorC, setting, jq_sd, error, game, uid)
};
