#pragma once
#include "base/text.h"

// The compressed forms in which long texts travel and are saved. What can't be read throws.
namespace G_Fun {

// What a text may claim to unpack to. Else a hostile server fills a client's memory with a few
// bytes.
inline constexpr size_t kLongestUnpacked = 64 << 20;

// A text of the server: Base64 around one LZ4 block.
Text DecompressBufferLZ4(const Text& text, size_t most = kLongestUnpacked);
Text CompressBufferLZ4(const Text& text);
// A battle record of the server: Base64 around an LZMA stream.
Text DecompressStringLZMA(const Text& s);

// The same LZMA form as bytes: 5 bytes of properties, the length in 8 bytes, the stream.
std::string compressLZMA(std::string_view bytes);
std::string decompressLZMA(std::string_view bytes);
void CompressFileLZMA(const Text& inFile, const Text& outFile);
void DecompressFileLZMA(const Text& inFile, const Text& outFile);

}  // namespace G_Fun
