#pragma once
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/btn_c.h"

// What becomes of somebody after a chapter. Of the rows with one name the first whose flags
// are all set speaks.
struct EpilogueOne : Record {
  Text name;
  List<Text> flags = New;
  Text won, lost;  // none: nothing is told
  FIELDS(EpilogueOne, name, flags, won, lost)
};

// The last page of a chapter: what the player has done with his time, and what became of
// those he met.
class Epilogue : public Component {
 public:
  bool isWon = false;
  Ref<Label> m_oDeeds;
  Ref<Object> m_oFates;
  Ptr<Template> m_oFate;  // a seal with a line beside it
  void onStart() override;
  COMPONENT(Epilogue, isWon, m_oDeeds, m_oFates, m_oFate)
};

// That page after a victory; it leads on into the second chapter.
class ChapterEnd : public Component {
 public:
  Ref<BtnC> m_oGo;
  void onCreate() override;
  COMPONENT(ChapterEnd, m_oGo)
};

// Tells what became of everybody, then opens the second chapter.
void ShowSecondStartWin();
