#pragma once
#include "activities/rules/trial_records.h"
#include "server/call.h"

class MC_ActionOne_D;

// The errands that the persons of a sect's ground give: nodes with a `special_type`. A member has
// one open errand of each type.
namespace server::sects {

// What the errand of this node asks for; it is drawn at the first question.
Ptr<FB_CostN> openErrand(Seat& seat, const MC_ActionOne_D& node);
// Whether any errand can ask for such goods.
bool isAskedFor(const Text& goods);
// Draws other goods. `most` such changes are allowed in a day, for all types together.
void giveUpErrand(Seat& seat, const MC_ActionOne_D& node, int most);

}  // namespace server::sects
