#include "trade/rules/buy_info_manage.h"

#include <algorithm>

#include "base/log.h"
#include "base/platform.h"
#include "core/json.h"
#include "core/repair.h"
#include "core/toast.h"

namespace {
constexpr const char* kKey = "BuyInfo_Save";
constexpr const char* kUnreadable = "BuyInfo_Save_unreadable";

void keepLedger(const Text& text) {
  if (platform::storedValue(kUnreadable) == text) return;
  platform::storeValue(kUnreadable, text);
  showToast("购买记录有损，已保留副本。");
}
}  // namespace

Ptr<BuyInfo> BuyInfoManage::Load() {
  const Text text = platform::storedValue(kKey);
  m_sBuyInfo = nullptr;
  try {
    if (text) m_sBuyInfo = G_Fun::getObFromJosn<BuyInfo>(text, kKey);
    if (m_sBuyInfo && repairRecord(*m_sBuyInfo) > 0) {
      keepLedger(text);
      Save();
    }
  } catch (const GameError& fault) {
    logError("the ledger of purchases can't be read; it is kept as " + std::string(kUnreadable) +
             ": " + fault.what());
    keepLedger(text);
  }
  if (!m_sBuyInfo) m_sBuyInfo = New;
  return m_sBuyInfo;
}

void BuyInfoManage::Save() { platform::storeValue(kKey, G_Fun::getObToJosn(m_sBuyInfo)); }

void BuyInfoManage::FixBI(const Text& n, int num) {
  Ptr<BuyOne> one = m_sBuyInfo->dicInfo.get(n);
  if (!one && num > 0) {
    one = New;
    one->name = n;
    m_sBuyInfo->dicInfo.set(n, one);
  }
  if (one) {
    one->num += num;
    one->max_num += std::max(num, 0);
  }
  Save();
}
