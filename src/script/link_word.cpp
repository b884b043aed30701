// A word for scripts: "link yz_id" taps the topmost link of a text whose payload holds these
// letters.
#include "engine/script.h"
#include "engine/widget.h"

static const bool knowsLink =
    registerScriptWord("link", [](ScriptPlayer& script, const Text& payload) {
      constexpr float kStep = 10;
      script.wait(0.3f);
      for (const ScriptPlayer::Shown& shown : script.texts()) {
        const Label* label = shown.object->get<Label>();
        if (!label) continue;
        const Rect& area = shown.place;
        for (float y = area.top() - kStep / 2; y > area.y; y -= kStep) {
          for (float x = area.x + kStep / 2; x < area.x + area.width; x += kStep) {
            if (label->linkAt({x, y}).has(payload)) return script.tapAt({x, y});
          }
        }
      }
      throw ScriptFault("there is no such link");
    });
