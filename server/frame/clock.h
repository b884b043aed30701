#pragma once
#include "core/time_data.h"

// The server's one clock, in Unix seconds. It never runs back, and stands still during a
// transaction. While a job runs it shows the time at which the job was due.
// `G_Fun::getNowTimeInt` reads it too.
namespace server {

int now();
double exactNow();

inline constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

// Days and weeks of the server's time zone, as running numbers. A week begins on Monday.
int dayOf(int time);
int weekOf(int time);
inline int today() { return dayOf(now()); }
inline int thisWeek() { return weekOf(now()); }
// Whether what has been counted on a day begins anew. A start in another time zone may go back to
// the day before, and renews nothing; only a repaired world goes further back.
inline bool isPastDay(int day) { return today() > day || today() < day - 1; }
// 1 is Monday, 7 is Sunday.
int weekdayOf(int time);
int hourOf(int time);
int midnightAfter(int time);  // always later

// For the frame. An earlier time is ignored.
void advanceClock(double time);
// For the frame, when a database is opened.
void resetClock(double time);

}  // namespace server
