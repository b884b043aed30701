#include "minigames/kuang_ma.h"

#include <algorithm>

#include "core/random.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "engine/tween.h"
#include "minigames/quan_manage.h"
#include "net/protocol/gather_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

// The mine of the story answers on the device.
namespace Qox::FreeWK {
namespace {

Ptr<WS_WK_StartRC> WS_WK_Start(const NoBody&) {
  Ptr<WS_WK_StartRC> reply = New;
  reply->isSuc = player().m_uXingDongLi > 0;
  if (!reply->isSuc) {
    reply->tips = "行动力不足";
    return reply;
  }
  reply->dic = mining::drawOres({{KuangE::石头, 140}, {KuangE::铜矿, 50}, {KuangE::白晶石, 45}});
  XiuLianManage::GI()->subXDL();
  return reply;
}

Ptr<WS_WK_OverRC> WS_WK_Over(const WS_WK_OverC& ask) {
  for (const auto& [kind, count] : ask.dic) {
    if (!mining::isPaid(kind)) continue;
    player().addGoods4Bag(kind, count);
    showToast(format("你获得了{0}个{1}。", count, kind));
  }
  Ptr<WS_WK_OverRC> reply = New;
  reply->isSuc = true;
  return reply;
}

}  // namespace
}  // namespace Qox::FreeWK

namespace {

constexpr int kOreSlots = 16;

Vec2 placeOfOreSlot(int slot) { return {float(slot % 4 * 150 - 225), float(slot / 4 * 125 - 420)}; }

bool addMineButton(const char* tag, void (KuangMa::*action)()) {
  return BtnC::addAction(tag, [action](BtnC&) {
    if (Ref<KuangMa> mine = KuangMa::GI()) (mine.get()->*action)();
  });
}

const bool mineButtonsKnown =
    addMineButton("开采开始", &KuangMa::ClickStart) && addMineButton("自动开采", &KuangMa::Auto);

}  // namespace

KuangMa* ShowWK_Win() {
  return openWindow<KuangMa>({.file = "minigames/mine", .place = WindowKind::Normal},
                             [](KuangMa& mine) { mine.init(); });
}

void KuangMa::init() {
  m_oShuoMingC->setCB([this] { ShuoMing(); });
  showPlaying(false);
  showCounts();
}

void KuangMa::ShuoMing() {
  UIManage::GI()->ShowExplain(
      m_oShuoMingC->object()->worldPosition(), {160, 64}, "挖矿说明",
      "挖矿过程中会出现矿石，第一次点击矿石将出现光圈，光圈与内圈即将重合的时候点击第二次才算采集成功。"
      "另外石头并没有价值。",
      {.type = "说明"});
}

void KuangMa::ClickStart() {
  request(kWK_Start, [this](const WS_WK_StartRC& reply) { begin(reply.dic); },
          {.owner = this, .inStory = Qox::FreeWK::WS_WK_Start});
}

void KuangMa::begin(const Dic<Text, int>& run) {
  listE = mining::shuffledOres(run);
  m_dicNumL = New;
  showPlaying(true);
  showCounts();
  if (listE.empty()) end();
  else delay(mining::kFirstOreAfter, [this] { CreateOne(); });
}

void KuangMa::CreateOne() {
  List<int> free = New;
  for (int slot = 0; slot < kOreSlots; ++slot) free.add(slot);
  for (const Ref<KuangOne>& ore : koList) free.remove(ore->idx);
  if (!free.empty()) {
    const int slot = free[chance::next(0, free.count())];
    Object* made = Object::copy(m_oKuangOne, object());
    made->setPosition(placeOfOreSlot(slot));
    KuangOne& ore = made->need<KuangOne>();
    ore.Init(nameOf(listE.first()), slot);
    koList.add(&ore);
    listE.removeAt(0);
    showCounts();
  }
  if (listE.empty()) delay(mining::kEndAfter, [this] { end(); });
  else delay(mining::kBetweenOres, [this] { CreateOne(); });
}

