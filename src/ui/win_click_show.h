#pragma once
#include "engine/controls.h"
#include "engine/template.h"
#include "trade/rules/market_kinds.h"
#include "trade/rules/tao_zhuang_ma.h"
#include "ui/market_one_slider.h"

struct ExplainOptions;

// The small window that explains what the player touched and offers what can be done with it. It
// stands beside the touched thing, wholly on the screen. UIManage::ShowExplain opens it.
class WinClickShow : public Component {
 public:
  using ClickType = std::function<void(SWBPOneClickType, WinClickShow*)>;

  // Fills in the texts and makes a button for each kind.
  void setTitleAndContentL(const Text& _title, const Text& _content, const ExplainOptions& options);
  // The set that a piece of equipment belongs to; none hides that part.
  void setTZ_D(const Ptr<TaoZhuangShowD>& d);
  void SetStartEndCB(std::function<void()> cb) { StartEndCB = std::move(cb); }
  void ShowSlider();
  void HideSlider();
  MarketOneSlider* getSlider() const { return m_oSlider.get(); }
  // Opens it beside a thing of that size, whose middle is at `pos` in the scene.
  void showInPos(Vec2 pos, Vec2 clickSize);
  // A button was pressed.
  void ClickEnum(SWBPOneClickType _enum);
  void Close();

  Ref<Sprite> BGSprite, TZSprite;
  Ref<Label> m_oTitleL, m_oTypeL, m_oContentL, m_oAddValueL, m_oAddXinJingL;
  Ref<Label> m_oTZ_TitleL, m_oTZ_NumL, m_oTZ_ContentL, m_oTZ_Center, m_oTZ_XiaoGuo, m_oTZAddValueL;
  Ref<MarketOneSlider> m_oSlider;
  Ref<Object> m_oSliderBox;
  Ptr<Template> m_oOneBtn;
  std::function<void()> StartEndCB;  // runs once, when it begins to close
  ClickType ClickTypeFun;

  void onCreate() override;
  void onUpdate() override;
  COMPONENT(WinClickShow, BGSprite, TZSprite, m_oTitleL, m_oTypeL, m_oContentL, m_oAddValueL,
            m_oAddXinJingL, m_oTZ_TitleL, m_oTZ_NumL, m_oTZ_ContentL, m_oTZ_Center, m_oTZ_XiaoGuo,
            m_oTZAddValueL, m_oSlider, m_oSliderBox, m_oOneBtn)

 private:
  // Places texts and buttons for a width; the answer is the height they need.
  float layOut(float width);
  List<Ref<Object>> buttons_ = New;
  bool isEnd = false;
  Vec2 screen_;  // its size when the window opened
};

// Its ground: a touch there closes it, too.
class ClosesExplanation : public Component {
 public:
  void onClick() override;
  COMPONENT(ClosesExplanation)
};

// One of its buttons.
class BtnShowWinBasePopupsOneClick : public Component {
 public:
  // Binds it. `aniT`: how long the window takes to open.
  void setShowWin(WinClickShow* _w, SWBPOneClickType _enum, float aniT);
  void onClick() override;
  Ref<WinClickShow> m_oShowWin;
  SWBPOneClickType m_oEnum = SWBPOneClickType::NullEnum;
  COMPONENT(BtnShowWinBasePopupsOneClick)
};
