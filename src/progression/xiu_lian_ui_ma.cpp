#include "progression/xiu_lian_ui_ma.h"

#include "core/session.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/explains_data.h"
#include "data/goods_info_data.h"
#include "data/ui_fun.h"
#include "data/zx_pd_gen.h"
#include "engine/clock.h"
#include "engine/template.h"
#include "interact/character_win_input.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "ui/chat_window.h"
#include "ui/confirm_win.h"
#include "ui/main_screen/state_panel.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

const bool closesForStatusPanel = [] {
  CStateManage::opened.add(&XiuLianUI_Ma::Close);
  return true;
}();

Text trackName(const Text& kind) { return nameOf(cultivation::trackOf(kind)); }

double gainOfHours(double hours) {
  const cultivation::Effort effort{
      .turns = hours * HourClock::kSecondsOfAnHour / cultivation::kSecondsOfATurn,
      .rate = XiuLianUI_Ma::yj_rate * XiuLianUI_Ma::vip_rate};
  return cultivation::yieldOf(player(), player().m_sLastXiuLian, effort).gain;
}

void askPointsToSpend(const Text& kind, double gainOfAPoint) {
  UIManage::GI()->ShowConfirmWin(
      format("可使用行动力加速修炼（资质越高，功法越高，效果就更好），一点行动力可获得{0}{1}经验，"
             "请选择使用的次数。",
             G_Fun::StringNumToLength1(gainOfAPoint), trackName(kind)),
      [kind] { XiuLianUI_Ma::WS_FreeXL4XDL(false, kind, ConfirmWin::GI()->getSliderNum()); },
      {.showsSlider = true,
       .sliderMax = G_Fun::getRangeInt(1, 99, player().getXingDongLi()),
       .sliderUnit = "次"});
}

}  // namespace

XiuLianUI_Ma* ShowXiuLianWin() {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) return nullptr;
  // Beside the row of persons, so that it goes where the map's screen goes.
  Object* screen = spawn("progression/idle_cultivation", map->m_oNPCWin->parent());
  screen->setY(map->getNPC_PosY());
  XiuLianUI_Ma& window = screen->need<XiuLianUI_Ma>();
  window.init();
  return &window;
}

void XiuLianUI_Ma::Close() {
  if (m_sXiuLianUI_Ma) m_sXiuLianUI_Ma->Remove();
}

void XiuLianUI_Ma::init() {
  Close();
  m_sXiuLianUI_Ma = this;
  m_oQuickSpeed->setCB([this] { QuickSpeed(); });
  m_oSpeedUp->setCB([] { WS_FreeXL4XDL(true, player().m_sLastXiuLian, 1); });
  m_oProSP->setValue(0);
  part_ = Session::m_uChapterPart;
  cell_ = ExploreManage::GI()->getNowPosS();
  ExploreManage::GI()->m_oNPCWin->setActive(false);
  FlushUI();
}

void XiuLianUI_Ma::Remove() {
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->m_oNPCWin->setActive(true);
  object()->destroy();
}

void XiuLianUI_Ma::SetTime(int start, int now) {
  clock.set(start, now);
  m_fInitSum = clock.m_fSum;
  m_oProSP->setValue(clock.m_fSum);
  FlushUI();
}

void XiuLianUI_Ma::onUpdate() {
  if (!ManagePerson::GI()->m_oPlayerPD || Session::m_uChapterPart != part_) return Remove();
  // Who walks on wants to see the persons of the next place.
  if (ExploreManage::GI()->getNowPosS() != cell_) return BackMap();
  if (clock.advance(gameClock::realDelta())) {
    AddXiuLian();
    m_fInitSum = 0;
  }
  m_oProSP->setValue(clock.m_fSum);
}

void XiuLianUI_Ma::AddXiuLian() {
  M_PData& me = player();
  const Text& kind = me.m_sLastXiuLian;
  // An heir may have brought more than the cap, and keeps it.
  const double room = std::max(0.0, cultivation::capOf(me) - cultivation::experienceOf(me, kind));
  cultivation::addExperience(me, kind, std::min(room, gainOfHours(1 - m_fInitSum)));
  FlushUI();
}

