#include "progression/zm_wu_dao.h"

#include <algorithm>
#include <limits>

#include "base/number.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/pd_sd.h"
#include "net/protocol/sect_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/zm_skill_ma.h"
#include "progression/zm_xue_xi_sel.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

// Keeps the products of the price formulas within an int, whatever a reply holds.
constexpr int kHighestSectSkillLevel = 1000;

Text fragmentsInPrice(const Text& skill, int count) {
  return count > 0 ? format("，{0}个{1}碎片", count, skill) : Text("");
}

}  // namespace

void ZM_WuDao::init(const Ptr<WS_ZM_WuDaoListRC>& rc, const Text& pd_name) {
  m_oRC = rc;
  for (const auto& [name, known] : rc->dic)
    known->lv = std::clamp(known->lv, 0, kHighestSectSkillLevel);
  m_oPD = ManagePerson::GI()->m_oPlayerPD;
  const bool isOther = !pd_name.empty() && pd_name != m_oPD->getName();
  if (isOther) m_oPD = ManageSave::GI()->SD->m_dicPD_SD[pd_name]->toPD(m_oPD);

  m_oTitleL->setText(rc->isLearn ? m_oPD->getName() : Text("悟道"));
  m_oYanXiBtn->find("l")->need<Label>().setText(rc->isLearn ? "学习" : "研习");
  m_oCostGo->setActive(rc->isLearn);
  for (const Ref<BtnC>& tab : m_oTabs) tab->object()->setActive(!isOther);
  setUp(2, std::numeric_limits<int>::max());
  Sel(isOther ? "战斗" : "生活");
  flushLS();
}

void ZM_WuDao::flushLS() {
  showLive(m_oRightDownL, [rc = m_oRC] {
    return format("灵石:{0}", rc->isLearn ? toInt(player().getGoodsNum("灵石")) : rc->ls);
  });
  m_oRightTopL->setText(format("灵气值:{0}/{1}", m_oRC->lq, m_oRC->max_lq));
}

Ptr<ZM_SkillOneD> ZM_WuDao::capped(const ZM_SkillOneD& skill) const {
  const Ptr<ZM_SkillOneD> copy = skill.Clone();
  const Ptr<ZM_SkillC> known = m_oRC->dic.get(skill.name);
  if (m_oRC->isLearn) copy->setMaxLV(known ? known->lv : 0);
  return copy;
}

ZM_SkillC ZM_WuDao::standingIn(const Text& name) const {
  const Ptr<ZM_SkillC> entry = (m_oRC->isLearn ? m_oPD->m_oZM_SK->m_oDic : m_oRC->dic).get(name);
  ZM_SkillC standing = entry ? *entry : ZM_SkillC();
  if (m_oRC->isLearn) standing.lv = sectLessons::levelOf(*m_oPD, name);
  return standing;
}

void ZM_WuDao::fillRows() {
  const bool isKinds = m_sSelType == "战斗";
  m_oPropressHead->setText(isKinds ? "类型" : "进度");
  showPage<ZM_WuDaoOne>(1, ZM_Skill_Ma::GI()->getListType(m_sSelType, m_oDengJieName, m_uSelIdx),
                        [&](ZM_WuDaoOne& row, const Ptr<ZM_SkillOneD>& skill) {
                          if (isKinds) fillKindRow(row, skill->name);
                          else fillRow(row, *skill);
                        });
}

void ZM_WuDao::fillRow(ZM_WuDaoOne& row, const ZM_SkillOneD& skill) {
  const Ptr<ZM_SkillOneD> caps = capped(skill);
  const ZM_SkillC standing = standingIn(skill.name);
  row.setD(skill.name, caps->getMaxExpString(standing.lv, standing.propress, m_oRC->lv),
           caps->getMaxString(standing.lv, m_oRC->lv));
  row.ShowYX(!m_oRC->isLearn && skill.name == m_oRC->yx_name);
  row.m_oCancel->setCB([this] { YX_Cancel(); });
}

// A kind of arts shows the one of the highest realm that the sect knows.
void ZM_WuDao::fillKindRow(ZM_WuDaoOne& row, const Text& kind) {
  Ptr<ZM_SkillOneD> best;
  for (const Ptr<ZM_SkillOneD>& art : ZM_Skill_Ma::GI()->getListType(kind, {}, -1)) {
    if (m_oRC->dic.has(art->name)) best = art;
  }
  if (best) {
    row.setD(best->name, kind, capped(*best)->getMaxString(standingIn(best->name).lv, m_oRC->lv));
  } else {
    row.setD("无", kind, "无");
  }
  row.SetBtnD(kind);
}

