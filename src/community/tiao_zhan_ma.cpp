#include "community/tiao_zhan_ma.h"

#include <cstdlib>

#include "activities/fs_ma.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "net/protocol/duel_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

TiaoZhanMa* ShowYueZhanWin(int ft, int rank, int waitSeconds) {
  return openWindow<TiaoZhanMa>({.file = "community/duel_appointment"},
                                [&](TiaoZhanMa& w) { w.Init(ft, rank, waitSeconds); });
}

void TiaoZhanMa::Init(int ft, int rank, int waitSeconds) {
  m_oRules->setCB([this] { showRules(); });
  m_oStart->setCB([this] { waitT > 0 ? QuXiaoClick() : StartClick(); });
  m_oZhanLiL->setText(toText(ft));
  m_oRankL->setText(rank == 0 ? Text("无") : toText(rank));
  showLive(m_oLS_L, [] { return toText(toInt(player().getGoodsNum("灵石"))); });
  Flush(waitSeconds);
}

void TiaoZhanMa::Flush(int t) {
  waitT = t;
  m_oTimeL->object()->parent()->setActive(t > 0);
  m_oTimeL->setText(toText(t) + "秒");
  m_oStart->object()->needBelow<Label>().setText(t > 0 ? "取消约战" : "开始约战");
}

void TiaoZhanMa::StartClick() {
  FS_Ma::confirm("约战以武会友，将消耗1个灵石作为手续费，战斗结果不再有奖励，你确定要约战么？",
                 false, [self = Ref(this)] {
                   if (self) self->post();
                 });
}

void TiaoZhanMa::QuXiaoClick() {
  FS_Ma::confirm("你确定要取消约战么？", false, [self = Ref(this)] {
    if (self) self->withdraw();
  });
}

void TiaoZhanMa::post() {
  WS_FreeHD_YueZhanC ask;
  ask.is_ld = m_oLD->value;
  request(kFreeHD_YueZhan, ask, [isDebate = ask.is_ld](const WS_FreeHD_YueZhanRC& reply) {
    if (const Ref<TiaoZhanMa> window = GI()) window->Flush(reply.wait_t);
    FS_Ma::WS_YueZhan(std::atoi(Manage::m_sID.c_str()), false, isDebate);
    showToast("约战成功。");
  });
}

void TiaoZhanMa::withdraw() {
  request(kFreeHD_YueZhan_QX, {}, [] {
    if (const Ref<TiaoZhanMa> window = GI()) window->Flush(0);
    showToast("取消成功。");
  });
}

void TiaoZhanMa::showRules() {
  const Ptr<explainsData> rules = ME::ManageExplains::GI()->getExplainByName("挑战规则");
  UIManage::GI()->ShowExplainAt(m_oRules->object()->needBelow<Label>(), rules->name, rules->explain,
                                {.type = rules->type});
}
