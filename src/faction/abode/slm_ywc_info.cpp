/*
 * Runs the training ground: it shows the disciples with their training and aura, and lets the
 * player recruit or dismiss them and switch both settings. Each change is sent as a request, and
 * the screen changes only when the reply brings a new legion, which showLegion stores before
 * FlushL redraws. Dismissing passes through a list of major realms, a list of one realm's groups
 * and a question with a slider. The rows tapped on the way are remembered so that their counts can
 * be corrected after the reply.
 */
#include "faction/abode/slm_ywc_info.h"

#include <algorithm>

#include "base/number.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "faction/rules/slm_cs.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/captions.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kAboutGround =
    "演武场可以招收弟子，弟子会自动修炼增加修为，但需消耗灵石（境界越高消耗越多），"
    "使用的灵石和聚灵阵消耗的灵石通用，当没有灵石的时候，弟子的修为就会自动降低。";
constexpr const char* kAboutAura =
    "战斗灵气是弟子的灵气提供的阵法真气盾，在战斗开始期间即可自动触发，弟子越多境界越高，"
    "提供的加成越多，但是根据战后战损比例，有可能会有弟子战死（每日第一场战斗无损耗）";
constexpr const char* kAboutTraining =
    "弟子修炼需消耗掉聚灵阵灵石来修炼，灵石不足时将自动暂停，弟子境界越高人数越多消耗也就越多，"
    "点击右边按钮可暂停修炼。";
constexpr const char* kAboutAuraUse =
    "在副本和比武战斗中，如果选择参与的话，战斗灵气将自动使用（每日第一场无需选择）";

// The callback keeps only the pointer, so the text must outlive the window; the string constants
// above do.
void explainOnTap(Object* button, const char* text) {
  button->need<BtnC>().setCB4Go(
      [text](Object* go) { UIManage::GI()->ShowExplainAt(go->needBelow<Label>(), "说明", text); });
}

Text headCount(int num) { return toText(num) + "人"; }

}  // namespace

void ShowSLM_YWC(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  openWindow<SLM_YWC_Info>({.file = "faction/abode/training_ground"},
                           [&](SLM_YWC_Info& w) { w.Init(rc); });
}

void SLM_YWC_Info::Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  m_oRC = rc;
  // The record may come without these two parts. Empty ones are put in before FlushL and legion(),
  // which read them without a check.
  if (!rc->m_oJLZ_D) rc->m_oJLZ_D = New;
  if (!rc->m_oJT_D) rc->m_oJT_D = New;
  m_oZhaoShou->setCB([this] { askToRecruit(); });
  m_QianSan->setCB([this] { listRealms(); });
  m_oJoinBattleBtn->setCB([this] { switchAura(); });
  m_oAutoXiuLian->setCB([this] { switchTraining(); });
  explainOnTap(m_oShuoMing->object(), kAboutGround);
  explainOnTap(m_oBattleLQ->object(), kAboutAura);
  explainOnTap(m_oAutoXiuLianL->object(), kAboutTraining);
  explainOnTap(m_oJoinBattleL->object(), kAboutAuraUse);
  // Recruiting, dismissing and the training switch are hidden when isRank_YJ holds; the aura
  // switch and the explanations stay.
  for (const Ref<BtnC>& atHomeOnly : {m_oAutoXiuLian, m_oZhaoShou, m_QianSan}) {
    atHomeOnly->object()->setActive(!SeverInfo::GI().isRank_YJ());
  }
  FlushL();
}

