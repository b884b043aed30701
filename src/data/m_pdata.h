#pragma once
#include <optional>

#include "base/listeners.h"
#include "core/base_data.h"
#include "data/pd_dui_wu_data.h"
#include "data/person_records.h"
#include "data/person_view.h"
#include "data/zx_pd_gen.h"

struct NameData;
struct TimeBase;
class DayPlayerAction;
class PDLifeSkillData;
class PlayerAction;

// What `M_PData::addGoods4Bag` can add beside plain pieces.
struct GoodsOptions {
  int lv = 1;
  Ptr<GoodsInfoData> gi;  // a crafted piece, which goes under its own id
  bool isBD = false;      // they are bound
};

// What `M_PData::learnNewWG` can do beside equipping.
struct LearnOptions {
  std::optional<int> idx;  // the slot; none: the one for the art's kind
  int lv = 1;
  bool isAddBag = false;  // puts the art among those that the person knows
  bool isFlushW = false;  // shows the player's new values
};

// One person of the game: the player or anybody else. Tables, saved games and the server's
// replies all bring persons as this record. The full name identifies a person everywhere.
class M_PData : public BaseData {
 public:
  // The full name, worked out at the first call and kept.
  const Text& getName();
  // Sets the full name directly; the family name is then ignored.
  void setName(const Text& s);
  // Takes names and sex; the full name changes with `flushFullName`.
  void setName(const NameData& v);
  void flushFullName();
  // A copy that shares every map, list and sub-record.
  Ptr<M_PData> clone() const { return make<M_PData>(*this); }
  // A copy with maps of its own; their entries stay shared.
  Ptr<M_PData> DeepClone() const;
  // Completes a person of the data files: life-skill aptitudes, character.
  void init();
  void initFromData();
  void setID(int v) { id = v; }
  int getID() const { return id; }
  bool isPlayer() const { return m_bIsPlayer; }
  void setIsPlayer(bool b) { m_bIsPlayer = b; }

  // Adds goods to the bag: `v` pieces of `k`, which may carry a "+" and a level behind its name.
  void addGoods4Bag(const Text& k, double v, const GoodsOptions& options = {});
  // Takes goods out, as many as there are; bound ones first with `isBD_Sub`.
  void subGoods4Bags(const Text& k, double v, bool isBD_Sub = false);
  // Goods have come into the player's bag or left it: open windows show it anew.
  static inline Listeners<> bagChanged;
  // How many there are; "铜钱" asks for the copper coins.
  double getGoodsNum(const Text& d) const;
  double getLS_Num() const;  // spirit stones
  double getBD_LS() const;   // with the bound ones
  // Number of entries in the bag, whatever their counts.
  int getBagNum() const { return m_dicGoodsNum.count(); }
  // The entries of one item at all its levels, highest first.
  List<Ptr<GoodsInfoData>> getGoodsList4Type(const Text& typeN) const;
  // The entries of one catalogue type.
  List<Ptr<GoodsInfoData>> getGoodsList4ED_Type(const Text& type) const;
  const Dic<Text, Ptr<GoodsInfoData>>& getGoodsInfo() const { return m_dicGoodsNum; }
  double getTongQian() const { return m_uTongQian; }
  void setTongQian(double v) { m_uTongQian = v; }
  // Sets the copper coins here and in the saved game.
  void saveTongQian(double v);
  void AddSpar(int v) { setSpar(m_uSpar + v); }

  // Store a value and show it on a bound view.
  void setBodyExp(double v);
  void setXiuZhenExp(double v);
  void setSpar(int v);
  void setBodyZhiZi(int v);
  // Add experience; that of others than the player also goes into the saved game.
  void AddBodyExp(double v);
  void AddXiuZhenExp(double v);
  int getBodyZhiZi() const { return m_uB_ZhiZi; }
  int getOriginalZhiZi() const { return m_uB_ZhiZi; }
  int getXiuZhenZhiZi() const { return m_uX_ZhiZi; }
  int getAddZhiZi() const { return 0; }
  // Perseverance and family value go to the view only; they aren't stored.
  int getYiLi() const { return 0; }
  int getOriginalYiLi() const { return 0; }
  int getAddYiLi() const { return 0; }
  void setYiLi(int v);
  int getJiaZu() const { return 0; }
  void setJiaZu(int v);
  void AddJiaZu(int v) { setJiaZu(v > 0 ? v : 0); }
  void AddEnergy(int) {}

