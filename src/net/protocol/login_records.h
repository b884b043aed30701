#pragma once
// The version check and the region list.

#include "base/fields.h"

// Reply of the version check.
struct QoxVersionData : Record {
  int version = 0;
  Text title, url;
  List<int> list_ads_e;  // advert networks, the preferred one first
  FIELDS(QoxVersionData, version, title, url, list_ads_e)
};

// One region.
struct SeverInfoOneD : Record {
  Text id, name, db_name;
  Text platform;  // "Android" or "All" is listed; "YJ_Sever" is the other world
  Text Q_Qun;     // the players' chat group
  Text showName;  // two characters, the number, then "区"
  bool isNew = false, isPK = false;
  bool is_test = false;   // listed for the test account only
  bool is_close = false;  // merged into region "1"
  bool is_can_hb = false, isChangeID = false;
  int idx = 0;  // set by the client: the number minus 1
  int port = 0;
  FIELDS(SeverInfoOneD, id, name, db_name, platform, Q_Qun, showName, isNew, isPK, is_test,
         is_close, is_can_hb, isChangeID, idx, port)
};

// The region list.
struct SeverInfoD : Record {
  Dic<Text, Ptr<SeverInfoOneD>> data = New;  // by id
  Text md5;                                  // its fingerprint
  FIELDS(SeverInfoD, data, md5)
};
