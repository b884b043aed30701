#include "community/contests/bw_rank_ma.h"

#include <ctime>

#include "activities/fs_ma.h"
#include "battle/replays.h"
#include "community/contests/bw_rank_ui_ma.h"
#include "community/contests/contest_windows.h"
#include "community/page_request.h"
#include "community/rules/contest_rules.h"
#include "community/rules/total_rank.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/explains_data.h"
#include "data/manage_explains.h"
#include "net/protocol/contest_messages.h"
#include "net/request.h"
#include "trade/rules/ed_cs.h"
#include "trade/trade_dialogs.h"
#include "ui/chat_window.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

void BW_Rank_Ma::WS_FreeRK_FT_List(int page, bool isInit, int idx, int zm_id) {
  WS_FreePK_GetBiWuRankC ask;
  ask.page = page;
  ask.needMy = isInit;
  ask.idx = idx;
  ask.zm_id = zm_id;
  requestPage(kFreePK_GetBiWuRank, ask, ShowBW_RankWin, BW_Rank_UI_Ma::GI());
}

void BW_Rank_Ma::WS_FreePK_GetBiWuZJ(int id, int page, const Text& nick) {
  WS_FreePK_GetBiWuZJ_C ask;
  ask.id = id;
  ask.page = page;
  ask.nick = nick;
  requestPage(kFreePK_GetBiWuZJ, ask, ShowZJ_RankWin, ZJ_Rank_UI_Ma::GI());
}

void BW_Rank_Ma::WS_FreePK_GetBiWuZJ_Rec(int id, int idx) {
  // The list is hidden already, as the records' from-object.
  const Ref<ZJ_Rank_UI_Ma> records = ZJ_Rank_UI_Ma::GI();
  const auto hide = [records] {
    if (records) records->Hide();
  };
  const auto showAgain = [records] {
    if (records) records->Show();
  };
  replays::showKept(id, idx, {.hide = hide, .showAgain = showAgain});
}

void BW_Rank_Ma::WS_FreePK_GetBiWuJiangLi() { request(kFreePK_GetBiWuJiangLi, nullptr); }

void BW_Rank_Ma::WS_FreePK_BiWuBaoMing(int idx, const Text& type) {
  const Text question = type == contestRules::kSummitType ? "报名比试将花费{0}灵石，你确定么？"
                        : type.empty() ? "报名比武将花费{0}灵石，你确定么？"
                                       : "报名论道将花费{0}灵石，你确定么？在设定中可以完善人物。";
  FS_Ma::confirm(format(question, contestRules::kEntryFee), false, [idx, type] {
    WS_FreePK_BiWuBaoMingC ask;
    ask.idx = idx;
    ask.type = type;
    request(kFreePK_BiWuBaoMing, ask, [] { showToast("报名成功，请在预定时间前来比试。"); });
  });
}

void BW_Rank_Ma::WS_FreePK_BiWuBaoMing4ZM() {
  FS_Ma::confirm("你确定要报名参与本次宗门战么？需注意只有宗主或副宗主可以报名。", false, [] {
    request(kFreePK_BiWuBaoMing4ZM, [] { showToast("报名成功，可以在世界-宗门排行中查看"); });
  });
}

void BW_Rank_Ma::WS_FreePK_BiWuPiPai(const Text& type) {
  WS_FreePK_BiWuPiPaiC ask;
  ask.type = type;
  request(kFreePK_BiWuPiPai, ask, [] { WS_FreePK_BiWuPiPaiTime(true); });
}

void BW_Rank_Ma::WS_FreePK_BiWuPiPaiTime(bool isInit) {
  WS_FreePK_BiWuPiPaiTimeC ask;
  ask.isInit = isInit;
  const auto done = [](const WS_FreePK_BiWuPiPaiTimeRC& reply) {
    if (!reply.isOver) ShowPiPeiWin(reply);
  };
  // He has lost his place, as at the week's end. Polling on would only repeat the refusal.
  const auto refused = [](const auto&) {
    if (const Ref<BW_PiPei_UI_Ma> queue = BW_PiPei_UI_Ma::GI()) queue->Remove();
  };
  request(kFreePK_BiWuPiPaiTime, ask, done, {.owner = BW_PiPei_UI_Ma::GI(), .refused = refused});
}

void BW_Rank_Ma::WS_LD_PD_List() {
  request(kLD_PD_List, ShowLD_Setting, {.owner = BW_LD_Setting::GI()});
}

void BW_Rank_Ma::WS_XK_GetDaoLing() {
  request(kXK_GetDaoLing, [](const WS_XK_GetDaoLingRC& reply) {
    const std::tm birth = G_Fun::getDT_ByInt(reply.birthT);
    char date[64];
    std::strftime(date, sizeof date, "%y年%m月%d日%H点%M分", &birth);
    const Ptr<TotalRankOneD> group = TotalRank::GI().getIdxD(reply.idx);
    const Text ending = group ? format("可以在【{0}界石】处报名比试。", group->name)
                              : Text("你还太年轻了，无法参与比试。");
    ChatWindow::addText(ChatWindow::getRoleSayS(
        "虚空老人", format("这位道友你于公元历{0}诞生于此世间，道龄为{1:N1}年，{2}", Text(date),
                           reply.year, ending)));
  });
}

void BW_Rank_Ma::WS_XK_GetScore(const Text& idx) {
  WS_XK_GetScoreC ask;
  ask.idx = idx;
  request(kXK_GetScore, ask, [idx](const WS_XK_GetScoreRC& reply) {
    if (SimpleSelWin::getTop() || !UIManage::GI()) return;
    m_uNowXK_Score = reply.score;
    const Ptr<SimpleSelWinD> list = newGoodsList(contestRules::purseName(idx) + "积分", "所需积分");
    list->m_oLeftL = format("积分:{0}", reply.score);
    list->ClickText = "兑换";
    list->ClickCB = ChooseXK_BuyScore;
    for (const Ptr<explainsData>& e : ED_CS::getList4XK_Idx(idx)) {
      if (e->Score4XK_Num > 0) addGoodsRow(*list, *e, e->Score4XK_Num);
    }
    UIManage::GI()->ShowSimpleWin(list);
  });
}

void BW_Rank_Ma::ChooseXK_BuyScore(const Text& name) {
  const int price = ME::ManageExplains::GI()->getExplainByName(name)->Score4XK_Num;
  const Text question = format("兑换一个{0}需要{1}积分，你目前拥有{2}积分，请选择要兑换的数量。",
                               name, price, m_uNowXK_Score);
  ShowCountWin(question, G_Fun::getRangeInt(1, 99, m_uNowXK_Score / price), [name](int count) {
    WS_XK_Buy4ScoreC ask;
    ask.name = name;
    ask.num = count;
    request(kXK_Buy4Score, ask, [](const WS_XK_Buy4ScoreRC& reply) {
      showToast("兑换成功");
      m_uNowXK_Score = reply.score;
      if (const Ref<SimpleSelWin> list = SimpleSelWin::getTop()) {
        list->setLeftL(format("积分:{0}", reply.score));
      }
    });
  });
}
