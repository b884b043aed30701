#pragma once
#include "base/fields.h"

ENUM(GiveType, Default, Friend)
ENUM(MCA_E, Default, DiaoLuo)

// One parameter of a character template: what is given, and how much of it.
struct MCA_XG_OneD : Record {
  Text type, key;
  int num = 0;
  FIELDS(MCA_XG_OneD, type, key, num)
};

// One step of what can be done with a person or place: the buttons offered there, where each of
// them leads, and what happens when the step is reached.
class MC_ActionOne_D : public Record {
 public:
  // Reports lists that don't fit together.
  void init();
  // The narration of the step; of one that looks over a person, what that person carries.
  Text getShowText(const Text& t_name);
  Ptr<MC_ActionOne_D> memberClone() const { return make<MC_ActionOne_D>(*this); }
  Ptr<MC_ActionOne_D> Clone() const;
  Ptr<MCA_XG_OneD> getXG_One(const Text& s) const;
  GiveType getGiveType() const { return ::GiveType(giveType); }

  Text name, id;
  int minFriend = 0, maxFriend = 0;
  List<Text> actionText, resultTo;
  List<Text> rewardName;
  List<float> rewardNum;
  List<int> rewardRand, rewardType;
  // Templates that become whole conversations.
  List<Text> copyPos, win_id_text, copySpeak, xg_type, xg_k;
  List<int> xg_v;
  Text pk_id, f_pk_id, a_cb_type, ft_id, dt_id, xg_id, cost_id, special_type;
  List<Text> costName;
  List<int> costNum, costTo;
  List<Text> speakText;
  Text showText, showTextType;
  List<Text> battleEndTo;    // after a battle won, and lost
  bool isFirstShow = false;  // said today, on arrival or as an answer
  bool isJumpToWin = false;
  List<Text> posTo;
  bool posSave = false;
  List<Text> roleNames, joinNames;  // who fights beside the person, and beside the player
  List<Text> priorityName;
  List<int> priorityNum;
  int priority = 0, giveType = 0, giveLC = 0, min_do_jj = 0, fq_num = 0;
  bool isUnRepeatReward = false, isNet = false, isCostNet = false, isRepeat4Free = false;
  bool isUnCost = false;
  int DiaoLuoID = 0;
  bool isHuanJing = false, isFangQi = false, isFastBattle = false, isPassDayDel = false;
  int yq_num = 0;
  Text input_type;
  MCA_E m_oMCA_E = MCA_E::Default;
  FIELDS(MC_ActionOne_D, name, id, minFriend, maxFriend, actionText, resultTo, rewardName,
         rewardNum, rewardRand, rewardType, copyPos, win_id_text, copySpeak, xg_type, xg_k, xg_v,
         pk_id, f_pk_id, a_cb_type, ft_id, dt_id, xg_id, cost_id, special_type, costName, costNum,
         costTo, speakText, showText, showTextType, battleEndTo, isFirstShow, isJumpToWin, posTo,
         posSave, roleNames, joinNames, priorityName, priorityNum, priority, giveType, giveLC,
         min_do_jj, fq_num, isUnRepeatReward, isNet, isCostNet, isRepeat4Free, isUnCost, DiaoLuoID,
         isHuanJing, isFangQi, isFastBattle, isPassDayDel, yq_num, input_type, m_oMCA_E)
};

// The steps of a map by their ids, and those of each person.
struct MC_Action_D : Record {
  Dic<Text, Ptr<MC_ActionOne_D>> data = New;
  Dic<Text, List<Ptr<MC_ActionOne_D>>> name_data = New;
  FIELDS(MC_Action_D, data, name_data)
};
