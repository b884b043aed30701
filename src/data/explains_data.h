#pragma once
#include "data/ed_ext_d.h"
#include "data/zm_npc_ed_d.h"

class M_PData;

// What happens to an item when the game is begun anew.
ENUM(ResetEnum, Default, Remove, Half, Save)

// One entry of the item catalogue: the description of an item, an art, a plant, a talent …
struct explainsData : Record {
  // The name with its level: "铁剑+2" at level 3.
  Text getNameLV(int lv) const { return name + preLV_S(lv); }
  Text preLV_S(int lv) const { return lv == 0 || lv == 1 ? Text("") : "+" + toText(lv - 1); }
  // The description; a pill above level 1 shows its lines.
  Text getExplain(int lv) const;
  // What a pill or a piece of equipment gives at a level.
  int getYaoAddV(int lv) const;
  int getAddV(int lv) const { return AddValue + int(int64_t(AddValue) * (lv - 1) / 3); }
  // Name and mark in the auction house, where drawings show what they make.
  Text getPM_Name() const;
  Text getPM_Type() const;
  // Whether things of a type are worn, or teach an art; the fragments of books only when asked.
  static bool isEquipment(const Text& type);
  static bool isArt(const Text& type, bool orFragment = false);
  // The icon of a type.
  static Text getTypeSpriteName(const Text& type);
  // The name, if the entry is an art of that kind; else none.
  Text getWG1() const { return type == "武技" ? name : Text(); }
  Text getWG2() const { return type == "法术" ? name : Text(); }
  Text getNG1() const { return type == "内功" ? name : Text(); }
  Text getNG2() const { return type == "心法" ? name : Text(); }
  // The exchange target of that name, or none.
  Ptr<ED_DH_C> getDuiHuanD(const Text& n) const;
  // A copy that shares lists and records.
  Ptr<explainsData> Clone() const { return make<explainsData>(*this); }
  // What the item does, a line for each effect, with colour marks. `lineNum` −1 means all lines;
  // `isAddSkip` puts "..." below a text that was cut.
  Text getAddKV(int lv, int xinJing, int lineNum = -1, const Ptr<M_PData>& pd = {},
                bool isAddSkip = false) const;

  Text id;
  Text name;  // unique; bags, shops and rewards name the item by it
  Text explain;
  Text type;         // "武器", "丹药", "武技" …
  Text wh_type;      // element of a spirit stone
  Text AddKey;       // what it adds to …
  int AddValue = 0;  // … and how much at level 1
  Text AddType;      // "比例" shows it as a rate
  int AddRange = 0;  // up to where an aptitude pill works
  Text dataName;     // the art whose values describe this entry
  int JJ_Idx = 1;    // realm tier
  int Use_JJ = 0;
  List<Text> placeFrom;  // where it can be found …
  List<int> placeRate;   // … and with which weight
  List<Text> randFrom;
  List<int> r_rate, r_num, r_type;  // `r_num` begins with the stock of a shop of chance
  List<Text> MatK;                  // what making it takes
  List<double> MatV;
  List<Text> QH_K;  // what enhancing it takes
  List<double> QH_V;
  List<Text> N_AddK;  // attributes of a crafted piece
  List<int> N_AddV;
  List<int> bigJJ;  // tiers in which it drops, with weight and count
  List<int> b_rate;
  List<Text> b_num;
  int ShuLian = 0;  // proficiency and realm that making it asks for
  int JJ = 0;
  int now_P_Rate = 0;  // weight at one place, on that place's copy
  List<Text> sellName;
  List<Ptr<ED_DH_C>> dui_huan_list;
  int buyMoney = 0;  // prices: copper, ranking points, app store, jade
  int buyScore = 0;
  int buyRMB = 0;
  int buyXY = 0;
  int buyXY4Lou = 0;
  int Score4XK_Num = 0;
  int buyLS4NPC_ZB = 0;
  int Score4YJ = 0;
  int buyLS4YJ_QY = 0;
  int buyTQ4YJ_QY = 0;
  double buyLS = 0;       // spirit stones
  double Sell_BD_LS = 0;  // what the pawnshop gives
  double SuiPianLS = 0;
  Text appstore_id;
  Text showColor;
  List<Text> Score4XK_Idx = New;
  bool isDieJia = false;  // can be held in numbers
  bool isBD = false;      // can't be traded
  bool un_learn = false;  // an art that the item doesn't teach
  bool ZhongZhi = false;  // can be planted
  bool is_use_ly = false;
  bool isEconomyEffect = false;  // its jade price follows the market
  bool is_zm_use_sp = false;
  Text skill_k;  // life skill that making it asks for
  int skill_v = 0;
  int lqf_lv = 0;
  ResetEnum ResetType = ResetEnum::Default;
  Ptr<ZM_NPC_ED_D> zm_npc_ed_d;
  Ptr<ED_ExtD> m_oExt = New;

  FIELDS(explainsData, id, name, explain, type, wh_type, AddKey, AddValue, AddType, AddRange,
         dataName, JJ_Idx, Use_JJ, placeFrom, placeRate, randFrom, r_rate, r_num, r_type, MatK,
         MatV, QH_K, QH_V, N_AddK, N_AddV, bigJJ, b_rate, b_num, ShuLian, JJ, now_P_Rate, sellName,
         dui_huan_list, buyMoney, buyScore, buyRMB, buyXY, buyXY4Lou, Score4XK_Num, buyLS4NPC_ZB,
         Score4YJ, buyLS4YJ_QY, buyTQ4YJ_QY, buyLS, Sell_BD_LS, SuiPianLS, appstore_id, showColor,
         Score4XK_Idx, isDieJia, isBD, un_learn, ZhongZhi, is_use_ly, isEconomyEffect, is_zm_use_sp,
         skill_k, skill_v, lqf_lv, ResetType, zm_npc_ed_d, m_oExt)
};
