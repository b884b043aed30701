#include "ui/main_screen/world_menu.h"

#include <algorithm>

#include "activities/huan_jing_ma.h"
#include "activities/li_lian_ma.h"
#include "activities/other_world/yj_zhen_yin.h"
#include "activities/task_system_ui.h"
#include "base/log.h"
#include "community/chat_win.h"
#include "community/contests/bw_rank_ma.h"
#include "community/day_rank_ui_ma.h"
#include "community/rank_requests.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "engine/tween.h"
#include "faction/shi_li_ma.h"
#include "interact/character_manage.h"
#include "persons/jia_zu_ui_ma.h"
#include "progression/xiu_lian_manage.h"
#include "promo/gift_ma.h"
#include "promo/manage_ads.h"
#include "trade/market_win.h"
#include "ui/chat_window.h"
#include "ui/click_guide.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/map_widgets.h"

namespace {

constexpr int kRowHeight = 88;

bool isFirstDay() {
  return Manage::m_uNowChapter == 1 && TimeManage::GI().getTimeD()->getNum() == 1;
}

bool isSave(SaveDataE a, SaveDataE b) {
  const SaveDataE kind = ManageSave::getSDE();
  return kind == a || kind == b;
}

// The badge of "礼包". In the story only a video can bring a gift.
int gifts() { return !Manage::isStory() || ManageAds::isAvailable() ? 1 : 0; }

// Online: whether this player has looked at today's gifts. The setting holds the day.
Text seenGiftsSetting() { return Session::m_sID + "_OpenLiBao"; }
int today() {
  const tm now = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  return now.tm_year * 366 + now.tm_yday;
}

int giftsOnline() {
  return MS::ManageSetting::GI().GetInt(seenGiftsSetting()) == today() ? 0 : gifts();
}

bool hasNoCard() {
  const Text card = Manage::getYK_S();
  return !card || card == "无月卡";
}

}  // namespace

void WorldNumGo::onCreate() {
  if (Object* caption = object()->find("l")) m_oNameL = caption->get<Label>();
}

void WorldNumGo::SetNum(int n) {
  m_oNum = n;
  if (!m_oL) return;
  m_oL->object()->parent()->setActive(n != 0);
  if (n != 0) m_oL->setText(toText(n));
}

void WorldNumGo::onClick() {
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->ClickGo(*this);
}

void WorldMenu::onStart() {
  AddOne(m_oW_C.get(), "世界");
  for (const Ref<WorldNumGo>& go : listNumGO) {
    const bool isNewGift = go->getL() == "礼包" && !MS::ManageSetting::GI().GetInt("OpenLiBao");
    if (isNewGift) go->SetNum(gifts());
    if (go->object()->active() && go->enabled) place(*go);
  }
  Show4Click();
  m_sWorldMenu = this;
}

void WorldMenu::AddOne(WorldNumGo* go, const Text& s) { dicGo.set(s ? s : go->getL(), go); }

void WorldMenu::place(WorldNumGo& go) {
  // The world's own button is the first entry. Those that find no room beside it stand above.
  const Vec2 world = m_oW_C->object()->position();
  const int place = dicGo.count(), inRow = 720 / width;
  go.object()->setPosition(
      {world.x - float(place % inRow * width), world.y + float(place / inRow * kRowHeight)});
  AddOne(&go, nullptr);
}

void WorldMenu::layOut(const List<Text>& labels, bool hideOthers) {
  dicGo.clear();
  AddOne(m_oW_C.get(), "世界");
  for (const Ref<WorldNumGo>& go : listNumGO) {
    const bool isIn = labels.has(go->getL());
    if (hideOthers || isIn) go->object()->setActive(isIn);
    if (isIn) place(*go);
  }
}

void WorldMenu::Update4JuQing() {
  layOut({"礼包", "势力", "商城", "仙玉"}, false);
  named("礼包")->SetNum(gifts());
  for (const char* shop : {"商城", "仙玉"}) named(shop)->SetNum(0);
  Show4Click();
}

void WorldMenu::Updata4Free() {
  const bool isIn = isSave(SaveDataE::YueKa_Son, SaveDataE::Pk_Son);
  layOut(isIn ? List<Text>{"消息", "势力", "切换", "礼包"} : List<Text>(New), isIn);
  if (isIn && hasNoCard()) named("礼包")->SetNum(giftsOnline());
  Show4Click();
}