  double getXDL() const { return m_uXingDongLi; }
  int getXingDongLi() const;
  static constexpr int kPointsOfADay = 3;  // in the story
  void setXDL(double v) { m_uXingDongLi = v; }
  void setXingDongLi(int v) { m_uXingDongLi = v; }
  // Spends an action point; false when none is left.
  bool subXingDongLi();

  int GetMeiLi() const { return m_uMeiLi ? m_uMeiLi : 60; }
  int getXJ() const { return m_uXinJing; }
  void setXJ(int v);
  void setLiChang(int v);
  // Copper that this person asks for joining a faction whose head has this charm.
  int getYaoQingNum(int meiLi) const;

  // Attribute points: granted, put into one attribute, put into all, and the most there can be.
  int JD_getPJ_Num() const { return m_oJD->m_uPJ_Num; }
  int JD_get(const Text& s) const { return m_oJD->m_oDicJD.get(s); }
  int JD_getAdd() const;
  int JD_getMax() const;
  // Grants points; false when that would be too many.
  bool JD_addPJ_Num(int n);
  bool JD_isCanAdd(const Text& s, int d) const;
  void JD_add(const Text& s, int d) { m_oJD->m_oDicJD.need(s) += d; }
  // What an attribute counts in a fight: realm, points and talents together.
  int JD_getPD(const Text& s) const;

  void AddWH(const Text& n, int v) { m_oWH_D->m_oDic.need(n) += v; }
  int GetWH(const Text& n) const { return m_oWH_D->m_oDic.get(n); }
  int GetWH_ZZ(const Text& n) const { return m_oWH_D->m_oZZ_Dic.get(n); }
  int getZM_SK_LV(const Text& n) const;

  void AddChengHao(const Text& s) { m_dicChengHao.tryAdd(s, true); }
  bool isHaveChengHao(const Text& s) const { return m_dicChengHao.has(s); }
  const Dic<Text, bool>& getChengHao() const { return m_dicChengHao; }

  // Fighting strength: bare; with equipment; with the party; of the arts alone.
  int getBaseFT();
  void updataFT() { getBaseFT(); }
  int getSumFT(bool isReForceCal = false);
  int getTeamFT();
  int getWG_FT();
  void printM_PData();

  // Puts an art into the list of its kind; true when that list is new.
  bool AddWuGong4Bag(const Text& k, const Text& name, int lv, const Ptr<PDWuGongData>& wg = {});
  List<Ptr<PDWuGongData>> GetWuGong4Bag(const Text& k) const { return m_dicPD_BagWG.get(k); }
  const Dic<Text, List<Ptr<PDWuGongData>>>& getDicPD_BagWG() const { return m_dicPD_BagWG; }
  // The art of that name, or none.
  Ptr<PDWuGongData> getWGData(const Text& s) const;
  Ptr<PDWuGongData> GetWuGong4Name(const Text& n) const { return getWGData(n); }
  // The equipped art of a kind, or none.
  Ptr<PDWuGongData> GetEquipWuGong4Bag(const Text& k) const;
  // The outer arts in one slot.
  List<Ptr<PDWuGongData>> getWG(bool isWG, int idx) const;
  // The art as a slot text: its name, with "-" and the level from level 2 on.
  Text getWG_LV(const Text& s) const;
  // What is in a slot: 1 to 3 outer arts, 4 and 5 inner ones.
  Text getWGNameByIdx(int i) const;
  // Equips an art: an outer one with `isWG`, else an inner one.
  void learnNewWG(bool isWG, const Text& name, const LearnOptions& options = {});
  // Gives a person who knows no art the three that every player begins with.
  void learnFirstArts();
  // Takes an outer art out of its slot.
  void putDownWG(PDWuGongData& art);
  // Sets up the arts that the slot texts name.
  void initWG();
  // Equips `n` arts, 5 at most, of three outer and two inner ones drawn from all there are.
  void initWG4Default(int n);
  // Gives a person outside a saved game the basic equipment, his arts and himself as party; one
  // who wears something already gets spirit crystals instead.
  void init4UnSave();
  // Practises an art; it rises when it has more experience than its level needs.
  void learnWG(const Text& name, int addExp);
  void clearWG() { m_dicPD_WG.clear(); }

