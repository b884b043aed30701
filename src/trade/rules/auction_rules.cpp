#include "trade/rules/auction_rules.h"

#include <charconv>

#include "data/manage_explains.h"

namespace auctionRules {

Text tabOf(const explainsData& e) {
  if (!e.type || e.type == "材料") return {};
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  Text type = e.type;
  if (type == "图纸") {
    const Ptr<explainsData> product = catalogue.getExplainByName(e.name.replace("图纸", ""));
    if (!product) return {};
    type = product->type;
  }
  const Text parent = catalogue.getParentTypeNull(type);
  return parent ? parent : Text("其他");
}

Ptr<explainsData> describe(const Ptr<PaiMaiMsgC>& lot) {
  if (!lot || !lot->pm_c || !lot->pm_c->gid) return nullptr;
  const PaiMaiC& listing = *lot->pm_c;
  listing.gid->Name = listing.name;
  return listing.gid->toED(listing.name, false);
}

Stage getJP_S(const PaiMaiC& pm_c) {
  if (pm_c.js_start_t == 0) return {false, "竞拍", "(1/1)", pm_c.lave_t};
  if (pm_c.lave_jp_t > 0) return {false, "竞拍", "(1/2)", pm_c.lave_jp_t};
  return {true, "购买", "(2/2)", pm_c.lave_t};
}

Text timeLeftText(int seconds) {
  if (seconds < 60) return format("{0}秒", seconds);
  if (seconds < 3600) return format("{0}分钟", seconds / 60);
  return format("{0:F1}小时", seconds / 3600.0);
}

std::optional<int> parseAmount(const Text& typed) {
  const std::string digits = typed.trim().str();
  const char* end = digits.data() + digits.size();
  int value = 0;
  const auto result = std::from_chars(digits.data(), end, value);
  if (result.ec != std::errc() || result.ptr != end) return std::nullopt;
  return value;
}

}  // namespace auctionRules
