// The words of sects, of the debate contest, of adventures, and of master and disciple.
#include <optional>

#include "activities/fs_ma.h"
#include "activities/qi_yu_win.h"
#include "community/contests/bw_rank_ma.h"
#include "community/rules/contest_rules.h"
#include "community/sect_requests.h"
#include "core/session.h"
#include "core/toast.h"
#include "core/tools.h"
#include "engine/services.h"
#include "interact/character_win_input.h"
#include "interact/words/contest_words.h"
#include "interact/words/words.h"
#include "progression/zm_xue_xi_sel.h"

namespace {

void openSectInput(Press& p, CW_TypeEnum mode) {
  const auto asking = make<CharacterOne_D>(*p.about);
  asking->isShowInput = true;
  asking->isRole = false;  // only the popup of a thing shows the note of its mode
  CharacterManage::GI()->ShowCharacterWin(asking, {.isAdd = true, .type = mode});
}

// None, after a toast, when the popup's input holds no number.
std::optional<int> typedSectNumber(const Press& p, const char* whenEmpty) {
  if (int number = 0; G_Fun::readInt(p.input(), number)) return number;
  showToast(p.input().empty() ? whenEmpty : "只能输入数字。");
  return std::nullopt;
}

void foundSectAsTyped(Press& p) {
  if (p.input().empty()) return showToast("新的名字不能为空。");
  sectRequests::WS_ZM_Create(p.input());
}

void setLeastPowerAsTyped(Press& p) {
  if (const auto power = typedSectNumber(p, "战力不能为空。")) sectRequests::WS_ZM_SetMinFT(*power);
}

void joinSectAsTyped(Press& p) {
  if (const auto id = typedSectNumber(p, "ID不能为空。")) sectRequests::WS_ZM_Join(*id, true);
}

void donateAsTyped(Press& p) {
  if (const auto stones = typedSectNumber(p, "数量不能为空。"))
    sectRequests::WS_ZM_JuanXian(*stones);
}

constexpr Word kSectRows[] = {
    // Going there, leaving, founding and joining.
    {"free_前往宗门", [](Press&) { sectRequests::WS_ZM_In(); }},
    {"free_退出宗门",
     [](Press&) { sectRequests::WS_ZM_Leave(false, G_Fun::String2Int(Session::m_sID)); }},
    {"free_创立宗门", [](Press& p) { openSectInput(p, CW_TypeEnum::宗门创建); }},
    {"fs_宗门确定名称", foundSectAsTyped},
    {"fs_宗门确定战力", setLeastPowerAsTyped},
    {"fs_宗门确定加入", joinSectAsTyped},
    // The groups of the region's contest.
    {"fs_金丹期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(3); }},
    {"fs_元婴期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(4); }},
    {"fs_出窍期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(5); }},
    {"fs_分神期", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuBaoMing(6); }},
    // Within the sect.
    {"fs_宗门确定捐献", donateAsTyped},
    {"f_zm_悟道", [](Press&) { sectRequests::WS_ZM_WuDaoList(false, {}); }},
    {"f_zm_学习", [](Press&) { ShowZongMenXueXiSel("学习"); }},
    {"f_zm_查看", [](Press&) { sectRequests::WS_ZM_ChaKan(0); }},
    {"f_zm_任免", [](Press&) { sectRequests::WS_ZM_RenMian(0, 0, true, true); }},
    {"f_zm_罢黜", [](Press&) { sectRequests::WS_ZM_RenMian(0, 0, true, false); }},
    {"f_zm_三界征战", [](Press&) { showToast("该功能暂未开放"); }},
    {"f_zm_战力要求", [](Press& p) { openSectInput(p, CW_TypeEnum::宗门战力要求); }},
    {"f_zm_扩建", [](Press&) { sectRequests::WS_ZM_KuoJian(true); }},
    {"f_zm_捐献", [](Press& p) { openSectInput(p, CW_TypeEnum::捐献); }},
    {"free_加入宗门", [](Press& p) { openSectInput(p, CW_TypeEnum::宗门加入); }},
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
