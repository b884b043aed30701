#pragma once
#include "data/explains_data.h"
#include "engine/component.h"

// Digging for what lies hidden at a place.
class GrubManage : public Component {
 public:
  NEWEST(GrubManage, m_sGrubManage)

  // Digs once at place `s`; `id` is the interaction that asked for it.
  void Grub(const Text& s, const Text& id);
  // The shovel breaks, if it does.
  void ShowDuanS(bool isDuan);
  // Tells what was found, and gives it to the player.
  void ShowExplainByID(const Text& id);
  void ShowExplain(const Ptr<explainsData>& find);

  COMPONENT(GrubManage)
};
