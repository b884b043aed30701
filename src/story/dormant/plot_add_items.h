#pragma once
#include "data/player_action.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "story/dormant/plot_add_items_event.h"
#include "ui/nc_parent.h"

// The button of an option. A press posts `PlotBtnClick` with its label.
class PlotBtnClick : public Component {
 public:
  // Once the fields are set; it takes presses a moment later.
  void init();
  void show() { setShown(true); }
  void hide() { setShown(false); }
  // It stays in sight, but takes no more presses.
  void close() { object()->need<TouchArea>().enabled = false; }
  void setCaption(const Text& colour, const Text& caption);

  Text m_sTag;       // its label
  Text m_sColor;     // a colour's name or code
  Text m_sOptionTo;  // a line's id, or a command of the roll
  Ref<Label> m_oL;
  List<goodsEnum> rewardE;
  List<int> rewardNum;

  void onClick() override;
  COMPONENT(PlotBtnClick, m_oL)

 private:
  void setShown(bool on);
};

// Tells the plot player of presses and double clicks on its panel.
class PlotPanelClick : public Component {
 public:
  void onPress(bool down) override;
  void onDoubleClick() override;
  COMPONENT(PlotPanelClick)
};

// The plot player on the page "对话": a growing column of typed lines and option buttons. It starts
// at `ShowPlotEvent` and posts `PlotShowEnd`. A plot that can't go on is logged and ends, since the
// day's clock may be waiting for it.
class PlotAddItems : public NC_Parent {
 public:
  struct Option {
    Text label, colour, target;
    List<goodsEnum> goods;
    List<int> counts;
    bool isLast = false;  // of its list
    bool isShown = true;
  };

  // The payload is a `Msg_ShowPlotData`, or a plot's name.
  void onShowPlotEvent(const Notification& n);
  // Plays the next line, or the first one with an id.
  void GoNext();
  void setIdxByIdAndGoNext(int id);
  // Add to the column. When the text has been typed, the line's end action runs, or the next line.
  void AddPlotText(const Ptr<PlotOneData>& line);
  PlotBtnClick* AddBtn(const Option& option);
  // Makes an object whose origin is its upper edge, at the column's end; `grow` moves that end.
  Object* append(const Ptr<Template>& from);
  void grow(float height);
  void showEnd();
  // Logs why the plot can't go on, and ends it.
  void giveUp(const Text& fault);
  // Empties the panel and stops all that is under way. `isIdle` shows that there is no plot.
  void clearPlot(bool isIdle);

  void onPlotBtnClick(const Text& label);
  void onDoubleClickPlotEvent();
  // Counts an option's reward; an art or a life skill is learned.
  void AddToDicProgress(goodsEnum goods, int count);
  // The action that started the plot; none when it was started by name, or is gone.
  Ptr<PlayerAction> getPA() const { return m_oPA.get(); }
  Ptr<PlotOneData> getNowData() const { return aryData.get(m_uIdx); }
  int getDicProgress(goodsEnum goods) const { return dicProgress.get(goods); }

  Ptr<Template> item, oItemBtn, oRandomRoleGo;  // a text, an option, the rolled values
  Ref<Object> parent;                           // the column
  Ref<ScrollView> oSV;
  Ref<Object> lContinue, lNonePlot;
  float m_fPlotTextTime = 0.33f;  // the pause after a line
  bool isAutoClickBtn = false;    // options are chosen by chance

  List<Ptr<PlotOneData>> aryData = New;
  Dic<Text, Ref<PlotBtnClick>> m_dicBtnC = New;  // the open options, by label
  Dic<goodsEnum, int> dicProgress = New;         // the rewards of the options chosen in this plot
  bool isEnd = false;

  void onStart() override;
  COMPONENT(PlotAddItems, item, oItemBtn, oRandomRoleGo, parent, oSV, lContinue, lNonePlot,
            m_fPlotTextTime, isAutoClickBtn)

 private:
  void load(const Text& name, bool hasOpening);
  void play(const Ptr<PlotOneData>& line);
  void addOptions(const PlotOneData& line);
  void ShowOneEnd(PlotOneData& line);
  // Keeps the end of the column in view.
  void resetScrollBar();
  // Runs a step of the plot; an error in it ends the plot.
  void guarded(const std::function<void()>& step);

  PlotAddItems_Event m_oEvent{*this};
  Ref<PlayerAction> m_oPA;
  Dic<Text, int> m_dicData = New;  // from a line's id to its index
  int m_uIdx = -1;                 // the present line
  int uSize = 0;                   // the column's height
  Ref<Typewriter> m_oLastTE;       // while a line is typed
};
