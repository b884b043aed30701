#pragma once

#include <string>
#include <string_view>

// Takes the next character off a UTF-8 text. Invalid bytes come out as U+FFFD, one by one.
char32_t takeCharacter(std::string_view& text);
void appendCharacter(std::string& text, char32_t character);

// Conversion to and from UTF-16, in which some ciphers count. Neither throws: invalid bytes become
// U+FFFD, and a lone surrogate is carried over as three bytes, so that it survives the way back.
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view units);
