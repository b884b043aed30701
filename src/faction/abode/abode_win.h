#pragma once
#include "faction/rules/abode_tables.h"
#include "net/protocol/abode_messages.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The base of the cave abode's windows. They lie in the popups' layer, so that the popups which
// they open lie over them.
class AbodeWin : public TopWinBase {
 public:
  void onStart() override;
  COMPONENT_OF(AbodeWin, TopWinBase)
};

// Asks the server for the abode. `done` runs only for a reply that has one.
void requestAbode(std::function<void(const Ptr<WS_SLM_GetDF_InfoRC>&)> done,
                  const WS_SLM_GetDF_InfoC& ask = {});

// Explains a kind of building, with its yield in this abode, beside a button.
void explainBuilding(const BtnC& button, const Text& tag, const DB_Free4MapRes& res);
// Puts a row's building behind the names of its buttons, so that scripts can tell the rows apart.
void nameButtonsAfter(const Text& tag, const List<Ref<BtnC>>& buttons);
