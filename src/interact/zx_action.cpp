#include "interact/zx_pd_gen.h"

void ZX_PD_Gen::AddOneExplain(const Ptr<ShowTagExplain>& d, const Text& n, double num,
                              bool isRate) {
  if (num == 0) return;
  Ptr<ShowTagExplainOne> one = New;
  one->n = n;
  one->num = num;
  one->isRate = isRate;
  d->list_exp.add(one);
  d->Flush();
}
