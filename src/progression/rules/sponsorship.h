#pragma once
#include "data/jj_enum.h"

class M_PData;

// Paying for a companion's training: each time in one talk costs more, and brings more.
struct Sponsorship {
  static constexpr int kExperienceOfAStep = 20;

  // The `nth` one, counted from 1. The sponsor's charm lowers the price.
  static Sponsorship of(const M_PData& sponsor, const M_PData& companion, JJEnum track, int nth);

  // Why the sponsor can't pay; none when he can.
  Text objection(const M_PData& sponsor) const;

  int copper = 0;
  int experience = 0;
};
