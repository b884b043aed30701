#include "data/show_tag_explain.h"

#include "core/json.h"
#include "core/kv.h"
#include "core/tools.h"

void ShowTagExplain::Flush() {
  num = 0;
  for (const Ptr<ShowTagExplainOne>& one : list_exp) {
    if (one->isRate) num *= one->num / 100;
    else num += one->num;
  }
}

namespace {

Text sources(const ShowTagExplain& value, Text (*write)(double, bool)) {
  Text out = "总值:" + write(value.num, false) + "\n来源如下:\n";
  for (const Ptr<ShowTagExplainOne>& one : value.list_exp) {
    out += one->n + " " + write(one->num, true) + (one->isRate ? "%\n" : "\n");
  }
  return out;
}

}  // namespace

Text ShowTagExplain::GetAddS() const { return sources(*this, &G_Fun::StringNumToLength1); }
Text ShowTagExplain::GetAddS2() const { return sources(*this, &G_Fun::StringNumToLength2); }

Text ShowTagExplain::ToRateShowS(const Text& base_exp) const {
  if (num == 100) return "";
  Text shown = "（成功率:" + G_Fun::StringNumToLength1(num) + "）";
  if (!KV::GI().bIsClient) return shown;
  ShowTagExplain4Win payload(n, base_exp, "说明", GetAddS());
  // A bracket inside would end the link too early.
  const Text json = G_Fun::getObToJosn(payload).replace("]", "\\u005d");
  return "[url=" + json + "][00FFD5]" + shown + "[-][/url]";
}
