#include "activities/fs_li_lian_ma.h"

#include <algorithm>

#include "activities/fs_ma.h"
#include "activities/li_lian_ma.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/confirm_win.h"
#include "ui/live_text.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kTrialModeSetting = "FS_LiLianMa_LastType";
constexpr const char* kEnterMode = "进入";

Text trialPageSetting() { return Session::m_sID + "_FS_LiLianMa_P"; }
Text otherTrialMode(const Text& mode) { return mode == kEnterMode ? "详情" : kEnterMode; }
List<Text> worldPages() { return {"人界", "仙界", "魔界"}; }

List<Text> realmPages() {
  List<Text> pages = New;
  for (const int realm : ME::ManageExplains::GI()->getJJ_List()) {
    pages.add(XiuLianJingJie::GI()->getJJ4Idx(realm)->name.sub(0, 2));
  }
  return pages;
}

Text advisedRealmOf(const FuBenOne_D& trial) {
  const auto realm = XiuLianJingJie::GI()->getD(trial.jingjie, JJEnum::修真, false, true);
  return realm ? format("[{0}]{1}[-]", realm->color, realm->name) : Text("");
}

Text sweepCostText(const FuBenOne_D& trial) {
  if (!trial.costName) return "1行动力";
  List<Text> parts = New;
  for (int i = 0; i < trial.costName.count(); ++i) {
    parts.add(format("{0}个{1}", trial.costNum.get(i), trial.costName[i]));
  }
  return join(parts, "，");
}

}  // namespace

void FS_LiLianOne::SetD(const Text& name, const Text& realm, bool isCity, bool hasPage) {
  m_oNameL->setText(name);
  m_oJinJieL->setText(realm);
  m_oSD_C->object()->setActive(!isCity);
  m_oZB_C->object()->setActive(isCity && hasPage);
  if (!isCity || hasPage) return;
  for (const Ref<BtnC>& alone : {m_oC, m_oXQ_C}) {
    alone->object()->setX(m_oSD_C->object()->position().x);
  }
}

void FS_LiLianOne::setType(const Text& type) {
  m_oC->object()->setActive(type == kEnterMode);
  m_oXQ_C->object()->setActive(type != kEnterMode);
}

void FS_LiLianMa::init(int freeSweeps, bool isWH) {
  const auto& settings = MS::ManageSetting::GI();
  m_bIsWH = isWH;
  sdNum = freeSweeps;
  if (const Text mode = settings.GetString(kTrialModeSetting); !mode.empty()) type = mode;
  if (const Text page = settings.GetString(trialPageSetting()); !page.empty()) nowP = page;
  const List<Text> pages = isWH ? realmPages() : worldPages();
  if (realmPages().has(nowP) != isWH) nowP = pages[0];
  if (pages.has(nowP)) nowJieS = nowP;
  addTabs(pages);
  m_oType->setCB([this] { ChangeType(); });
  for (Object* one : {m_oType->object(), m_oClose.get(), m_oRightTopL->object()}) {
    one->setActive(!isWH);
  }
  m_oElementsNote->setActive(isWH);
  init4Base();
  showLive(m_oRightTopL, [this] {
    return sdNum >= 1 ? format("扫荡次数:{0}", sdNum)
                      : format("行动力:{0}", player().getXingDongLi());
  });
  Flush();
}

void FS_LiLianMa::addTabs(const List<Text>& pages) {
  constexpr int kPerLine = 5;
  constexpr float kWidth = 660, kGap = 12, kHeight = 72;
  const int columns = std::min(kPerLine, pages.count());
  const float step = kWidth / float(columns), top = pages.count() > columns ? kHeight + kGap : 0;
  const G_Fun::RowPlaces places{{(step - kWidth) / 2, top}, kHeight + kGap, columns, step};
  for (const Text& page : pages) {
    Object& tab = G_Fun::addRow(tabs_, m_oTab, m_oTabs, places);
    tab.name = page;
    tab.needBelow<Label>().setText(page);
    tab.need<Sprite>().setSize(step - kGap, kHeight);
    tab.need<BtnC>().setCB([this, page] { SelP(page); });
  }
}