void ZM_WuDao::fillSkill() {
  const ZM_SkillOneD& skill = *ZM_Skill_Ma::GI()->getDByName(m_sYanXi);
  const Ptr<ZM_SkillC> known = m_oRC->dic.get(skill.name);
  const int own = player().getZM_SK_LV(skill.name);
  const int realm = sectLessons::realmNeeded(skill, player());
  m_oSkillL->setText(skill.name);
  m_oExplainL->setText(skill.explain);
  m_oJJ_L->setText("境界:" + XiuLianJingJie::GI()->realmWord(realm));
  m_oHardL->setText(format("难度:{0}", skill.getHard(m_oRC->isLearn ? own
                                                     : known        ? known->lv
                                                                    : 1)));

  const int lv = standingIn(skill.name).lv;
  sectLessons::Price price;  // studying what the sect knows is free
  if (m_oRC->isLearn) price = sectLessons::priceOfLesson(skill, lv, m_oRC->rate);
  else if (!known) price = sectLessons::priceForSect(skill);
  const double stones = m_oRC->isLearn ? player().getGoodsNum("灵石") : m_oRC->ls;
  const bool canPay = price.stones <= stones && price.energy <= m_oRC->lq &&
                      price.contribution <= m_oRC->gx &&
                      price.fragments <= player().getGoodsNum(skill.name + "碎片");
  const bool isTaught =
      !m_oRC->isLearn || !sectLessons::objectionToLesson(skill, known, *m_oPD, player());
  m_oYanXiBtn->need<Button>().setFaded(!canPay || !isTaught);
  m_oSP_L->object()->setActive(skill.is_zm_sp);
  m_oSP_L->setText(!m_oRC->isLearn && known ? Text("") : format("碎片:{0}", price.fragments));
  if (!m_oRC->isLearn) return;
  m_oCostLS->setText(format("灵石:{0}", price.stones));
  m_oCostGX->setText(format("贡献:{0} ({1})", price.contribution, m_oRC->gx));
  m_oRateL->setText("比例:" + toText(m_oRC->rate));
}

void ZM_WuDao::YanXi() {
  const ZM_SkillOneD& skill = *ZM_Skill_Ma::GI()->getDByName(m_sYanXi);
  if (m_oRC->isLearn) return confirmLesson(skill);
  const sectLessons::Price price = sectLessons::priceForSect(skill);
  const Text question =
      m_oRC->dic.has(skill.name)
          ? Text("你确定要选择研习这个技能么？第二天凌晨0点才会刷新进度。")
          : format("宗门尚未学会该技能，学会该技能需花费{0}灵石{1}和{2}灵气值，你确定要学习么？",
                   price.stones, fragmentsInPrice(skill.name, price.fragments), price.energy);
  WS_ZM_YanXiC ask;
  ask.name = skill.name;
  UIManage::GI()->ShowConfirmWin(question, [self = Ref(this), ask] {
    if (self) self->sendStudy(ask);
  });
}

void ZM_WuDao::YX_Cancel() {
  WS_ZM_YanXiC ask;
  ask.isQX = true;
  UIManage::GI()->ShowConfirmWin("你确定要取消研习么？", [self = Ref(this), ask] {
    if (self) self->sendStudy(ask);
  });
}

void ZM_WuDao::sendStudy(const WS_ZM_YanXiC& ask) {
  const auto done = [this, name = ask.name](const WS_ZM_YanXiRC& reply) {
    showToast("设定成功");
    if (reply.isQX || !name) {
      m_oRC->yx_name = {};
    } else if (reply.isFlush) {
      const Ptr<ZM_SkillC> learnt = New;
      learnt->name = name;
      learnt->lv = 1;
      m_oRC->dic.set(name, learnt);
      m_oRC->ls = reply.ls;
      m_oRC->lq = reply.lq;
    } else {
      m_oRC->yx_name = name;
    }
    flushLS();
    YanXiBack();
  };
  request(kZM_YanXi, ask, done, {.owner = this});
}

void ZM_WuDao::confirmLesson(const ZM_SkillOneD& skill) {
  const sectLessons::Price price =
      sectLessons::priceOfLesson(skill, standingIn(skill.name).lv, m_oRC->rate);
  UIManage::GI()->ShowConfirmWin(
      format("学会该技能需花费{0}灵石{1}，{2}贡献和宗门{3}灵气值，你确定要学习么？", price.stones,
             fragmentsInPrice(skill.name, price.fragments), price.contribution, price.energy),
      [self = Ref(this), name = skill.name] {
        if (self) self->XueXiOK(name);
      });
}

// The player's lesson is booked here, also when the window has closed meanwhile. A companion's
// saved record comes by a push.
void ZM_WuDao::XueXiOK(const Text& name) {
  WS_ZM_XueXiC ask;
  ask.name = name;
  ask.pd_name = m_oPD->getName();
  request(kZM_XueXi, ask, [self = Ref(this), learner = m_oPD, name](const WS_ZM_XueXiRC& reply) {
    showToast("学习成功");
    sectLessons::bookLesson(*learner, name);
    if (!self) return;
    self->m_oRC->lq = reply.lq;
    self->m_oRC->gx = reply.gx;
    self->flushLS();
    self->fillSkill();
    for (const Ref<Object>& one : self->listP) {
      auto& row = one->need<ZM_WuDaoOne>();
      if (row.m_oSelect->getD() == name) self->fillRow(row, *ZM_Skill_Ma::GI()->getDByName(name));
    }
  });
}

ZM_WuDao* ShowWuDao(const Ptr<WS_ZM_WuDaoListRC>& rc, const Text& pd_name) {
  const Ref<ZM_XueXiSel> learners = ZM_XueXiSel::GI();
  return openWindow<ZM_WuDao>(
      {.file = "progression/sect_lessons", .from = learners ? learners->object() : nullptr},
      [&](ZM_WuDao& w) { w.init(rc, pd_name); });
}
