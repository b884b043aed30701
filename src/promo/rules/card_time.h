#pragma once
#include "base/text.h"

struct F_BaseC;

// The card that runs: "年卡", "月卡" or "无月卡".
Text kindOfCard(const F_BaseC& account);
// How long the year card still lasts, or else the month card: "月卡:12天". None without either.
Text cardTimeLeft(const F_BaseC& account);