void XiuLianUI_Ma::FlushUI() {
  FlushXiuLianValue();
  FlushYao();
  FlushWG();
  FlushTimeL();
}

void XiuLianUI_Ma::FlushXiuLianValue() {
  const Text& kind = player().m_sLastXiuLian;
  m_oXL_ValueL->setText(format("{0}：{1:F2} ({2:F2})", trackName(kind),
                               cultivation::experienceOf(player(), kind), gainOfHours(1)));
}

void XiuLianUI_Ma::FlushYao() {
  const auto pills = cultivation::speedPills(player(), player().m_sLastXiuLian);
  const bool hasPills = !pills.empty();
  m_oYaoL->setText(hasPills ? pills[0].name : Text("无"));
  m_oYaoLV_L->setText(hasPills ? player().m_dicGoodsNum[pills[0].key]->getLV_S() : Text(""));
  m_oYaoNumL->setText(hasPills ? format("{0:N1}", pills[0].count) : Text(""));
  const float levelX = m_oYaoL->object()->position().x + m_oYaoL->printedWidth() + 3;
  m_oYaoLV_L->object()->setX(levelX);
  m_oYaoNumL->object()->setX(levelX + m_oYaoLV_L->printedWidth() + 6);
}

void XiuLianUI_Ma::FlushWG() {
  const Ptr<PDWuGongData> art = player().GetEquipWuGong4Bag(player().m_sLastXiuLian);
  m_oWG_L->setText(art ? art->lsName : Text("无"));
}

void XiuLianUI_Ma::FlushTimeL() { m_oTimeL->setText(clock.caption()); }

void XiuLianUI_Ma::QuickSpeed() {
  const Text word = trackName(player().m_sLastXiuLian);
  Ptr<ShowTagExplain> sources = New;
  sources->n = word;
  cultivation::explainHour(player(), player().m_sLastXiuLian, sources);
  // In the upper world the server's rate is that of the realm.
  const char* rate = SeverInfo::GI().isYJ() ? "最终值(异界)" : "最终值(境界)";
  if (yj_rate != 1) ZX_PD_Gen::AddOneExplain(sources, rate, yj_rate * 100, true);
  if (vip_rate != 1) ZX_PD_Gen::AddOneExplain(sources, "最终值(Vip)", vip_rate * 100, true);
  sources->num = gainOfHours(1);  // counts whole points, as the label beside it does
  CharacterWinLabelClick::ShowExplainWin(
      *m_oQuickSpeed->object()->below<Label>(),
      {word, format("这里是{0}速度的来源说明（每5秒）。", word), "说明", sources->GetAddS2()});
}

void XiuLianUI_Ma::WS_FreeXL4XDL(bool isPre, const Text& type, int num) {
  WS_FreeXL4XDL_C ask;
  ask.num = num;
  ask.type = type;
  ask.isPre = isPre;
  request(kFreeXL4XDL, ask, [isPre, type](const WS_FreeXL4XDL_RC& reply) {
    if (isPre) return askPointsToSpend(type, reply.add_num);
    showToast("加速成功");
    if (Ref<XiuLianUI_Ma> screen = GI()) screen->FlushUI();
  });
}

void XiuLianUI_Ma::BackMap() {
  ChatWindow::addText(ChatWindow::getEnterPlaceS("你选择四处逛逛，不过修炼仍然会自动进行。"));
  const Ptr<M_PData> me = ManagePerson::GI()->m_oPlayerPD;
  for (const auto& [place, worn] : me->m_dicPDED) {
    const Ptr<GoodsInfoData> piece = worn ? worn->getGID(me) : nullptr;
    if (!piece || !piece->gi_id || piece->NaiJiu != 0) continue;
    const Ptr<explainsData> entry = worn->toED(me);
    ChatWindow::addText(UI_Fun::yellow, format("你注意到，{0}的耐久为0，恐怕已无法正常使用。",
                                               entry ? entry->name : worn->lsName));
  }
  Remove();
}

void XiuLianBackMap::onClick() {
  if (Ref<XiuLianUI_Ma> screen = XiuLianUI_Ma::GI()) screen->BackMap();
}
