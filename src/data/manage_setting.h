#pragma once
#include "base/dic.h"

namespace MS {

// One account of the login history.
struct UserC : Counted {
  Text name, pwd;
};

// The player's settings: texts under keys, kept between runs. Each change is written at once.
// Accounts used on this device stand apart from the rest, and passwords are never written in the
// clear. Main thread only.
class ManageSetting {
 public:
  // The one store; `Start` reads its files first.
  static ManageSetting& GI();
  static ManageSetting& Start();
  // Reads the files; `Start` does it once.
  void init();

  // The value, or an empty text; `isUser` asks for the account settings.
  Text GetString(const Text& k, bool isUser = false) const;
  // An empty value changes nothing; see DeleteKey.
  void SetString(const Text& k, const Text& v);
  void SetString4User(const Text& k, const Text& v);
  // 0 when it is absent or no number.
  int GetInt(const Text& k) const;
  void SetInt(const Text& k, int v);
  void DeleteKey(const Text& key);

  List<Ptr<UserC>> getUserHis() const;
  void DelUser(const Text& s);
  // Applies the start mode that the player chose: by itself into the story, the online world, or
  // neither.
  void Reset();
  const Dic<Text, Text>& getDic() const { return dicSetting; }
  // Replaces the general settings in memory; the file follows at the next change.
  void setSetting(const Dic<Text, Text>& dic);
  // The same without accounts and passwords, for reports.
  Dic<Text, Text> withoutAccounts() const;
  void FlushSave();
  void FlushSave4User();

  // Clears damaged settings after too many errors on one day.
  void AddErrorTimes();
  void ResetSetting();

 private:
  Dic<Text, Text> read(const Text& file);
  Dic<Text, Text> dicSetting = New, dicUserNameSetting = New;
};

}  // namespace MS
