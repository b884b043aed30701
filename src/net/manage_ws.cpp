#include "net/manage_ws.h"

#include <algorithm>
#include <chrono>

#include "activities/task_system_ui.h"
#include "base/log.h"
#include "base/platform.h"
#include "base/type_of.h"
#include "battle/replays.h"
#include "community/chat_history.h"
#include "community/chat_win.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "faction/city_m_ui_ma.h"
#include "interact/character_manage.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/sever_info.h"
#include "net/pushes/pushes.h"
#include "net/request.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

namespace {

using UI_Fun::getUILabelString;

std::chrono::steady_clock::time_point m_uPingDT;  // the connection's

Text logText(const Text& s) { return getUILabelString(ChatWindow::getDefaltCol(), s); }
Text logAmount(const Text& s) { return getUILabelString({0.98f, 1, 1, 1}, s); }

// What auto practice has brought since the last lines about it. The settings keep it for each save,
// since the player may leave before it is told.
struct UntoldGrowth : Record {
  Dic<Text, double> byTrack = New;
  double byArray = 0;
  Dic<Text, Ptr<PD_SD_B_One>> companions = New;
  FIELDS(UntoldGrowth, byTrack, byArray, companions)
};

// A save's start tells the worlds apart.
Text keyOfUntoldGrowth(int start) {
  return format("UntoldGrowth_{0}_{1}_{2}", Manage::m_sID, nameOf(ManageSave::getSDE()), start);
}

Ptr<UntoldGrowth> takeUntoldGrowth(const Text& key) {
  const Text kept = MS::ManageSetting::GI().GetString(key);
  if (!kept) return New;
  MS::ManageSetting::GI().DeleteKey(key);
  return G_Fun::getObFromJosn<UntoldGrowth>(kept);
}

void addGrowth(UntoldGrowth& growth, const WS_FreeGetPD_BaseRC& base) {
  if (base.m_sLast == "内功" || base.m_sLast == "心法") {
    growth.byTrack.need(base.m_sLast) += base.add;
  }
  growth.byArray += base.add4JLZ;
  for (const Ptr<PD_SD_B_One>& one : base.list_dw_sd) {
    const Ptr<PD_SD> saved = one && one->n ? ManageSave::GI()->getPD_SD(one->n) : nullptr;
    if (!saved) continue;
    saved->m_body = one->b;
    saved->m_uXiuZhen = one->x;
    growth.companions.tryAdd(one->n, make<PD_SD_B_One>());
    PD_SD_B_One& untold = *growth.companions[one->n];
    untold.add_b += std::max(0.0, one->add_b);
    untold.add_x += std::max(0.0, one->add_x);
  }
}

// Each line ends in a line break.
Text linesAboutPlayer(const UntoldGrowth& growth) {
  Text lines = "";
  for (const auto& [track, sum] : growth.byTrack) {
    if (sum < 0.01) continue;
    lines += logText("在上次自动修炼期间，你获得了 ") + logAmount(format("{0:N2}", sum)) +
             getUILabelString(UI_Fun::cyan, track == "内功" ? " 炼体经验。" : " 修真经验。") + "\n";
  }
  if (growth.byArray >= 0.01) {
    lines +=
        format("{2} {0:N2} {1}\n", growth.byArray,
               getUILabelString(UI_Fun::cyan, " 炼体-修真 经验。"), logText("另聚灵阵额外增加了 "));
  }
  return lines;
}

Text linesAboutCompanions(const UntoldGrowth& growth) {
  Text lines = "";
  for (const auto& [name, sum] : growth.companions) {
    if (sum->add_b <= 0 && sum->add_x <= 0) continue;
    lines += logText(name + " 获得了");
    if (sum->add_b > 0) {
      lines +=
          logAmount(format(" {0:N2}", sum->add_b)) + getUILabelString(UI_Fun::yellow, " 炼体经验");
    }
    if (sum->add_x > 0) {
      lines +=
          logAmount(format(" {0:N2}", sum->add_x)) + getUILabelString(UI_Fun::magenta, " 修真经验");
    }
    lines += logText("。") + "\n";
  }
  return lines;
}

enum class Occasion { Entry, Training, NewDay };

void applyBaseData(const WS_FreeGetPD_BaseRC& base, Occasion occasion) {
  const Ptr<M_PData> self = onlinePlayer();
  if (!self) return;
  XiuLianUI_Ma::yj_rate = base.yj_rate;
  XiuLianUI_Ma::vip_rate = base.vip_rate;
  ManageWS::m_uChatTimes = base.ChatTime;
  for (const bool isUpperWorld : {true, false}) {
    if (Ref<ChatWinBase> chat = ChatWinBase::open(isUpperWorld)) chat->FlushTimes();
  }
  Manage::m_uSeverStartT = base.start;
  Manage::m_sFengShui = base.m_sFengShui ? base.m_sFengShui : Text("");
  if (Ref<CharacterManage> persons = CharacterManage::GI()) persons->AddDWName(Manage::m_sNickName);
  TimeManage::GI().SetTime4Free(base.start, base.now);
  self->setBodyExp(base.b);
  self->setXiuZhenExp(base.x);
  const Text key = keyOfUntoldGrowth(base.start);
  const Ptr<UntoldGrowth> growth = takeUntoldGrowth(key);
  addGrowth(*growth, base);
  if (occasion == Occasion::NewDay) {
    return MS::ManageSetting::GI().SetString(key, G_Fun::getObToJosn(growth));
  }
  if (base.fullJJ == 1) {
    ChatWindow::addText(XiuLianJingJie::GI()->getFullString(base.m_sLast != "心法"));
  }
  const Text lines =
      (base.fullJJ == 0 ? linesAboutPlayer(*growth) : Text("")) + linesAboutCompanions(*growth);
  if (lines) ChatWindow::addText(lines);
}

void showCultivation(const WS_FreeGetPD_BaseRC& base) {
  const int part = Manage::m_uChapterPart;
  if (KV::GI().isEditMode || !onlinePlayer() || !onlinePart::isHome(part)) return;
  if (!XiuLianUI_Ma::GI() && !SeverInfo::GI().isRank_YJ()) ShowXiuLianWin();
  if (Ref<XiuLianUI_Ma> screen = XiuLianUI_Ma::GI()) screen->SetTime(base.start, base.now);
}

// Sends 406. At an entry play begins after the answer, also after a refusal.
void requestBaseData(Occasion occasion, bool isSend = true) {
  const auto begin = [occasion] {
    if (occasion == Occasion::Entry) postDelay(0.02f, &ManageWS::Start);
  };
  const auto done = [=](const WS_FreeGetPD_BaseRC& base) {
    begin();
    applyBaseData(base, occasion);
    if (occasion == Occasion::Training) showCultivation(base);
  };
  const auto refused = [=](const WS_FreeGetPD_BaseRC&) {
    begin();
    Manage::ShowReLogin();
  };
  WS_FreeGetPD_BaseC ask;
  ask.m_sLast = player().m_sLastXiuLian;
  request(kFreeGetPD_Base, ask, done,
          {.showWait = occasion != Occasion::NewDay, .batched = !isSend, .refused = refused});
}

Text cityIncomeText(const WS_FreeSL_GetCityAddRC& income) {
  Text text = logText("在帮派幕后人员努力下，近期你获得了 ") + toText(income.addNum) +
              getUILabelString(UI_Fun::yellow, " 铜钱。") + "\n";
  if (income.addLS >= 0.01) {
    text += logText("通过本势力据点的挖掘，近期你获得了 ") + format("{0:F2}", income.addLS) +
            getUILabelString(UI_Fun::magenta, " 灵石。") + "\n";
  }
  int left = income.addWH_LS.count();
  if (left > 0) text += logText("在你的阵营中，根据你的势力值，获得了 ");
  for (const auto& [stone, amount] : income.addWH_LS) {
    const bool isLast = --left == 0;
    text += format("{0:F2}", amount) +
            getUILabelString(UI_Fun::magenta, " " + stone + (isLast ? "。" : "，"));
    if (isLast) text += "\n";
  }
  return text;
}

}  // namespace

