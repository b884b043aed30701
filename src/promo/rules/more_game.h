#pragma once
#include "base/fields.h"

// Another game of the publisher, for one distribution channel.
struct MoreGameOneD : Record {
  Text id, name, url, qq_qun, qu_dao, ping_lun;
  FIELDS(MoreGameOneD, id, name, url, qq_qun, qu_dao, ping_lun)
};

struct MoreGameD : Record {
  Dic<Text, Ptr<MoreGameOneD>> data = New;
  FIELDS(MoreGameD, data)
};

// The other games that come with this one's tables.
class MoreGame : public Counted {
 public:
  static const Ptr<MoreGame>& GI();
  void init();
  // Those of a channel, in the table's order.
  List<Ptr<MoreGameOneD>> getDic4QuDao(const Text& channel) const;
  // The number itself when it is the chat group of one of the games, else none.
  Text getQun(const Text& number) const;
  Ptr<MoreGameD> m_oData = New;
};
