#include "net/protocol/nonsense.h"

namespace {

std::string recordOf(const RecordType& type, Nonsense kind, int depth);

std::string valueOf(const Type& type, Nonsense kind, int depth) {
  const bool huge = kind == Nonsense::Huge;
  if (kind == Nonsense::Mistyped) return type.kind == Type::ListOf ? "{}" : "[[]]";
  if (type.kind == Type::Bool) return "true";
  const auto inner = [&](const Type& item) {
    return kind == Nonsense::Null ? "null" : valueOf(item, kind, depth);
  };
  if (type.kind == Type::ListOf) return "[" + inner(type.list->item()) + "]";
  if (type.kind == Type::DicOf) return "{\"1\":" + inner(type.dic->value()) + "}";
  if (type.kind == Type::Record && depth < 2) return recordOf(*type.record(), kind, depth + 1);
  if (kind == Nonsense::Null) return "null";
  if (type.kind == Type::String) return huge ? '"' + std::string(3000, '9') + '"' : "\"-1\"";
  if (type.kind == Type::F32 || type.kind == Type::F64) return huge ? "1e38" : "-1e9";
  if (type.kind == Type::I32 || type.kind == Type::Enum) return huge ? "2147483647" : "-2147483648";
  return "null";
}

std::string recordOf(const RecordType& type, Nonsense kind, int depth) {
  if (kind == Nonsense::Empty) return "";
  std::string json = R"({"isSuc":true)";
  if (kind == Nonsense::Bare) return json + "}";
  type.walk([&](const Field& field) {
    json += std::string(",\"") + field.name + "\":" + valueOf(*field.type, kind, depth);
  });
  return json + "}";
}

}  // namespace

std::string nonsenseRecord(const RecordType& type, Nonsense kind) {
  return recordOf(type, kind, 0);
}