void ManageWS::WS_FlushSeverInfo() { requestBaseData(Occasion::Entry); }

void ManageWS::WS_InitFlushSeverInfo() {
  requestBaseData(Occasion::Entry, false);
  WS_FreeSL_GetCityAdd(false, false);
  WS_FreeGetChatNum(false);
}

void ManageWS::refreshBaseData() {
  // A trial with a save of its own has another calendar; its end is an entry.
  if (ManageSave::getSDE() != SaveDataE::Free_JuQing) requestBaseData(Occasion::NewDay);
}

void ManageWS::WS_FreeInitSD_End() {
  request(kFreeInitSD_End, {}, [](const auto& reply) {
    if (!onlinePlayer()) return;
    if (reply.m_oFB_SD && reply.m_oFB_SD->m_oPlayer)
      ManageSave::GI()->SetFB_SD(reply.m_oFB_SD, reply.fb_c);
    if (reply.ts_dic) TaskSystemUI::setTS(reply.ts_dic);
  });
}

// The game runs no scripts, so one that comes is only noted.
void ManageWS::WS_Update4Lua() {
  WS_Update4LuaC ask;
  ask.version = Manage::getVersion();
  request(kUpdate4Lua, ask, [](const auto& reply) {
    if (reply.lua_s) logInfo("WS_Update4Lua");
  });
}

