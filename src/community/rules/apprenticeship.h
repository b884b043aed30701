#pragma once
// What window and server agree on about masters and pupils.

struct explainsData;
class M_PData;

namespace apprenticeship {

// 元婴: a pupil who reaches it has finished, and arts of this realm are no longer gifts.
inline constexpr int kFinalRealm = 4;

bool hasFinished(const M_PData& pupil);
bool isGift(const explainsData& goods);

}  // namespace apprenticeship
