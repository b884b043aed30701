// Older ways to learn and to train. No button leads here.
#include "base/number.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"

void XiuLianManage::LearnNew(const Text& name) {
  const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(name);
  if (!entry) return;
  if (!player().getWGData(name)) {
    player().AddWuGong4Bag(entry->type, name, 1);
    showToast("你学会了 " + name);
  }
  showToast("你已经学会了 " + name);
}

void XiuLianManage::xiuLian(const Text& type) {
  const Ptr<M_PData> me = ManagePerson::GI()->m_oPlayerPD;
  const Ptr<PDWuGongData> worn = me->GetEquipWuGong4Bag(type);
  if (!worn || me->getXingDongLi() <= 0) return CheckXDL(false);
  // Here a pill's level doesn't count.
  cultivation::Pills best;
  for (cultivation::Pills one : cultivation::speedPills(*me, type)) {
    one.strength = toInt(ME::ManageExplains::GI()->getExplainByName(one.name)->AddValue);
    if (one.strength > best.strength) best = one;
  }
  if (best.key) {
    me->subGoods4Bags(best.key, 1, true);
    ChatWindow::addText(ChatWindow::getCostS("你失去了1个" + best.name + "。"));
  }
  const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(worn->lsName);
  const bool isMind = cultivation::trackOf(type) == JJEnum::修真;
  const float rate = isMind ? art->m_fXiuZhenRate : art->m_fLianTiRate;
  const float aptitude = float(isMind ? me->m_uX_ZhiZi : me->m_uB_ZhiZi);
  AddExp4Yao(type, me, toInt(rate * aptitude / 100 * float(BaseNum)) + best.strength,
             best.strength);
}
