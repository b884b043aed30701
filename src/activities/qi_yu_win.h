#pragma once
#include "activities/rules/qi_yu_data.h"
#include "net/protocol/adventure_messages.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The adventure window: five slots that count down, and a second panel with the offer.
class QiYu_Win : public TopWinTitleWin {
 public:
  // The open one, or none.
  NEWEST(QiYu_Win, m_sQiYu_Win)
  // Asks for the slots, and shows them in the open window or a new one.
  static void WS_QY_List();
  // "59秒", "2分5秒".
  static Text toMiniteS(int seconds);

  void Init(const WS_QY_ListRC& rc);
  // Shows the slots.
  void Flush(const WS_QY_ListRC& rc);
  // Asks for the offer, or for a new one, and shows it for a slot.
  void askForOffer(int slot, bool isFlush);
  // Leads from the offer to the slots, and from there out.
  void Back() override;
  void showSlotPanel();
  // Empties the slot of an adventure that has ended; the others count on.
  void RemoveOne(const Text& id);

  Ref<BtnC> m_oFlushC;
  Ref<Object> m_oSelP, m_oBaseP;  // the panels of the offer and of the slots
  Ref<Object> m_oSelSV;           // the parent of the offer's rows
  Ref<Label> m_oXDL, m_oQiYuanShiL, m_oPlaceL;
  COMPONENT_OF(QiYu_Win, TopWinTitleWin, m_oFlushC, m_oSelP, m_oBaseP, m_oSelSV, m_oXDL,
               m_oQiYuanShiL, m_oPlaceL)

 private:
  void showSlots();
  void FlushChoose(const WS_QY_GetChooseListRC& rc, int slot);
  void FlushCB();

  Ptr<WS_QY_ListRC> m_oRC;
  int replyTime_ = 0;  // when it came
  List<Ref<Object>> listSelP = New;
  int m_oSelIdx = 0;  // the slot for which the offer is shown
};

// A row of that window: an empty slot, a held adventure or an offered one.
class QiYu_WinOne : public Component {
 public:
  // `held` is null for an empty slot; `passed` seconds have gone by since the server sent it.
  void init(int slot, const WS_QY_ListRC_One* held, int passed);
  void initChoose(int number, const WS_QY_ListRC_One& offered, int slot);
  // Chooses the offered adventure; with `isPre` the server's question comes first.
  void ChooseOk(bool isPre);
  const Text& getChooseID() const { return chooseID; }

  Ref<BtnC> m_oC, m_oJiaSuC;
  Ref<Label> m_oName, m_oLV;
  Ref<Sprite> m_oSp;
  COMPONENT(QiYu_WinOne, m_oC, m_oJiaSuC, m_oName, m_oLV, m_oSp)

 private:
  void setButton(const Text& caption, std::function<void()> action);
  void flushUI();
  void claim();
  void JiaSuCB();

  Text chooseID;
  int idx = 0;  // the slot that it shows, or would fill
  int time = 0, sum = 0;
  float initW = 0, m_oInitPosX = 0;
};

// Opens the window with the slots of a reply.
void ShowQiYuWin(const WS_QY_ListRC& rc);

// Lets the player buy from the merchant of a held adventure, try its insight, or give it up.
void ShowAdventureOutcome(const Ptr<QiYuDataOneD>& adventure, int slot);
