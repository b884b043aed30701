#include "trade/bag_l_click.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "craft/ling_chi_ui.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/item_text.h"
#include "trade/rules/item_use.h"
#include "ui/click_guide.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"

using Kind = SWBPOneClickType;

namespace {

// "木剑\nx2" as its two lines.
void showLines(const Text& s, Label& name, Label& number, const Text& colour) {
  const List<Text> lines = split(s, "\n");
  name.setText(itemText::coloured(colour, lines[0]));
  number.setText(lines.get(1));
}

}  // namespace

Ptr<explainsData> BagL_Click::describe() const {
  Ptr<explainsData> e = m_oGID && m_oGID->gi_id
                            ? m_oGID->toED("", false)
                            : ME::ManageExplains::GI()->getExplainByName(m_sName2);
  if (!e) {
    e = New;
    e->name = m_oGID && m_oGID->gi_id ? m_oGID->gi_type : m_sName2;
  }
  return e;
}

bool BagL_Click::isPlayersOwn() const { return TagName == player().getName(); }

void BagL_Click::setEntry(const Ptr<GoodsInfoData>& one, const Text& person, bool _isRH) {
  const Text n = one->GetN(one->Name), level = one->lv > 1 ? one->getLV_S() : Text("");
  setText(n + level, n, n, one, person, _isRH);
  showLive(m_oNumL, [this] { return count(); });
}

Text BagL_Click::count() const {
  const GoodsInfoData& one = *m_oGID;
  const bool hasBound = one.bd_num >= 1;
  if (hasBound && isExplained_) {
    return format("总:{0}/绑:{1}", toInt64(one.num), toInt64(one.bd_num));
  }
  const Text bound = hasBound && !one.gi_id ? format("({0})", toInt64(one.bd_num)) : Text("");
  return "x" + toText(toInt64(one.num)) + bound;
}

void BagL_Click::setText(const Text& s, const Text& name, const Text& name2,
                         const Ptr<GoodsInfoData>& gi, const Text& _name, bool _isRH) {
  isRH = _isRH;
  m_oGID = gi;
  m_sName = name;
  m_sName2 = name2;
  m_uLV = gi->lv;
  TagName = _name;
  Text shown = s;
  const Ptr<explainsData> e = describe();
  if (gi->gi_id) {
    shown = e->name + (gi->lv > 1 ? gi->getLV_S() : Text("")) + "\nx" + toText(toInt64(gi->num));
  }
  showLines(shown, *m_oL, *m_oNumL, e->showColor);
  m_oTZ->setText(gi->getSubTZ());
  showItem(*e, player().isUseEquip(key()));
  const bool hasActions = !m_oCB && !isRH && isPlayersOwn();
  offerFirst(hasActions ? getKinds() : List<Kind>());
}

List<Kind> BagL_Click::getKinds() const {
  return itemUse::actionsFor(*describe(), {.isOwn = isPlayersOwn(),
                                           .isWorn = player().isUseEquip(key()),
                                           .isOnline = !Manage::isStory()});
}

void BagL_Click::onClick() {
  ClickGuide::tapped(object());
  if (auto run = m_oCB) return run(m_sName2, this);
  if (isRH) {
    return GoodsInfoData::ClickShow(*m_oL, GoodsInfoData::sample(m_sName2),
                                    {.kinds = {Kind::融合},
                                     .pressed = chosen(),
                                     .pd = ManagePerson::GI()->m_oPlayerPD,
                                     .isRH = true});
  }
  const Ptr<explainsData> e = describe();
  Text extra = "";
  if (explainsData::isArt(e->type, true)) {
    extra = itemText::mood(e->name);
    if (!Manage::isStory()) extra = get_GF(*e, extra);
  } else if (m_oGID && explainsData::isEquipment(e->type)) {
    extra = itemText::maker(*m_oGID, true);
  }
  const Ptr<M_PData> holder = isPlayersOwn() ? ManagePerson::GI()->m_oPlayerPD
                                             : ManagePerson::GI()->getPDByName(TagName, false);
  CheckBD();
  UIManage::GI()->ShowExplainAt(
      *m_oL, e->getNameLV(m_uLV), e->getExplain(m_uLV),
      {.kinds = getKinds(),
       .pressed = chosen(),
       .type = e->type,
       .effect = m_oGID ? m_oGID->getAddKeyV_S(e->name) : e->getAddKV(m_uLV, 0),
       .extra = extra,
       .set = itemText::set(m_oGID, *e, holder),
       .closed = [self = Ref(this)] {
         if (self) self->ExplainStartEnd();
       }});
}

void BagL_Click::ClickType(Kind _type, WinClickShow* _s) {
  Ref<WinClickShow> popup = _s;
  const Text lesson =
      _type == Kind::学习 ? itemUse::objectionToLearning(player(), m_sName) : nullptr;
  if (_type == Kind::兑换) {
    DuiHuanCheck();
  } else if (_type == Kind::融合) {
    LingChiUI::askToFuse(*m_oGID);
  } else if (lesson) {
    showToast(lesson);
  } else if (Manage::isStory()) {
    Click(_type, key(), TagName, 1, nullptr);
  } else {
    askServer(_type);
  }
  if (popup) popup->Close();
}

Text BagL_Click::getJJ_S(int JJ_Idx) { return "境界:" + XiuLianJingJie::GI()->realmWord(JJ_Idx); }

Text BagL_Click::get_GF(const explainsData& e_data, const Text& xinJing) {
  Text s = xinJing + (xinJing ? "\n" : "") + "[A1A1A1]" + getJJ_S(e_data.JJ_Idx) + "[-]";
  const auto art = ManageWuGong::GI()->getBRByName(e_data.name.replace("碎片", ""));
  if (art) s += "\n[A1A1A1]等阶:" + ME::ManageExplains::getDJ_S(art->br_lv) + "[-]";
  return s;
}
