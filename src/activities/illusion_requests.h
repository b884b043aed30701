#pragma once
#include "net/protocol/illusion_messages.h"

// What the player does on a cell of the online illusion realm. `cell` names the node that the popup
// shows (`f_id`), the node of the button (`to_id`) and where he stands. A success takes the cell's
// persons off the map.
namespace illusionRequests {

// Gives the cell up, after a question.
void WS_HJ_FQ(const WS_FB_BaseInfo& cell);
// Fetches its question, and opens the quiz window.
void WS_HJ_DaTi(const WS_FB_BaseInfo& cell);
// Answers the question of that reply. The quiz window closes, whatever comes of it.
void WS_HJ_DaTi_Answer(const Text& answer, const WS_HJ_DaTiRC& question);
// Pays the remnant soul; opens the chest; cultivates.
void WS_HJ_GeiYu(const WS_FB_BaseInfo& cell);
void WS_HJ_OpenBox(const WS_FB_BaseInfo& cell);
void WS_HJ_ShiZhiJ(const WS_FB_BaseInfo& cell);

}  // namespace illusionRequests
