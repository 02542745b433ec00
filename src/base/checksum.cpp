#include "base/checksum.h"

#include <libdeflate.h>

#include <cstdio>
#include <memory>
#include <stdexcept>

#include "base/little_endian.h"

namespace base {

namespace {
// Files are read in blocks of this size. The allocator reuses the memory of such small blocks, but requests
// larger ones from the operating system again for each file.
constexpr std::size_t FileBlockSize = 64 << 10;
}  // namespace

std::uint32_t Crc32(std::span<const std::uint8_t> bytes, std::uint32_t previousCrc) {
  if (bytes.empty()) return previousCrc;  // libdeflate starts a new checksum if the address is null
  return libdeflate_crc32(previousCrc, bytes.data(), bytes.size());
}

std::optional<std::uint32_t> Crc32OfFile(const Path& path, std::stop_token stop) {
  const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "rb"), std::fclose);
  if (!file) return std::nullopt;
  const auto block = std::make_unique_for_overwrite<std::uint8_t[]>(FileBlockSize);
  std::uint32_t crc = 0;
  while (const std::size_t bytesRead = std::fread(block.get(), 1, FileBlockSize, file.get())) {
    if (stop.stop_requested()) return std::nullopt;
    crc = Crc32({block.get(), bytesRead}, crc);
  }
  if (std::ferror(file.get())) return std::nullopt;
  return crc;
}

void WriteCrcToEnd(std::span<std::uint8_t> bytes) {
  if (bytes.size() < 4) throw std::out_of_range("bytes");
  StoreNumber(bytes.last(4).data(), Crc32(bytes.first(bytes.size() - 4)));
}

bool IsValidWithCrcAtEnd(std::span<const std::uint8_t> bytes) {
  return bytes.size() >= 4 &&
         Crc32(bytes.first(bytes.size() - 4)) == LoadNumber<std::uint32_t>(bytes.last(4).data());
}

}  // namespace base