void KuangMa::end() {
  if (!koList.empty()) {
    delay(0.1f, [this] { end(); });
    return;
  }
  WS_WK_OverC ask;
  ask.dic = m_dicNumL.copy();
  const auto idle = [this] { showPlaying(false); };
  request(kWK_Over, ask, idle,
          {.owner = this,
           .refused = [idle](const WS_WK_OverRC&) { idle(); },
           .unanswered = idle,
           .inStory = Qox::FreeWK::WS_WK_Over});
}

void KuangMa::Auto() {
  const auto dig = [self = Ref(this)] {
    if (!self) return;
    WS_WK_AutoC ask;
    ask.times = ConfirmWin::GI()->getSliderNum();
    request(kWK_Auto, ask, [self] { self->showPlayer(); }, {.owner = self.get()});
  };
  UIManage::GI()->ShowConfirmWin(
      "请选择你要自动挖矿的次数，该功能需拥有月卡并且一次将额外花费一个灵石。", dig,
      {.showsSlider = true,
       .sliderMax = std::clamp(player().getXingDongLi(), 1, 10),
       .sliderUnit = "次"});
}

void KuangMa::Remove() {
  if (Manage::isStory()) XiuLianManage::GI()->CheckXDL(false);
  TopWinBase::Remove();
}

void KuangMa::AddOne(const Text& s) {
  ++m_dicNumL.need(s);
  showCounts();
}

void KuangMa::RemoveKuang(KuangOne* o) { koList.remove(o); }

void KuangMa::showPlaying(bool isPlaying) {
  m_oDownP->setActive(isPlaying);
  // What has been dug is lost when the window closes, so only its button does that.
  m_oClose->need<TouchArea>().esc = !isPlaying;
  m_oClickStart->setActive(!isPlaying);
  m_oShuoMingC->object()->setActive(!isPlaying);
  m_oAutoC->setActive(!isPlaying && !Manage::isStory());
  showPlayer();
}

void KuangMa::showPlayer() {
  m_oRightTopL->setText("行动力:" + toText(player().getXingDongLi()));
  m_oRightDownL->setText("挖矿等级:" + toText(player().getZM_SK_LV("挖矿")));
}

void KuangMa::showCounts() {
  m_oNumL->setText("剩余个数：" + toText(listE.count()));
  for (int kind = 0; kind <= int(KuangE::珍珠云母); ++kind) {
    const Text name = nameOf(KuangE(kind));
    const int count = m_dicNumL.get(name);
    m_listCountL[kind]->setText(name + "x" + toText(count));
    m_listCountL[kind]->setColour(count > 0 && mining::isPaid(name) ? palette::gold
                                                                    : palette::quiet);
  }
  int gems = 0;
  for (const auto& [name, count] : m_dicNumL) gems += mining::isGem(name) ? count : 0;
  m_listCountL.last()->setText("宝石x" + toText(gems));
  m_listCountL.last()->setColour(gems > 0 ? palette::violet : palette::quiet);
}

void KuangOne::Init(const Text& kind, int slot) {
  ksName = kind;
  idx = slot;
  m_oSp->setSprite(mining::isGem(kind) ? Text("宝石") : kind);
  m_oSp->grade = m_oSp->sprite;  // a tile, coloured by the ore's name
  if (!mining::isPaid(kind)) m_oSp->object()->alpha = 0.45f;
  object()->setScale({0, 0});
  delay(0.1f, [this] {
    Tween::scale(object(), {1, 1}, 0.3f, [this] { Show(); })->ease = Tween::Linear;
  });
}

void KuangOne::Show() {
  isCanClick = true;
  delay(1, [this] {
    if (!isClick) end();
  });
}

void KuangOne::onClick() {
  if (isClick || !isCanClick) return;
  isClick = true;
  QuanManage::GI()->createQuan4Kuang(object(), [this](bool isHit) { isHit ? Click() : end(); });
}

void KuangOne::Click() {
  object()->above<KuangMa>()->AddOne(ksName);
  Tween::alpha(object(), 0, 0.35f, [this] { Remove(); });
}

void KuangOne::end() {
  isCanClick = false;
  Tween::scale(object(), {0, 0}, 0.3f, [this] { Remove(); })->ease = Tween::Linear;
}

void KuangOne::Remove() {
  object()->above<KuangMa>()->RemoveKuang(this);
  object()->destroy();
}
