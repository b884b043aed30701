#pragma once
#include "data/player_action.h"
#include "editor/em_change_data.h"

struct CharacterOne_D;

// One action of a node: a tap shows the node behind it.
class EM_PA_OneA_C : public Component {
 public:
  void SetD(const Text& text, const Text& result, const Text& from);
  void onClick() override;

  Ref<Label> m_oTitle;
  Text m_oName, to_id, f_id;
  COMPONENT(EM_PA_OneA_C, m_oTitle)
};

// The row of a start node, with a button for each of its actions.
class EM_PA_One : public Component {
 public:
  void SetD(const Ptr<MC_ActionOne_D>& node);

  Ref<Label> m_oTitle;
  Ref<BtnC> m_oC_Detail;
  Ref<Object> m_oActions;  // scrolls sideways
  Ptr<Template> m_oOne;
  COMPONENT(EM_PA_One, m_oTitle, m_oC_Detail, m_oActions, m_oOne)
};

// The node editor: follows a person's buttons from his start node on, and edits each node's
// actions, speech, rewards and fight. It holds ids, as every save builds the nodes anew.
class EM_PersonAction : public TopWinBase {
 public:
  // Shows a person; he may have no start node.
  void Flush(const Ptr<CharacterOne_D>& person, const Ptr<MC_ActionOne_D>& start);
  // Shows the start node with its actions.
  void ActionMore();
  // Shows one node; with `isPush` going back returns to the present one.
  void ShowActionInfo(const PA_ShowC& step, bool isPush);
  void A_InfoBack();
  void A_Info_Save();

  // Each opens a table, whose confirmation goes to the callback.
  void Speak();
  void SpeakCB(const TextColumns& table);
  void M_Action();
  void M_ActionCB(const TextColumns& table);
  void Reward();
  void RewardCB(const TextColumns& table);
  void DF();  // the enemies
  void DF_CB(const TextColumns& table);
  // Shows the node that follows the fight.
  void showEnding(bool isWin);

  Ref<Label> m_oTitle, m_oExplain;
  Ref<TextInput> m_oMinF, m_oMaxF;
  Ref<Object> m_oBaseP, m_oA_ListP, m_oA_InfoP, m_oBattleP;
  Ref<Label> m_oActionNum, m_oA_ListTitleL, m_oA_InfoTitleL, m_oActionL, m_oSpeakL, m_oRewardL;
  Ref<BtnC> m_oActionMore, m_oA_List_Back, m_oA_InfoBack, m_oA_Info_Save, m_oSpeak, m_oAction,
      m_oReward, m_oBattleWin, m_oBattleLose, m_oDF;
  Ptr<Template> m_oA_ListOne;
  List<Ref<Object>> A_listP = New;
  List<PA_ShowC> list_PA_Show = New;

  void onCreate() override;
  COMPONENT_OF(EM_PersonAction, TopWinBase, m_oTitle, m_oExplain, m_oMinF, m_oMaxF, m_oBaseP,
               m_oA_ListP, m_oA_InfoP, m_oBattleP, m_oActionNum, m_oA_ListTitleL, m_oA_InfoTitleL,
               m_oActionL, m_oSpeakL, m_oRewardL, m_oActionMore, m_oA_List_Back, m_oA_InfoBack,
               m_oA_Info_Save, m_oSpeak, m_oAction, m_oReward, m_oBattleWin, m_oBattleLose, m_oDF,
               m_oA_ListOne)

 private:
  // Changes a node within a copy of the map's table; a returned text refuses.
  using Change = std::function<Text(NodeDic& nodes, MC_ActionOne_D& node)>;
  // Applies the change to the node with this id, saves the table, and says whether it did.
  bool save(const Text& id, const Change& change);
  // The same, and shows the present node again as a further step.
  void SaveMCA(const Text& id, const Change& change);
  void ShowP(const Ref<Object>& panel);
  void showTable(const EM_CD_Columns& columns, void (EM_PersonAction::*cb)(const TextColumns&));
  // The node whose `roleNames` fight here; none, with a toast, when no node leads to this one.
  Ptr<MC_ActionOne_D> fightOwner() const;

  Text baseID_;
  PA_ShowC shown_;
};
