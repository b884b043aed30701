#pragma once
#include "base/fields.h"

// What one day of the sign-in round gives: 仙玉 and goods, by name.
struct SignInDay : Record {
  Dic<Text, int> goods = New;
  FIELDS(SignInDay, goods)
};

struct SignInRound : Record {
  List<Ptr<SignInDay>> days = New;
  FIELDS(SignInRound, days)
};

// The round of config_qiandao.json, read at first use.
const List<Ptr<SignInDay>>& signInDays();

// "仙玉x5、虚空石x1"
Text listOfGoods(const Dic<Text, int>& goods);
