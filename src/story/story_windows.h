#pragma once
// The pages of story that take the place of the map at the turning points.
#include "base/text.h"

// A night scene; the map comes back after it.
void ShowContinueWin(const Text& s);
// The opening of chapter 2, which it then starts.
void ShowSecondOpening();
// The opening of chapter 3. `type` "Atk": the rival's city was taken; "Def": his last attack
// failed.
void Show3StartWin(const Text& type);
// The evening after that defence; the opening follows it.
void ShowHeldGateWin();
void ShowThirdEndWin();

// The online world: a rescued woman joins the family.
void ShowYXJM_Win(const Text& name);
// The origin of the three worlds, for a new ancestor.
void ShowFreeStartWin();
// The wedding at the end of trial 31.
void ShowFree31EndWin();
// The ascension of a descendant; `sd` is the save that he goes on with.
void ShowFreeFeiShengWin(const Text& sd);
