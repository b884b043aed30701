#include "core/compress.h"

#include <lz4.h>
#include <lzma.h>

#include <algorithm>

#include "base/error.h"
#include "base/files.h"
#include "core/cipher.h"

namespace {

constexpr size_t kHeader = 13;  // of the LZMA form

uint64_t littleEndian(std::string_view bytes, size_t at, int size) {
  uint64_t v = 0;
  for (int i = size; i-- > 0;) v = v << 8 | static_cast<unsigned char>(bytes[at + size_t(i)]);
  return v;
}

void putLittleEndian(std::string& to, uint64_t v, int size) {
  for (int i = 0; i < size; ++i) to += char(v >> 8 * i & 255);
}

// Runs a coder over all its input. The output grows with what really comes out.
std::string run(lzma_stream& coder, std::string_view in) {
  std::string out;
  coder.next_in = reinterpret_cast<const uint8_t*>(in.data());
  coder.avail_in = in.size();
  size_t done = 0;
  lzma_ret state = LZMA_OK;
  while (state == LZMA_OK) {
    out.resize(std::max(out.size() * 2, in.size() * 4 + 4096));
    coder.next_out = reinterpret_cast<uint8_t*>(out.data()) + done;
    coder.avail_out = out.size() - done;
    state = lzma_code(&coder, LZMA_FINISH);
    done = out.size() - coder.avail_out;
  }
  lzma_end(&coder);
  if (state != LZMA_STREAM_END) throw GameError("LZMA data is corrupted");
  out.resize(done);
  return out;
}

}  // namespace

namespace G_Fun {

Text CompressBufferLZ4(const Text& text) {
  const std::string& plain = text.str();
  // A block that is no shorter than the text doesn't fit; then the text is stored as it is.
  std::string block(plain.size(), '\0');
  const int size = plain.empty() ? 0
                                 : LZ4_compress_default(plain.data(), block.data(),
                                                        int(plain.size()), int(plain.size()) - 1);
  block.resize(size_t(size));
  const std::string& stored = size > 0 ? block : plain;
  std::string out;
  putLittleEndian(out, plain.size(), 4);
  putLittleEndian(out, stored.size(), 4);
  return cipher::base64(out + stored);
}

Text DecompressBufferLZ4(const Text& text, size_t most) {
  std::string all = cipher::bytesOfBase64(text);
  if (all.size() < 8) throw GameError("inputBuffer size is invalid");
  uint64_t length = littleEndian(all, 0, 4), stored = littleEndian(all, 4, 4);
  if (stored > all.size() - 8) {
    throw GameError("inputBuffer size is invalid or has been corrupted");
  }
  if (stored >= length) return all.substr(8, stored);
  std::string out;
  // No block can grow more than 255 times; a larger claim is not worth its memory.
  bool possible = length <= stored * 255 && length <= std::min<size_t>(most, LZ4_MAX_INPUT_SIZE);
  if (possible) out.resize(length);
  if (!possible ||
      LZ4_decompress_safe(all.data() + 8, out.data(), int(stored), int(length)) != int(length)) {
    throw GameError("LZ4 block is corrupted, or invalid length has been given.");
  }
  return out;
}

Text DecompressStringLZMA(const Text& s) { return decompressLZMA(cipher::bytesOfBase64(s)); }

std::string compressLZMA(std::string_view bytes) {
  lzma_options_lzma options;
  lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
  options.dict_size = uint32_t(std::clamp<size_t>(bytes.size(), 4096, options.dict_size));
  // The length stands in the header, so the stream carries no end marker.
  options.ext_flags = 0;
  lzma_set_ext_size(options, bytes.size());
  lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};
  lzma_stream coder = LZMA_STREAM_INIT;
  if (lzma_raw_encoder(&coder, filters) != LZMA_OK) throw GameError("LZMA can't start");
  std::string out;
  out += char((options.pb * 5 + options.lp) * 9 + options.lc);
  putLittleEndian(out, options.dict_size, 4);
  putLittleEndian(out, bytes.size(), 8);
  return out + run(coder, bytes);
}

std::string decompressLZMA(std::string_view bytes) {
  if (bytes.size() < kHeader) throw GameError("LZMA data is corrupted");
  auto length = int64_t(littleEndian(bytes, 5, 8));
  if (length < 0 || size_t(length) > kLongestUnpacked) {
    throw GameError("LZMA data has no valid length");
  }
  // What lies further back than the whole text is long is never looked up.
  uint64_t dictionary = std::min(littleEndian(bytes, 1, 4), std::max<uint64_t>(length, 4096));
  lzma_options_lzma options{};
  int properties = static_cast<unsigned char>(bytes[0]);
  options.lc = uint32_t(properties % 9);
  options.lp = uint32_t(properties / 9 % 5);
  options.pb = uint32_t(properties / 45);
  options.dict_size = uint32_t(dictionary);
  options.ext_flags = LZMA_LZMA1EXT_ALLOW_EOPM;
  lzma_set_ext_size(options, uint64_t(length));
  lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};
  lzma_stream coder = LZMA_STREAM_INIT;
  if (properties >= 225 || lzma_raw_decoder(&coder, filters) != LZMA_OK) {
    throw GameError("LZMA data is corrupted");
  }
  std::string out = run(coder, bytes.substr(kHeader));
  if (int64_t(out.size()) != length) throw GameError("LZMA data is corrupted");
  return out;
}

void CompressFileLZMA(const Text& inFile, const Text& outFile) {
  std::string bytes;
  if (!readWholeFile(inFile, bytes)) throw GameError("can't read " + inFile.str());
  writeWholeFile(outFile, compressLZMA(bytes));
}

void DecompressFileLZMA(const Text& inFile, const Text& outFile) {
  std::string bytes;
  if (!readWholeFile(inFile, bytes)) throw GameError("can't read " + inFile.str());
  writeWholeFile(outFile, decompressLZMA(bytes));
}

}  // namespace G_Fun
