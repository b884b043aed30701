#pragma once
#include <functional>

#include "net/manage_ws4_normal.h"

class ConfirmWin;
struct SimpleSelWinD;
struct explainsData;

// Asks for a count from 1 to `most`, and never above 99; a `most` of 0 counts as 99.
ConfirmWin* ShowCountWin(const Text& question, int most, std::function<void(int count)> ok);
// Asks before `gift` is sent: how many of fragments, `bookQuestion` for a book.
void ShowGiftQuestion(const explainsData& e, const ManageWS4Normal::Trade& gift,
                      const Text& bookQuestion);

// A list of goods to choose from, with a number beside each; a tap on a name explains the item.
Ptr<SimpleSelWinD> newGoodsList(const Text& title, const Text& numberHeading);
void addGoodsRow(SimpleSelWinD& list, const explainsData& e, int number);
