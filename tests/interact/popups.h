#pragma once
#include "interact/action_btn_click.h"
#include "interact/character_win.h"
#include "world/exploration.h"

// The first day of a new story, with people to talk to whose steps a test writes itself.
class Popups : public Exploration {
 protected:
  static constexpr const char* kWho = "范镖头";

  // Adds steps, as the tables have them. Those with a name are the first of that person.
  static void steps(const Text& json) {
    auto table = G_Fun::getObFromJosn<MC_Action_D>("{\"data\":{" + json + "}}");
    MC_Action_D& all = *popups().m_oMCA->m_oData;
    for (const auto& [id, step] : table->data) {
      all.data.set(id, step);
      if (step->name) all.name_data.set(step->name, {step});
    }
  }
  // The popup of a person with these steps behind his buttons, as soon as it can be used. Step "1"
  // stands behind the first button, "2" behind the second …
  static Ref<CharacterWin> meet(const Text& json, const Text& more = "") {
    const int count = int(split(json, "\"id\"").count()) - 1;
    Text texts, ids;
    for (int i = 1; i <= count; ++i) {
      texts += (i > 1 ? ",\"做" : "\"做") + toText(i) + "\"";
      ids += (i > 1 ? ",\"" : "\"") + toText(i) + "\"";
    }
    steps(json + R"(,"900":{"id":"900","name":"范镖头","maxFriend":100,"actionText":[)" + texts +
          R"(],"resultTo":[)" + ids + "]" + more + "}");
    Ref<CharacterWin> win = popups().ShowCharacterWin(popups().getDByName(kWho));
    run(0.3f);
    return win;
  }
  static void press(const Ref<CharacterWin>& win, int button) {
    win->getBtnList()[button]->onClick();
  }
  static CharacterManage& popups() { return *CharacterManage::GI(); }
  static int open() { return popups().getWinList().count(); }
  static M_PData& player() { return *ManagePerson::GI()->m_oPlayerPD; }
  static std::string told() { return ChatWindow::GI()->GetText().str(); }
  static bool wasTold(std::string_view text) { return told().find(text) != std::string::npos; }
};
