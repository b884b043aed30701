// Small services of the root component: sound, version, cards, codes.
#include "engine/services.h"

#include <ctime>

#include "base/files.h"
#include "base/log.h"
#include "core/compress.h"
#include "core/deployment.h"
#include "core/http.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_setting.h"
#include "engine/sound/sound.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "net/protocol/base_records.h"
#include "net/protocol/sever_info.h"
#include "promo/manage_ads.h"
#include "promo/rules/card_time.h"
#include "ui/sounds.h"

void Manage::StopPlayMusic() { sound::stopEffect(); }

void Manage::SetMusicEffect(bool isOpen) {
  MS::ManageSetting::GI().SetInt("MusicEffectUnOpen", isOpen ? 0 : 1);
}

void Manage::SetMusic(bool isOpen) {
  if (isOpen) {
    sound::playMusic();
  } else {
    sound::stopMusic();
  }
  MS::ManageSetting::GI().SetInt("MusicUnOpen", isOpen ? 0 : 1);
}

namespace {
Text mapFile(const char* kind, int idx, int part) {
  return format("{0}/config_{1}_{0}_{2}.json", idx, kind, part);
}
}  // namespace

Text Manage::getPlaceFileName(int idx, int part) { return mapFile("place_pos", idx, part); }
Text Manage::getPosFileName(int idx, int part) { return mapFile("character_pos", idx, part); }
Text Manage::getActionFileName(int idx, int part) { return mapFile("character_action", idx, part); }

int Manage::getVersion() { return deployedVersion(); }

Text Manage::getYK_S() { return m_oF_BaseC ? kindOfCard(*m_oF_BaseC) : Text(); }

Text Manage::getQ_Qun() { return deployment("support_group"); }

// Weeks begin on Monday; the first one holds 1 January.
int Manage::GetWeekOfYear(const std::tm& dt) {
  const int monday0 = (dt.tm_wday + 6) % 7;
  const int firstDay = (monday0 - dt.tm_yday % 7 + 7) % 7;  // week day of 1 January
  return (dt.tm_yday + firstDay) / 7 + 1;
}

namespace {
// The codes are made from a number and the publisher's two constants; none are set, no code.
Text accessCode(int number, const char* factorKey, const char* offsetKey) {
  Text factor = deployment(factorKey), offset = deployment(offsetKey);
  if (factor.empty() || offset.empty()) return "";
  int64_t code = int64_t(number) * G_Fun::String2Int(factor) + G_Fun::String2Int(offset);
  return toText(std::abs(code) % 10000);
}
}  // namespace

Text Manage::getYanZhengMaS() {
  std::tm today = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  return accessCode(today.tm_yday + 1, "day_code_factor", "day_code_offset");
}

Text Manage::getWeekYanZhengMaS() {
  std::tm today = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  return accessCode(GetWeekOfYear(today), "week_code_factor", "week_code_offset");
}

void Manage::StartCheckAD() {
  CancelCheckAD();
  repeat(
      0.5f, 0.5f, [this] { CheckAD(); }, "CheckAD");
}

void Manage::CancelCheckAD() {
  logInfo("CancelCheckAD ");
  addT = 0;
  cancel("CheckAD");
}

void Manage::CheckAD() {
  if (addT++ <= 7) return;
  showToast("暂无广告，请检测网络或稍后重试");
  cancel("CheckAD");
  ManageAds::ChaoShiEnd();
}

void Manage::DelayTest4Time() {
  logInfo("DelayTest4Time");
  delay(1, [this] { DelayTest(); });
}

void Manage::DelayTest() {
  if (std::exchange(isDelayTest, true)) return;
  if (SeverInfo::GI().isRank_YJ()) LiLianMa4DongFu::YWC();
}

namespace {
void upload(const Text& path, const std::string& bytes) {
  if (KV::GI().m_sURL.empty()) return logInfo("no server to send anything to");
  G_Fun::GetHttpWebRequestThread4Byte(
      "http://" + KV::GI().m_sURL + path, &bytes,
      [](const std::string& reply) {
        showToast("上传成功。");
        logInfo(reply);
      },
      [](const Text&) { showToast("上传失败，请检查网络。"); });
}
}  // namespace

void Manage::Save(const Text& s) {
  upload("/qox?uid=" + G_Fun::urlEncode(platform::deviceId()), s.str());
}

void Manage::testWebSave(const Record& d) {
  upload("/", G_Fun::compressLZMA(G_Fun::getObToJosn(d, 1)));
}

void Manage::playerMusic(const Text& s) { playEffect(s); }
