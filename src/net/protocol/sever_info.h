#pragma once
#include "net/protocol/login_records.h"

// The list of regions. It is read from the tables at start-up; a login reply can replace it.
// Look-ups answer none when there is no such entry.
class SeverInfo {
 public:
  using Region = Ptr<SeverInfoOneD>;
  using Regions = Dic<Text, Region>;

  static SeverInfo& GI();
  void Init();
  // Takes the list from its JSON text. An empty text changes nothing; a damaged one throws.
  void LoadSeverS(const Text& s);

  // The entry whose port the connection uses.
  Region getNowD() const;
  // Whether that is the other-world server; and whether the ancestor is there, for its rankings.
  bool isYJ() const;
  bool isRank_YJ() const;

  Region getDByID(const Text& key) const { return m_oData->data.get(key); }
  Region getSeverD4ID(const Text& id) const;
  const Region& getYJ() const { return m_oYJ_D; }
  const Regions& getD() const { return m_oData->data; }
  // The open regions, and the closed one with the id `add`.
  Regions getOpenD(const Text& add) const;
  Regions getCloseD() const;

 private:
  Ptr<SeverInfoD> m_oData = New;
  Region m_oYJ_D;  // the other-world server
};
