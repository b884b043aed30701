#pragma once
#include "data/zx_pd_gen.h"
#include "interact/rules/mc_action.h"
#include "world/rules/explore_pos.h"

struct PostCB_Data;

ENUM(CondiGoE, 大于 = 1, 大于等于, 等于, 小于等于, 小于)

// A value that an action asks for.
struct CondiGo : ZX_PD_GenBase {
  CondiGo() = default;
  CondiGo(Text _n, double _num, CondiGoE _e) : e(_e) {
    n = std::move(_n);
    num = _num;
  }
  bool isIn(double v) const;
  Text GetShowS() const;

  CondiGoE e = CondiGoE::大于;
  FIELDS_OF(CondiGo, ZX_PD_GenBase, e)
};

// What can be done with the persons of the present map: a graph of steps, read from the map's table
// and the one that all maps share, with its templates grown into whole conversations.
class ManageCharacterAction : public Counted {
 public:
  // None before a map was entered.
  static const Ptr<ManageCharacterAction>& GI() { return m_oManageCharacterAction; }
  // The program's: each map has its own.
  static inline Ptr<ManageCharacterAction> m_oManageCharacterAction;

  // Reads the table of a map; `initOver` finishes it once the map's persons have their places.
  void init(const Text& fileName);
  void initOver();
  Ptr<MC_Action_D> loadData(const Text& fileName);
  // The map's own table alone.
  static Ptr<MC_Action_D> loadData4D(const Text& fileName);
  // Adds what can be done with the player's friends and family where they are at home.
  void init4FreeMap(MC_Action_D& table) const;
  // The server has told who the player's friends are; the next table has them. On the main thread.
  void AddToMap4DW(const List<Text>& names) { DW_Data = names; }
  // Puts in the player's name, sorts the steps by person and reports buttons that lead nowhere.
  static void initData(const Ptr<MC_Action_D>& table);
  const Ptr<MC_Action_D>& getNowD() const { return m_oData; }
  Dic<Text, Ptr<MC_ActionOne_D>> getInitD(bool isClone) const {
    return isClone ? init_data.copy() : init_data;
  }

  // Everybody speaks anew on the next arrival.
  void ResetFirstShow();
  // None, with a log line, when there is no such step.
  Ptr<MC_ActionOne_D> getActionByID(const Text& id, bool isAllowNull = false) const;

  // The same, as a copy for a popup that changes it.
  Ptr<MC_ActionOne_D> getCopyByID(const Text& id) const {
    const Ptr<MC_ActionOne_D> step = getActionByID(id);
    return step ? step->Clone() : nullptr;
  }

  // The step with which a person begins: one whose conditions all hold, or else the one for the
  // player's friendship with him. None when there is no such step.
  Ptr<MC_ActionOne_D> getPriorityAction(const Text& name, const Ptr<ExplorePosC_One_D>& _d) const;
  Ptr<MC_ActionOne_D> getActionByNameFriend(const Text& name, int f) const;
  // Both in turn, with the friendship of the save.
  Ptr<MC_ActionOne_D> getFirstAction(const Text& name, const Ptr<ExplorePosC_One_D>& _d) const;

  // Lists the fighters of a battle, with a button that begins it. `_listRoleBattleName` gets their
  // names; `startIdx` 1 leaves the first one out.
  Ptr<MC_ActionOne_D> getMoreRoleBattle(const PostCB_Data& _postD, List<Text>& _listRoleBattleName,
                                        int startIdx) const;
  // Lists the companions of another player; each button opens a card.
  static Ptr<MC_ActionOne_D> getBattlePK_Info(const List<Text>& names);

  // The steps that belong to no person.
  Ptr<MC_ActionOne_D> getBackAction() const { return getActionByID("100000"); }
  Ptr<MC_ActionOne_D> getQianSanAction() const { return getActionByID("100002"); }
  Ptr<MC_ActionOne_D> getStormCityAction() const { return getActionByID("100008"); }
  Ptr<MC_ActionOne_D> getFT_InfoAction() const { return getCopyByID("100020"); }
  Ptr<MC_ActionOne_D> getFreeMyDWAction() const { return getActionByID("100032"); }
  Ptr<MC_ActionOne_D> getFreeZS_Action() const { return getActionByID("100040"); }
  Ptr<MC_ActionOne_D> getJuBaoAction() const { return getActionByID("100050"); }
  Ptr<MC_ActionOne_D> getFuBenAction() const { return getActionByID("110003"); }
  Ptr<MC_ActionOne_D> getFB_GuaAction() const { return getActionByID("110010"); }
  Ptr<MC_ActionOne_D> getFB_GuaRewardAction() const { return getActionByID("110020"); }
  Ptr<MC_ActionOne_D> getFuBenFailAction() const { return getActionByID("110030"); }
  Ptr<MC_ActionOne_D> getFuBenPassAction() const { return getActionByID("110040"); }
  Ptr<MC_ActionOne_D> getFuBenUpFT_Action() const { return getActionByID("110050"); }
  Ptr<MC_ActionOne_D> getGaiMing() const { return getActionByID("200300"); }
  Ptr<MC_ActionOne_D> getYinJu() const { return getActionByID("200302"); }
  Ptr<MC_ActionOne_D> getZM_Create() const { return getActionByID("200600"); }
  Ptr<MC_ActionOne_D> getZM_Join() const { return getActionByID("200610"); }
  Ptr<MC_ActionOne_D> getZM_JuanXian() const { return getActionByID("200620"); }
  Ptr<MC_ActionOne_D> getBiWu() const { return getActionByID("200630"); }
  Ptr<MC_ActionOne_D> getZM_SetFT() const { return getActionByID("200640"); }
  Ptr<MC_ActionOne_D> getQiYuAction() const { return getActionByID("200700"); }
  Ptr<MC_ActionOne_D> getXuKongZhiDieAction() const { return getActionByID("61008"); }
  Ptr<MC_ActionOne_D> getZZAction() const { return getActionByID("18"); }

  // Story flags "副本_…" of the saved game.
  void AddFuBenCondi(const Text& s);
  void RemoveFuBenCondi(const Text& s);
  List<Text> getListFuBenCondi() const;

  Ptr<MC_Action_D> m_oData, m_oGeneralD;
  List<Text> DW_Data = New;  // friends in the online world
  Dic<Text, Ptr<MC_ActionOne_D>> init_data = New;
};

// Adds a step under its id. Of two with one id the first stays, and the log tells.
void addStep(MC_Action_D& table, const Ptr<MC_ActionOne_D>& step);
// Grows every template of a table into its conversation. One that can't be read stays as it is.
void growTemplates(MC_Action_D& table);
