#include "progression/zm_npc_learn.h"

#include <algorithm>

#include "base/number.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/world_sect_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/xiu_lian_wu_gong.h"
#include "progression/rules/zm_npc_ma.h"
#include "progression/rules/zm_skill_ma.h"
#include "trade/rules/ed_cs.h"
#include "ui/captions.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr int kHighestRealmFiltered = 3;

void showTaughtArt(ZM_WuDaoOne& row, const Text& art) {
  const int lv = sectLessons::levelOf(player(), art);
  Text progress = "已满级";
  if (lv < sectLessons::kHighestTaught) {
    const Ptr<PDWuGongData> known = player().getWGData(art);
    progress = format("{0}/{1}", known ? toInt(known->exp) : 0,
                      XiuLianWuGong::GI()->getDByLV(std::max(lv, 1), true)->needExp);
  }
  row.setD(art, progress, format("{0}/{1}", lv, sectLessons::kHighestTaught));
}

}  // namespace

void ZM_NPC_Learn::init(const WS_ZM_NPC_GetD_RC& rc, const Text& zw) {
  friendships_ = rc.d ? rc.d : make<DB_ZM_NPC_D>();
  m_sNPC_ZW = zw;
  m_oTitleL->setText(player().m_oZM_NPC_D->zm_n);
  for (const Ref<BtnC>& tab : m_oTabs) tab->object()->setActive(false);
  setUp(1, kHighestRealmFiltered);
  Sel("战斗");
  flushStanding();
}

void ZM_NPC_Learn::flushStanding() {
  m_oRightTopL->setText(format("声望:{0}", player().m_oZM_NPC_D->zm_sw));
  m_oRightDownL->setText(format("贡献:{0}", player().m_oZM_NPC_D->zm_gx));
  m_oFriendL->setText(format("好友度:{0}", friendships_->getF(m_sNPC_ZW)));
}

List<Ptr<explainsData>> ZM_NPC_Learn::getNPC_ZM_ED_List(const Text& grade, const Text& kind) const {
  List<Ptr<explainsData>> arts = New;
  const Ptr<ZM_NPC_OneD> sect = ZM_NPC_Ma::GI().sectOf(player());
  if (!sect) return arts;
  const int realm = chosenRealm();
  for (const Ptr<explainsData>& art : ED_CS::getNPC_ZM_ED(sect->wuhang)) {
    const ZM_NPC_ED_D& lesson = *art->zm_npc_ed_d;
    if (art->type != kind || lesson.sw_d->zhiwei != m_sNPC_ZW) continue;
    if (realm != -1 && art->JJ_Idx != realm) continue;
    if (grade.empty() || grade == "所有" || grade == ME::ManageExplains::getDJ_S(lesson.br_lv)) {
      arts.add(art);
    }
  }
  return arts;
}

bool ZM_NPC_Learn::canList(const Text& type, const Text& grade) {
  if (!explainsData::isArt(type) || !getNPC_ZM_ED_List(grade, type).empty()) return true;
  showToast("该类型功法暂未开放");
  return false;
}

void ZM_NPC_Learn::fillRows() {
  const bool isKinds = !explainsData::isArt(m_sSelType);
  captions::showHeading(*m_oNameHead, isKinds ? "类型" : "! 名称");
  m_oPropressHead->setText(isKinds ? "总量" : "进度");
  m_oLVHead->object()->setActive(!isKinds);
  if (!isKinds) {
    return showPage<ZM_WuDaoOne>(
        1, getNPC_ZM_ED_List(m_oDengJieName, m_sSelType),
        [](ZM_WuDaoOne& row, const Ptr<explainsData>& art) { showTaughtArt(row, art->name); });
  }
  showPage<ZM_WuDaoOne>(1, ZM_Skill_Ma::GI()->getListType(m_sSelType, {}, -1),
                        [&](ZM_WuDaoOne& row, const Ptr<ZM_SkillOneD>& kind) {
                          const int count = getNPC_ZM_ED_List({}, kind->name).count();
                          row.setD(kind->name, format("{0}个", count), "");
                        });
}

void ZM_NPC_Learn::fillSkill() {
  const explainsData& art = *ME::ManageExplains::GI()->getExplainByName(m_sYanXi);
  const ZM_NPC_ED_D& lesson = *art.zm_npc_ed_d;
  const int next = sectLessons::levelOf(player(), art.name) + 1;
  m_oSkillL->setText(art.name);
  m_oExplainL->setText(art.explain);
  m_oJJ_L->setText("境界:" + XiuLianJingJie::GI()->realmWord(art.JJ_Idx));
  m_oCostLS->setText(format("灵石:{0}", lesson.need_ls(next)));
  m_oCostGX->setText(format("贡献:{0}", lesson.NeedGX(next)));
  m_oNeedFriendL->setText(format("好友度:{0}", lesson.sw_d->min_f));
  m_oNeedSW_L->setText(format("要求声望:{0}", lesson.sw_d->min_sw));
  for (const Ref<Label>& need : {m_oNeedFriendL, m_oNeedSW_L}) {
    need->object()->setActive(lesson.sw_d->min_f != 0);
  }
  const bool canLearn =
      lesson.need_ls(next) <= player().getBD_LS() &&
      !sectLessons::objectionToOfficersLesson(art, player(), friendships_->getF(m_sNPC_ZW));
  m_oYanXiBtn->need<Button>().setFaded(!canLearn);
}

void ZM_NPC_Learn::YanXi() {
  const ZM_NPC_ED_D& lesson = *ME::ManageExplains::GI()->getExplainByName(m_sYanXi)->zm_npc_ed_d;
  const int next = sectLessons::levelOf(player(), m_sYanXi) + 1, least = lesson.sw_d->min_f;
  const Text question = format(
      "学习该技能需花费{0}灵石，{1}贡献{2}，确定要学习么？你拥有{3}个灵石，这将优先消耗掉绑定灵石。",
      lesson.need_ls(next), lesson.NeedGX(next),
      least != 0 ? format("并且与该人物好友度不低于{0}", least) : Text(""),
      toInt(player().getBD_LS()));
  UIManage::GI()->ShowConfirmWin(question, [self = Ref(this), art = m_sYanXi] {
    if (self) self->XueXiOK(art);
  });
}

// The art is raised here, also when the window has closed meanwhile. The price comes by pushes.
void ZM_NPC_Learn::XueXiOK(const Text& art) {
  WS_ZM_NPC_XueXiC ask;
  ask.n = art;
  ask.zw = m_sNPC_ZW;
  request(kZM_NPC_XueXi, ask, [self = Ref(this), art](const WS_ZM_NPC_XueXiRC& reply) {
    showToast("学习成功");
    sectLessons::teachArt(player(), art);
    if (reply.sub_f > 0) showToast(format("与此人物好友度减少了{0}", reply.sub_f));
    if (!self) return;
    self->friendships_->addF(self->m_sNPC_ZW, -std::max(reply.sub_f, 0));
    self->fillSkill();
    self->flushStanding();
    for (const Ref<Object>& one : self->listP) {
      auto& row = one->need<ZM_WuDaoOne>();
      if (row.m_oSelect->getD() == art) showTaughtArt(row, art);
    }
  });
}

ZM_NPC_Learn* ShowZM_NPC_LearnWin(Object* from, const WS_ZM_NPC_GetD_RC& rc, const Text& zw) {
  return openWindow<ZM_NPC_Learn>({.file = "progression/officer_lessons", .from = from},
                                  [&](ZM_NPC_Learn& w) { w.init(rc, zw); });
}
