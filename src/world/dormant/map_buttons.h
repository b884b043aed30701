#pragma once
#include "world/explore_kuang_click.h"

// Changes the arrangement of the map, which enters the game anew.
class MapPaiBanC : public Component {
 public:
  void onClick() override;
  COMPONENT(MapPaiBanC)
};

// The label of a cell; forwards its input to the cell.
class ExploreClickKuangL : public Component {
 public:
  Ref<ExploreKuangClick> m_oKuang;
  void onClick() override { m_oKuang->onClick(); }
  COMPONENT(ExploreClickKuangL, m_oKuang)
};
