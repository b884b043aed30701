#pragma once
#include "base/text.h"

struct F_BaseC;

// How long the year card still lasts, or else the month card: "月卡:12天". None without either.
Text cardTimeLeft(const F_BaseC& account);
