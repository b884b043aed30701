#include "community/chat_history.h"

#include <algorithm>

#include "community/chat_win.h"
#include "core/json.h"
#include "core/session.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "ui/main_screen/world_menu.h"

namespace {
constexpr const char* kWorldNumber = "StartUpNum";
}

ChatHistory::ChatHistory(SaveDataE kind)
    : isUpperWorld_(kind == SaveDataE::YueKa_FS || kind == SaveDataE::PK_FS),
      prefix_(format("Chat_{0}_{1}_{2}_{3}_", worldNumber(), Session::m_sID,
                     isUpperWorld_ ? "FS" : "Room", nameOf(kind))) {}

ChatHistory ChatHistory::ofCurrentSave() { return ChatHistory(ManageSave::getSDE()); }

bool ChatHistory::enterWorld(int number) {
  if (number == worldNumber()) return false;
  MS::ManageSetting::GI().SetInt(kWorldNumber, number);
  return true;
}

int ChatHistory::worldNumber() { return MS::ManageSetting::GI().GetInt(kWorldNumber); }

List<ChatMode> ChatHistory::channels() const {
  using enum ChatMode;
  if (isUpperWorld_) return {SystemE, World, YueZhan, JiaZu, ShiTu, ZongMen};
  return {SystemE, World, JiaZu, ZhengYi, XieE};
}

Ptr<ChatSaveMsg> ChatHistory::GetChatMsg(ChatMode e) const {
  try {
    const auto kept = G_Fun::getObFromJosn<ChatSaveMsg>(MS::ManageSetting::GI().GetString(key(e)));
    if (kept) return kept;
  } catch (const GameError&) {
    logWarning("the kept chat of " + key(e) + " can't be read");
  }
  return New;
}

int ChatHistory::GetChatMaxID(ChatMode e) const {
  int highest = 0;
  const Ptr<ChatSaveMsg> kept = GetChatMsg(e);
  for (const auto& line : kept->m_oList) {
    if (line) highest = std::max(highest, line->c_id);
  }
  return highest;
}

void ChatHistory::SaveChatMsg(ChatMode e, const Ptr<WS_FreeGetChatListRC_One>& one,
                              int un_num) const {
  const Ptr<ChatSaveMsg> kept = GetChatMsg(e);
  bool isNew = bool(one);
  for (const auto& line : kept->m_oList) {
    if (one && line && line->c_id == one->c_id) isNew = false;
  }
  if (isNew) {
    kept->m_oList.add(one);
    kept->lastRead = std::max(kept->lastRead, one->c_id);
    const int most = isUpperWorld_ && e == ChatMode::SystemE ? 30 : 20;
    if (kept->m_oList.count() > most) kept->m_oList.removeAt(0);
  }
  // Each change rewrites the settings file.
  if (isNew || kept->un_num != un_num) {
    kept->un_num = un_num;
    MS::ManageSetting::GI().SetString(key(e), G_Fun::getObToJosn(kept));
  }
  if (Ref<ChatWinBase> window = ChatWinBase::open(isUpperWorld_)) window->UpdataNum();
  FlushWorldChatNum();
}

void ChatHistory::setUnread(ChatMode e, int count) const {
  const Ref<ChatWinBase> window = ChatWinBase::open(isUpperWorld_);
  const bool isShown = window && window->getE() == e && e != ChatMode::ShiTu;
  SaveChatMsg(e, nullptr, isShown ? 0 : count);
}

void ChatHistory::FlushWorldChatNum() const {
  double unread = 0;
  for (ChatMode e : channels()) {
    if (e != ChatMode::ZhengYi && e != ChatMode::XieE) unread += std::max(0, GetChatMsg(e)->un_num);
  }
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->SetChatNum(toInt(unread));
}

void ChatHistory::clear() const {
  for (ChatMode e : channels()) MS::ManageSetting::GI().DeleteKey(key(e));
}

void ChatHistory::dropLines(ChatMode e) const {
  const Ptr<ChatSaveMsg> kept = GetChatMsg(e);
  if (kept->m_oList.empty()) return;
  kept->m_oList = New;
  MS::ManageSetting::GI().SetString(key(e), G_Fun::getObToJosn(kept));
}
