#pragma once
#include "interact/rules/manage_character_action.h"

struct LianQiOne_D;

ENUM(ZX_ActionTypeE, 示好, 拉拢, 威逼 = 100, 杀戮)

// One of the ways to deal with a person by one's stance.
struct ZX_ActionOne : Record {
  // A line of speech, for the log.
  static Text getSayText(const Text& name, const Text& s);

  Text suc_text, lose_text;  // what he says when it succeeds, and when it fails
  bool is_battle = false;
  bool a_end_over = false;  // he is gone afterwards
  ZX_ActionTypeE e = ZX_ActionTypeE::示好;
  Ptr<CondiGo> condi;  // the stance that it asks for
  FIELDS(ZX_ActionOne, suc_text, lose_text, is_battle, a_end_over, e, condi)
};

// The actions of the kingly way ("王道相关") and of the tyrant's ("霸道相关").
class ZX_CS {
 public:
  // The one action that belongs to neither way.
  static constexpr const char* kInvitation = "邀请";

  static List<Text> getTopA_List();
  // The actions of a group; none when there is no such group.
  static List<Ptr<ZX_ActionOne>> getZX_List(const Text& n);
  static Ptr<ZX_ActionOne> getZX_A(const Text& n);
  // What an action does to a person, what it costs and what it may bring; empty for other words.
  static Text getExplain(const Text& n, const Ptr<M_PData>& pd, const Ptr<SaveData>& sd);
  // A person's terms as they are now. His goods are drawn by his name, so that the popup and the
  // server find the same.
  static Ptr<ZX_PD_Gen> getTerms(const Ptr<M_PData>& pd, const Ptr<SaveData>& sd);
  // Stores them in his record.
  static void GenPD_DiaoLuo(const Ptr<M_PData>& pd, const Ptr<SaveData>& sd);
  // Something out of his purse; none when his realm knows nothing to give.
  static Ptr<ZX_PD_GenBase> getRewardGoods(const M_PData& pd);
  // The equipment that this may be.
  static List<Ptr<LianQiOne_D>> getRewardRecipes(const M_PData& pd);
};
