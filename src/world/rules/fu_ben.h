#pragma once
#include "data/m_pdata.h"
#include "interact/rules/character_one_d.h"
#include "world/rules/explore_pos.h"
#include "world/rules/place.h"

// One dungeon instance of the online world: a map of its own, played on a part of chapter 100.
struct FuBenOne_D : Record {
  // Whether it is a personal instance; and whether persons have only part of their strength in it.
  bool isPD_FB() const { return !pd_fb_n.empty(); }
  bool isFT_RateFB() const { return isPD_FB() && !ft_r_name.empty(); }
  // The kind of a reward; −1 when it has none.
  int getType(int idx) const { return idx >= 0 && idx < rewardType.count() ? rewardType[idx] : -1; }
  // The amount of a reward; 1 when the row gives none.
  float rewardAmount(int idx) const;
  Ptr<FuBenOne_D> Clone() const;

  Text name, id, detail;
  Text parent;   // the group under which it is listed
  Text pd_fb_n;  // its name, when it is tied to a person
  Text passK;    // the unit of `passV`, "天" or "月"; neither is used: a turn takes a day
  int passV = 0;
  int pre_id = 0;    // the instance before it
  int init_xdl = 0;  // action points of a turn
  Text fb_target_pd;
  int jingjie = 0;  // recommended experience
  int CPart = 0;    // the part of the chapter it is played on
  int showID = 0;
  bool loop = false, isCity = false, isUnShow = false;
  bool isAuoReward = false;  // its rewards are worked out from its interactions
  bool isSetTarget = false, is_pd_mini = false;
  bool is1StepMap = false;  // shows only the player's place and those next to it
  bool is_pd_base = false, isRandMap = false, isDayOne = false, isRandMap4MG = false, is_yj = false;
  List<int> pos, left_pos;  // where the player enters
  List<Text> rewardS, rewardNum;
  List<int> rewardRand, rewardType;
  List<Text> costName;
  List<double> costNum;
  List<int> costType;
  Text ft_r_name;
  int ft_r_num = 0;
  Text ft_ly_r_name;
  int ft_ly_r_num = 0, ft_rate = 0;
  Text fb_target;
  FIELDS(FuBenOne_D, name, id, detail, parent, pd_fb_n, passK, passV, pre_id, init_xdl,
         fb_target_pd, jingjie, CPart, showID, loop, isCity, isUnShow, isAuoReward, isSetTarget,
         is_pd_mini, is1StepMap, is_pd_base, isRandMap, isDayOne, isRandMap4MG, is_yj, pos,
         left_pos, rewardS, rewardNum, rewardRand, rewardType, costName, costNum, costType,
         ft_r_name, ft_r_num, ft_ly_r_name, ft_ly_r_num, ft_rate, fb_target)
};

struct FuBen_D : Record {
  Dic<Text, Ptr<FuBenOne_D>> data = New;
  FIELDS(FuBen_D, data)
  Dic<int, Ptr<FuBenOne_D>> to_data = New;        // by their part of the chapter
  Dic<Text, List<Ptr<FuBenOne_D>>> p_data = New;  // by their group
};

// Ways between generated maps.
struct GenMapLinkOne : Record {
  GenMapLinkOne() = default;
  GenMapLinkOne(Text name, Text to_name, Text a_id, int x, int y, Text o_fb_id, Text to_fb_id)
      : name(std::move(name)),
        to_name(std::move(to_name)),
        a_id(std::move(a_id)),
        x(x),
        y(y),
        o_fb_id(std::move(o_fb_id)),
        to_fb_id(std::move(to_fb_id)) {}
  Text name, to_name, a_id;
  int x = 0, y = 0;
  Text o_fb_id, to_fb_id;
  FIELDS(GenMapLinkOne, name, to_name, a_id, x, y, o_fb_id, to_fb_id)
};
struct GenMapLinkToOne : Record {
  GenMapLinkToOne() = default;
  GenMapLinkToOne(Text fb_id, Text a_id, int x, int y)
      : fb_id(std::move(fb_id)), a_id(std::move(a_id)), x(x), y(y) {}
  Text fb_id, a_id;
  int x = 0, y = 0;
  FIELDS(GenMapLinkToOne, fb_id, a_id, x, y)
};
struct GenMapLink : Record {
  Dic<Text, Ptr<GenMapLinkOne>> dic = New;
  Dic<Text, Ptr<GenMapLinkToOne>> dic_to = New;
  FIELDS(GenMapLink, dic, dic_to)
};

// A map that the server has made, with all its tables.
struct GenMapSaveGo : Record {
  Ptr<MC_Action_D> mca_d;
  Ptr<ExplorePlacePos_D> place_d;
  Ptr<ExplorePosC_D> exp_d;
  Ptr<Character_D> cod;
  Ptr<M_PDataList> pd_list;
  Dic<Text, Ptr<FuBenOne_D>> dic_fb;  // instances that belong to it
  Ptr<GenMapLink> map_link = New;
  int fb_id = 0, fb_version = 0;
  FIELDS(GenMapSaveGo, mca_d, place_d, exp_d, cod, pd_list, dic_fb, map_link, fb_id, fb_version)
};

// The table of all instances, with a trial for each element and realm.
class FuBenD_Ma : public Counted {
 public:
  static const Ptr<FuBenD_Ma>& GI() { return m_sFuBenD_Ma; }
  static inline Ptr<FuBenD_Ma> m_sFuBenD_Ma;
  void OnStart();
  // Adds the trials of the elements, once realms and elements are known.
  void GameInitEnd();

  const Dic<Text, Ptr<FuBenOne_D>>& getD() const { return m_oData->data; }
  Ptr<FuBenOne_D> getD4ID(const Text& id) const { return m_oData->data.get(id); }
  // The instance before this one, or itself.
  Text getPreID(const Text& id) const;
  // The instance that a person's small ones belong to.
  Text getBaseP(const Text& p) const;
  bool isBaseP() const;
  // About the map the player is on.
  bool isPD_FB() const;
  bool isOneStepShowMap() const;
  static int getJJ_FromBig(int big) { return std::max(9 * big - 26, 1); }
  // Rewards already taken in this instance that come only once.
  void setOneTagDic(const Dic<Text, bool>& dic);
  const Dic<Text, bool>& getOneTagDic() const { return oneTagDic; }
  List<Ptr<FuBenOne_D>> getListD4YJ() const;
  // A group's instances; none when there is no such group.
  List<Ptr<FuBenOne_D>> getP_ListD(const Text& p) const { return m_oData->p_data.get(p).copy(); }

  Ptr<FuBen_D> m_oData = New;
  Dic<Text, bool> oneTagDic = New;

 private:
  Ptr<FuBenOne_D> nowD() const;
  void file(const Ptr<FuBenOne_D>& fb);
};