  // Wears an item of the bag in a place, or takes it off.
  void AddPD_ED(const Text& type, const Text& name, int lv = 1);
  void SubEDByName(const Text& s) { m_dicPDED.remove(s); }
  const Dic<Text, Ptr<PDEquipData>>& getPDED() const { return m_dicPDED; }
  Ptr<PDEquipData> getPDEDByType(const Text& type) const { return m_dicPDED.get(type); }
  Ptr<PDEquipData> getPDEDByName(const Text& name) const;
  bool isUseEquip(const Text& m_sBagC) const { return bool(getPDEDByName(m_sBagC)); }
  // How many worn items belong to an equipment set.
  int getTZNum(const Text& TZ_N);

  // Takes somebody into the party; refuses with a message when it is full or he is in it.
  bool AddDW(int id, bool CheckHave, const Text& n);
  // Takes somebody into a free slot; a taken one stays as it is.
  void AddDW(const Text& idx, int id, const Text& n);
  void SubDW(int id, const Text& n);
  void subDW(const Text& idx);
  // Puts himself into slot "1"; empties the party.
  void initDW() { AddDW("1", id, ""); }
  void clearDW() { m_dicPD_DW.clear(); }
  const Dic<Text, Ptr<PDDuiWuData>>& getDW() const { return m_dicPD_DW; }
  List<Ptr<PDDuiWuData>> getAryDW() const { return m_dicPD_DW.values(); }

  // Binds the component that shows this person; it must be a `PersonView`.
  void setCPD(Ref<Counted> view) { m_oCPD = std::move(view); }
  // The bound view while it exists, else null.
  PersonView* view() const { return dynamic_cast<PersonView*>(m_oCPD.get()); }
  // Shows the present values on a freshly bound view.
  void updata4CPD();
  void flushPlayerUI();
  // Applies one reward.
  void AddKeyValue(goodsEnum k, int v, const Text& condi);
  // Notes a result on an action and in the day's log.
  void addGoods4FromPlot(const Ptr<PlayerAction>& pa, goodsEnum key, int value, const Text& condi,
                         const Text& good_id, ADFromType fromType);
  // The inner art that a progress is about.
  Text getProcessName(goodsEnum k) const;
  // Whether the person has enough spirit crystals for an action.
  bool checkHaveSpar(const PlayerAction& pa) const;
  void dayEnd() {}

  // The day plan. A person keeps none of this: these ask `DayPlanSource`, and without one, as in
  // the game, they answer none, false, 0 (`getProcess`) or −1 and do nothing.

  int getProcess(const Text& art) const;
  int getProcessUpLvExp(goodsEnum k) const;  // −1 at the top level
  void addProcess(const Text& art, int v);
  int getKeyValue(goodsEnum k) const;
  Dic<Text, Ptr<PDLifeSkillData>> getLSD() const;  // the life skills, by name
  Ptr<PDLifeSkillData> getLSDByName(const Text& name) const;
  void learnLSD(const Text& name, int lv);
  Dic<int, Ptr<DayPlayerAction>> getDPA() const;  // the plans, by day number
  Ptr<DayPlayerAction> getDPAByTB(float day) const;
  Ptr<DayPlayerAction> getNowDPA() const;
  Dic<Text, Ptr<PlayerAction>> getDicPAD() const;
  // Today's action of a part; a new, empty one in the place of the action at a time.
  Ptr<PlayerAction> getAction(const Text& title) const;
  Ptr<PlayerAction> getAllocPAByTB(const TimeBase& tb);
  bool getIsFullDefaultAction4Day(int day) const;
  void completeAllAction4Battle();
  void completeAllAction();
  void completeAction4LifeSkill(const Ptr<PlayerAction>& pa);

  // Works out what an action brings, applies it and logs it on a bound view.
  void completeAction(const Ptr<PlayerAction>& pa);
  // Draws the actions of a day; for the player, has the view show his own ones.
  void flushDPA(const TimeBase& tb);
  // Tells a bound view that the plan of a part has changed, when `tb` is today.
  void DPA_SetValue(const TimeBase& tb, const Text& timeType);

