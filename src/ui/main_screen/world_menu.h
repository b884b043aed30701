#pragma once
#include "engine/template.h"
#include "engine/widget.h"

class LeaveClick;
class WorldMenu;

// A button of the world menu. Its badge tells how much waits behind it.
class WorldNumGo : public Component {
 public:
  void SetNum(int n);
  void UpdateNum() { SetNum(m_oNum); }
  int getNum() const { return m_oNum; }
  const Text& getL() const { return m_oNameL->text(); }
  void SetL(const Text& s) { m_oNameL->setText(s); }

  int m_oNum = 0;
  Ref<Label> m_oL;  // on the badge
  Ref<Label> m_oNameL;

  void onCreate() override;
  void onClick() override;
  COMPONENT(WorldNumGo, m_oL)
};

// The menu of the world: one button, from which the others unfold. Which ones there are depends on
// the kind of game. Folded, its button sums up the badges of all.
class WorldMenu : public Component {
 public:
  // None before the main screen has started.
  static Ref<WorldMenu> GI() { return m_sWorldMenu; }
  static inline Ref<WorldMenu> m_sWorldMenu;

  // The buttons of the story, of the online world, of its upper world, and of a dungeon's story.
  void Update4JuQing();
  void Updata4Free();
  void Update4FS();
  void Update4FS_JuQing();
  void ShowList(const List<Text>& list);

  // Folds or unfolds it, as `isShow` says; not while the player walks.
  void Show4Click();
  void Show();
  void Hide();
  void ClickWorld();
  void ClickBG();
  void ClickGo(WorldNumGo& go);
  // An entry of the rankings, or "切换": the map shows owners in place of names.
  void ClickSub(const Text& name);
  void ShowRankSub();
  void SetChatNum(int n) { setBadge("消息", n); }
  void SetTaskNum(int n) { setBadge("任务", n); }
  void Leave();
  void init4XXYD();
  void AddOne(WorldNumGo* go, const Text& s);
  Object* getGo4Name(const Text& s) const;
  void SetLastName(const Text&) {}

  Ref<WorldNumGo> m_oW_C;
  Ref<Object> m_oBG_C, m_oWorldP;
  List<Ref<WorldNumGo>> listNumGO = New;
  int width = 75;  // from one button to the next
  Ptr<Template> m_oRankSub;
  Ref<LeaveClick> m_oLeave;
  Ref<Object> m_oSubClone;
  Dic<Text, Ref<WorldNumGo>> dicGo = New;  // the present buttons, in their order
  bool isShow = true;                      // folded
  Text m_sLastClickL = "世界";

  void onStart() override;
  COMPONENT(WorldMenu, m_oW_C, m_oBG_C, m_oWorldP, listNumGO, width, m_oRankSub, m_oLeave)

 private:
  // Lays out the buttons with these labels, in the template's order.
  void layOut(const List<Text>& labels, bool hideOthers);
  void place(WorldNumGo& go);
  void setBadge(const Text& label, int n);
  Ref<WorldNumGo> named(const Text& label) const { return dicGo.get(label).get(); }
};

// The ground behind the unfolded menu: a touch folds it.
class WorldBGClick : public Component {
 public:
  void onClick() override;
  COMPONENT(WorldBGClick)
};

// An entry of the rankings; its object has the entry's name.
class WorldSubC : public Component {
 public:
  void onClick() override;
  COMPONENT(WorldSubC)
};

// What the buttons open:
class WorldClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(WorldClick, WorldNumGo)
};
class LiaoTianClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(LiaoTianClick, WorldNumGo)
};
class GiftClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(GiftClick, WorldNumGo)
};
class ShiLiClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(ShiLiClick, WorldNumGo)
};
class ShopClick : public WorldNumGo {
 public:
  bool isXY = false;  // the jade shop
  void onClick() override;
  COMPONENT_OF(ShopClick, WorldNumGo, isXY)
};
class TaskClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(TaskClick, WorldNumGo)
};
class JiaZuClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(JiaZuClick, WorldNumGo)
};
class RankClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(RankClick, WorldNumGo)
};
// Opens the whole map.
class MapClick : public WorldNumGo {
 public:
  void onClick() override;
  COMPONENT_OF(MapClick, WorldNumGo)
};
// Leaves a trial of the online world, or the story's illusion realm, after a question.
class LeaveClick : public WorldNumGo {
 public:
  // Whether the player is in a maze, where the button only leads back to its start.
  static bool isMG();
  void OK();
  void Left();
  void onClick() override;
  COMPONENT_OF(LeaveClick, WorldNumGo)
};
