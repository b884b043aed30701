// The words of sects, of the debate contest, of adventures, and of master and disciple.
#include "activities/fs_ma.h"
#include "activities/qi_yu_win.h"
#include "community/contests/bw_rank_ma.h"
#include "community/rules/contest_rules.h"
#include "core/toast.h"
#include "engine/services.h"
#include "interact/character_win_input.h"
#include "interact/words/contest_words.h"
#include "interact/words/words.h"

namespace {

constexpr Word kSectRows[] = {
    // Going there, leaving, founding and joining.
    {"free_前往宗门", notBuiltWord},
    {"free_退出宗门", notBuiltWord},
    {"free_创立宗门", notBuiltWord},
    {"fs_宗门确定名称", notBuiltWord},
    {"fs_宗门确定战力", notBuiltWord},
    {"fs_宗门确定加入", notBuiltWord},
    // The groups of the region's contest.
    {"fs_金丹期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(3); }},
    {"fs_元婴期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(4); }},
    {"fs_出窍期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(5); }},
    {"fs_分神期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(6); }},
    // Within the sect.
    {"fs_宗门确定捐献", notBuiltWord},
    {"f_zm_悟道", notBuiltWord},
    {"f_zm_学习", notBuiltWord},
    {"f_zm_查看", notBuiltWord},
    {"f_zm_任免", notBuiltWord},
    {"f_zm_罢黜", notBuiltWord},
    {"f_zm_三界征战", [](Press&) { showToast("该功能暂未开放"); }},
    {"f_zm_战力要求", notBuiltWord},
    {"f_zm_扩建", notBuiltWord},
    {"f_zm_捐献", notBuiltWord},
    {"free_加入宗门", notBuiltWord},
    // An errand is handed in: the server books and pushes its reward.
    {"宗门给予", [](Press&) {}},
    // The war of the sects.
    {"free_报名宗门战", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing4ZM(); }},
    {"free_匹配宗门战",
     [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuPiPai(contestRules::kSectWarType); }},
    {"free_宗门战奖励", contestWords::claim},
};

constexpr Word kDebateRows[] = {
    {"ld_设定", [](Press&) { BW_Rank_Ma::WS_LD_PD_List(); }},
    {"ld_报名",
     [](Press&) {
       BW_Rank_Ma::WS_FreePK_BiWuBaoMing(contestRules::kDebate, contestRules::kDebateType);
     }},
    {"ld_匹配", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuPiPai(contestRules::kDebateType); }},
    {"ld_奖励", contestWords::claim},
    {"ld_排行", [](Press&) { BW_Rank_Ma::WS_FreeRK_FT_List(1, true, contestRules::kDebate); }},
    {"ld_跳转虚空", contestWords::walkToWell},
};

void chooseAttachedAdventure(Press& p, bool isPre) {
  const Any& data = p.win->getPostD();
  if (!data.is<Ref<QiYu_WinOne>>()) return;
  if (const Ref<QiYu_WinOne> row = data.get<Ref<QiYu_WinOne>>()) row->ChooseOk(isPre);
}

constexpr Word kAdventureRows[] = {
    {"qy_open", [](Press&) { QiYu_Win::WS_QY_List(); }},
    {"qy_选择", [](Press& p) { chooseAttachedAdventure(p, false); }},
    {"qy_给予商人", [](Press& p) { chooseAttachedAdventure(p, true); }},
};

void pasteIntoInput(Press& press) {
  const Text copied = platform::clipboard();
  if (copied.empty()) return showToast("剪切板为空");
  press.win->m_oInput->SetValue(copied);
}

constexpr Word kDiscipleRows[] = {
    {"friend_自动输入", pasteIntoInput},
    {"friend_接引码", [](Press&) { FS_Ma::WS_FR_JieYinMa(true, false, {}); }},
    {"friend_确定接引码", [](Press& press) { FS_Ma::WS_FR_JieYinMa(false, true, press.input()); }},
    {"friend_查看徒弟", [](Press&) { FS_Ma::WS_FR_GetList(1); }},
};

}  // namespace

constinit const Words kWords4ZM = kSectRows;
constinit const Words kWords4LD = kDebateRows;
constinit const Words kWords4QY = kAdventureRows;
constinit const Words kWords4Friend = kDiscipleRows;
