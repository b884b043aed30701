#pragma once
#include "minigames/rules/da_ti_manage.h"
#include "ui/top_win_base.h"

struct WS_HJ_DaTiRC;

// The quiz: one question at a time, three answers, and a countdown. In the story it is the
// proposal to 林依凝, which needs every answer right; the online illusion realm asks one question.
class DaTiWin : public TopWinBase {
 public:
  // The open quiz, or none.
  NEWEST(DaTiWin, m_sDaTiWin)

  // Starts with the first of these questions. `rc` is the server's quiz, none in the story.
  void init(const List<Ptr<DaTiData>>& questions, const Ptr<WS_HJ_DaTiRC>& rc);
  // The player has chosen the answer with this text.
  void ClickDaAn(const Text& s);

  Ref<Label> m_oContentL, m_oTimeL, m_oPreTitleL, m_oNameL;
  Ref<Sprite> m_oSeal;
  List<Ref<Label>> m_listDaAnL = New;
  Ptr<Template> m_oAnswer;
  Ref<Object> m_oAnswers;

  COMPONENT_OF(DaTiWin, TopWinBase, m_oContentL, m_oTimeL, m_oPreTitleL, m_oNameL, m_oSeal,
               m_oAnswer, m_oAnswers)

 private:
  void runDaTi();
  void startTime();
  void rightEnd();
  void errorEnd();
  // Spends the quiz's action point and closes the window.
  void finish();

  List<Ptr<DaTiData>> listD;
  Ptr<WS_HJ_DaTiRC> dt_rc;
  int m_uIdx = 0;
  int m_uWaitT = 10, m_uTime = 0;  // seconds for a question, and those left
  bool isOver = false;
};

// An answer of the quiz.
class DaTiClick : public Component {
 public:
  Ref<Label> m_oDaAnL;
  void onClick() override;
  COMPONENT(DaTiClick, m_oDaAnL)
};

// Opens the quiz of the server's reply, or with none that of the story. Null, with an error line,
// when its questions are missing or incomplete.
DaTiWin* ShowDaTiWin(const Ptr<WS_HJ_DaTiRC>& rc);
