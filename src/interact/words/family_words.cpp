#include "interact/words/family_words.h"

#include "base/log.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "interact/character_manage.h"
#include "interact/words/words.h"
#include "net/manage_ws4_jz.h"
#include "net/protocol/nickname.h"
#include "persons/rules/child_ma.h"
#include "persons/rules/manage_person.h"

void familyWords::askForName(Press& p) {
  const Ptr<PD_SD> son = ManageSave::GI()->getPD_SD(p.person());
  if (!son) return logWarning("儿子改名: the save has no " + p.person());
  if (const Text why = ChildMa::objectionToRenaming(*son)) return showToast(why);
  const Ptr<CharacterOne_D> question = p.about->Clone();
  question->isShowInput = true;
  p.win->startRemove(false);
  CharacterManage::GI()->ShowCharacterWin(question, {.isAdd = true, .type = CW_TypeEnum::改名});
}

void familyWords::rename(Press& p) {
  const Text name = p.input();
  if (name.empty()) return showToast("新的名字不能为空。");
  if (const Text why = objectionToNickname(name)) return showToast(why);
  if (ManagePerson::GI()->getPDByName(name, false, false, true) ||
      CharacterManage::GI()->getDByName(name)) {
    return showToast("该名字已经存在。");
  }
  ManageWS4JZ::WS_FreePD_Son_Set_Name(p.person(), name);
  p.win->close();
}
