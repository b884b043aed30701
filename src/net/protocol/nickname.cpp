#include "net/protocol/nickname.h"

#include <algorithm>

#include "base/utf8.h"

namespace {

// Letters, digits and Chinese characters. That leaves out markup, the "_" that joins names to ids,
// and the mark of the residents.
bool isNameCharacter(char16_t c) {
  return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
         (c >= 0x3400 && c <= 0x4DBF) || (c >= 0x4E00 && c <= 0x9FFF);
}

}  // namespace

Text objectionToNameCharacters(const Text& name) {
  const std::u16string characters = toUtf16(name);
  const bool isAllowed = std::all_of(characters.begin(), characters.end(), isNameCharacter);
  return isAllowed ? nullptr : "名字只能用汉字、字母和数字。";
}

Text objectionToNickname(const Text& name) {
  if (name.empty() || name.length() > 5) return "姓名不能为空或者大于5个字~";
  return objectionToNameCharacters(name);
}
