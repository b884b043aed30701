#pragma once
#include "core/cell_key.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "world/day_sky.h"
#include "world/explore_kuang_click.h"
#include "world/explore_line.h"
#include "world/explore_map.h"
#include "world/rules/explore_city.h"
#include "world/rules/explore_pos.h"
#include "world/rules/player_move.h"

class NPCButton;
struct ShiLiData;

// Options of a move.
struct MoveHow {
  bool isCheckMoveTo = false;     // only along a line
  bool isCheckSame = false;       // not to where he stands already
  bool isAni = false;             // the map slides there
  std::function<void()> _a = {};  // runs when it has arrived
  float delay = 0, time = 0;
  bool isCheckStop = false;     // somebody may hold him back
  bool isAuto = false;          // a step of a longer walk
  bool isForceShowNPC = false;  // shows who is there also when `_a` is given
};

// The map of the present chapter and part: its places and the lines between them, where the player
// is, who stands where, and who owns what. It stands on the exploration screen.
class ExploreManage : public Component, public CellKey {
 public:
  // None before the game's scene is there.
  NEWEST(ExploreManage, m_oManageExplore)

  // Builds the map anew. The player isn't on it before his first move.
  void Init();

  // Puts the player at a place; says whether he got there. A toast tells who or what held him back.
  bool goToPos(Vec2 pos, const MoveHow& how);
  // Puts him where the day begins, or where `move` says.
  void DayStart(const Ptr<PlayerMoveC>& move);
  // Whether a person here blocks the player's actions; dealing with `s` himself is allowed.
  bool CheckStopAction(const Text& s);
  // Of those who hold the player at his place, the one who is named; none when he is free.
  Ptr<ExplorePosC_One_D> getHolder() const;
  bool isStopByCharacter(Vec2 to) const;
  bool isStopByHJ(Vec2 to) const;
  bool isStopByMoveTo(Vec2 to) const;
  void ResetMapAni();
  bool isMoving() const { return m_oKuangParent && m_oKuangParent->isAni(); }

  Vec2 getNowPos() const { return m_vNowPos; }
  Text getNowPosS() const { return getPosS(m_vNowPos); }
  ExploreKuangClick* getNowKuang() const { return m_dicKuang[getNowPosS()].get(); }
  Vec2 getNowKuangPos() const;
  Ptr<ExploreOne_D> getPosD_ByPos(const Text& key) const;
  Ptr<ExploreOne_D> getPosD_ByPos(Vec2 pos) const { return getPosD_ByPos(getPosS(pos)); }
  // The city at a cell, when it belongs to that part of the chapter; −1: the present one.
  Ptr<ExploreCityPosD_One> getCityD_ByPos(const Text& key, int p = -1) const;
  Ptr<ExploreCityPosD_One> getCityD_ByPos(Vec2 pos) const { return getCityD_ByPos(getPosS(pos)); }
  const Ptr<ExploreCityPosD>& getCityPosD() const { return m_oECD; }
  // Keeps the cities as they are for the next time the map is built.
  void ChangeECD();
  bool getIsWorldMap() const;
  const Dic<Text, Ref<ExploreKuangClick>>& getKuang() const { return m_dicKuang; }
  Object* getKuangParent() const { return m_oKuangParent->object(); }
  bool getIsViewMap() const { return isViewMap; }

  void autoCreateLine();
  bool isHaveLine(Vec2 from, Vec2 to) const;
  static List<Vec2> getRoundPos(Vec2 pos);
  const Dic<Text, List<Ptr<ExplorePosClass>>>& getPathDic() const { return m_dicMovePath; }
  void flushGoPoskuangLineUI(const Text& key);

  // Reads who is on this map and places them; the second only places them, for a new day.
  void initCharacterPosD();
  void UpdataCharacterPosD();
  using PosDic = Dic<Text, List<Ptr<ExplorePosC_One_D>>>;
  // Fills `dicPos` with who stands at each cell today and `dicStop` with who blocks each step,
  // from the present table or a map's file. `isAll` places every entry there is.
  void UpdataCharacter4AnyPosD(PosDic& dicPos, PosDic& dicStop, const Text& posFileName,
                               bool isAll);
  void initPlacePersonNum();
  int getPersonNum(const Text& key) const { return m_dicPersonNumD.get(key); }
  const PosDic& getDicC_D() const { return m_dicPosC_D; }
  const PosDic& getStopPosC_D() const { return m_dicStopPosC_D; }
  // Shows the buttons of those at a place; with `isShowSpeak` they say their first words.
  void showNPC(const Text& key, bool isShowSpeak);
  void ShowNPC_Btns(bool b);
  // Lets a person's button pulse.
  void ShowScaleAni(const Text& name);

