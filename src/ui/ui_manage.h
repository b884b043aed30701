#pragma once
#include "base/any.h"
#include "base/listeners.h"
#include "engine/template.h"
#include "engine/widget.h"

class ConfirmWin;
class WinClickShow;
struct SimpleSelWinD;
struct TaoZhuangShowD;
enum class SWBPOneClickType : int;

// What a question of `UIManage::ShowConfirmWin` can have beside its text and its OK action.
struct ConfirmOptions {
  std::function<void()> cancel;
  Text okCaption, cancelCaption;  // none: the template's own
  bool closesOnBackground = true;
  bool onlyOk = false;
  bool showsSlider = false;
  int sliderMax = 99;
  Text sliderUnit;  // stands behind the chosen number
};

// What an explanation of `UIManage::ShowExplain` can have beside its title and its text.
struct ExplainOptions {
  List<SWBPOneClickType> kinds;                                  // its buttons
  bool isRefused = false;                                        // they show that they can't work
  std::function<void(SWBPOneClickType, WinClickShow*)> pressed;  // gets the pressed button
  Text type = "";                                                // what kind of thing it is
  Text effect = "";         // what the thing does, or where a value comes from
  Text extra = "";          // of what realm, mood or maker it is
  Ptr<TaoZhuangShowD> set;  // the equipment set it belongs to
  bool showsSlider = false;
  std::function<void()> closed;  // runs once, when it begins to close
};

// The window hub. It places every window under the window root, shows the player short texts that
// drift by (toasts), the waiting ring and the end of a day. The features' own windows open
// through typed functions: see ui/windows.h.
class UIManage : public Component {
 public:
  // None before the scene has started.
  static Ref<UIManage> GI();

  // The screen's height in units of the layout, and half of what it has above 1280.
  static float getScreenH();
  static float getFixH();
  static float getFixH4Ios() { return 0; }
  float getPosRate() const { return 1; }

  // Puts a new window in its place. One as high as the screen (`isTop`) begins at the screen's
  // upper edge; its background, the child "BG", or a filler reaches down to the lower one.
  void ShowCenterGo(Object* go, bool isTop);
  // Takes away every window, toast and overlay at once.
  void RemoveAllUI();
  // Windows that lie outside the window root listen here to close with the others.
  static inline Listeners<> allRemoved;

  // Shows a toast. Several follow each other every half a second. Over a battle it stands higher.
  void ShowCenterText(const Text& s, bool isBattleShow = false);
  // Shows the waiting ring: now, or, from any thread, at the frame's end.
  void ShowWaitTime(bool isMain);
  // The player's day is over; a tap goes on to the next one.
  void ShowDayEnd();
  void flushTimeL();
  void HideExploreWin();

  // A question. The answer is the dialog, whose slider the OK action may read.
  ConfirmWin* ShowConfirmWin(const Text& title, std::function<void()> ok,
                             const ConfirmOptions& options = {});
  // A list to choose from; the window `from` hides meanwhile.
  void ShowSimpleWin(const Ptr<SimpleSelWinD>& d, Object* from = nullptr);

  // Explains what the player touched, beside it. `pos` is the middle of the touched thing in the
  // scene, `size` its size.
  WinClickShow* ShowExplain(Vec2 pos, Vec2 size, const Text& title, const Text& content,
                            const ExplainOptions& options = {});
  // The same beside a label's printed text.
  WinClickShow* ShowExplainAt(const Label& label, const Text& title, const Text& content,
                              const ExplainOptions& options = {});

  Ref<Object> m_oParent;  // the window root

  void onCreate() override;
  void onStart() override;
  COMPONENT(UIManage, m_oParent)

 private:
  void StartOneCenter(const Text& s, bool isBattleShow, bool isCheckCount);
  void TweenEnd(int number);
  void Wait(float t, bool isBattleShow);

  int showCenterNum = 0;
  bool isRaised = false;                        // the last toast stands higher
  List<Text> listCenterS = New;                 // toasts to come; the first one is being shown
  Dic<int, Ref<Object>> m_oCloneCenterL = New;  // toasts on the screen by number
};
