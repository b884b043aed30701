#pragma once
#include "base/fields.h"

namespace server {

// Thrown to end a request: the transaction is rolled back and the player gets the tip.
struct Refusal {
  Text tip;
  Ptr<Record> fields;  // further fields of the reply; may be none
};

[[noreturn]] inline void refuse(const Text& tip) { throw Refusal{tip, nullptr}; }

// Refuses with a reply that carries further fields.
template <class Reply>
[[noreturn]] void refuse(const Text& tip, const Reply& fields) {
  throw Refusal{tip, Ptr<Record>(new Reply(fields))};
}

// For what no honest client sends.
inline constexpr const char* kBadRequest = "参数错误。";

}  // namespace server
