// `dig` plays the run under way in the mine: it taps each ore, and its ring at the right moment.
#include "engine/script.h"
#include "minigames/kuang_ma.h"
#include "minigames/quan_manage.h"

namespace {

void digWord(ScriptPlayer& script, const Text&) {
  const Ref<KuangMa> mine = KuangMa::GI();
  if (!mine || !script.comes("剩余个数")) throw ScriptFault("no run is under way");
  for (int frames = 0; mine->m_oDownP->active(); ++frames) {
    if (frames > 60 * 60) throw ScriptFault("the run doesn't end");
    for (const Ref<Object>& child : mine->object()->children()) {
      const auto* ore = child ? child->get<KuangOne>() : nullptr;
      if (!ore) continue;
      const auto* ring = child->below<QuanClick>();
      const bool isDue =
          ring ? ring->isCanClick && !ring->isClicked : ore->isCanClick && !ore->isClick;
      if (!isDue) continue;
      script.tapAt(child->worldPosition());
      if (child && !ore->isClick) throw ScriptFault("a tap doesn't reach its ore");
      break;
    }
    script.frame();
  }
}

const bool digWordKnown = registerScriptWord("dig", &digWord);

}  // namespace
