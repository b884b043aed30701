#pragma once
#include "base/fields.h"
#include "core/session.h"

struct ExplorePosC_D;
struct F_HJ_Pos;
struct MC_Action_D;
struct WS_HJ_D;

// What a content key of the realm's grid stands for.
struct F_HuanJingOneD : Record {
  Text pos;   // the place's text
  Text type;  // the kind of event: "入口", "答题", "时间", "战斗", "运气" or "密室"
  FIELDS(F_HuanJingOneD, pos, type)
};

// The illusion realm of the online world: a part whose map the server draws for each visit.
class F_HuanJing {
 public:
  struct F_HuanJingD : Record {
    Dic<Text, Ptr<F_HuanJingOneD>> data = New;
    FIELDS(F_HuanJingD, data)
  };
  static constexpr int kPart = 62;

  // Reads the content table.
  static void Init();
  static inline Ptr<F_HuanJingD> m_oData;  // the program's
  // The content of a key, or none.
  static Ptr<F_HuanJingOneD> getHJ_D(const Text& key);

  static bool isHJ() { return !Session::isStory() && Session::m_uChapterPart == kPart; }
  // Makes this the present visit, and hands its places and persons to the map's loaders. A cell
  // that doesn't fit the grid is logged and left out.
  static void setHJ_D(const Ptr<WS_HJ_D>& state);
  // Counts a fight of the present visit, won or lost.
  static void countFight();
  // The factor of the opponents' experience, which rises with every fight. 1 without a visit.
  static float getHJ_Rate();

  // One node for each cell, with ids from 200; its templates aren't grown yet.
  static Ptr<MC_Action_D> getMCA(const ExplorePosC_D& cells, const F_HJ_Pos& grid);
  // The same for the present visit; empty without one.
  static Ptr<MC_Action_D> getHuanJingMCA();
};

// The parts of the story's illusion realm. `HuanJingMa` derives from it.
struct IllusionParts {
  static bool isInHJ() { return Session::isStory() && Session::m_uChapterPart > 40; }
};
