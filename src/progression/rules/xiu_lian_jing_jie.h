#pragma once
#include "data/jj_enum.h"

class M_PData;

// One realm of a track.
struct JingJieOneData : Record {
  JJEnum getType() const { return JJEnum(type); }
  // The realm's name with `insertS` behind it, or `insertS` alone, in the realm's colour.
  Text getColS(const Text& insertS, bool isName) const;

  Text id, name;
  int from = 0, to = 0;  // experience: from the one to below the other
  int type = 0;          // the track, a JJEnum
  int JJ_Idx = 0;        // major realm, from 1
  int sub_jj = 0;        // stage over the whole track, nine to a major realm
  Text color;
  Text yaoK;     // pills that the tribulation asks for …
  int yaoV = 0;  // … and how many
  FIELDS(JingJieOneData, id, name, from, to, type, JJ_Idx, sub_jj, color, yaoK, yaoV)
};

struct JingJieDataList : Record {
  Dic<Text, Ptr<JingJieOneData>> data = New;
  FIELDS(JingJieDataList, data)
  Dic<Text, Ptr<JingJieOneData>> name_data = New;
  Dic<int, Ptr<JingJieOneData>> jj_idx_data = New;      // first stage of each major realm
  Dic<int, Ptr<JingJieOneData>> sub_jj_idx_data = New;  // by stage
  Ptr<JingJieOneData> max_x_d, max_b_d;                 // highest caps of the two tracks
};

// The realms of the two tracks of cultivation, and the caps that hold a person back until he
// passes a tribulation. A cap has a key: 0 is the first one of the game; the first stage of major
// realm m has 9m − 26.
class XiuLianJingJie : public Counted {
 public:
  using Caps = Dic<int, Ptr<JingJieOneData>>;
  static Ptr<XiuLianJingJie> m_sXiuLianJingJie;

  static const Ptr<XiuLianJingJie>& GI() { return m_sXiuLianJingJie; }
  // Reads the table and makes this the one instance.
  void onStart();

  // The realm of an experience; with `isTo` its upper end still belongs to it. Beyond the table:
  // the highest cap with `allowMax`, else none.
  Ptr<JingJieOneData> getD(int num, JJEnum type, bool allowMax, bool isTo) const;
  // A person's realm on a track: the highest cap above the table, its first row below.
  Ptr<JingJieOneData> realmOf(const M_PData& d, JJEnum e) const;
  // By stage, by major realm, by experience of the cultivation track; else the highest cap.
  Ptr<JingJieOneData> getSubJJ4Idx(int idx) const;
  Ptr<JingJieOneData> getJJ4Idx(int idx) const;
  Ptr<JingJieOneData> getSubJJ_D_4Exp(int exp) const;
  // The cap with that key; a missing one gives the highest with `isHaveMax`, else none.
  Ptr<JingJieOneData> getCanToJJ(int jjIdx, bool isB, bool isHaveMax) const;
  Ptr<JingJieOneData> getMax() const { return getMax(dicX_JJ_YaZhi); }
  static Ptr<JingJieOneData> getMax(const Caps& caps);
  int getMaxKey() const;
  const Caps& getJJ_YaZhi() const { return dicX_JJ_YaZhi; }
  const Dic<Text, Ptr<JingJieOneData>>& getDicNameD() const { return m_oData->name_data; }
  const Ptr<JingJieDataList>& getD_List() const { return m_oData; }

  // The word for a major realm: "炼气期" for 1.
  Text realmWord(int JJ_Idx) const;

  // What a player at the cap is told, whose own cap has the key `k`.
  Text getFullString(bool isB, int k) const;
  // The same for the player.
  Text getFullString(bool isB) const;
  // A person's realms in their colours.
  Text getZhiZiColorS(const Ptr<M_PData>& d, JJEnum e, bool isEnd) const;
  Text getColorS4Line(const Ptr<M_PData>& d) const;
  Text getColorS(const Ptr<M_PData>& d, bool isHaveEnd) const;
  Text getColorS(const Ptr<JingJieOneData>& body, const Ptr<JingJieOneData>& xiuZhen,
                 bool isHaveEnd) const;
  Text getColorS(int b, int x, bool isHaveEnd) const;

  Ptr<JingJieDataList> m_oData = New;
  Caps dicB_JJ_YaZhi = New, dicX_JJ_YaZhi = New;

 private:
  Ptr<JingJieOneData> rowOf(int exp, JJEnum e) const;
};
