#pragma once
#include "engine/template.h"
#include "engine/widget.h"

struct ZM_NPC_OneD;

// An old sect in the home screen's list.
class WoFangZM_One : public Component {
 public:
  // A tap hands the sect's name to `cb`.
  void setD(const ZM_NPC_OneD& d, std::function<void(const Text&)> cb);
  void onClick() override { m_oCB(m_oName->text()); }

  Ref<Sprite> icon;
  Ref<Label> m_oName, m_oJL;  // "JL": its element
  COMPONENT(WoFangZM_One, icon, m_oName, m_oJL)

 private:
  std::function<void(const Text&)> m_oCB;
};

// The hall of the player's old sect, with a button for the holder of each post.
class WoFangZM_Hall : public Component {
 public:
  // A tap on a holder hands his post to `cb`.
  void show(const ZM_NPC_OneD& sect, const std::function<void(const Text&)>& cb);

  Ref<Label> plaque, element, m_oZM_In_L;  // the last describes the hall
  List<Ref<Sprite>> tinted = New;          // these take the element's colour
  Ref<Object> holders;                     // the buttons' parent
  Ptr<Template> m_oZM_ZZ_C;
  COMPONENT(WoFangZM_Hall, plaque, element, m_oZM_In_L, tinted, holders, m_oZM_ZZ_C)

 private:
  List<Ref<Object>> listZM_NPC = New;
};