void FS_LiLianMa::SelP(const Text& page) {
  nowJieS = page;
  setP(page);
}

void FS_LiLianMa::setP(const Text& page) {
  nowP = page;
  Flush();
}

void FS_LiLianMa::Back() {
  if (m_bIsWH) Remove();
  else setP(nowJieS);
}

void FS_LiLianMa::Flush() {
  m_oTitleL->setText(m_bIsWH ? nowP + "期" : nowP);
  MS::ManageSetting::GI().SetString(trialPageSetting(), nowP);
  m_oBack->setActive(m_bIsWH || !worldPages().has(nowP));
  for (const Ref<Object>& tab : tabs_) tab->need<Button>().setChosen(tab->name == nowP);
  showPage<FS_LiLianOne>(
      1, FuBenD_Ma::GI()->getP_ListD(nowP),
      [this](FS_LiLianOne& row, const Ptr<FuBenOne_D>& trial) { fillRow(row, trial); });
  flushType();
}

void FS_LiLianMa::fillRow(FS_LiLianOne& row, const Ptr<FuBenOne_D>& trial) {
  Text name = trial->name;
  const bool hasPage = bool(FuBenD_Ma::GI()->getP_ListD(name));
  row.m_oTile->setSprite(m_bIsWH ? name.sub(0, 1) : name);
  if (m_bIsWH) name = UI_Fun::getUILabelString(WuXingData::getWH_Color(name.sub(0, 1)), name);
  row.SetD(name, advisedRealmOf(*trial), m_bIsWH || trial->isCity, hasPage);
  if (const Text cost = trial->costName.get(0)) {
    row.m_oCostL->setText(cost + " " + toText(trial->costNum.get(0)));
  }
  row.m_oC->setCB([trial] { LiLianMa::EnterFuBen(*trial); });
  row.m_oXQ_C->setCB([trial] { ShowTrialPopup(trial, CW_TypeEnum::副本); });
  row.m_oZB_C->setCB([this, trial] { setP(trial->name); });
  row.m_oSD_C->setCB([this, trial] { askToSweep(*trial); });
}

void FS_LiLianMa::onNewDay() {
  request(kFreeFB_FB_Info, {}, [this](const auto& reply) { sdNum = reply.sdNum; },
          {.owner = this, .showWait = false});
}

void FS_LiLianMa::ChangeType() {
  type = otherTrialMode(type);
  flushType();
}

void FS_LiLianMa::flushType() {
  for (const Ref<Object>& row : listP) row->need<FS_LiLianOne>().setType(type);
  m_oType->object()->needBelow<Label>().setText(otherTrialMode(type));
  MS::ManageSetting::GI().SetString(kTrialModeSetting, type);
}

void FS_LiLianMa::askToSweep(const FuBenOne_D& trial) {
  if (sdNum >= 1) return sweep(trial.id, 1);
  UIManage::GI()->ShowConfirmWin(
      format("扫荡一次副本将消耗{0}，请选择你要扫荡的次数。", sweepCostText(trial)),
      [self = Ref(this), id = trial.id] {
        if (self) self->sweep(id, ConfirmWin::GI()->getSliderNum());
      },
      {.showsSlider = true, .sliderMax = player().getXingDongLi()});
}

void FS_LiLianMa::sweep(const Text& id, int times) {
  WS_FreeFB_SaoDangC ask;
  ask.id = G_Fun::String2Int(id);
  ask.sd_times = times;
  request(kFreeFB_SaoDang, ask, [this] { --sdNum; }, {.owner = this, .ownSaveKind = true});
}

void ShowFS_LiLianWin(int freeSweeps, bool isWH) {
  if (Ref<FS_LiLianMa> old = FS_LiLianMa::GI()) old->Remove();
  openWindow<FS_LiLianMa>({.file = "activities/trial_list"},
                          [&](FS_LiLianMa& w) { w.init(freeSweeps, isWH); });
}

void FS_Ma::WS_FreeFB_FB_Info(bool isWh) {
  isWH_LL = isWh;
  request(kFreeFB_FB_Info, [isWh](const auto& reply) { ShowFS_LiLianWin(reply.sdNum, isWh); });
}
