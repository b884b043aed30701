#include "base/utf8.h"

#include <utf8.h>

#include <iterator>

namespace {

constexpr char32_t kReplacementCharacter = 0xFFFD;

// Whether the text begins with the three bytes of a surrogate, which the library refuses.
bool startsWithSurrogate(std::string_view text) {
  return text.size() >= 3 && text[0] == '\xED' && (text[1] & 0xE0) == 0xA0 &&
         (text[2] & 0xC0) == 0x80;
}

}  // namespace

char32_t takeCharacter(std::string_view& text) {
  auto next = text.begin();
  char32_t character = kReplacementCharacter;
  try {
    character = utf8::next(next, text.end());
  } catch (const utf8::exception&) {
    next = text.begin() + 1;
  }
  text.remove_prefix(size_t(next - text.begin()));
  return character;
}

void appendCharacter(std::string& text, char32_t character) {
  utf8::unchecked::append(character, std::back_inserter(text));
}

std::u16string toUtf16(std::string_view text) {
  std::u16string units;
  while (!text.empty()) {
    if (startsWithSurrogate(text)) {
      units += char16_t(utf8::unchecked::peek_next(text.begin()));
      text.remove_prefix(3);
      continue;
    }
    std::string valid;
    appendCharacter(valid, takeCharacter(text));
    utf8::utf8to16(valid.begin(), valid.end(), std::back_inserter(units));
  }
  return units;
}

std::string fromUtf16(std::u16string_view units) {
  std::string text;
  while (!units.empty()) {
    const bool isPair =
        units.size() > 1 && (units[0] & 0xFC00) == 0xD800 && (units[1] & 0xFC00) == 0xDC00;
    if (isPair) utf8::utf16to8(units.begin(), units.begin() + 2, std::back_inserter(text));
    else appendCharacter(text, units[0]);
    units.remove_prefix(isPair ? 2 : 1);
  }
  return text;
}
