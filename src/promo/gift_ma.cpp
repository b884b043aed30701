/*
 * Builds the gift centre and switches between its tabs. At the start, two maps pair each tab with
 * its panel under a common key; then the panels are filled, the tabs that suit the save are chosen
 * and spread over the row, and one is selected. A tap goes from GiftOneClick to ClickOne, which
 * does what is special to some tabs and leaves the selection itself to ClickOne2. Both maps must
 * hold the same keys, because the panel is looked up by the key of its tab.
 */
#include "promo/gift_ma.h"

#include "core/deployment.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "engine/script.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/login/loading.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "promo/gift_controls.h"
#include "promo/manage_ads.h"
#include "promo/rules/card_time.h"
#include "promo/rules/sign_in_gifts.h"
#include "ui/click_guide.h"
#include "ui/info_win_ma.h"
#include "ui/main_screen/setting_ma.h"
#include "ui/windows.h"

namespace {

constexpr float kGiftTabsWidth = 648, kGiftTabGap = 12;
const List<Text> kNeverShownGiftTabs = {"评论", "赞助", "推荐", "加群", "分享"};

// Without a loaded save this is false for every kind, which hides the sign-in and festival tabs
// but not the month card.
bool isSaveOfKind(SaveDataE kind) { return ManageSave::GI()->SD && ManageSave::getSDE() == kind; }

Label& textOfPanel(const Ref<Object>& panel) { return panel->find("l")->need<Label>(); }

Text titleOfGiftTab(const Text& key) {
  if (key == "攻略") return "查看攻略";
  // The key "签到", for instance, gives "签到礼包".
  return key == "评论" || key == "分享" ? Text("邀请码") : key + "礼包";
}

void answerRedeemCode(const Text& button, Ref<CharacterWin> popup) {
  if (button == "一键加群") return SettingMa::QQ_JoinCB();
  if (button == "确定") {
    // A wrong code returns before the popup is removed, so the player can correct it. Only "确定"
    // with the right code and "返回" reach the removal below.
    if (!isWeeklyCode(popup->getInputS())) return showToast("输入错误");
    showToast("输入正确，现在可以领取天降礼包了");
    MS::ManageSetting::GI().SetInt("AdsLingQu", 1);
  }
  CharacterManage::GI()->StartRemoveCharacterWin();
}

// `gifttab 推荐`, while the gift centre is open.
const bool giftTabWordKnown = registerScriptWord("gifttab", [](ScriptPlayer&, const Text& key) {
  // revealTab looks the key up in dicGo untested, so unknown keys have to be stopped here.
  if (!GiftMa::GI() || !kNeverShownGiftTabs.has(key)) throw ScriptFault("no such hidden tab");
  GiftMa::GI()->revealTab(key);
});

}  // namespace

GiftMa* ShowGiftWin() { return openWindow<GiftMa>({.file = "promo/gifts"}); }

bool GiftMa::isInAds() { return GI() && GI()->m_oTianJiangL->active(); }

void GiftMa::onStart() {
  TopWinBase::onStart();
  delay(0.01f, [this] { ClickGuide::offer(m_oTianJiang.get(), XXYD_AddType::礼包, {}); });
  dicGo = {{"评论", m_oHaoPing}, {"赞助", m_oZanZhu},    {"推荐", m_oTuiJian}, {"加群", m_oJiaQun},
           {"攻略", m_oGoneLue}, {"天降", m_oTianJiang}, {"签到", m_oQianDao}, {"分享", m_oTiYan},
           {"月卡", m_oYueKa},   {"节日", m_oJieRi}};
  dicExplainGo = {{"评论", m_oHaoPingL}, {"赞助", m_oZanZhuL},  {"推荐", m_oTuiJianL},
                  {"加群", m_oJiaQunL},  {"攻略", m_oGongLueL}, {"天降", m_oTianJiangL},
                  {"签到", m_oQianDaoL}, {"分享", m_oTiYanL},   {"月卡", m_oYuekaL},
                  {"节日", m_oJieRiL}};
  m_oYueKaC->setCB([] { request(kFreeFS_GetYueKa, nullptr); });
  const Ptr<F_BaseC>& account = Manage::m_oF_BaseC;
  const bool hasCard = account && account->yk_T && cardTimeLeft(*account);
  m_oYueKaC->object()->need<Button>().setFaded(!hasCard);
  m_oJieRiC->setCB([this] { askFestival(false); });
  m_oDHM_C->setCB(&GiftMa::ShowYQM_Win);
  fillPanels();
  // The order matters: placeTabs counts only the tabs that are active after chooseTabs. The tab
  // "攻略" is selected at the end because chooseTabs never hides it.
  chooseTabs();
  placeTabs();
  ClickOne(m_oGoneLue.get());
}

void GiftMa::fillPanels() {
  const bool isDescendant = isSaveOfKind(SaveDataE::YueKa_Son);
  m_oGongLueL->find("story")->setActive(Manage::isStory());
  m_oGongLueL->find("descendant")->setActive(isDescendant);
  m_oGongLueL->find("online")->setActive(!Manage::isStory() && !isDescendant);
  for (KanGongLue* link : m_oGongLueL->all<KanGongLue>()) {
    link->object()->setActive(!deployment("guide_page").empty());
  }
  m_oDHM_C->object()->setActive(!Manage::getQ_Qun().empty());
  // The laid-out text is saved before a number is put in. showGroupNumber formats this pattern
  // afresh each time, so a later number can still replace the first.
  groupText_ = textOfPanel(m_oJiaQunL).text();
  showGroupNumber(Manage::getQ_Qun());

  List<Text> lines = New;
  for (const Ptr<SignInDay>& day : signInDays()) {
    lines.add(format("第{0}次　{1}", lines.count() + 1, listOfGoods(day->goods)));
  }
  m_oQianDaoL->find("round")->need<Label>().setText(join(lines, "\n"));
}

