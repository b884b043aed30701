#pragma once
#include "base/text.h"

// What the player asks of the server about a players' sect. The server checks every rule.
namespace sectRequests {

void WS_ZM_Create(const Text& name);
// Goes to the ground of his sect.
void WS_ZM_In();
// Shows a sect; 0 is his own.
void WS_ZM_ChaKan(int checkID);
// With `isPre` it only opens the window of the posts; else it appoints to a slot, or dismisses.
void WS_ZM_RenMian(int id, int idx, bool isPre, bool isRenM);
// Asks for the name of a candidate, so that the window of the posts can have him confirmed.
void WS_ZM_GetName(int id, int idx);
// With `isCheck` it gets the sect's name, and asks before it joins.
void WS_ZM_Join(int id, bool isCheck);
// Opens the sect's skills: for a person to learn, or for the sect to study.
void WS_ZM_WuDaoList(bool isLearn, const Text& pd_name);
// With `isPre` it gets the price, and asks before it enlarges the sect.
void WS_ZM_KuoJian(bool isPre);

// These ask first: donating stones; leaving, or expelling a member; setting the least power.
void WS_ZM_JuanXian(int num);
void WS_ZM_Leave(bool isZhuChu, int id);
void WS_ZM_SetMinFT(int ft);

}  // namespace sectRequests
