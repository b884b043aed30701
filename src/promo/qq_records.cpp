#include "promo/qq_records.h"

#include "core/json.h"

Ptr<QQ_LoginData> QQ_LoginData::read(const Text& json) {
  const Ptr<QQ_LoginData> data = G_Fun::getObFromJosn<QQ_LoginData>(json);
  if (!data) return nullptr;
  if (data->userID.empty() && data->credential) data->userID = data->credential->openid;
  return data->userID.empty() ? nullptr : data;
}
