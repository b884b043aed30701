// From a saved game to a running one.
#include "activities/huan_jing_ma.h"
#include "base/log.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/root/test_maps.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "editor/em_control.h"
#include "interact/character_manage.h"
#include "minigames/rules/da_ti_manage.h"
#include "net/protocol/base_records.h"
#include "persons/rules/child_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "story/xxyd_ui_ma.h"
#include "trade/rules/buy_info_manage.h"
#include "ui/click_guide.h"
#include "ui/main_screen/top_bar.h"
#include "ui/main_screen/world_menu.h"

void Manage::WS_GetSD(const Text& n) {
  m_sCityFreeS = "";
  const Ptr<SaveData> saved = ManageSave::GI()->Load(false, n);
  // In place of a chapter's end that can't be read no new game begins: its first night would take
  // the place of the present one.
  const bool isChapterEnd =
      n == ManageSave::getJuQingSaveName(0) || n == ManageSave::getJuQingSaveName(1);
  if (isChapterEnd && !saved->m_oPlayer) return;
  if (SaveData::isSlotProtected()) return;  // no day of this game could be saved
  // The story's save takes the same way as one that a server sends.
  auto reply = make<WS_GetSaveDataRC>();
  reply->buyInfo = G_Fun::getObToJosn(BuyInfoManage::Load());
  WS_GetSD_Fun(G_Fun::getObToJosn(reply));
}

void Manage::WS_GetSD_Fun(const Text& d) {
  ManageSave& saves = *ManageSave::GI();
  try {
    auto reply = G_Fun::getObFromJosn<WS_GetSaveDataRC>(d);
    m_oF_BaseC = New;
    m_oF_BaseC->xy = reply->xy;
    logInfo("WS_GetSD_Fun 剧情");
    if (saves.m_bIsLoadData) return;
    m_uNowChapter = 1;
    m_uChapterPart = 1;
    HuanJingMa::Init();
    ManagePerson& persons = *ManagePerson::GI();
    persons.LoadDataByString(G_Fun::getObToJosn(saves.SD), reply->buyInfo, false);
    // A new game is a story from its first moment, not from its first write.
    saves.SD->sd_type = SaveDataE::JuQing;
    M_PData& me = *persons.m_oPlayerPD;
    if (me.getXingDongLi() <= 0) me.setXDL(M_PData::kPointsOfADay);
    if (Ref<XXYD_UI_Ma> guide = XXYD_UI_Ma::GI(false)) guide->Start4Type("剧情");
    UpdateChapter(false);
    loadEnd();
    if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->Update4JuQing();
    saves.Save(false);
    if (Ref<StateTopClick> status = StateTopClick::GI()) {
      ClickGuide::offer(status->object(), XXYD_AddType::地图按钮, nullptr);
    }
    if (KV::GI().isTmpTest) DelayTest();
    if (const Ref<EM_Control> editor = EM_Control::GI()) editor->LoadEnd();
  } catch (...) {
    logCaught("story entry");
    showToast("存档读取失败，请重试");
    ResetData();  // so that another try can begin
    m_uNowChapter = kOnlineChapter;
  }
}

void Manage::loadEnd() {
  // The saved game is put in order by what the chapter's table of persons says.
  if (Ref<CharacterManage> persons = CharacterManage::GI()) {
    persons->start(m_uNowChapter, m_uChapterPart);
  }
  ManageSave::GI()->init();
  ChildMa::GI();
  if (isStartBattle) {
    showBattleWin();
    ShowBattle(nullptr, "战斗", nullptr, nullptr, nullptr, false);
  } else {
    TimeManage::GI().Start();
    if (Ref<XiuLianManage> points = XiuLianManage::GI()) points->flushXDL();
    DaTiManage::GI().Start();
    TimeManage::GI().DayStart();
    HideExploreWin();  // until the player enters
  }
  Tools::init();
}