void WorldMenu::Update4FS() {
  const bool isIn = isSave(SaveDataE::YueKa_FS, SaveDataE::PK_FS);
  List<Text> labels = New;
  if (isIn) labels = {"家族", "消息", "排行", "任务", "礼包"};
  if (isIn && Manage::m_uChapterPart == onlinePart::kUpperWorld) labels.add("商城");
  layOut(labels, isIn);
  if (isIn && hasNoCard()) named("礼包")->SetNum(giftsOnline());
  Show4Click();
}

void WorldMenu::ShowList(const List<Text>& list) {
  const bool isIn = isSave(SaveDataE::YueKa_FS, SaveDataE::PK_FS);
  layOut(isIn ? list : List<Text>(New), isIn);
  Show4Click();
}

void WorldMenu::Update4FS_JuQing() {
  const bool isIn = ManageSave::getSDE() == SaveDataE::Free_JuQing;
  layOut(isIn ? List<Text>{"离开"} : List<Text>(New), isIn);
  Show4Click();
}

namespace {
// While the map slides, the menu stays as it is.
bool isMapMoving() {
  Ref<ExploreManage> map = ExploreManage::GI();
  return map && map->isMoving();
}
}  // namespace

void WorldMenu::Show4Click() {
  // A game loaded in the month of an attack begins with a walk, and must begin folded as well.
  if (isMapMoving()) {
    if (isShow) Show();
    return;
  }
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->ShowNPC_Btns(isShow);
  if (isShow) Show();
  else Hide();
}

void WorldMenu::Show() {
  m_oW_C->SetL("世界");
  double sum = 0;  // the counts come from the network
  for (const auto& [label, go] : dicGo) {
    if (go == m_oW_C) continue;
    go->UpdateNum();
    go->object()->setActive(false);
    sum += go->getNum();
  }
  m_oW_C->SetNum(toInt(std::min(sum, 9999.0)));
  m_oBG_C->setActive(false);
}

void WorldMenu::Hide() {
  m_oW_C->SetL(m_sLastClickL);
  for (const auto& [label, go] : dicGo) {
    if (go == m_oW_C) continue;
    go->UpdateNum();
    go->object()->setActive(true);
    go->object()->alpha = 0;
    Tween::alpha(go->object(), 1, 0.25f);
  }
  m_oW_C->SetNum(0);
  m_oBG_C->setActive(true);
}

void WorldMenu::ClickWorld() {
  logInfo("ClickWorld");
  if (isMapMoving()) return;
  isShow = !isShow;
  Show4Click();
}

void WorldMenu::ClickBG() {
  if (isMapMoving()) return;
  if (m_oSubClone) {
    m_oSubClone->destroy();
    m_oWorldP->setActive(true);
  }
  isShow = true;
  Show4Click();
}

void WorldMenu::ClickGo(WorldNumGo& go) { ClickGuide::tapped(go.object()); }

void WorldMenu::setBadge(const Text& label, int n) {
  const Ref<WorldNumGo> go = named(label);
  if (!go) return;
  go->SetNum(n);
  Show4Click();
}

void WorldMenu::Leave() {
  if (m_oLeave) m_oLeave->Left();
}

void WorldMenu::init4XXYD() {
  ClickGuide::offer(m_oW_C->object(), XXYD_AddType::世界, "世界");
  for (const Ref<WorldNumGo>& go : listNumGO) {
    ClickGuide::offer(go->object(), XXYD_AddType::世界, go->object()->name);
  }
}

Object* WorldMenu::getGo4Name(const Text& s) const {
  for (const Ref<WorldNumGo>& go : listNumGO) {
    if (go->object()->name == s) return go->object();
  }
  return nullptr;
}

void WorldMenu::ShowRankSub() {
  m_oSubClone = Object::copy(m_oRankSub, object());
  m_oSubClone->setPosition(m_oWorldP->position());
  m_oWorldP->setActive(false);
}

void WorldMenu::ClickSub(const Text& name) {
  if (name == "战力") return F_Rank_Ma::WS_FreeRK_FT_List(1, true);
  if (name == "灵石") return LS_Rank_Ma::WS_Free_GetLS_Rank(1, true);
  if (name == "日常") return WS_FreeDay_RankList(1, true, "挖矿");
  if (name == "宗门") return F_Rank_Ma::WS_Free_GetZM_Rank(1);
  if (name == "比武") return BW_Rank_Ma::WS_FreeRK_FT_List(1, true, 3);
  if (name == "论道") return BW_Rank_Ma::WS_FreeRK_FT_List(1, true, -1);
  if (name != "切换") return;
  if (Manage::m_uChapterPart != 2) return showToast("大地图外才可以切换地点显示名称");
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->switchOwnerNames();
  logInfo(format("{0} {1}", Manage::m_uNowChapter, Manage::m_uChapterPart));
}

