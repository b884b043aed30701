#pragma once
#include "base/colour.h"
#include "data/shi_li_data.h"
#include "interact/rules/mc_action.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"
#include "world/rules/explore_pos.h"
#include "world/rules/map_additions.h"

struct CharacterBattleData;
struct WS_FreeChangeCityC;
struct WS_FreeGetDW_JieJiaoRC;

// Factions (ShiLi). The static operations say who belongs to one and how cities change hands; an
// instance is the faction window, with a page of cities, one of members, and one on which members
// are sent to a city.
class ShiLiMa : public TopWinBase, public FactionAttacks {
 public:
  // Members: shi_li_ma.cpp

  // The members posted at each cell, in the order of the faction's list; the second one leaves out
  // those at the cell `s`.
  static Dic<Text, List<Text>> getCityDic(const Ptr<ShiLiData>& _data);
  static Dic<Text, List<Text>> getOtherCityDic(const Ptr<ShiLiData>& _data, const Text& s);
  // The colour of a camp of the online world.
  static Colour getShiLiColor(int zy);

  // Posts a member at his faction's base camp again.
  static void PD_BackBaseCamp(const Text& name);
  // Wins somebody for the player's faction, and tells him.
  static void LaLongPD(const Text& name);
  static void MeiMeiJoin();
  // 阿飞 guards the village north of the town.
  static void AFeiZhuShou();
  // 叶知秋 leaves the player's home city to him alone.
  static void YaZhiYeZhiQiu();
  // Posts a member at the cell `to`, and lists him among that city's defenders.
  static void postMember(ShiLiData& faction, const Text& name, const Text& to);

  // The other world: shi_li_online.cpp

  // Whether the player can reach the city at a cell to attack it; in the story he always can.
  static bool GetCanAtkCity(int x, int y);
  // His game is over: points to the replay of the fight that ended it. Who still holds his seat has
  // only run out of time.
  static void tellLastFight();
  // Gives a place its new holder, or frees it, wherever the player stands.
  static void changeHolder(const WS_FreeChangeCityC& change);
  // Asks the server to post a member at the cell `to`.
  static void WS_FreeB_PaiQian(const Text& name, const Text& to);
  // Tells when a wanderer leaves.
  static void YouLiPD(const Text& name);
  // Tells when a friendship that has just begun will allow an invitation.
  static void JieJiaoPD(const WS_FreeGetDW_JieJiaoRC& rc);
  // A wanderer names his price.
  static void YaoQingHuaFei(const Text& name);

  // Cities that change hands: shi_li_storm.cpp

  // Gives the city at a cell to `pd_name`. In the story the player then chooses a policy, after
  // which the node `toNum` runs; taking the rival's own city ends chapter 2 instead.
  static void AtkCity(const Text& posS, const Text& pd_name, const Text& toNum);
  // Applies the policy `action` to a taken city for an action point, and runs `runNumResult`.
  static void StormCity(const Text& posS, const Text& action, const Text& runNumResult);
  // The rival attacks today: the village (`type` 1) or the player's home city (2). Unless `isInit`
  // the map is rebuilt with him on it.
  static void DayStart(bool isInit, int type);
  // A defence was won: the attackers go home.
  static void StormCityFailed(const List<Ptr<CharacterBattleData>>& fighters);
  // A defence was lost: the city goes to the first of the fighters.
  static void StormCityByOther(const Text& posS, const List<Ptr<CharacterBattleData>>& fighters);
  // Takes the attacker at a cell off the map.
  static void RemoveShiLiAtkPos(const Text& posS);
  // True, with a toast, while the attack that ends chapter 2 hasn't been fought: its day can't end.
  static bool refusesNight();
  // The night ends an attack, fought or not: the rival's members return to their base camp.
  static void DayEnd();
  // Forgets what an attack has added to the map.
  static void ClearShiLiData();

  // The window: shi_li_window.cpp

  // The open window, or none.
  NEWEST(ShiLiMa, m_sShiLiMa)
  // Shows the dispatch page of the city at the cell `send`, or without one the page of cities.
  void Init(const Text& send);
  void ChangeToMode(bool isPerson);
  // Posts a member at the cell `to` and shows the dispatch page anew.
  void OnClickPaiQiang(const Text& s, const Text& to);
  const Text& getPaiQ_CityS() const { return m_sPaiQ_CityS; }
  // Opens the popup of a member over the window.
  void showMember(const Text& name);
  void Close() { Remove(); }

  Ref<Label> m_oTitleL, m_oSumL, m_oCityNumL, m_oPersonNumL;
  Ref<Label> m_oPostedL, m_oNobodyHereL, m_oNobodyElseL;
  Ref<Object> m_oCityPage, m_oPersonPage, m_oSendPage, m_oNormalBar;
  Ref<RowList> m_oCities, m_oMembers, m_oPosted, m_oOthers;

  void onUpdate() override;
  COMPONENT_OF(ShiLiMa, TopWinBase, m_oTitleL, m_oSumL, m_oCityNumL, m_oPersonNumL, m_oPostedL,
               m_oNobodyHereL, m_oNobodyElseL, m_oCityPage, m_oPersonPage, m_oSendPage,
               m_oNormalBar, m_oCities, m_oMembers, m_oPosted, m_oOthers)

 private:
  static void GameEnd();
  void InitCity();
  void InitPerson();
  void InitSend(const Text& s);
  void FlushPersonNum();
  void showPage(const Ref<Object>& page);
  void showMembers(RowList& list, const List<Text>& names) const;

  Ptr<ShiLiData> m_oSL_Data;
  Text m_sPaiQ_CityS;         // the cell of the dispatch page
  Ref<Object> m_oWindowRoot;  // where the window returns to when a member's popup has closed
};

// Opens the faction window; see `ShiLiMa::Init`. The window `from` hides meanwhile.
ShiLiMa* ShowShiLiGo(const Text& send, Object* from = nullptr);
