#include "ui/main_screen/dormant/my_state_click.h"

#include "interact/character_manage.h"
#include "persons/rules/manage_person.h"

void MyStateClick::onClick() {
  Ref<CharacterManage> persons = CharacterManage::GI();
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!persons || !player) return;
  if (const Ptr<CharacterOne_D> d = persons->getDByName(player->getName())) {
    persons->ShowCharacterWin(d, {.type = CW_TypeEnum::仅返回});
  }
}
