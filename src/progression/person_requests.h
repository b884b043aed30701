#pragma once
#include "base/text.h"

// Requests that change one person of the player's side, named by `pd_n`. What the server accepts is
// booked on that person's present record, whether or not his panel is still open. `state` is the
// panel's mode. More are in `ManageWS4Normal`.
namespace personRequests {

// Puts an art into a slot.
void WS_FreeSetWG(const Text& pd_n, const Text& art, int idx, const Text& state);
// Raises an art past level 10.
void WS_TD_TuPo(const Text& pd_n, const Text& art);
// Converts body (`isB`) or cultivation experience into the pool of the elements.
void WS_WH_ZhuanHua(const Text& pd_n, bool isB, int num);
// Raises an element; with `isPre` the player is first asked at the server's price.
void WS_WH_UpWuHang(const Text& pd_n, const Text& element, bool isPre);
// Puts a learned talent into a slot.
void WS_FreeChangeTF(const Text& pd_n, const Text& talent, const Text& slot, const Text& state);

}  // namespace personRequests
