#include "community/rules/zm_cs.h"

#include <algorithm>

#include "data/manage_explains.h"

namespace ZM_CS {

std::span<const ZM_NPC_IdxD> getZM_NPC_IdxList() {
  static constexpr ZM_NPC_IdxD kPosts[] = {
      {kSteward, 4, "古董玩物1"}, {kElder, 5, "古董玩物2"}, {kMaster, 7, "古董玩物4"}};
  return kPosts;
}

const ZM_NPC_IdxD* getZM_NPC_IdxD(int idx) {
  for (const ZM_NPC_IdxD& post : getZM_NPC_IdxList()) {
    if (post.idx == idx) return &post;
  }
  return nullptr;
}

const ZM_NPC_IdxD* getZM_NPC_D4Name(const Text& n) {
  for (const ZM_NPC_IdxD& post : getZM_NPC_IdxList()) {
    if (n == post.n) return &post;
  }
  return nullptr;
}

int ZengSong4F(const Text& zw, const Text& ed_n) {
  const ZM_NPC_IdxD* post = getZM_NPC_D4Name(zw);
  if (!post) return -1;
  const Ptr<explainsData> gift = ME::ManageExplains::GI()->getExplainByName(ed_n),
                          liked = ME::ManageExplains::GI()->getExplainByName(post->add_f_ed);
  if (!gift || !liked || gift->type != liked->type) return -1;
  return gift->JJ_Idx < liked->JJ_Idx ? 0 : 10 + 5 * (gift->JJ_Idx - liked->JJ_Idx);
}

int mostPieces(int worth, int friendship, int owned) {
  const int room = kMostFriendship - std::clamp(friendship, 0, kMostFriendship);
  return std::max(1, worth != 0 ? std::min(room / worth, owned) : owned);
}

}  // namespace ZM_CS
