// The errands of a players' sect.
#include <algorithm>
#include <cmath>

#include "base/type_of.h"
#include "server/sect_store.h"

namespace server::sects {

struct SectErrandBook : Record {
  Dic<int, int> doneOnDay = New;  // the last few days
  FIELDS(SectErrandBook, doneOnDay)
};

int doErrandsWithoutGoods(Seat& seat, int count, int time) {
  if (!actsInSect(seat)) return 0;
  int& done = seat.accountRecord<SectErrandBook>().doneOnDay.need(dayOf(time));
  count = std::min(count, sectNumbers().errandsPerDay - done);
  if (count < 1) return 0;
  done += count;
  Member member = needMember(seat);
  Sect sect = needSect(member.sect);
  addContribution(member,
                  count * std::floor(sectNumbers().errandContribution * seat.rate("gx_rate")));
  addErrands(sect, count);
  store(member);
  store(sect);
  hooks::afterSectErrands(seat, count);
  return count;
}

}  // namespace server::sects
