#include "core/root/start_up.h"

#include "base/log.h"
#include "battle/br_buff.h"
#include "battle/calculate.h"
#include "battle/manager_battle.h"
#include "core/not_built.h"
#include "core/time_manage.h"
#include "data/manage_setting.h"
#include "trade/tao_zhuang_ma.h"

namespace {

struct Step {
  const char* name;
  void (*run)();  // null: not built yet
};

void runAll(const Step* steps, size_t count) {
  for (size_t i = 0; i < count; ++i) {
    if (!steps[i].run) {
      notBuilt(steps[i].name);
      continue;
    }
    try {
      steps[i].run();
    } catch (...) {
      logCaught(std::string("start-up of ") + steps[i].name);
    }
  }
}

template <size_t N>
void runAll(const Step (&steps)[N]) {
  runAll(steps, N);
}

constexpr Step kStores[] = {
    {"ManageSave::Start", nullptr},
    {"Calculate::init", [] { Calculate::init(); }},
    {"ManageSetting::Start", [] { MS::ManageSetting::Start(); }},
};

constexpr Step kTables[] = {
    {"TimeManage", [] { TimeManage::GI() = TimeManage(); }},
    {"XingGeData::Init", nullptr},
    {"ManageCharacterAction::init", nullptr},
    {"WuXingData::Init", nullptr},
    {"ManageWuGong::onStart", nullptr},
    {"ManageExplains::onStart", nullptr},
    {"TianFuData::Init", nullptr},
    {"ManagePerson::onStart", nullptr},
    {"ManageBattleBuff::onStart", [] { ManageBattleBuff::GI().onStart(); }},
    {"ManagerBattle::initMBR", [] { ManagerBattle::initMBR(); }},
    {"ManageGoods::onStart", nullptr},
    {"SLM_Cost::Init", nullptr},
    {"SLM_Research::Init", nullptr},
    {"FuBenD_Ma::OnStart", nullptr},
    {"LianQi_Ma::OnStart", nullptr},
    {"TaoZhuang_Ma::OnStart", [] { TaoZhuang_Ma::GI()->OnStart(); }},
    {"ZM_Skill_Ma::OnStart", nullptr},
    {"ZM_NPC_Ma::OnStart", nullptr},
    {"DayEventData::Start", nullptr},
    {"F_HuanJing::Init", nullptr},
    {"SeverInfo::Init", nullptr},
    {"MoreGame::init", nullptr},
    {"LJ_Gen::init", nullptr},
    {"LeiChongData::Init", nullptr},
    {"QiYuData::Init", nullptr},
    {"TotalRank::Init", nullptr},
    {"ChengHaoData::Init", nullptr},
    {"LiChangData::Init", nullptr},
    {"UpdateLog::Init", nullptr},
    {"GuaJiTask::Init", nullptr},
    {"TaskSystem::Init", nullptr},
    {"BeginTutorial::Init", nullptr},
    {"BeginXXYD::Init", nullptr},
    {"TouXiangD::Init", nullptr},
    {"GenerateMap::Init", nullptr},
};

constexpr Step kEnds[] = {
    {"XiuLianManage::InitData", nullptr},
    {"ManageExplains::GameInitEnd", nullptr},
    {"CharacterManage::GameInitEnd", nullptr},
    {"ManagePerson::GameInitEnd", nullptr},
    {"FuBenD_Ma::GameInitEnd", nullptr},
    {"ZM_Skill_Ma::GameInitEnd", nullptr},
    {"ManageWuGong::GameInitEnd", nullptr},
};

}  // namespace

void startStores() { runAll(kStores); }

void startManagers(const std::function<void()>& tablesDone) {
  runAll(kTables);
  tablesDone();
  runAll(kEnds);
}
