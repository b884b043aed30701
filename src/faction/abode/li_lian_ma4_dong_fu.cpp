#include "faction/abode/li_lian_ma4_dong_fu.h"

#include "base/log.h"
#include "base/number.h"
#include "core/kv.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/ui_fun.h"
#include "faction/abode/slm_df_fp_ren_kou.h"
#include "faction/abode/slm_df_info.h"
#include "faction/abode/slm_df_up_buiding.h"
#include "faction/abode/slm_pd_win.h"
#include "faction/abode/slm_ywc_info.h"
#include "interact/character_win.h"
#include "net/protocol/service_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "world/rules/fu_ben.h"

namespace LiLianMa4DongFu {
namespace {

constexpr const char *kOffice = "管理此地", *kArray = "聚灵阵", *kGround = "演武场",
                     *kStudy = "参悟";

void showAbodePopup(const Ptr<CharacterOne_D>& about, const C_WinSetting& look) {
  const Ref<CharacterManage> popups = CharacterManage::GI();
  if (!popups) return;
  popups->ShowCharacterWin(about, {.c_setting = look});
}

void DF_CB(const Text& s, Ref<CharacterWin> win) {
  if (s == "查看详情") SLM_DF_Info::WS_SLM_GetDF_Info();
  else if (s == "分配任务") SLM_DF_FP_RenKou::WS_SLM_GetDF_Info();
  else if (s == "升级建筑") SLM_DF_Up_Buiding::WS_SLM_GetDF_Info();
  else request(kGetNowT, [](const auto& reply) { ShowSLM_PD_List(reply.nowT); });
  win->startRemove(false);
}

// The popup that leads to the abode's windows.
void DF() {
  const Ptr<CharacterOne_D> about = New;
  about->name = kOffice;
  about->explain =
      "这里居住的人都是些普通人，他们敬畏你的法术并且愿意听从你的号令，"
      "你可以吩咐他们去做各种世俗事务。当进入此地的时候会自动获得收入。";
  about->AddMCA({"查看详情", "分配任务", "升级建筑", "管理下属"}, DF_CB);
  showAbodePopup(about, {.fixBtnW = true, .btnH = 61});
}

void JLZ_CB(const Text&, Ref<CharacterWin> win) {
  WS_SLM_JLZ_AddLsC ask;
  if (!G_Fun::readInt(win->getInputS(), ask.ls)) return showToast("你还没有输入灵石数量");
  request(kSLM_JLZ_AddLs, ask, [] {
    showToast("投入成功");
    showToast("下次登录游戏将自动加快修炼速度");
    if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  });
}

// The popup of the spirit array (聚灵阵).
void JLZ(const WS_SLM_JLZ_GetRC& rc) {
  if (!rc.ls_d) return;
  const Ptr<CharacterOne_D> about = New;
  about->name = format("{0}级 聚灵阵", rc.ls_d->jlz_lv);
  about->explain = format(
      "聚灵阵可以加快修炼的速度，每个灵石可以提升{0}点炼体和修真经验，根据当前聚灵阵等级，"
      "一天最多消耗{1}灵石，另投入灵石将会优先消耗绑定灵石。",
      rc.oneExp_ls, rc.max_dayls);
  about->isShowInput = true;
  about->input_default = "输入灵石数量";
  about->m_Validata = 1;
  about->m_sLC = UI_Fun::getUILabelString(UI_Fun::yellow, Text("已投入:") + toInt(rc.ls_d->now_ls));
  about->m_sMoney =
      UI_Fun::getUILabelString(UI_Fun::yellow, Text("拥有灵石:") + toInt(player().getBD_LS()));
  about->AddMCA({"确定投入"}, JLZ_CB);
  showAbodePopup(about, {.fixBtnW = true, .btnH = 61});
}

Text incomeLine(const Text& key, const MapAddRes& sum, const WS_SLM_GetDF_ResRC& report) {
  if (sum.v >= 0 && sum.v <= 0.01) return "";
  if (report.list_zero.has(key)) return format("\n{0}不足！", sum.k);
  if (report.list_full.has(key)) return format("\n{0}已满！", sum.k);
  return format("\n{0}{1:N2} {2}", G_Fun::getNumPreS(sum.v), sum.v, sum.k);
}

}  // namespace

void Fix4Map(GenMapSaveGo& d) {
  if (!d.exp_d) d.exp_d = New;
  if (!d.exp_d->data.empty()) return;
  GenerateMap::AddToExp_D("1", kOffice, *d.exp_d, 0, 0);
  GenerateMap::AddToExp_D("2", kArray, *d.exp_d, 0, 0);
  GenerateMap::AddToExp_D("4", kGround, *d.exp_d, 0, 0);
  GenerateMap::AddToExp_D("3", kStudy, *d.exp_d, -1, 2);
}

bool FixMCA(const Text& a_n) {
  if (a_n == kArray) request(kSLM_JLZ_Get, &JLZ);
  else if (a_n == kOffice) DF();
  else if (a_n == kGround) YWC();
  else if (a_n == kStudy) Learn();
  else return false;
  return true;
}

void YWC() {
  WS_SLM_GetDF_InfoC ask;
  ask.isHave_se = ask.is_need_jlz = ask.is_need_jt = true;
  requestAbode(ShowSLM_YWC, ask);
}

Text incomeLines(const WS_SLM_GetDF_ResRC& report) {
  Text lines = "";
  for (const auto& [key, sum] : SLM_CS::HeBingResDic(report.dic_add, report.dic_sub)) {
    lines += incomeLine(key, *sum, report);
  }
  if (report.addTX_LS != 0) lines += format("\n+{0} 灵石 来自（三界探寻）", report.addTX_LS);
  if (report.zm_num == -1) lines += "\n你还没有加入玩家宗门！";
  else if (report.zm_num != 0) lines += format("\n已自动完成{0}次宗门任务", report.zm_num);
  for (const Text& name : report.list_dead_pd) {
    lines += format("\n[EC0000]{0}的寿命已尽，离开了这个世界！[-]", name);
  }
  if (report.add_lq >= 2) lines += format("\n弟子提供灵气增加了{0}！", report.add_lq);
  if (report.add_lq < 0) {
    lines += format("\n[EC0000]弟子提供灵气减少{0}（灵石不足）！[-]", report.add_lq);
  }
  return lines;
}

void showIncome(const WS_SLM_GetDF_ResRC& report) {
  if (report.add_lq != 0) logInfo(Text("演武场 灵气 ") + report.add_lq);
  const Text lines = incomeLines(report);
  if (lines.empty() || KV::GI().isTmpTest) return;
  const Ptr<CharacterOne_D> about = New;
  about->name = "领地收入";
  about->explain = "该领地在这段时间里的变化或收入如下：\n" + lines;
  about->AddMCA({"返回"}, [](const Text&, Ref<CharacterWin> win) { win->startRemove(false); });
  showAbodePopup(about, {.click_sv = true});
}

}  // namespace LiLianMa4DongFu
