// A word for scripts: "popup 孙大夫" opens the popup of somebody who may be far away, "popup 孙大夫
// 11004" with that step of his.
#include "engine/script.h"
#include "interact/character_win.h"
#include "world/rules/explore_pos.h"

static const bool knowsPopup =
    registerScriptWord("popup", [](ScriptPlayer& script, const Text& rest) {
      const List<Text> words = split(rest, " ");
      Ref<CharacterManage> all = CharacterManage::GI();
      const Ptr<CharacterOne_D> who = all ? all->getDByName(words[0]) : nullptr;
      if (!who) throw ScriptFault("nobody here is called " + words[0].str());
      all->RemoveAllCharacterWin();
      const Ptr<CharacterOne_D> about = who->Clone();
      if (words.count() > 1) {
        about->HJ_Name = "-";  // nobody's name: the record's own step is shown
        about->m_oMCA = all->m_oMCA->getActionByID(words[1]);
      }
      all->ShowCharacterWin(about, {.isAdd = true});
      script.wait(0.3f);
    });
