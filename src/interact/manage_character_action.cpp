#include "interact/manage_character_action.h"

#include "core/not_built.h"
#include "data/manage_save.h"

void ManageCharacterAction::init(const Text&) {
  m_oManageCharacterAction = this;
  notBuilt("interactions of a map (ManageCharacterAction::init)");
}

void ManageCharacterAction::initOver() {}
void ManageCharacterAction::ResetFirstShow() {}

Ptr<MC_ActionOne_D> ManageCharacterAction::getActionByID(const Text& id, bool) const {
  return m_oData ? m_oData->data.get(id) : nullptr;
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getPriorityAction(const Text&,
                                                             const Ptr<ExplorePosC_One_D>&) const {
  return nullptr;
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getActionByNameFriend(const Text&, int) const {
  return nullptr;
}

void ManageCharacterAction::AddFuBenCondi(const Text& s) { ManageSave::GI()->SD->AddFuBenCondi(s); }
void ManageCharacterAction::RemoveFuBenCondi(const Text& s) {
  ManageSave::GI()->SD->RemoveFuBenCondi(s);
}
List<Text> ManageCharacterAction::getListFuBenCondi() const {
  return ManageSave::GI()->SD->getFuBenCondi();
}