void SLM_YWC_Info::FlushL() {
  const DB_Free4MapRes& res = *m_oRC->m_oRes;
  const int stones = toInt(m_oRC->m_oJLZ_D->now_ls);
  // The flag is negative: true means that training is paused. The hourly cost is then left out and
  // the button offers to resume.
  const bool isPaused = legion().isUnAutoFlush;
  captions::show(m_oJLZ_LS,
                 isPaused ? format("{0}（已暂停）", stones)
                          : format("{0}（-{1:N2}/小时）", stones, legion().getSumCostLs4Hour()));
  m_oAutoXiuLian->object()->needBelow<Label>().setText(isPaused ? "修炼" : "暂停");
  captions::show(m_oAllPop, toText(res.getMax4Buiding(SLM_CS::kPeopleCap, Manage::getKaS(),
                                                      res.getAddResFix())));
  captions::show(m_oFeiPeiPop, toText(res.getKongXian()));
  captions::show(m_oDZ_Num, toText(legion().getSumNum()));

  // The aura's strength depends on the player's own health, so his battle data is built afresh for
  // each redraw.
  const auto fighter = Calculate::getBRD_ByPData(ManagePerson::GI()->m_oPlayerPD, true);
  captions::show(m_oBattleLQ, toText(legion().getBattleLQ(MapSL_JunTuan::getBRD_HP(*fighter))));
  captions::show(m_oJoinBattleL, legion().isJoinBattle ? "参与" : "不参与");
  // The realm is looked up by the legion's average even when it has no disciples; its name is used
  // only if there is at least one, and 无 is shown otherwise.
  const Ptr<JingJieOneData> realm =
      XiuLianJingJie::GI()->getD(toInt(legion().getSumAvg()), JJEnum::修真, true, true);
  captions::show(m_oDZ_JJ, legion().getSumNum() > 0 ? realm->name : Text("无"));
}

void SLM_YWC_Info::showLegion(const char* toast, const Ptr<MapSL_JunTuan>& jt_d) {
  showToast(toast);
  // A reply without a legion leaves the present one in place, and the redraw then repeats the old
  // values.
  if (jt_d) m_oRC->m_oJT_D = jt_d;
  FlushL();
}

void SLM_YWC_Info::askToRecruit() {
  // The limit is worked out from the present record and legion, so it follows earlier recruiting.
  // The slider ends at this limit or at kMostAtOnce, whichever is smaller.
  const int limit = MapSL_JunTuan::getCanZhaoShouNum(*m_oRC->m_oRes, Manage::getKaS(), legion());
  UIManage::GI()->ShowConfirmWin(
      "从领地空闲人口中招收弟子，他们将从最初的炼气一重天开始修炼，总人数最多为领地人口上限的33%，"
      "请选择要招收的人数（招收后将无法恢复）",
      [self = Ref(this)] {
        if (self) self->recruit(ConfirmWin::GI()->getSliderNum());
      },
      {.showsSlider = true,
       .sliderMax = std::min(MapSL_JunTuan::kMostAtOnce, limit),
       .sliderUnit = "人"});
}

void SLM_YWC_Info::recruit(int num) {
  WS_SLM_JT_ZhaoShouC ask;
  ask.num = num;
  const auto done = [this](const WS_SLM_JT_ZhaoShouRC& reply) {
    // Recruits come from the idle people, so the new abode record must be in place before
    // showLegion redraws that figure.
    if (reply.res) m_oRC->m_oRes = reply.res;
    showLegion("招收成功", reply.jt_d);
  };
  request(kSLM_JT_ZhaoShou, ask, done, {.owner = this});
}

void SLM_YWC_Info::switchAura() {
  WS_SLM_JT_SetJoinBattleC ask;
  // Sends the opposite of the state now known. Nothing is changed locally, so a failed request
  // leaves the caption as it was.
  ask.b = !legion().isJoinBattle;
  request(kSLM_JT_SetJoinBattle, ask,
          [this](const auto& reply) { showLegion("设置成功", reply.jt_d); }, {.owner = this});
}

void SLM_YWC_Info::switchTraining() {
  WS_SLM_JT_SetAutoFlushC ask;
  // Here true asks for a pause, since the flag sent is the negative isUnAutoFlush.
  ask.b = !legion().isUnAutoFlush;
  request(kSLM_JT_SetAutoFlush, ask,
          [this](const auto& reply) { showLegion("设置成功", reply.jt_d); }, {.owner = this});
}

// Groups are keyed by their index as text. A group that doesn't exist counts as 0, which is what a
// row shows once its last disciples are dismissed.
int SLM_YWC_Info::sizeOfGroup(int idx) const {
  const Ptr<MapSL_JunTuanOne> group = legion().dicJunTuan.get(toText(idx));
  return group ? group->num : 0;
}

