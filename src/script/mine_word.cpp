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
    if (const auto* ring = mine->object()->below<QuanClick>()) {
      if (ring->isCanClick && !ring->isClicked) script.tapAt(ring->object()->worldPosition());
    } else {
      for (const Ref<Object>& child : mine->object()->children()) {
        const auto* ore = child ? child->get<KuangOne>() : nullptr;
        if (!ore || !ore->isCanClick || ore->isClick) continue;
        script.tapAt(child->worldPosition());
        break;
      }
    }
    script.frame();
  }
}

const bool digWordKnown = registerScriptWord("dig", &digWord);

}  // namespace
