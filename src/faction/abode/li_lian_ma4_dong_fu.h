#pragma once
#include "base/text.h"

struct GenMapSaveGo;
struct WS_SLM_GetDF_ResRC;

// The cave abode (洞府) as a map: its four entries, and the popups and lists that they open.
namespace LiLianMa4DongFu {

inline constexpr const char* kTrialId = "1002";
inline constexpr int kPart = 1002;

// Puts the four entries on the abode's map, unless it has any already.
void Fix4Map(GenMapSaveGo& d);
// Handles a tap on the entry of that name; false when it is none of the four.
bool FixMCA(const Text& a_n);

// Asks for the disciples and opens the training ground (演武场).
void YWC();
// Asks for the abode and opens the lists of research.
void Learn();

// What has happened in the abode since the last report; empty when there is nothing to tell.
Text incomeLines(const WS_SLM_GetDF_ResRC& report);
void showIncome(const WS_SLM_GetDF_ResRC& report);

}  // namespace LiLianMa4DongFu
