// Paying for somebody else's training.
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "engine/touch.h"
#include "interact/character_win.h"
#include "net/protocol/companion_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/character_state.h"
#include "progression/rules/sponsorship.h"
#include "progression/xiu_lian_manage.h"
#include "ui/main_screen/state_panel.h"

namespace {

void paySponsorship(const Text& s, JJEnum e, int nth) {
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(s);
  if (!pd) return;
  const Sponsorship terms = Sponsorship::of(player(), *pd, e, nth);
  if (const Text why = terms.objection(player())) return showToast(why);
  const auto [cost, gain] = terms;
  player().saveTongQian(player().m_uTongQian - cost);
  const bool isX = e == JJEnum::修真;
  if (isX) {
    pd->AddXiuZhenExp(gain);
  } else {
    pd->AddBodyExp(gain);
  }
  showToast(s + (isX ? "修真经验增加了 " : "炼体经验增加了 ") + gain);
  if (Ref<StateMenu> status = StateMenu::GI()) status->FlushUI();
  if (Ref<CharacterState> sheet = CharacterState::GI()) sheet->setD(s);
  if (Ref<CharacterManage> popups = CharacterManage::GI(); popups->getTopWin()) {
    popups->getTopWin()->tell({});  // the next time costs more
  }
  showToast("你失去了" + VerUI_Ma::GI().getMoneyS(cost) + "。");
}

}  // namespace

void XiuLianManage::ZhiZhuXiuZhen(const Text& s) { sponsor(s, JJEnum::修真); }
void XiuLianManage::ZhiZhuLianTi(const Text& s) { sponsor(s, JJEnum::炼体); }

void XiuLianManage::sponsor(const Text& s, JJEnum e) {
  touch::renewClicked();  // the next time costs more
  if (Manage::isStory()) return ZZ_PD(s, e);
  WS_FreeZZDW_C ask;
  ask.n = s;
  ask.e = e;
  ask.num = ZhiZuNum + 1;
  const auto book = [this, nth = ask.num](const WS_FreeZZDW_RC& reply) {
    // A talk that has ended meanwhile has begun to count anew.
    if (ZhiZuNum + 1 == nth) ZhiZuNum = nth;
    paySponsorship(reply.n, reply.e, nth);
  };
  request(kFreeZZDW, ask, book, {.owner = this, .tips = RefusalTips::Whole});
}

void XiuLianManage::ZZ_PD(const Text& s, JJEnum e) { paySponsorship(s, e, ++ZhiZuNum); }