  double m_uBodyExp = 0;
  double m_uXiuZhenExp = 0;
  union {
    int m_uSpar = 0;  // spirit crystals
    int Spar;         // the same under the second key that files use
  };
  int id = 0;
  int m_uB_ZhiZi = 0, m_uX_ZhiZi = 0;  // aptitudes on the two tracks
  int LQ_ZZ = 0, LD_ZZ = 0;            // aptitudes of the data files; `m_oLS` holds the live ones
  Text SurName, Name;
  bool isFeMale = false;
  bool isRunning = false;
  bool m_bIsPlayer = false;
  bool isFB_PD = false;                               // belongs to a dungeon instance
  Text m_sWaiGong1, m_sWaiGong2, m_sWaiGong3;         // outer arts
  Text m_sZhuNeiG, m_sFuNeiG;                         // inner arts
  List<Text> m_aryTF_N = New;                         // talents that a non-player learns …
  List<int> m_aryTF_LV = New;                         // … at these levels
  double m_uTongQian = 0;                             // copper coins
  double m_uXingDongLi = 0;                           // action points
  int m_uMeiLi = 0;                                   // charm; 0 reads as 60
  int m_uPD_NowHP = -1, m_uPD_NowMP = -1;             // −1: full
  int m_uLiChang = 0;                                 // stance
  int m_uXinJing = 0;                                 // state of mind, −100 … 100
  Dic<Text, Ptr<GoodsInfoData>> m_dicGoodsNum = New;  // the bag
  Dic<Text, bool> m_dicChengHao = New;
  Dic<Text, List<Ptr<PDWuGongData>>> m_dicPD_BagWG = New;  // the arts, by kind
  Dic<Text, Ptr<PDEquipData>> m_dicPDED = New;             // equipment, by place
  Dic<Text, Text> m_dicPD_WG = New, m_dicPD_NG = New;      // arts taken into battle
  Dic<Text, Ptr<PDDuiWuData>> m_dicPD_DW = New;            // party, by slot
  int m_uXL_FlushTime = 0;
  Text m_sLastXiuLian = "内功";
  int m_uJJ_Idx = 0;  // realm index
  int m_uLD_SLD = 0;
  Ptr<LS_Data> m_oLS = New;
  Ptr<JD_Data> m_oJD = New;
  Ptr<PD_ZM_SkillD> m_oZM_SK = New;
  Ptr<PD_WH_D> m_oWH_D = New;
  Ptr<PD_TF_D> m_oTF_D = New;
  Ptr<PD_ChengHao_D> m_oCH_D = New;
  Ptr<PD_LingChiD> m_oLC_D = New;
  Ptr<PD_ZM_NPC_D> m_oZM_NPC_D = New;
  Ptr<PD_SL_D> m_o_SL_D = New;
  Ptr<PD_QY_D> m_o_QY_D = New;
  Text m_sXG4Data;  // character, from the data files
  Ptr<ZX_PD_Gen> m_oZX_Gen;
  // Not saved.
  Text fullName = "";
  int m_uSumFT = 0;
  int uFT = 0;
  Ref<Counted> m_oCPD;

  FIELDS_OF(M_PData, BaseData, m_uBodyExp, m_uXiuZhenExp, m_uSpar, Spar, id, m_uB_ZhiZi, m_uX_ZhiZi,
            LQ_ZZ, LD_ZZ, SurName, Name, isFeMale, isRunning, m_bIsPlayer, isFB_PD, m_sWaiGong1,
            m_sWaiGong2, m_sWaiGong3, m_sZhuNeiG, m_sFuNeiG, m_aryTF_N, m_aryTF_LV, m_uTongQian,
            m_uXingDongLi, m_uMeiLi, m_uPD_NowHP, m_uPD_NowMP, m_uLiChang, m_uXinJing,
            m_dicGoodsNum, m_dicChengHao, m_dicPD_BagWG, m_dicPDED, m_dicPD_WG, m_dicPD_NG,
            m_dicPD_DW, m_uXL_FlushTime, m_sLastXiuLian, m_uJJ_Idx, m_uLD_SLD, m_oLS, m_oJD,
            m_oZM_SK, m_oWH_D, m_oTF_D, m_oCH_D, m_oLC_D, m_oZM_NPC_D, m_o_SL_D, m_o_QY_D,
            m_sXG4Data, m_oZX_Gen, fullName, m_uSumFT, uFT, m_oCPD)
  FIELD_NOTES(M_PData, {"fullName", NotInJson}, {"m_uSumFT", NotInJson}, {"uFT", NotInJson},
              {"m_oCPD", NotInJson})

 private:
  // Queues an update of the bound view; it runs at the next `runHeroUIFlush`.
  template <class T>
  void show(const char* key, T value);
};

// Root of a file of persons.
struct M_PDataList : Record {
  Dic<Text, Ptr<M_PData>> data = New;
  FIELDS(M_PDataList, data)
};