void GiftMa::showGroupNumber(const Text& number) {
  textOfPanel(m_oJiaQunL)
      .setText(format(groupText_, number.empty() ? Load_KV::getQ_Qun() : number));
}

void GiftMa::chooseTabs() {
  for (const Text& key : kNeverShownGiftTabs) dicGo[key]->setActive(false);
  m_oTianJiang->setActive(KV::GI().isTest || ManageAds::isAvailable());
  m_oYueKa->setActive(!Manage::isStory() && !isSaveOfKind(SaveDataE::YueKa_Son));
  m_oQianDao->setActive(isSaveOfKind(SaveDataE::YueKa_FS));
  m_oJieRi->setActive(isSaveOfKind(SaveDataE::YueKa_FS));
}

// Divides the row evenly among the visible tabs and centres them on 0. With five tabs, step is
// (648 + 12) / 5 = 132, each tab is 120 wide, and the centres lie at -264, -132, 0, 132 and 264,
// so the outer edges span exactly 648. The gap is added to the total first because the last tab
// has none after it.
void GiftMa::placeTabs() {
  List<Ref<Object>> shown = dicGo.values();
  shown.removeIf([](const Ref<Object>& tab) { return !tab->active(); });
  const float step = (kGiftTabsWidth + kGiftTabGap) / float(shown.count());
  for (int i = 0; i < shown.count(); ++i) {
    shown[i]->need<Sprite>().width = step - kGiftTabGap;
    shown[i]->parent()->setX(step * (float(i) - float(shown.count() - 1) / 2));
  }
}

// The reveal must follow chooseTabs, which hides the scripted tabs again; a tab revealed earlier
// therefore disappears. Placing comes last, so that the new tab gets its share of the row.
void GiftMa::revealTab(const Text& key) {
  chooseTabs();
  dicGo[key]->setActive(true);
  placeTabs();
}

void GiftMa::ClickOne(Object* tab) {
  if (tab->name == "节日BG") return askFestival(true);
  if (tab->name == "加群BG") {
    const auto region = SeverInfo::GI().getNowD();
    // The current region's own group number, if it has one, takes the place of what fillPanels
    // showed.
    if (region && !region->Q_Qun.empty()) showGroupNumber(region->Q_Qun);
  }
  ClickOne2(tab);
  // This must come after ClickOne2, since isInAds looks at whether the video panel is now active.
  if ((isInAds() || tab->name == "剧情分享") && isSaveOfKind(SaveDataE::YueKa_FS)) {
    showToast("多人模式看1次广告将屏蔽当天弹窗广告");
    request(kBuy4GetAdsTime, {}, nullptr, {.check = false});
  }
}

// Visits every tab, so that choosing one also releases the others and hides their panels. An
// object that isn't in dicGo would leave all panels hidden and the title without a key.
void GiftMa::ClickOne2(Object* tab) {
  Text chosen = "";
  for (const auto& [key, one] : dicGo) {
    const bool isChosen = one.get() == tab;
    if (isChosen) chosen = key;
    one->need<Button>().setChosen(isChosen);
    dicExplainGo[key]->setActive(isChosen);
  }
  m_oTitle->find("BG")->need<Sprite>().setSprite(tab->find("seal")->need<Sprite>().sprite);
  m_oTitle->find("BG/l")->need<Label>().setText(titleOfGiftTab(chosen));
}

// With isPre set, this asks for the text, and the reply selects the tab. Without it, this is the
// claim from the panel's button, whose reply changes nothing here.
void GiftMa::askFestival(bool isPre) {
  WS_FreeFS_GetJieRiC ask;
  ask.isPre = isPre;
  const auto show = [this](const WS_FreeFS_GetJieRiRC& reply) {
    if (!reply.isPre) return;
    ClickOne2(m_oJieRi.get());
    textOfPanel(m_oJieRiL).setText(reply.s);
  };
  request(kFreeFS_GetJieRi, ask, show, {.owner = this});
}

void GiftMa::ShowYQM_Win() {
  const Ptr<CharacterOne_D> question = New;
  question->name = "填写兑换码";
  question->explain =
      format("天降礼包需填写兑换码才可以使用，该兑换码可以加Q群{0}，然后在公告中获得。",
             Manage::getQ_Qun());
  question->input_default = "请输入兑换码";
  question->isShowInput = true;
  question->AddMCA({"一键加群", "确定", "返回"}, answerRedeemCode);
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(question, {.isAdd = true}));
}

void GiftOneClick::onClick() {
  ClickGuide::tapped(object());
  if (const Ref<GiftMa> centre = GiftMa::GI()) centre->ClickOne(object());
}

void GiftClose::onCreate() {
  delay(0.01f, [this] { ClickGuide::offer(object(), XXYD_AddType::礼包, {}); });
}

void GiftClose::onClick() {
  ClickGuide::tapped(object());
  // Closes the centre that holds this button, found through its parents rather than through GI.
  object()->above<GiftMa>()->Close();
}
