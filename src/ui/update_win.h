#pragma once
#include "data/update_log.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// Pages of titles, ten each: the update log, or one of the two guides. A title opens its text.
class UpdateWin : public TopWinTitleWin {
 public:
  NEWEST(UpdateWin, m_sUpdateWin)

  // `_type`: empty for the update log, else the guide's name.
  void Init(const Text& _type, std::function<void()> remove);
  void UpdateSV();
  void Next(bool b);

  int sum = 0, page = 1;
  Text type = "";
  Ref<Label> m_oSecendT;
  Ref<Object> m_oPages;  // what turns the pages, when there are several
  COMPONENT_OF(UpdateWin, TopWinTitleWin, m_oSecendT, m_oPages)

 private:
  struct Row : Counted {
    Row(Text title, Text time, Text content)
        : title(std::move(title)), time(std::move(time)), content(std::move(content)) {}
    Text title, time, content;
  };
  List<Ptr<Row>> rows_ = New;
};

// A row of that window.
class UpdateWinOne : public Component {
 public:
  void Init(const Text& title, const Text& time, int idx, std::function<void()> open);
  Ref<Label> m_oName, m_oTime;
  COMPONENT(UpdateWinOne, m_oName, m_oTime)
};

// The update log (type "") or a guide ("入门教程", "进阶教程").
UpdateWin* ShowUpdate(Object* from, const Text& type, std::function<void()> onClose = {});
