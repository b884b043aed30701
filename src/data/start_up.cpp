#include "data/start_up.h"

#include <span>

#include "activities/rules/illusion.h"
#include "activities/rules/qi_yu_data.h"
#include "activities/rules/task_system.h"
#include "base/log.h"
#include "battle/rules/battles.h"
#include "battle/rules/br_buff.h"
#include "battle/rules/calculate.h"
#include "community/rules/total_rank.h"
#include "core/time_manage.h"
#include "craft/rules/lian_qi_ma.h"
#include "craft/rules/lj_gen.h"
#include "data/cheng_hao_data.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "data/manage_goods.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/manage_wu_gong.h"
#include "data/tou_xiang_d.h"
#include "data/update_log.h"
#include "data/xing_ge_data.h"
#include "faction/rules/abode_tables.h"
#include "net/protocol/sever_info.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/xiu_lian_wu_gong.h"
#include "progression/rules/xiu_lian_zhi_zi.h"
#include "progression/rules/zm_npc_ma.h"
#include "progression/rules/zm_skill_ma.h"
#include "promo/rules/lei_chong_data.h"
#include "promo/rules/more_game.h"
#include "story/rules/begin_tutorial.h"
#include "story/rules/begin_xxyd.h"
#include "story/rules/day_event_data.h"
#include "story/rules/gua_ji_task.h"
#include "trade/rules/tao_zhuang_ma.h"
#include "world/rules/fu_ben.h"

namespace {

struct Step {
  const char* name;
  void (*run)();
};

void runAll(std::span<const Step> steps) {
  for (const Step& step : steps) G_Fun::loadGuarded(step.name, step.run);
}

constexpr Step kStores[] = {
    {"ManageSave::Start", [] { ManageSave::GI()->Start(); }},
    {"Calculate::init", [] { Calculate::init(); }},
    {"ManageSetting::Start", [] { MS::ManageSetting::Start(); }},
};

constexpr Step kTables[] = {
    {"TimeManage", [] { TimeManage::GI() = TimeManage(); }},
    {"XingGeData::Init", [] { XingGeData::GI()->Init(); }},
    {"WuXingData::Init", [] { WuXingData::GI()->Init(); }},
    {"ManageWuGong::onStart", [] { ManageWuGong::GI()->onStart(); }},
    {"ManageExplains::onStart", [] { ME::ManageExplains::GI()->onStart(); }},
    {"TianFuData::Init", [] { TianFuData::GI()->Init(); }},
    {"ManagePerson::onStart", [] { ManagePerson::GI()->onStart(); }},
    {"ManageBattleBuff::onStart", [] { ManageBattleBuff::GI().onStart(); }},
    {"Battles::initMBR", [] { Battles::initMBR(); }},
    {"ManageGoods::onStart", [] { MG::ManageGoods::GI()->onStart(); }},
    {"SLM_Cost::Init", [] { SLM_Cost::GI().Init(); }},
    {"SLM_Research::Init", [] { SLM_Research::GI().Init(); }},
    {"FuBenD_Ma::OnStart", [] { make<FuBenD_Ma>()->OnStart(); }},
    {"LianQi_Ma::OnStart", [] { make<LianQi_Ma>()->OnStart(); }},
    {"TaoZhuang_Ma::OnStart", [] { TaoZhuang_Ma::GI()->OnStart(); }},
    {"ZM_Skill_Ma::OnStart", [] { make<ZM_Skill_Ma>()->OnStart(); }},
    {"ZM_NPC_Ma::OnStart", [] { ZM_NPC_Ma::GI().OnStart(); }},
    {"DayEventData::Start", [] { DayEventData::GI()->Start(); }},
    {"F_HuanJing::Init", &F_HuanJing::Init},
    {"SeverInfo::Init", [] { SeverInfo::GI().Init(); }},
    {"MoreGame::init", [] { MoreGame::GI()->init(); }},
    {"LJ_Gen::init", [] { Game_LJ::LJ_Gen::GI().init(); }},
    {"LeiChongData::Init", [] { LeiChongData::GI().Init(); }},
    {"QiYuData::Init", [] { QiYuData::GI().Init(); }},
    {"TotalRank::Init", [] { TotalRank::GI().Init(); }},
    {"ChengHaoData::Init", [] { ChengHaoData::GI()->Init(); }},
    {"LiChangData::Init", [] { LiChangData::GI()->Init(); }},
    {"UpdateLog::Init", [] { UpdateLog::GI()->Init(); }},
    {"GuaJiTask::Init", [] { GuaJiTask::GI()->Init(); }},
    {"TaskSystem::Init", [] { TaskSystem::GI().Init(); }},
    {"BeginTutorial::Init", [] { BeginTutorial::GI()->Init(); }},
    {"BeginXXYD::Init", [] { BeginXXYD::GI().Init(); }},
    {"TouXiangD::Init", [] { TouXiangD::GI()->Init(); }},
    {"GenerateMap::Init", [] { GenerateMap::GI().Init(); }},
};

constexpr Step kEnds[] = {
    {"XiuLianManage::InitData",
     [] {
       make<XiuLianJingJie>()->onStart();
       make<XiuLianZhiZi>()->onStart();
       make<XiuLianWuGong>()->onStart();
     }},
    {"ManageExplains::GameInitEnd", [] { ME::ManageExplains::GI()->GameInitEnd(); }},
    {"ManagePerson::GameInitEnd", [] { ManagePerson::GI()->GameInitEnd(); }},
    {"FuBenD_Ma::GameInitEnd", [] { FuBenD_Ma::GI()->GameInitEnd(); }},
    {"ZM_Skill_Ma::GameInitEnd", [] { ZM_Skill_Ma::GI()->GameInitEnd(); }},
    {"ManageWuGong::GameInitEnd", [] { ManageWuGong::GI()->GameInitEnd(); }},
};

}  // namespace

void startStores() { runAll(kStores); }

void startManagers(const std::function<void()>& tablesDone) {
  runAll(kTables);
  tablesDone();
  runAll(kEnds);
}