  // Shows whose the cities are.
  void initPlaceNameCol();
  // Whether they are called after their owners; the player's choice, in the story and online.
  static bool showsOwnerNames();
  void switchOwnerNames();
  void initPlacePersonNum4FreeColor();
  // Fog: only what lies around a place, or only two places and their line.
  void HideKuang(Vec2 pos);
  void HideKuang2(Vec2 pos);
  void HideKuangShow2(Vec2 pos1, Vec2 pos2);
  void HideLine(Vec2 pos) { hideLines(pos, 3); }
  void HideLine2(Vec2 pos) { hideLines(pos, 1); }
  void SetTouchMap(bool b);
  void ShowMapType(bool, const Text& tag) { m_sMapType = tag; }
  // Brings the player's place to the middle again.
  void BackMap();
  // Shows a long text in place of the persons.
  void ShowMapText(const Text& s);
  void SetPlaceName(const Text& s) { m_oPlaceNameL->setText(s); }
  Text getPlaceName() const { return m_oPlaceNameL->text(); }
  float getNPC_PosY() const { return m_oNPCWin->position().y; }
  // The edges of the map on its layer.
  struct Bounds {
    float left, right, top, bottom;
  };
  Bounds getMapSize() const;
  // Draws all places and lines once more, below another object.
  void copyMap(Object* to) const;

  void onCreate() override;

  Ptr<Template> m_oKuang, m_oLine;
  Ptr<Template> m_oNPCBtn, m_oNPCBtnSmall;  // for one row of persons, and for two
  Ref<ExploreMap> m_oKuangParent;
  Ref<TouchArea> m_oMapTouch;
  Ref<Object> m_oNPCWin, m_oMiaoShuWin, m_oChatWin;
  Ref<Label> m_oPlaceL, m_oPlaceNameL;
  Ref<DaySky> m_oSky;
  int uPerPosx = 150, uPerPosY = 120;  // distance of the cells
  Vec2 personStart, personStep;        // where the buttons of the persons stand
  COMPONENT(ExploreManage, m_oKuang, m_oLine, m_oNPCBtn, m_oNPCBtnSmall, m_oKuangParent,
            m_oMapTouch, m_oNPCWin, m_oMiaoShuWin, m_oChatWin, m_oPlaceL, m_oPlaceNameL, m_oSky,
            uPerPosx, uPerPosY, personStart, personStep)

 private:
  void removeMap();
  void init4NewUI();
  void creatPlace();
  ExploreKuangClick* makeCell(const Ptr<ExploreOne_D>& place, Object* to) const;
  Ref<ExploreLine> makeLine(const ExploreKuangClick& from, const ExploreKuangClick& to,
                            Object* on) const;
  void drawLine(ExploreKuangClick& from, ExploreKuangClick& to);
  void addToDicPath(Vec2 from, Vec2 to, const Ref<ExploreLine>& line);
  void enterPlace(ExploreKuangClick& cell);
  void hideLines(Vec2 pos, int distance);
  void hideCells(Vec2 pos, int distance);
  List<Ptr<ExplorePosC_One_D>> personsAt(const Text& key) const;
  int countInside(const ExploreCityPosD_One& city, const Ptr<ShiLiData>& own);
  void countStory();
  void countOnline();

  Ptr<ExplorePlacePos_D> m_oPlaceMapD = New;
  Ptr<ExploreCityDManage> m_oEC = New;
  Ptr<ExplorePosDataManage> m_oMEP = New;
  Ptr<ExplorePosC_D> m_oPosCharacterData;
  Vec2 m_vNowPos{-1, -1};
  Dic<Text, Ref<ExploreKuangClick>> m_dicKuang = New;
  Dic<Text, List<Ptr<ExplorePosClass>>> m_dicMovePath = New;
  PosDic m_dicPosC_D = New, m_dicStopPosC_D = New;
  Dic<Text, int> m_dicPersonNumD = New;
  List<Ptr<ExplorePosC_One_D>> m_listStopActions = New;
  List<Ref<ExploreLine>> m_ListSellLine = New;
  List<Ref<NPCButton>> m_ListNPCBtn = New;
  Ref<ExploreKuangClick> m_oSelKuang;  // none until the first move on a map
  bool isViewMap = false;
  Text m_sMapType;  // the kind of map that shows
  Dic<Text, bool> m_dicFirstEnter = New;
};
