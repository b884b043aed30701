#pragma once
// Bodies that a faulty server might send. Tests make them for any message from its record's type.

#include <string>

#include "base/fields.h"

// What every field is filled with.
enum class Nonsense { Empty, Bare, Null, Negative, Huge, Mistyped };
inline constexpr Nonsense kNonsense[] = {Nonsense::Empty,    Nonsense::Bare, Nonsense::Null,
                                         Nonsense::Negative, Nonsense::Huge, Nonsense::Mistyped};

// The JSON text of such a body. Unless it is empty it claims success, so that callbacks read on.
std::string nonsenseRecord(const RecordType& type, Nonsense kind);
