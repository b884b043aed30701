#include "trade/jing_ji_win.h"

#include "activities/fs_ma.h"
#include "data/manage_explains.h"
#include "net/protocol/goods_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/explain_entry.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

JingJiWin* showJingJiWin(const WS_EC_GetInfoRC& reply) {
  return openWindow<JingJiWin>({.file = "trade/stone_store"}, [&](JingJiWin& w) { w.init(reply); });
}

void JingJiWin::init(const WS_EC_GetInfoRC& reply) {
  m_oC_PM->setCB([this] { ClickShow("拍卖灵石", *m_oPM); });
  m_oC_XY->setCB([this] { ClickShow("仙玉灵石", *m_oXY); });
  m_oC_PM_LQ->setCB([this] { claim("拍卖"); });
  m_oC_XY_LQ->setCB([this] { claim("仙玉"); });
  showLive(m_oPD_LS_NumL, [] { return format("灵石:{0}", toInt(player().getLS_Num())); });
  Flush(reply);
}

void JingJiWin::Flush(const WS_EC_GetInfoRC& reply) {
  m_oJingJiZhiShuL->setText(format("经济指数:{0:N1} ({1})", reply.jj_zhishu, reply.pm_pd_count));
  m_oPM_SaveL->setText(format("拍:{0:N1}", reply.un_get_pm_ls));
  m_oXY_SaveL->setText(format("仙:{0}", toInt(reply.un_get_xy_ls)));
  m_oPM_DayL->setText(format("今日可领取:{0}", toInt(reply.pm_ls)));
  m_oXY_SumL->setText(format("总共可领取:{0}", reply.xy_ls));
  m_oC_PM_LQ->object()->need<Button>().setFaded(toInt(reply.pm_ls) == 0);
  m_oC_XY_LQ->object()->need<Button>().setFaded(reply.xy_ls == 0);
}

void JingJiWin::ClickShow(const Text& name, const Label& beside) { explainEntry(name, beside); }

void JingJiWin::claim(const Text& side) {
  WS_EC_GetLS_C ask;
  ask.type = side;
  request(kEC_GetLS, ask, [] { FS_Ma::WS_EC_GetInfo(); }, {.owner = this});
}
