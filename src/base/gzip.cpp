#include "base/gzip.h"

#include <zlib.h>

#include <algorithm>
#include <memory>
#include <new>

namespace base {

namespace {
constexpr int GzipWindowBits = 15 + 16;  // 15 is the largest window, and 16 selects the gzip format

Bytes PackAsGzip(std::span<const std::uint8_t> bytes, int compressionLevel) {
  z_stream stream{};
  constexpr int DefaultMemoryLevel = 8;
  if (deflateInit2(&stream, compressionLevel, Z_DEFLATED, GzipWindowBits, DefaultMemoryLevel,
                   Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  Bytes packed(deflateBound(&stream, static_cast<uLong>(bytes.size())));
  stream.next_in = const_cast<Bytef*>(bytes.data());
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = packed.data();
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

// Returns the next size of a growing buffer. The buffer may become one byte larger than `maxSize`, so that
// Decompress() notices when the data is too large.
std::size_t ChooseLargerSize(std::size_t size, std::size_t maxSize) {
  constexpr std::size_t MinSize = 4096;
  return std::min(std::max(2 * size, MinSize), maxSize + 1);
}
}  // namespace

Bytes Compress(std::span<const std::uint8_t> bytes) {
  return PackAsGzip(bytes, Z_DEFAULT_COMPRESSION);
}

Bytes WrapAsGzip(std::span<const std::uint8_t> bytes) {
  return PackAsGzip(bytes, Z_NO_COMPRESSION);
}

std::optional<Bytes> Decompress(std::span<const std::uint8_t> gzip, std::size_t maxSize) {
  z_stream stream{};
  if (gzip.empty() || inflateInit2(&stream, GzipWindowBits) != Z_OK) return std::nullopt;
  const std::unique_ptr<z_stream, int (*)(z_stream*)> cleanup(&stream, inflateEnd);
  stream.next_in = const_cast<Bytef*>(gzip.data());
  stream.avail_in = static_cast<uInt>(gzip.size());
  Bytes unpacked;
  std::size_t unpackedSize = 0;
  bool isComplete = false;
  while (!isComplete) {
    const bool isBufferFull = unpackedSize == unpacked.size();
    if (isBufferFull) unpacked.resize(ChooseLargerSize(unpackedSize, maxSize));
    stream.next_out = unpacked.data() + unpackedSize;
    stream.avail_out = static_cast<uInt>(unpacked.size() - unpackedSize);
    const int result = inflate(&stream, Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END) return std::nullopt;
    unpackedSize = unpacked.size() - stream.avail_out;
    if (unpackedSize > maxSize) return std::nullopt;
    if (result == Z_OK) continue;
    // gzip data may consist of several compressed parts, one after another.
    isComplete = stream.avail_in == 0;
    if (!isComplete && inflateReset(&stream) != Z_OK) return std::nullopt;
  }
  unpacked.resize(unpackedSize);
  return unpacked;
}

}  // namespace base
