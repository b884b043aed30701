#include "persons/dw_ma.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "interact/character_manage.h"
#include "net/manage_ws4_normal.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/party_rules.h"
#include "ui/chat_window.h"
#include "ui/ui_manage.h"

Ptr<DW_Ma> DW_Ma::GI() {
  static Ptr<DW_Ma> one = New;  // the program's
  return one;
}

void DW_Ma::JoinDW(const Text& name, const Ptr<MC_ActionOne_D>& one) {
  if (Manage::isStory()) return JoinDW4Net(name);
  m_sYaoQingN = name;
  m_oOne = one;
  UIManage::GI()->ShowConfirmWin(
      "你确定要邀请该人物入队么？请注意加入后该人物的修为上限将与你相同。", [this] { JoinOK(); });
}

void DW_Ma::JoinOK() { ManageWS4Normal::WS_FreeJoinDW(m_sYaoQingN, m_oOne); }

void DW_Ma::JoinDW4Net(const Text& name) {
  if (isFull()) return;
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!player->AddDW(-1, true, name)) return;
  Text text = ChatWindow::getJoinS(name);
  ChatWindow::addText(text);
  showToast(text);
  changed.call();
}

bool DW_Ma::isFull() const {
  const Text why = partyRules::objectionToAnother(*ManagePerson::GI()->m_oPlayerPD);
  if (why) showToast(why);
  return bool(why);
}

void DW_Ma::LeftDW(const Text& name) {
  if (Manage::isStory()) return LeftDW4Net(name);
  ManageWS4Normal::WS_FreeLeftDW(name);
}

void DW_Ma::LeftDW4Net(const Text& name) {
  M_PData& player = *ManagePerson::GI()->m_oPlayerPD;
  // By name alone: the numbers of members who joined by name are all the same.
  for (const auto& [slot, member] : player.getDW()) {
    if (member->n != name) continue;
    player.subDW(Text(slot));
    Text text = ChatWindow::getLeftS(name);
    ChatWindow::addText(text);
    showToast(text);
    if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->StartRemoveCharacterWin();
    return changed.call();
  }
  logError(name + " isn't in the party");
}
