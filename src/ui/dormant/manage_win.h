#pragma once
#include "core/nc.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/nc_parent.h"
#include "ui/win_click_show.h"

// The payload of `Show_LabelCenter`: a message, and who has it.
struct Show_LabelCenterData : Record {
  Text sKey, sValue;
  Show_LabelCenterData() = default;
  Show_LabelCenterData(Text key, Text value) : sKey(std::move(key)), sValue(std::move(value)) {}
  FIELDS(Show_LabelCenterData, sKey, sValue)
};

// The windows of the paged main screen. Each is made once, when it is first asked for, and again
// only after it was destroyed. Messages, the windows about persons and arts, and the main scroll
// view answer to the notification bus.
class ManageWin : public NC_Parent {
 public:
  NEWEST(ManageWin, m_sManageWin)

  Object* getBagWin() { return theOne(m_oBagWin, m_oBagWinClone, 640); }
  Object* getShopWin() { return theOne(m_oShopWin, m_oShopWinClone, 0); }
  Object* getRankWin() { return theOne(m_oRankSV, m_oRankSVClone, 640); }
  Object* getWinTutorial() { return theOne(m_oWinTutorial, m_oWinTutorialClone, 0); }
  // Where the tutorial puts what it highlights.
  Object* getWinTutorialItemsParent() { return getWinTutorial()->find("弹窗/BG"); }
  // Explains what was touched, in place of the explanation before; the second with an OK button.
  WinClickShow* getWinBaseClickPopups(WinClickShow::ClickType cb, Vec2 pos, Vec2 size,
                                      const List<SWBPOneClickType>& kinds, const Text& title,
                                      const Text& content);
  void getWinOKClickPopups(const Text& title, const Text& content, Vec2 pos, Vec2 size);
  void ClickType(SWBPOneClickType type);

  void onShow_LabelCenter(const Notification& n);
  void onDel_LabelCenter(const Notification& n);
  void onShow_PersonInfoWin(const Notification& n);
  void onClick_TimeStart(const Notification& n);
  void onMainSV_Event(const Notification& n);

  Ref<Object> m_oUI_Root;  // the parent of all these windows
  Ref<Object> oCenterWin;  // dimmed while a message shows
  Ref<ScrollView> m_oMainSV;
  Ptr<Template> m_Clone, m_CloneLabelCenter, m_oPersonInfoClone, m_oTablePersonInfoClone,
      m_oRankSVClone, m_oBagWinClone, m_oShopWinClone, m_oWinTutorialClone;
  Text uiS_TimePause;  // the picture for "pause"
  Ref<Object> m_oRankSV, m_oBagWin, m_oShopWin, m_oWinTutorial, m_oPersonInfoWin,
      m_oTablePersonInfo;
  Ref<WinClickShow> m_oWinBasePopups;
  int uShowLabelCenterNum = 0;  // messages that still show

  void onCreate() override;
  COMPONENT(ManageWin, m_oUI_Root, oCenterWin, m_oMainSV, m_Clone, m_CloneLabelCenter,
            m_oPersonInfoClone, m_oTablePersonInfoClone, m_oRankSVClone, m_oBagWinClone,
            m_oShopWinClone, m_oWinTutorialClone, uiS_TimePause)

 private:
  Object* theOne(Ref<Object>& window, const Ptr<Template>& from, float x);
  Object* makeAt(const Ptr<Template>& from, Object* parent, Vec2 place);
};

// Shows its object for a moment and takes it away; as "LabelCenter" it reports the end of a
// message.
class AniEndDel : public Component {
 public:
  Text sType;
  void AniEnd();
  void onStart() override;
  COMPONENT(AniEndDel, sType)
};

// A label that takes itself away when its animation says so.
class OverLabel : public Component {
 public:
  void showEnd() { object()->destroy(); }
  COMPONENT(OverLabel)
};
