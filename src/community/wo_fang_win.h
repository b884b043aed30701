#pragma once
#include "community/wo_fang_sect.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

class WoFangLiLianOne;
class WoFangTaskOne;
struct FB_WS_D;
struct WoShiBaseRC;
struct WS_TA_GetRC;
struct WS_TA_WoShiBaseRC;

// The home screen of the online world: the player's room. It shows one of its panels above a log of
// its own. It lies in the exploration screen, below the top bar, so that popups and the status
// panel open above it.
class WoFangWin : public TopWinBase {
 public:
  // None while the player isn't in his room.
  NEWEST(WoFangWin, m_sWoFangWin)

  void Init(const WS_TA_WoShiBaseRC& rc);
  // Shows one panel and hides the others.
  void ShowP(Object* go);
  void SetShow(bool b) { object()->setActive(b); }
  // Shows the player's present values, and which tasks they open.
  void FlushPlayer();
  // Adds a line to the room's log: one that has its colours, or a plain one.
  void AddText(const Text& s);
  void log(const Text& line);

  // The buttons: the tasks, back from a panel, and out to the map.
  void Task();
  void TaskBack();
  void Out();

  // The panel of trials; defined in wo_fang_trials.cpp.
  void LiLian();
  void FlushLiLian();
  // Takes the server's state of the trials; the rows follow only in their targets.
  void FlushFB_WS_D(const Dic<Text, Ptr<FB_WS_D>>& d);
  // Lets the player choose whose trials are listed.
  void DuiYouLiLian();

  // The hall of the player's old sect, or the list of them; defined in wo_fang_sect.cpp.
  void ZM();
  // In the hall, shows his standing there in the top bar.
  void flushZM_Info();

  // The idle task `s` was done, and names what he does.
  void EndTask(const Text& s);
  void flushTaskName4AutoFB();
  // The automatic training begins a new cycle.
  void completeAutoTask();
  // Takes a newer home state; `nowT` is the server's time, or 0 when the reply had none.
  void FlushWoShiBaseD(const Ptr<WoShiBaseRC>& d, int nowT);
  Ptr<WoShiBaseRC> getWoShiBaseRC() const;
  const Ptr<WS_TA_WoShiBaseRC>& getRC() const { return m_oRC; }
  // The server's time now: that of the stored reply plus the seconds since it came.
  int serverNow() const;

  Ref<BtnC> m_oOutC, m_oTaskC, m_oLiLianC, m_oZM_C;
  Ref<TextList> m_oTexList;
  Ref<Sprite> seal;
  Ref<Label> m_oName, m_oTaskName;
  // Captions with their value in the child "V"; the first two have their bar in the child "BG".
  Ref<Label> m_oHp, m_oMp, m_oLianTi, m_oXiuZhen, m_oT_LianTi, m_oT_XiuZhen, m_oB_ZZ_L, m_oX_ZZ_L;
  Ref<Object> m_oStateP, m_oTaskP;
  List<Ref<Object>> listP = New;  // all panels
  Ref<Object> m_oTaskSV;          // the parent of the task rows
  Ptr<Template> m_oTaskOne;
  Ref<Object> m_oLiLianP, m_oLiLianSV;
  Ptr<Template> m_oLiLianOne;
  Ref<Label> m_oXDL, m_oWhoseL;   // action points; whose trials they are
  Ref<Object> m_oZM_P, m_oZM_SV;  // the list of old sects, and its rows' parent
  Ptr<Template> m_oZM_One;
  Ref<WoFangZM_Hall> m_oZM_In_P;

  COMPONENT_OF(WoFangWin, TopWinBase, m_oOutC, m_oTaskC, m_oLiLianC, m_oZM_C, m_oTexList, seal,
               m_oName, m_oTaskName, m_oHp, m_oMp, m_oLianTi, m_oXiuZhen, m_oT_LianTi, m_oT_XiuZhen,
               m_oB_ZZ_L, m_oX_ZZ_L, m_oStateP, m_oTaskP, listP, m_oTaskSV, m_oTaskOne, m_oLiLianP,
               m_oLiLianSV, m_oLiLianOne, m_oXDL, m_oWhoseL, m_oZM_P, m_oZM_SV, m_oZM_One,
               m_oZM_In_P)

  // Closes the window and gives the top bar its own buttons back.
  void Remove() override;

 private:
  void resetTask(const WS_TA_GetRC& rc);
  WoFangTaskOne& addTaskRow();
  void listTrialsOf(const Text& person);

  void FlushZM();
  // A sect's card, from which the player applies.
  void JoinZM(const Text& zm_n);
  void go_in_zm(const ZM_NPC_OneD& sect);
  // The card of a post's holder, and its buttons.
  void ZM_ZZ_C(const Text& post);
  void ZM_ZZ_C_WinCB(const Text& action, const Text& post, int friendship);
  void bowToMaster();
  void leaveSect();
  void askForLessons(const Text& post);
  // Lists the antiques to give.
  void ZM_ZS(const Text& post, int friendship);
  // Tells where reputation, or contribution, comes from, and how much the day has left.
  void ZM_SW_Or_GX(const Text& post, bool isSw);

  Ptr<WS_TA_WoShiBaseRC> m_oRC;
  int replyTime_ = 0;  // this device's clock when `m_oRC->nowT` came
  List<Ref<WoFangTaskOne>> listTaskOne = New;
  Ref<WoFangTaskOne> m_oAutoOne;
  List<Ref<WoFangLiLianOne>> listLiLianOne = New;
  List<Ref<Object>> listZM_One = New;
  float hpW = 0, mpW = 0;  // full widths of the bars
  Text m_sPlace;           // the place name to be restored
};

// Asks the server for the player's home state, and shows the home screen with it.
void OpenHome();
// Does nothing while the home screen is open.
void ShowWoFangGo(const WS_TA_WoShiBaseRC& rc);
