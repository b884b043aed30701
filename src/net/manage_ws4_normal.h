#pragma once
#include "core/toast.h"
#include "net/protocol/base_records.h"
#include "trade/rules/market_kinds.h"

class MC_ActionOne_D;
struct FuBenOne_D;

// The requests that move the player to another scene, save or server, and those about goods.
class ManageWS4Normal {
 public:
  // Whether a request was carried out; if not, the player is told why. `request` does this by
  // itself; pushes and HTTP replies ask here. Callable on any thread.
  static bool ShowNormalRC(const WS_NormalRC& rc);

  // Arts and attribute points; defined in progression/person_requests.cpp.

  // Practises an art (学习), or makes a person use it (切换).
  static void WS_FreeWuGongLearn(const Text& s, SWBPOneClickType _type, const Text& pd_name,
                                 int idx);
  // Allots points to the attributes of the person `tag`; `state` is the mode of his panel.
  static void WS_FreeJiaDian(const Dic<Text, int>& dic, const Text& tag, const Text& state);
  // Asks whether to free all allotted points, and sends that.
  static void WS_MI_ChongZhiJiaDian();
  static void WS_MI_ChongZhiJiaDianOK();

  // Goods; defined in trade/goods_requests.cpp.

  // Uses an item of the bag, for the person `TagName`.
  static void WS_FreeUseGoods(const Text& s, SWBPOneClickType _type, const Text& TagName, int num);
  // Exchanges an item for one on its list.
  static void WS_FreeDuiHuanED(const Text& f_n, const Text& t_n, int num);
  // A purchase, a sale or a gift.
  struct Trade {
    Text name;  // a crafted piece goes by its id
    SWBPOneClickType action;
    Text counterpart = "";  // the seller, or who gets the gift
    MarketTypeE shop;
    int lv = 1;
    Text randType = "";  // of a daily stock
    int count = 1;

    Trade times(int n) const {
      Trade several = *this;
      several.count = n;
      return several;
    }
  };
  static void WS_FreeBuyGoods4Game(const Trade& trade);
  // Hands herbs or meteoric iron back for bound stones.
  static void WS_FreeHuiShou(const Text& s);
  // Opens the points shop, or shows its balance anew.
  static void WS_DR_GetShopScore();
  // Opens the pavilion (`isPre`), or buys there; `isSP` asks for fragments of the book.
  static void WS_Mi_Buy4SXG(bool isPre, const Text& n, int num, bool isSP);
  // Opens the storage room.
  static void WS_MI_GetChangKu();

  // The party and the monk; defined in persons/party_requests.cpp.

  // Asks a person into the party through the node `oneD`, or dismisses him.
  static void WS_FreeJoinDW(const Text& s, const Ptr<MC_ActionOne_D>& oneD);
  static void WS_FreeLeftDW(const Text& s);
  // Has "性格" appraised, or chooses "善", "恶" or a first talent.
  static void WS_TA_JianDingTF(const Text& n);
  // Gives up the hero's only talent.
  static void WS_TA_ResetTF();
  // Trials; defined in activities/trial_requests.cpp.

  // Trains on the track that the art `type` leads, or rests (`isFullHP`), in a companion's trial.
  static void WS_F_PDFB_XiuLian(const Text& type, bool isFullHP);
  static void WS_F_PDFB_GetReward(const Text& fb_id);
  // Asks, then resets the trials of the person `n`.
  static void WS_F_PDFB_Reset(const Text& n);
  // Asks how many of "物品" or "灵玉" shall raise the state of a rated trial.
  static void WS_F_PDFB_UP_FT(const Text& type, const FuBenOne_D& d);
  // Sweeps from the home screen, or claims the automatic training.
  static void WS_FreeFB_SaoDang(const Text& id, const Text& type, int sd_times);
  // Hands in the check code of an entry.
  static void WS_FreeFB_YZM(int yzm);
  // Starts the automatic training in a trial.
  static void WS_TA_AutoLiLian(const Text& id);
  // Lets the player choose what he trains a trial for.
  static void WS_TA_SetTarget_Show(const FuBenOne_D& fb_d);

  // Enters a person's instance, or leaves it; `cb` runs when the player is there.
  static void WS_F_PDFB_Enter_Left(bool isEnter, const Text& fb_id, std::function<void()> cb);
  // Enters the scene of a random event, from the node `mca_id` of the part `fb_id`.
  static void WS_F_Rand_Enter_Left(const Text& mca_id, const Text& fb_id);
  // Changes to the ranking server.
  static void WS_XK_Enter();
  // Asks about this world; the answer comes as the tip of a refusal.
  static void WS_FreeGetXZJ_Info();
  // Load the ancestor's save, or the descendant's, after a change of port.
  static void ChangeToXianZu();
  static void ChangeToSon();
  // Shows the state of the box-pushing puzzle; with `isStart` a new one begins.
  static void WS_TD_Get(bool isStart);
};
