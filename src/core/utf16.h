#pragma once
#include <string>

// Texts as the 16-bit units in which some formats of the server count.
std::u16string toUtf16(std::string_view utf8);
std::string fromUtf16(std::u16string_view units);
