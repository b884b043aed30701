#include "base/utf8.h"

char32_t takeCharacter(std::string_view& text) {
  constexpr char32_t broken = 0xFFFD;
  unsigned char first = text.front();
  text.remove_prefix(1);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4 || text.size() < size_t(more)) return broken;
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; i++) {
    unsigned char next = text[i];
    if ((next & 0xC0) != 0x80) return broken;
    character = character << 6 | (next & 0x3F);
  }
  text.remove_prefix(more);
  return character;
}

void appendCharacter(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += char(c);
  } else if (c < 0x800) {
    text += char(0xC0 | c >> 6);
    text += char(0x80 | (c & 0x3F));
  } else if (c < 0x10000) {
    text += char(0xE0 | c >> 12);
    text += char(0x80 | (c >> 6 & 0x3F));
    text += char(0x80 | (c & 0x3F));
  } else {
    text += char(0xF0 | c >> 18);
    text += char(0x80 | (c >> 12 & 0x3F));
    text += char(0x80 | (c >> 6 & 0x3F));
    text += char(0x80 | (c & 0x3F));
  }
}
