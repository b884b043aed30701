#pragma once
#include <optional>

#include "core/lifetimes.h"
#include "data/jj_enum.h"
#include "data/save_data.h"

struct WS_SaveFB_C;

// Owns the current saved game. Features keep their lasting state in it through these operations.
class ManageSave : public Counted {
 public:
  static const Ptr<ManageSave>& GI();
  // Stores the app's folders; runs before any data file is read.
  void Start();

  const Ptr<SaveData>& getSaveData() const { return SD; }
  // Notes the date in a saved game (the current one by default), and with `b` writes its file.
  // A file that can't be written is reported to the player; the game goes on.
  Ptr<SaveData> Save(bool b, const Ptr<SaveData>& sd = {}, const Text& fileName = {});
  // Reads a slot; it becomes the current game unless `isOnlyLoad`. The calendar follows it.
  Ptr<SaveData> Load(bool isOnlyLoad, const Text& n = {});
  Ptr<SaveData> LoadByData(const Text& s, const Text& buyInfo = {});
  // The slot that holds the end of a chapter, counted from 0.
  static Text getJuQingSaveName(int idx) { return idx == 0 ? "jq_save01" : "jq_save02"; }
  // Deletes every slot.
  void DeleteData();
  bool isFileExists(const Text& name) const { return SaveData::isFileExists(name); }
  Text LoadData4CompressString(const Text& name) const {
    return SaveData::LoadData4CompressString(name);
  }
  static SaveDataE getSDE();
  // Brings a freshly loaded game into agreement with the tables.
  void init();
  void SetLiChang(int s) { SD->m_uPlayerLiChang = s; }
  void DayStart() { ClearRemovePD(); }
  void DayEnd();
  // Puts the current game aside while a dungeon's own one is played, and takes it back. `fb_c` says
  // where in the dungeon the player stands.
  void SetFB_SD(const Ptr<SaveData>& sd, const Ptr<WS_SaveFB_C>& fb_c);
  void BackSD_FromFB();
  // Sends the story's save and the settings, without accounts, to the server.
  void UpLoad();

  // Who is at a place, for each part of a chapter.

  static Text getTagName(const Text& name);
  void AddRemovePD(const Text& name, const Text& id);
  void AddRunShowPos(const Text& name, const Text& id);
  bool IsRemovePD(const Text& s, const Text& id) const;
  bool IsRunShowPD(const Text& s, const Text& id) const;
  void SubRemovePos(const Text& s, const Text& id);
  void ClearRemovePD();

  void AddGetGoods(const Text& s) { SD->m_dicGetGoods.tryAdd(s, true); }
  bool IsGetGoods(const Text& s) const { return SD->m_dicGetGoods.has(s); }
  void SubGetGoods(const Text& name) { SD->m_dicGetGoods.remove(name); }
  void AddSaveP(const Text& e, const Text& s);
  bool isExistP(const Text& e, const Text& s) const;
  // Marks a trial of the illusion realm as passed.
  void SaveHJ(const Text& name) { SD->m_dicHJ.tryAdd(name, true); }
  const Dic<Text, bool>& getHJ_State() const { return SD->m_dicHJ; }
  bool getIsLingQuYaoQing() const { return SD->bIsLingQuYaoQing; }
  void setIsLingQuYaoQing(bool b) { SD->bIsLingQuYaoQing = b; }

  const Dic<Text, Ptr<PD_SD>>& getPD_SD() const { return SD->m_dicPD_SD; }
  Ptr<PD_SD> getPD_SD(const Text& name) const { return SD->m_dicPD_SD.get(name); }
  List<Ptr<PD_SD>> getPDByE(PD_SD_E e, bool HavePreE) const;
  void SavePD_SD(const Ptr<PD_SD>& sd);
  void RemovePD_SD(const Text& n);
  void ChangePD_SD(const Text& old_n, const Text& new_n);
  void AddPD_SD(const Text& name, PD_SD_E e, int hyT);
  // Saves a person's experience on a track, and his equipped outer arts.
  void SaveXiuLian(const Text& name, JJEnum e, double v, const Text& wg1 = {},
                   const Text& wg2 = {});
  // Notes the outer arts and talents that the player gave a companion. A loaded story gives them
  // back; all else that he knows comes from the table of persons.
  void SaveArts(M_PData& pd);
  // Sets somebody's copper coins here and in his record.
  void SaveTongQian(const Text& s, double num);
  // Friendship: 20 with a stranger, more with the sister, at most 100; −1 for the player himself.
  double getFriend(const Text& name, const Ptr<SaveData>& sd = {}) const;
  void SaveFriend(const Text& name, double f);
  // Returns the increase after clamping.
  double AddFriend(const Text& name, double f, bool isInit = false);

  // The story's factions bear the names of those who lead them.
  static constexpr const char *kPlayerFaction = "秦天", *kRivalFaction = "vod";
  // The faction that the player leads: in the story, or else his own.
  static Text playerFaction();
  bool AddShiLiPD(const Text& name, const Text& sl_name);
  // The faction of a person as it was when the game was loaded.
  Text getPDShiLiName(const Text& pdName) const { return dicPD4ShiLi.get(pdName); }
  Ptr<ShiLiData> getSLD_ByName(const Text& s) const { return SD->m_dicShiLiD.get(s); }
  void AddCityAppertain(const Text& pos, const Text& name) {
    SD->m_dicCityAppertain.set(pos, name);
  }
  Text GetAppertain(const Text& pos) const { return SD->m_dicCityAppertain.get(pos); }
  const Dic<Text, Text>& getAppDic() const { return SD->m_dicCityAppertain; }
  Ptr<City_SD> GetCitySD(const Text& pos) const { return SD->m_dicCityD.get(pos); }
  void AddCitySD(const Text& s, int pop, int prosperity);

  // Hook: whether a named condition holds for the whole day. False while it is unset.
  static inline std::function<bool(const Text& name)> isFullCondi = [](const Text&) {
    return false;
  };

  Text m_sAssetsPath, m_sPersistentDataPath;
  Ptr<SaveData> SD;
  static inline Ptr<SaveData> SD_Back4FB;  // put aside while a dungeon's own save is played
  ENDS_WITH(Game, SD_Back4FB);
  static inline bool m_bIsLoadData = false;  // a game has been loaded into the running one
  ENDS_WITH(Save, m_bIsLoadData);
  Dic<Text, Text> dicPD4ShiLi = New;

 private:
  void addFactions();
  void LoadMoney(bool isNewGame);
  void LoadLiChang();
  void loadArts(M_PData& pd) const;
};