void SLM_YWC_Info::listRealms() {
  const Ptr<SimpleSelWinD> list = New;
  list->title = "遣散弟子";
  list->colName = {"境界", "人数"};
  list->ClickText = "选择";
  // Texts and values go into two parallel lists, so each row must be added to both, in the same
  // order; the value comes back through getGo() when the row is tapped.
  for (const auto& [key, num] : legion().getBigJJ_Num()) {
    const int realm = G_Fun::String2Int(key);
    list->sel_listD.add({XiuLianJingJie::GI()->realmWord(realm), headCount(num)});
    list->list_go.add(realm);
  }
  list->ClickCB4_Go = [self = Ref(this)](TF_ChangeOne* row) {
    if (self) self->listGroups(*row);
  };
  UIManage::GI()->ShowSimpleWin(list);
}

void SLM_YWC_Info::listGroups(TF_ChangeOne& realmRow) {
  // The row and its realm are remembered here because dismiss corrects this row's count later,
  // when the second list lies over it.
  m_pre_qs_one = &realmRow;
  last_click_idx = realmRow.getGo().get<int>();
  const Ptr<SimpleSelWinD> list = New;
  list->title = realmRow.getN() + "弟子";
  list->colName = {"!境界", "人数"};
  list->ClickText = "遣散";
  for (const Ptr<MapSL_JunTuanOne>& group : legion().getList4JJ(last_click_idx)) {
    list->sel_listD.add(
        {XiuLianJingJie::GI()->getSubJJ4Idx(group->idx)->name, headCount(group->num)});
    list->list_go.add(group);
  }
  list->ColCB4_Go = [self = Ref(this)](TF_ChangeOne* row) {
    if (!self) return;
    const auto group = row->getGo().get<Ptr<MapSL_JunTuanOne>>();
    // The group held by the row dates from when the list was made. Its size is therefore looked up
    // again by index, since a dismissal replaces the legion, while the average is still that of
    // the old group.
    UIManage::GI()->ShowExplainAt(*row->getNameL(), "说明",
                                  format("该境界的弟子一共有{1}人,平均修炼进度为{0}。",
                                         toInt(group->avg), self->sizeOfGroup(group->idx)));
  };
  list->ClickCB4_Go = [self = Ref(this)](TF_ChangeOne* row) {
    if (self) self->askToDismiss(*row, row->getGo().get<Ptr<MapSL_JunTuanOne>>()->idx);
  };
  UIManage::GI()->ShowSimpleWin(list, SimpleSelWin::getTop()->object());
}

void SLM_YWC_Info::askToDismiss(TF_ChangeOne& groupRow, int idx) {
  // Remembered so that dismiss can write the new count into this row.
  qs_one = &groupRow;
  UIManage::GI()->ShowConfirmWin(
      format("你确定要遣散【{0}】的弟子吗？该操作无法返回，并且这些弟子将不在返回到领地人口中，"
             "请选择要遣散的数量。",
             groupRow.getN()),
      [self = Ref(this), idx] {
        if (self) self->dismiss(idx, ConfirmWin::GI()->getSliderNum());
      },
      {.showsSlider = true,
       .sliderMax = std::clamp(sizeOfGroup(idx), 0, MapSL_JunTuan::kMostAtOnce),
       .sliderUnit = "人"});
}

void SLM_YWC_Info::dismiss(int idx, int num) {
  WS_SLM_JT_QianShanC ask;
  ask.jj_idx = idx;
  ask.num = num;
  const auto done = [this, idx](const WS_SLM_JT_QianShanRC& reply) {
    // Must come first, as the counts written below are read from the legion it stores.
    showLegion("遣散成功", reply.jt_d);
    // Either list may have been closed before the reply, so each row is updated only if it still
    // exists.
    if (qs_one) qs_one->setShow1(headCount(sizeOfGroup(idx)));
    if (m_pre_qs_one) {
      m_pre_qs_one->setShow1(headCount(legion().getBigJJ_Num().get(toText(last_click_idx))));
    }
  };
  request(kSLM_JT_QianShan, ask, done, {.owner = this});
}
