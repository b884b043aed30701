#pragma once

#include <string>
#include <string_view>

// Takes the next character off a UTF-8 text. Broken bytes come out as U+FFFD, one by one.
char32_t takeCharacter(std::string_view& text);
void appendCharacter(std::string& text, char32_t character);
