#include "core/utf16.h"

#include <cstdint>

std::u16string toUtf16(std::string_view s) {
  std::u16string out;
  for (size_t i = 0; i < s.size();) {
    auto first = static_cast<unsigned char>(s[i]);
    int more = first < 0xC0 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    uint32_t code = more == 0 ? first : first & (0x3Fu >> more);
    for (++i; more > 0 && i < s.size(); --more, ++i) code = code << 6 | (s[i] & 0x3F);
    if (code < 0x10000) {
      out += char16_t(code);
    } else {
      out += char16_t(0xD800 + ((code - 0x10000) >> 10));
      out += char16_t(0xDC00 + (code & 0x3FF));
    }
  }
  return out;
}

std::string fromUtf16(std::u16string_view s) {
  std::string out;
  for (size_t i = 0; i < s.size(); ++i) {
    uint32_t code = s[i];
    const bool isPair = code >= 0xD800 && code < 0xDC00 && i + 1 < s.size() && s[i + 1] >= 0xDC00 &&
                        s[i + 1] < 0xE000;
    if (isPair) {
      code = 0x10000 + ((code - 0xD800) << 10) + (uint32_t(s[++i]) - 0xDC00);
    }
    if (code < 0x80) {
      out += char(code);
    } else if (code < 0x800) {
      out += char(0xC0 | code >> 6);
    } else if (code < 0x10000) {
      out += char(0xE0 | code >> 12);
    } else {
      out += char(0xF0 | code >> 18);
      out += char(0x80 | (code >> 12 & 0x3F));
    }
    if (code >= 0x800) out += char(0x80 | (code >> 6 & 0x3F));
    if (code >= 0x80) out += char(0x80 | (code & 0x3F));
  }
  return out;
}
