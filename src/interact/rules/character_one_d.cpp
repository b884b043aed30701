#include "interact/rules/character_one_d.h"

void CharacterOne_D::AddMCA(const List<Text>& list_text,
                            std::function<void(const Text& button, Ref<CharacterWin> window)> cb) {
  m_oMCA = New;
  m_oMCA->maxFriend = 100;
  m_oMCA->actionText = list_text;
  m_oCB = std::move(cb);
}
