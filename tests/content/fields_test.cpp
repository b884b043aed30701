#include "battle/rules/battle_role_data.h"
#include "battle/rules/br_base_action.h"
#include "battle/rules/br_buff.h"
#include "content/content.h"
#include "data/cheng_hao_data.h"
#include "data/explains_data.h"
#include "data/m_pdata.h"
#include "data/tou_xiang_d.h"

using namespace content;

namespace {
bool fits(const Type& type, const json::value& value) {
  switch (type.kind) {
    case Type::Bool: return value.is_bool();
    case Type::F32:
    case Type::F64: return value.is_number();
    case Type::String: return value.is_string();
    case Type::ListOf: return value.is_array();
    case Type::DicOf:
    case Type::Record:
    case Type::InPlace: return value.is_object();
    case Type::Enum: return value.is_int64();
    default: return type.isPlain() && value.is_int64();
  }
}

void check(const RecordType& record, const json::value& row, const std::string& file,
           std::string_view key, Faults& faults) {
  for (const auto& [name, value] : row.as_object()) {
    const Field* field = record.find(name);
    if (!field || field->flags & NotInJson) {
      faults.add(file, key, std::string(name) + " is no field of " + record.name);
      continue;
    }
    if (!fits(*field->type, value))
      faults.add(file, key, std::string(name) + " can't be " + json::serialize(value));
    else if (field->type->kind == Type::ListOf)
      for (const json::value& item : value.get_array())
        if (!fits(field->type->list->item(), item))
          faults.add(file, key, std::string(name) + " can't hold " + json::serialize(item));
  }
}
}  // namespace

// A field that the game doesn't know is passed over when a table is read: a slip of the pen
// would change nothing and tell nobody.
TEST(Tables, EveryFieldIsOneThatTheGameReads) {
  Faults faults;
  for (const auto& [file, record] : std::map<std::string, const RecordType*>{
           {"1/config_explain.json", &explainsData::typeInfo()},
           {"Battle/config_persons.json", &M_PData::typeInfo()},
           {"Battle/config_wugong.json", &BR_BaseAction::typeInfo()},
           {"Battle/config_ng_shuxing.json", &BattleRoleData::typeInfo()},
           {"Battle/config_battle_buff.json", &BR_Buff::typeInfo()},
           {"General/config_chenghao.json", &ChengHaoOne::typeInfo()},
           {"General/config_touxiang.json", &TouXiangDOneD::typeInfo()}})
    for (const auto& [key, row] : rows(file)) check(*record, row, file, key, faults);
}
