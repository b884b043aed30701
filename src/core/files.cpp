#include "core/files.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "base/error.h"
#include "base/log.h"

namespace fs = std::filesystem;

bool readWholeFile(const Text& path, std::string& out) {
  std::FILE* f = std::fopen(path.c_str(), "rb");
  if (!f) return false;
  out.clear();
  std::error_code error;
  auto size = fs::file_size(path.str(), error);
  if (!error) out.resize(size);
  size_t got = out.empty() ? 0 : std::fread(out.data(), 1, out.size(), f);
  out.resize(got);
  bool good = !std::ferror(f) && !error;
  std::fclose(f);
  return good;
}

void writeWholeFile(const Text& path, std::string_view bytes) {
  std::error_code error;
  fs::create_directories(fs::path(path.str()).parent_path(), error);
  std::string beside = path.str() + ".new";
  std::FILE* f = std::fopen(beside.c_str(), "wb");
  bool good = f != nullptr;
  if (f) {
    good = std::fwrite(bytes.data(), 1, bytes.size(), f) == bytes.size();
    good = std::fclose(f) == 0 && good;
  }
  if (good) good = std::rename(beside.c_str(), path.c_str()) == 0;
  if (good) return;
  std::string why = std::strerror(errno);
  std::remove(beside.c_str());
  throw GameError("can't write " + path.str() + ": " + why);
}

void keepDamagedFile(const Text& path) {
  std::error_code error;
  fs::copy_file(path.str(), path.str() + ".damaged", fs::copy_options::overwrite_existing, error);
  logWarning("damaged file " + path.str() + (error ? ": no copy could be kept" : ": copy kept"));
}
