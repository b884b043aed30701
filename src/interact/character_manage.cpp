#include "interact/character_manage.h"

#include "core/not_built.h"
#include "interact/character_win.h"

void CharacterManage::start(int, int) { m_oMCA->init("config_character_action.json"); }

Ptr<CharacterOne_D> CharacterManage::getDByName(const Text&) const { return nullptr; }

Text CharacterManage::getSLColorByName(const Text&, int) const { return "00ffff"; }

Ref<CharacterWin> CharacterManage::ShowCharacterWin(const Ptr<CharacterOne_D>&, bool,
                                                    const Ptr<ExplorePosC_One_D>&, bool,
                                                    CW_TypeEnum, const Any&, int, bool, bool, bool,
                                                    bool, const Ptr<C_WinSetting>&) {
  notBuiltTap("interaction popup");
  return nullptr;
}
