#include "minigames/syt_ma.h"

#include "core/nc.h"
#include "core/root/manage.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/protocol/tower_messages.h"
#include "net/request.h"
#include "promo/manage_ads.h"

namespace {

constexpr float kNextFloorSeconds = 3;

// The popup after a won floor.
Ref<CharacterWin> m_BattleEnd;

void closeFloorWonPopup() {
  const Ref<CharacterManage> popups = CharacterManage::GI();
  if (m_BattleEnd && popups->getTopWin().get() == m_BattleEnd.get()) popups->RemoveCharacterWin();
}

void watchTowerAdvert() {
  ManageAds::LoadAds(false, "奇遇", [](bool isWatched) {
    if (isWatched) request(kFree_SYT_AddAds, [] { SYT_Ma::WS_Free_SYT_Play(); });
  });
}

void showTowerPopup(const WS_Free_SYT_GetT_RC& tower) {
  const Ptr<CharacterOne_D> question = New;
  question->name = "锁妖塔";
  question->explain =
      Text(
          "锁妖塔里面镇压着众多怪物，前往里面挑战可提升自己的修为和灵石奖励，每天只可免费挑战一次，"
          "失败一次后，看广告可获得1次再次挑战的机会。\n\n") +
      (tower.need_ads ? Text("你今天已经挑战失败一次，需看广告后才可再次挑战。")
                      : format("当前为{0}层，你要怎么做呢？", tower.r));
  List<Text> buttons = {tower.need_ads ? "看广告" : "挑战", "算了"};
  if (tower.need_ads && !ManageAds::isAvailable()) {
    question->explain += "\n本机没有广告可看。过了零点，塔门再开。";
    buttons.remove("看广告");
  }
  question->AddMCA(buttons, [](const Text& button, Ref<CharacterWin>) {
    if (button == "挑战") SYT_Ma::WS_Free_SYT_Play();
    else if (button == "看广告") watchTowerAdvert();
    CharacterManage::GI()->StartRemoveCharacterWin();
  });
  if (const auto popups = CharacterManage::GI()) popups->ShowCharacterWin(question);
}

void showFloorWon(int floor) {
  const Ref<CharacterManage> popups = CharacterManage::GI();
  if (!popups) return;
  const Ptr<PostMsg> next = New;
  next->type = "锁妖塔";
  next->o1 = kNextFloorSeconds;
  next->o2 = std::function<void()>(&SYT_Ma::WS_Free_SYT_Play);
  NC::DC().Post(NC_Msg::DelayCB, nullptr, next);

  const Ptr<CharacterOne_D> notice = New;
  notice->name = "挑战成功";
  notice->explain =
      format("恭喜你挑战成功，接下来3秒后会自动挑战，你可点击下方按钮取消自动挑战，当前为第{0}层。",
             floor);
  notice->AddMCA({"取消挑战"}, [next](const Text&, Ref<CharacterWin>) {
    next->un_cb = true;
    closeFloorWonPopup();
  });
  m_BattleEnd = popups->ShowCharacterWin(
      notice, {.isAdd = true, .isBattleShow = Manage::GI()->isShowBattle(), .isCanClickBG = false});
}

const PushHandler kOnTowerFloor =
    onPush(kFree_SYT_Play_Battle, [](const WS_Free_SYT_Play_BattleRC& floor) {
      if (floor.isSuc) showFloorWon(floor.round);
      else request_detail::showRefusal(floor, RefusalTips::Lines);
    });

}  // namespace

void SYT_Ma::WS_Free_SYT_GetT() { request(kFree_SYT_GetT, &showTowerPopup); }

void SYT_Ma::WS_Free_SYT_Play() {
  closeFloorWonPopup();
  request(kFree_SYT_Play, nullptr);
}