void WorldBGClick::onClick() {
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->ClickBG();
}

void WorldSubC::onClick() {
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->ClickSub(object()->name);
}

void WorldClick::onClick() {
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->ClickWorld();
  ClickGuide::tapped(object());
}

void LiaoTianClick::onClick() {
  WorldNumGo::onClick();
  if (ManageSave::getSDE() == SaveDataE::YueKa_FS) {
    ShowChatWin4FS();
  } else {
    ShowChatWin();
  }
}

void GiftClick::onClick() {
  WorldNumGo::onClick();
  ShowGiftWin();
  if (Manage::isStory()) return;
  SetNum(0);
  MS::ManageSetting::GI().SetInt("OpenLiBao", 1);
  MS::ManageSetting::GI().SetInt(seenGiftsSetting(), today());
}

void ShiLiClick::onClick() {
  if (Manage::isStory() && TimeManage::GI().getTimeVerion() == 1) {
    return showToast("你还没有自己的势力。");
  }
  WorldNumGo::onClick();
  if (Manage::isStory()) ShowShiLiGo("");
  else YJ_Ma::WS_FreeSL_GetInfo();
}

void ShopClick::onClick() {
  if (!Manage::isStory()) {
    if (Manage::m_uChapterPart != onlinePart::kUpperWorld) {
      return showToast("在大厅地图中才可查看商城");
    }
    Ref<CharacterManage> persons = CharacterManage::GI();
    persons->ShowCharacterWin(persons->getDByName("神秘商人"), {.isHjCheck = true});
    return;
  }
  if (isFirstDay()) return showToast("第一日还是先熟悉下环境。");
  if (isXY) return showToast("该版本暂未开放。");
  if (ManageAds::isAvailable()) showToast("在多人模式中观看广告可获得仙玉");
  ShowMarket("剧情-商城", MarketTypeE::XianYu);
}

void TaskClick::onClick() {
  WorldNumGo::onClick();
  ShowTaskSystemWin();
}

void JiaZuClick::onClick() {
  WorldNumGo::onClick();
  ShowJZ_Win();
}

void RankClick::onClick() {
  WorldNumGo::onClick();
  if (isFirstDay()) return showToast("第一日还是先熟悉下环境。");
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->ShowRankSub();
}

void MapClick::onClick() {
  ShowMap();
  WorldNumGo::onClick();
}

bool LeaveClick::isMG() {
  const Text part = toText(Manage::m_uChapterPart);
  const Ptr<GenMapSaveGo> map = Manage::isStory() ? nullptr : LiLianMa::GetGenMap(part);
  const Ptr<FuBenOne_D> row = map ? map->dic_fb.get(part) : nullptr;
  return row && row->isRandMap4MG;
}

void LeaveClick::Left() { LiLianMa::Leave(); }

void LeaveClick::onClick() {
  const bool isOwnStory = ManageSave::getSDE() == SaveDataE::Free_JuQing;
  const char* question = isMG() ? "你确定要离开这里吗？这将回到该副本最初的地点。"
                         : isOwnStory ? "你确定要离开该副本么？"
                                      : "你确定要离开这里么？";
  UIManage::GI()->ShowConfirmWin(question, [self = Ref(this)] {
    if (self) self->OK();
  });
}

void LeaveClick::OK() {
  if (isMG()) return LiLianMa::BackToMazeStart();
  if (!Manage::isStory()) return Left();
  // The next visit finds everybody as the first one did.
  for (const auto& [id, entry] : ExplorePosDataManage::GI()->getDic()) {
    ManageSave::GI()->SubRemovePos(entry->name, entry->id);
    ManageSave::GI()
        ->SD->m_dicRunPosPD.get(ManageSave::GI()->getTagName(entry->name))
        .remove(entry->id);
  }
  XiuLianManage& training = *XiuLianManage::GI();
  endLife(Life::Trial);
  ChatWindow::addText(ChatWindow::getDefaltCol(), "你离开了幻境。");
  training.subXDL();
  training.CheckXDL(false);
  HuanJingMa::GI().Leave();
}
