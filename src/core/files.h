#pragma once
#include <string>

#include "base/text.h"

// The bytes of a file; false when there is none or it can't be read.
bool readWholeFile(const Text& path, std::string& out);
// Replaces a file so that it is always whole: either the old or the new content, even if the
// program dies in between. Missing folders are made. Throws when it can't be written.
void writeWholeFile(const Text& path, std::string_view bytes);
// Keeps a copy of a file that can't be read beside it (".damaged"), before it is replaced.
void keepDamagedFile(const Text& path);
