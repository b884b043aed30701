/*
 * Carries out what the buttons of the gift centre do: each checks what it can on the spot, then
 * sends a request, starts a video or share, or opens a dialog. The two gifts of goods, for the
 * group and for a recommendation, share takeItemGift as their reply handler. TianJiangC also
 * listens for the end of a video, which starts its countdown afresh.
 */
#include "promo/gift_controls.h"

#include <algorithm>

#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_setting.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/gift_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "promo/bang_ding_shou_ji.h"
#include "promo/gift_ma.h"
#include "promo/manage_ads.h"
#include "promo/pelsha_c.h"
#include "promo/vandu_ads_helper.h"
#include "ui/info_win_ma.h"
#include "ui/ui_manage.h"

namespace {

constexpr const char* kSharedSetting = "IsHaoPing";

void takeItemGift(const WS_LiBaoRC& reply) {
  if (!reply.isSuc) return showToast(reply.failedTips);
  const Ptr<M_PData> self = ManagePerson::GI()->m_oPlayerPD;
  // The goods enter the bag here, from the name and number in the reply. Without a player or a
  // named item, nothing is added and no message appears.
  if (!self || reply.g_name.empty()) return;
  self->addGoods4Bag(reply.g_name, reply.num);
  showToast(format("你获得了{0}x{1}。", reply.g_name, reply.num));
}

void showOwnInviteCode(const WS_GenYQM_AdsRC& reply) {
  if (reply.need_bd) {
    if (const Ref<GiftMa> centre = GiftMa::GI()) centre->Close();
    showToast("需绑定账号才可以使用该功能");
    ShowBangDingWin("QQ");
    return;
  }
  const Ptr<CharacterOne_D> notice = New;
  notice->name = "你的邀请码";
  notice->explain = format(
      "你的邀请码为{0}，别人填写该码可以获得本区观看广告获得仙玉的权限，"
      "你可以发送自己的邀请码给他人（推荐用来交友或请教他人）。",
      reply.yqm);
  notice->AddMCA({"返回"}, [](const Text&, Ref<CharacterWin>) {
    CharacterManage::GI()->StartRemoveCharacterWin();
  });
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(
      notice, {.isAdd = true, .c_setting = {.fixBtnW = true, .btnH = 61}}));
}

// Setting up this constant hooks the share handler into ManageMsg; the value itself carries no
// meaning.
const bool shareEndKnown = [] {
  ManageMsg::onShared = &HaoPingClick::FengXiangEnd4Android;
  return true;
}();

}  // namespace

bool isWeeklyCode(const Text& typed) {
  // Without the first test, an empty input would match an empty code.
  return !typed.empty() && typed == Manage::getWeekYanZhengMaS();
}

void QianDaoC::onClick() { request(kFreeFS_QianDao, nullptr); }

void TianJiangC::onCreate() {
  NC::DC().AddO({NC_Msg::Ads_End, [this](const Notification&) { Flush(); }, this});
  Flush();
}

void TianJiangC::Flush() {
  const Ref<ManageAds> flow = ManageAds::GI();
  // A clock that was set back must not lengthen the wait.
  const int elapsed = std::max(0, G_Fun::getNowTimeInt() - (flow ? flow->getLastDT() : 0));
  // With w_t at 3 and a video that ended 1 second ago, 2 seconds are left; from 3 seconds on,
  // none.
  nowDT = std::max(0, w_t - elapsed);
  // Drops the countdown of an earlier Flush, as two running at once would take off two each
  // second.
  cancelAll();
  if (nowDT > 0) {
    repeat(1, 1, [this] {
      // Stopping at 0 keeps the count from going negative, which onClick would take for a wait
      // still running.
      if (--nowDT == 0) cancelAll();
      UpdateDT();
    });
  }
  UpdateDT();
}

void TianJiangC::UpdateDT() {
  m_oTimeL->setText(nowDT > 0 ? format("剩余{0}秒", nowDT) : Text(""));
}

void TianJiangC::onClick() {
  // In test mode the cooldown, the question and the video are all skipped.
  if (KV::GI().isTest) return VanduAdsHelper::WS_Buy4Ads();
  if (nowDT != 0) return showToast("一段时间内只可观看一次广告。");
  UIManage::GI()->ShowConfirmWin(
      "你确定领取该礼包么？这需观看广告视频并消耗一定的的流量，另广告内容与开发商无关，"
      "涉及收费的广告请谨慎操作。",
      [] { ManageAds::LoadAds(false, nullptr, &VanduAdsHelper::AdsEnd); });
}

void GiftJoinQ_Qun::onClick() {
  if (!isWeeklyCode(m_oInput->value())) return showToast("兑换码错误。");
  request(kJiaQun, takeItemGift);
}

void GiftTuiJianClick::onClick() {
  if (m_oInput->value().empty()) return showToast("名称不能为空。");
  WS_RecommendFriendC ask;
  ask.name = m_oInput->value();
  request(kRecommendFriend, ask, takeItemGift);
}

void HaoPingClick::onClick() {
  if (MS::ManageSetting::GI().GetInt(kSharedSetting) != 0) return showToast("该礼包只能领取一次");
  Pelsha_C::Share4JQ(&HaoPingClick::FengXiangEnd4Android);
}

// Reached through the callback given to Share4JQ or through ManageMsg::onShared. It is static, so
// it works without the button that began the share. The setting written here is what onClick
// tests.
void HaoPingClick::FengXiangEnd4Android(const Text&) {
  showToast("分享成功");
  MS::ManageSetting::GI().SetInt(kSharedSetting, 1);
  VanduAdsHelper::WS_Buy4Ads();
}

void TiYanC::onClick() {
  if (c_tag == "确认") return askToRedeem();
  if (c_tag != "说明") return request(kGenYQM_Ads, showOwnInviteCode, {.owner = this});
  UIManage::GI()->ShowConfirmWin(
      "流程分别为，绑定QQ->查看邀请码->获得灵石奖励->发送自己的邀请码给他人（可用来交友或请教他人）",
      nullptr, {.okCaption = "好的", .onlyOk = true});
}

void TiYanC::askToRedeem() {
  // Read before the question appears, so the code sent is the one that stood there at the tap.
  const Text typed = m_oInput->value();
  if (typed.empty()) return showToast("请输入邀请码");
  UIManage::GI()->ShowConfirmWin(
      "你确定要填写该邀请码吗？该邀请码一般为6个数字，另外不可以填写自己的邀请码。", [typed] {
        WS_UseYQM_AdsC ask;
        if (!G_Fun::readInt(typed, ask.yqm)) return;
        request(kUseYQM_Ads, ask, [] { showToast("填写成功，现在可以观看广告了"); });
      });
}
