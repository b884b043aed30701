#pragma once
#include "data/explains_data.h"

struct WS_Mi_Buy4SXG_RC;

// The pavilion 升仙阁, which sells high arts for jade and its own points. Its windows are lists.
class SXG_Ma {
 public:
  static SXG_Ma& GI();
  // Opens the shop on a preview; after a purchase it shows the new balance.
  void Show(const WS_Mi_Buy4SXG_RC& rc);
  // The goods by catalogue type.
  static Dic<Text, List<Ptr<explainsData>>> getDicED();

 private:
  Text getInfoS() const;
  void CB4Type(const Text& type) const;
  static void CB4One(const Text& name);
  static void CB4One4GF(const Ptr<explainsData>& book);

  int points_ = 0;
};
