#pragma once
#include "battle/rules/battle_ai.h"
#include "data/pd_sd.h"
#include "data/save_files.h"
#include "data/shi_li_data.h"
#include "data/zz_c.h"

// Kind of a saved game; 4 is the story on this device, the others live on the server.
ENUM(SaveDataE, YueKa_Son, YueKa_FS, Pk_Son, PK_FS, JuQing, Free_JuQing)

struct CharacterSaveD : Record {
  Text name;
  double m_uFriend = 0;
  FIELDS(CharacterSaveD, name, m_uFriend)
};

struct City_SD : Record {
  int sd_Population = 0;
  int sd_Prosperity = 0;
  FIELDS(City_SD, sd_Population, sd_Prosperity)
};

// One line of the list of saved games.
struct SD_TitleC : Record {
  Text title;
  Text path;  // name of the slot
  FIELDS(SD_TitleC, title, path)
};

// A whole saved game, beside the tables that never change.
class SaveData : public Record, public SaveFiles {
 public:
  // Notes the calendar's date; with `b` also writes the slot ("qox_save01" without a name).
  // Throws when the file can't be written; what was there before is whole then.
  void Save(bool b, const Text& fileName = {});
  // Reads a slot and sets the calendar to its date. A slot that can't be read gives a new game.
  // The file is copied aside then, and the player is told. Entries that are null are dropped, and
  // numbers out of range are clamped.
  static Ptr<SaveData> Load(const Text& name = {});
  // Whether the automatic slot could neither be read nor copied, and so may not be overwritten.
  static bool isSlotProtected();
  // The game of the automatic slot that the first night of another slot's game would overwrite;
  // none when there is none, or the same one.
  static Ptr<SaveData> replacedBy(const Text& name);
  // Like `Load`, from text; a game that was never played gives a new one, too.
  static Ptr<SaveData> LoadByString(const Text& s);
  // Reads a slot that may be compressed, for the clock that runs days by itself: that one is set in
  // place of the calendar. `dic` gets the persons of the game.
  static Ptr<SaveData> readSlot(const Text& name, bool isCompress);
  static Ptr<SaveData> LoadData4Compress(const Text& name, Dic<Text, Ptr<M_PData>>& dic,
                                         bool isCompress);
  // Reads a slot that was written as a stream: the game's text, compressed.
  static Ptr<SaveData> LoadData4Byte(const Text& name);
  // The slots that exist, with their titles.
  static List<Ptr<SD_TitleC>> getTitleList();

  SaveDataE getE() const { return sd_type; }
  // How many of a bought item have been used.
  int GetUse(const Text& k) const { return m_dicUseGoods.get(k); }
  void AddUse(const Text& k, int v) { m_dicUseGoods.need(k) += v; }
  // Conditions reached in a dungeon.
  void ResetFuBenCondi() { m_listFuBenCondi.clear(); }
  void AddFuBenCondi(const Text& s);
  void RemoveFuBenCondi(const Text& s) { m_listFuBenCondi.remove(s); }
  List<Text> getFuBenCondi() const;

  int db_id = 0;  // number of the save on the server
  SaveDataE sd_type = SaveDataE::YueKa_Son;
  int turn_day_end = 0;                         // finished days
  Dic<Text, Ptr<CharacterSaveD>> m_dicD = New;  // friendships by name
  Dic<Text, List<Text>> m_dicSaveP = New;       // named lists of flags
  Dic<Text, double> m_dicTongQian = New;        // copper of other persons
  Dic<Text, Ptr<PD_SD>> m_dicPD_SD = New;       // other persons by name
  Dic<Text, bool> m_dicHJ = New;                // cleared entries of the illusion realm
  Dic<Text, bool> m_dicGetGoods = New;          // things that can be taken once
  Dic<Text, List<Text>> m_dicRemovePD = New;    // who left a place
  Dic<Text, List<Text>> m_dicRunPosPD = New;    // who moved to a place
  Dic<Text, Text> m_dicCityAppertain = New;     // who holds a city
  Dic<Text, Ptr<ShiLiData>> m_dicShiLiD = New;  // factions by name
  Dic<Text, Ptr<City_SD>> m_dicCityD = New;
  Dic<Text, Ptr<ZZ_C>> JQ_ZZ = New;  // planted plots
  Dic<Text, int> m_dicUseGoods = New;
  List<Text> m_listFuBenCondi = New;
  Ptr<M_PData> m_oPlayer;
  bool bIsLingQuYaoQing = false;  // the reward for an invitation was taken
  int m_uPlayerLiChang = 0;
  int m_oBirthT = 0;  // the player's birth in world time
  Ptr<Battle_AI> m_oB_AI;
  List<Ptr<M_PData>> m_listPD = New;  // in memory only, as the next one
  Dic<Text, Ptr<M_PData>> m_dicPD = New;
  int m_uYear = -1, m_uMonth = -1, m_uDay = -1;  // −1: never played

  FIELDS(SaveData, db_id, sd_type, turn_day_end, m_dicD, m_dicSaveP, m_dicTongQian, m_dicPD_SD,
         m_dicHJ, m_dicGetGoods, m_dicRemovePD, m_dicRunPosPD, m_dicCityAppertain, m_dicShiLiD,
         m_dicCityD, JQ_ZZ, m_dicUseGoods, m_listFuBenCondi, m_oPlayer, bIsLingQuYaoQing,
         m_uPlayerLiChang, m_oBirthT, m_oB_AI, m_listPD, m_dicPD, m_uYear, m_uMonth, m_uDay)
  FIELD_NOTES(SaveData, {"m_listPD", NotInJson}, {"m_dicPD", NotInJson})
};
