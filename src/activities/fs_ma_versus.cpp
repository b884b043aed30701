// Sparring, duels, the daily challenge and its score shop.
#include <algorithm>

#include "activities/fs_ma.h"
#include "community/chat_win.h"
#include "community/rank_requests.h"
#include "community/tiao_zhan_ma.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/duel_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/rules/ed_cs.h"
#include "trade/trade_dialogs.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/win_click_show.h"

namespace {

Text challengeScoreLabel() { return "积分:" + toText(FS_Ma::m_uTZ_Score); }

void showOpponent(const Ptr<HD_PD_TZ_D>& opponent) {
  const auto about = make<CharacterOne_D>();
  about->name = opponent->name;
  about->explain =
      format("该人物总战斗力为{0}，每天只可以挑战一次，胜利后会获得积分奖励。", opponent->FT);
  about->isUnShowXiuWei = true;
  about->AddMCA({"查看详情", "开始挑战"}, [opponent](const Text& button, Ref<CharacterWin> popup) {
    const int id = opponent->pd_id;
    if (button == "查看详情") return F_Rank_Ma::WS_FreeRK_One_PD_Info(id);
    FS_Ma::confirm(
        format("你确定要挑战{0}吗？一天只能挑战一次。挑战人物的难度将会随着游玩时间增加，"
               "如果觉得较难可以选择切磋。",
               opponent->name),
        false, [id] { FS_Ma::WS_FreeHD_TiaoZhan(id); });
    if (popup) popup->startRemove();
  });
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(about));
}

void askHowManyForScore(const Text& name) {
  const Ptr<TZ_ScoreD> offer = ED_CS::getTZ_Score(name);
  const int score = FS_Ma::m_uTZ_Score;
  UIManage::GI()->ShowConfirmWin(
      format("你拥有{0}积分，兑换一个{1}需要{2}积分，请选择要兑换的个数。", score, name,
             offer->score),
      [name] { FS_Ma::WS_FreeHD_TZ_Buy(name, ConfirmWin::GI()->getSliderNum()); },
      {.okCaption = "兑换",
       .showsSlider = true,
       .sliderMax = std::clamp(score / offer->score, 1, 99)});
}

void showScoreCategory(const Text& category) {
  const Ptr<SimpleSelWinD> list = newGoodsList(category, "所需积分");
  list->m_oLeftL = challengeScoreLabel();
  for (const Ptr<TZ_ScoreD>& offer : ED_CS::getTZ_ScoreList()[category]) {
    list->sel_listD.add({offer->name, toText(offer->score)});
  }
  list->ClickCB = askHowManyForScore;
  const Ref<SimpleSelWin> from = SimpleSelWin::getTop();
  UIManage::GI()->ShowSimpleWin(list, from ? from->object() : nullptr);
}

}  // namespace

void FS_Ma::WS_QieCuo() {
  confirm("你确定要切磋么？这将消耗0.6行动力。", false, [] { request(kFreeHD_PK, {}, nullptr); });
}

void FS_Ma::WS_YueZhanWin(int rank) {
  request(kFreeHD_YueZhan_State, {}, [rank](const WS_FreeHD_YueZhan_StateRC& reply) {
    if (!reply.tips.empty()) showToast(reply.tips);
    ShowYueZhanWin(player().getTeamFT(), rank, reply.wait_t);
  });
}

void FS_Ma::WS_YueZhan(int id, bool isOther, bool is_ld) {
  WS_FreeHD_PK_C ask;
  ask.pk_type = WS_PK_Type::YueZhan;
  ask.pk_id = id;
  ask.isCreate = !isOther;
  ask.is_ld = is_ld;
  request(kFreeHD_PK, ask, [isOther](const WS_FreeHD_PK_RC& reply) {
    if (!Manage::GI()) return;
    if (isOther) return Manage::GI()->RemoveSubWin();
    if (reply.pk_type != WS_PK_Type::YueZhan) return;
    showToast("如有人挑战，将直接开始战斗");
    if (const Ref<TiaoZhanMa> window = TiaoZhanMa::GI()) window->Remove();
    ChatWinMaFS::SetInitToYZ();
    ShowChatWin4FS();
  });
}

void FS_Ma::WS_FreeHD_TiaoZhan_List() {
  request(kFreeHD_TiaoZhan_List, [](const WS_FreeHD_TiaoZhan_ListRC& reply) {
    const auto list = make<SimpleSelWinD>();
    list->title = "挑战";
    list->colName = {"名称", "战斗力"};
    list->ClickText = "选择";
    for (const Ptr<HD_PD_TZ_D>& one : reply.list) list->sel_listD.add({one->name, toText(one->FT)});
    list->ClickCB = [opponents = reply.list](const Text& name) {
      for (const Ptr<HD_PD_TZ_D>& one : opponents) {
        if (one->name == name) return showOpponent(one);
      }
    };
    if (const Ref<UIManage> ui = UIManage::GI()) ui->ShowSimpleWin(list);
  });
}

void FS_Ma::WS_FreeHD_TiaoZhan(int id) {
  WS_FreeHD_TiaoZhanC ask;
  ask.id = id;
  request(kFreeHD_TiaoZhan, ask, nullptr);
}

void FS_Ma::WS_FreeHD_TZ_ScoreInfo() {
  request(kFreeHD_TZ_ScoreInfo, [](const WS_FreeHD_TZ_ScoreInfoRC& reply) {
    m_uTZ_Score = reply.score;
    const auto list = make<SimpleSelWinD>();
    list->title = "积分商城";
    list->m_oLeftL = challengeScoreLabel();
    list->colName = {"名称", "个数"};
    list->ClickText = "选择";
    for (const auto& [category, offers] : ED_CS::getTZ_ScoreList()) {
      list->sel_listD.add({category, toText(offers.count())});
    }
    list->ClickCB = showScoreCategory;
    if (const Ref<UIManage> ui = UIManage::GI()) ui->ShowSimpleWin(list);
  });
}

void FS_Ma::WS_FreeHD_TZ_Buy(const Text& name, int num) {
  WS_FreeHD_TZ_BuyC ask;
  ask.name = name;
  ask.num = num;
  request(kFreeHD_TZ_Buy, ask, [](const WS_FreeHD_TZ_BuyRC& reply) {
    m_uTZ_Score = reply.score;
    for (const Ref<SimpleSelWin>& list : SimpleSelWin::getAll()) {
      if (list) list->setLeftL(challengeScoreLabel());
    }
    showToast("兑换成功");
  });
}
