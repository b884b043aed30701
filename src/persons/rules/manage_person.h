#pragma once
#include "data/m_pdata.h"

// One place of the ranking.
struct sortPDData : Record {
  Ptr<M_PData> _data;
  int _uIdx = 0;
  FIELDS(sortPDData, _data, _uIdx)
};

// What a player bought online, and how many of each there are.
struct BuyOne : Record {
  Text name;
  int num = 0, max_num = 0;
  FIELDS(BuyOne, name, num, max_num)
};
struct BuyInfo : Record {
  Dic<Text, Ptr<BuyOne>> dicInfo = New;
  FIELDS(BuyInfo, dicInfo)
};

// The roster: every person of the running game. It knows who the player is and finds the others
// by number or by name. It reads the persons of the tables at start-up; they take part from the
// moment a saved game is loaded.
class ManagePerson : public Counted {
 public:
  static Ptr<ManagePerson> GI();
  void onStart();
  void GameInitEnd() {}
  // Clears the roster before another game is loaded. The persons of the tables are kept.
  void ResetData();

  // Takes over a saved game: its player, and how far the others have come. `buyInfo` lists what
  // was bought and isn't used up; `isAllowNameAgain` skips persons whose name is taken.
  void LoadDataByString(const Text& s, const Text& buyInfo, bool isAllowNameAgain);
  void addNewPD(const Ptr<M_PData>& pd, bool isAllowNameAgain);
  // Gives a person of the roster the arts that his row names and the cap of his realm.
  void prepare(const Ptr<M_PData>& pd);
  // The program's: set by the server, which loads a save for nearly every request and needs few of
  // its persons: they are prepared, and the elements' beasts made, when they are first looked up.
  static inline bool isLazy = false;

  // Look-ups return none for an unknown person.

  Ptr<M_PData> getPDByID(const Text& id) const { return prepared(m_dicAllID4PD.get(id)); }
  // `isCheck` logs that nobody has the name, `isCheckSon` looks among the player's children too,
  // `isCheckHJ` gives the illusion realm its likeness of a person. Children and the persons of a
  // dungeon are made anew at every call.
  Ptr<M_PData> getPDByName(const Text& name, bool isCheck = true, bool isCheckHJ = false,
                           bool isCheckSon = true);
  // The person behind a battle's target, "PD_NAME_" and his name.
  Ptr<M_PData> getPDByBattleName(const Text& name);
  Ptr<M_PData> getSonPDByName(const Text& s);
  Ptr<M_PData> getPD4FuBen(const Text& name, const Text& fb_id);
  // The player as the tables have him.
  Ptr<M_PData> getLoadPlayerPD() const;
  Ptr<M_PData> getRandomPersonD() const;
  const Ptr<M_PData>& getStandardPD() const { return m_oStandardPD; }
  const Ptr<M_PData>& getPlayerD() const { return m_oPlayerPD; }
  int getPlayerID() const { return m_oPlayerPD->id; }
  const Dic<Text, Ptr<M_PData>>& getRunningPD() const { return m_dicRunningID4PD; }
  const Dic<Text, Ptr<M_PData>>& getAllPD() const { return m_dicAllID4PD; }
  const List<Ptr<M_PData>>& getPDList4ID() const { return listPDData4ID; }

  void AddNetNamePD(const Text& s, int x, int b, int m, int zy);
  void AddNetNamePD(const Ptr<M_PData>& pd);
  void ClearNetPD() { m_dicNetName4PD.clear(); }

  // Lists the running persons, but for those that are generated, by id and by fighting strength.
  // Only the day plan does this; in the game the ranking is empty.
  void fillRanking();
  Ptr<sortPDData> getPDByIdx(int idx) const;
  // Neighbours of a place, the nearest first: before it, behind it, or both.
  List<Ptr<sortPDData>> getNearPD(int num, int idx, bool isPre, bool isNext,
                                  const List<int>& _delID) const;
  Ptr<M_PData> getTopPDByIdx(int num) const;  // from 1
  List<Ptr<M_PData>> getTopPD(int num) const;
  List<Ptr<M_PData>> getBottomPD(int num) const;
  int getPlayerRankByName(const Text& name) const { return m_dicRank[name]; }

  void StartEnd() { flushData(); }
  // Gives every running person the arts that his slots name.
  void flushData();
  void dayEnd();

  Ptr<M_PDataList> m_oLoadPDList = New;  // the persons of the tables
  Ptr<M_PData> m_oStandardPD;            // an ordinary person, for showing what arts do
  Ptr<M_PData> m_oPlayerPD;
  Dic<Text, Ptr<M_PData>> m_dicRunningID4PD = New, m_dicAllID4PD = New;
  Dic<Text, Ptr<M_PData>> m_dicName4PD = New;
  Dic<Text, Ptr<M_PData>> m_dicNetName4PD = New;
  Dic<Text, int> m_dicRank = New;
  List<Ptr<M_PData>> listPDData4FT = New, listPDData4ID = New;

 private:
  void initStandardPD();
  void readPersons();
  void takePlayer(const Ptr<M_PData>& player);
  // Adds the beasts and their leaders, or only the one of this name.
  void initWH_PD(const Text& only = {});
  void applySaved();
  void addBought(const Text& buyInfo, const Ptr<M_PData>& saved);
  Ptr<M_PData> illusionOf(const Ptr<M_PData>& pd);
  Ptr<M_PData> prepared(const Ptr<M_PData>& pd) const;

  mutable Dic<Text, Ptr<M_PData>> unprepared_ = New;  // by name
};

// The player's own person; throws while no game runs.
inline M_PData& player() { return *ManagePerson::GI()->m_oPlayerPD; }