void ManageWS::Start() {
  Ref<Manage> root = Manage::GI();
  if (!root || !onlinePlayer()) return;
  root->ClickStart();
  root->StartRunBattle();
}

void ManageWS::WS_SetLastXL(const Text& s) {
  WS_FreeChangeLastC ask;
  ask.m_sLast = s;
  request(kFreeChangeLastXL, ask, [](const auto& reply) {
    const Ptr<M_PData> self = onlinePlayer();
    if (!self || !reply.m_sLast) return;
    requestBaseData(Occasion::Training);  // names the old track, whose growth it collects
    if (const Ptr<PDWuGongData> art = self->GetEquipWuGong4Bag(reply.m_sLast)) {
      ChatWindow::addText(logText("你运起【" + art->lsName + "】进行自动修炼。" +
                                  "若能有相关丹药或更强内功，将会事半功倍。"));
    }
    self->m_sLastXiuLian = reply.m_sLast;
  });
}

void ManageWS::WS_FreeSL_GetCityAdd(bool isC, bool isSend) {
  WS_FreeSL_GetCityAddC ask;
  ask.IsC = isC;
  const auto done = [](const WS_FreeSL_GetCityAddRC& income) {
    const Ptr<M_PData> self = onlinePlayer();
    if (!self) return;
    if (income.addLS >= 0.01) self->addGoods4Bag("灵石", income.addLS);
    ChatWindow::addText(cityIncomeText(income));
    if (!income.IsC) return;
    if (!CityM_UIMa::GI()) ShowJinQianWin();
    if (const Ref<CityM_UIMa> panel = CityM_UIMa::GI())
      panel->SetTime(Manage::m_uSeverStartT, income.nowT);
  };
  request(kFreeSL_GetCityAdd, ask, done, {.batched = !isSend});
}

void ManageWS::WS_FreeGetChatNum(bool isSend) {
  const ChatHistory history = ChatHistory::ofCurrentSave();
  const auto lastRead = [&](ChatMode e) { return history.GetChatMsg(e)->lastRead; };
  WS_FreeGetChatNumC ask;
  ask.w = lastRead(ChatMode::World);
  ask.s = lastRead(ChatMode::SystemE);
  ask.JZ = lastRead(ChatMode::JiaZu);
  if (history.isUpperWorld()) {
    ask.yz = lastRead(ChatMode::YueZhan);
    ask.zm = lastRead(ChatMode::ZongMen);
    ask.startNum = ChatHistory::worldNumber();
  }
  const auto done = [history](const WS_FreeGetChatNumRC& unread) {
    // The ids were those of another world.
    if (ChatHistory::enterWorld(unread.startNum)) return WS_FreeGetChatNum(true);
    if (history.isUpperWorld()) {
      if (unread.needClearFS) history.clear();
      history.setUnread(ChatMode::YueZhan, unread.yz);
      history.setUnread(ChatMode::ShiTu, unread.st);
      history.setUnread(ChatMode::ZongMen, unread.zm);
    }
    history.setUnread(ChatMode::World, unread.w);
    history.setUnread(ChatMode::SystemE, unread.s);
    history.setUnread(ChatMode::JiaZu, unread.JZ);
  };
  request(kFreeGetChatNum, ask, done, {.batched = !isSend, .ownSaveKind = !history.isUpperWorld()});
}

void ManageWS::WS_FreeJuBao(int id) {
  WS_FreeJuBaoC ask;
  ask.id = id;
  ask.uid = platform::deviceId();
  request(kFreeJuBao, ask, [] { showToast("举报成功"); });
}

void ManageWS::WS_FreeGetBattleRec(const Text& id) { replays::showStored(id); }

void ManageWS::WS_Ping() {
  m_uPingDT = std::chrono::steady_clock::now();
  request(kPing, nullptr, {.check = false});
}

void ManageWS::PingCost(const Text& tag) {
  const auto spent = std::chrono::steady_clock::now() - m_uPingDT;
  logInfo(
      format("{0} DateTime总共花费 {1} ms.", tag, int64_t(spent / std::chrono::milliseconds(1))));
}

void ManageWS::FlushNowMap() {
  afterLastCall("FlushNowMap", 0, [] {
    Ref<CharacterManage> persons = CharacterManage::GI();
    Ref<ExploreManage> map = ExploreManage::GI();
    if (!persons || !map || !onlinePlayer()) return;
    persons->start(Manage::m_uNowChapter, Manage::m_uChapterPart);
    map->initCharacterPosD();
    map->showNPC(map->getNowPosS(), false);
  });
}
