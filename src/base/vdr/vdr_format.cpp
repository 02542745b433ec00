#include "base/vdr/vdr_format.h"

#include <zlib.h>

#include <fstream>

#include "base/little_endian.h"
#include "base/runtime.h"

namespace base {

namespace {
constexpr std::size_t BlockSize = 4096;

// These constants limit the size of a resource, because a damaged header may claim a size of 4 GB. A resource
// is rejected if it couldn't fit into the rest of the package even at gzip's best compression ratio.
// MaxZeroPadding raises this limit, so that ordinary resources of a truncated package can still be read.
// Their missing bytes are replaced by zeros.
constexpr std::uint64_t MaxCompressionRatio = 1032;
constexpr std::uint64_t MaxZeroPadding = 1 << 20;

std::uint64_t MaxResourceSize(const PackageSource& source, std::uint64_t position) {
  const std::uint64_t bytesLeft = source.size - std::min(source.size, position);
  return std::min(MaxPackageResourceSize, MaxZeroPadding + bytesLeft * MaxCompressionRatio);
}

void ParseHeader(VDRCategoryHeader& header, const std::uint8_t* headerBytes) {
  header = {.hash_name = LoadNumber<std::uint32_t>(headerBytes),
            .count = LoadNumber<std::uint16_t>(headerBytes + 4)};
}

void ParseHeader(VDRResourceHeader& header, const std::uint8_t* headerBytes) {
  header = {.hash_name = LoadNumber<std::uint32_t>(headerBytes),
            .offset = LoadNumber<std::uint32_t>(headerBytes + 4),
            .length = LoadNumber<std::uint32_t>(headerBytes + 8)};
}

template <class Header, class Visit>
bool ReadHeaders(const PackageSource& source, std::uint64_t position, std::uint32_t headersLeft,
                 const Visit& visitHeader) {
  std::array<std::uint8_t, BlockSize> block;
  while (headersLeft > 0) {
    const std::uint32_t headersInBatch = std::min<std::uint32_t>(headersLeft, BlockSize / Header::Size);
    const std::span<std::uint8_t> batchBytes(block.data(), headersInBatch * Header::Size);
    if (source.readAt(position, batchBytes) < batchBytes.size()) {
      LogError("VDRPackageParser", "incomplete package: it ends within its headers");
      return false;
    }
    for (std::uint32_t i = 0; i < headersInBatch; ++i) {
      Header header;
      ParseHeader(header, &block[i * Header::Size]);
      if (visitHeader(header) == HeaderVisit::Stop) return true;
    }
    position += batchBytes.size();
    headersLeft -= headersInBatch;
  }
  return true;
}

// Decompresses the gzip data at `position` into `unpacked`, and ignores any data after it. Returns the number
// of bytes written, or std::nullopt if the data is damaged.
std::optional<std::size_t> Inflate(const PackageSource& source, std::uint64_t position,
                                   std::span<std::uint8_t> unpacked) {
  constexpr int GzipWindowBits = 16 + MAX_WBITS;
  z_stream stream{};
  if (inflateInit2(&stream, GzipWindowBits) != Z_OK) return std::nullopt;
  std::vector<std::uint8_t> packedBlock(4 * BlockSize);
  stream.next_out = unpacked.data();
  stream.avail_out = static_cast<uInt>(unpacked.size());
  int result = Z_OK;
  while (result == Z_OK && stream.avail_out > 0) {
    const std::size_t bytesRead = source.readAt(position, packedBlock);
    if (bytesRead == 0) break;
    position += bytesRead;
    stream.next_in = packedBlock.data();
    stream.avail_in = static_cast<uInt>(bytesRead);
    result = inflate(&stream, Z_NO_FLUSH);
  }
  inflateEnd(&stream);
  if (result != Z_OK && result != Z_STREAM_END) return std::nullopt;
  return unpacked.size() - stream.avail_out;
}
}  // namespace

std::optional<PackageSource> OpenPackageFile(const Path& path) {
  std::error_code error;
  const std::uint64_t size = std::filesystem::file_size(path, error);
  const auto file = std::make_shared<std::ifstream>(path, std::ios::binary);
  if (error || !*file) {
    LogError("VDRPackageParser", "cannot open " + path.string());
    return std::nullopt;
  }
  const auto readFromFile = [file](std::uint64_t position, std::span<std::uint8_t> buffer) {
    file->clear();
    file->seekg(static_cast<std::streamoff>(position));
    file->read(reinterpret_cast<char*>(buffer.data()), static_cast<std::streamsize>(buffer.size()));
    return static_cast<std::size_t>(std::max<std::streamsize>(file->gcount(), 0));
  };
  return PackageSource{.size = size, .readAt = readFromFile};
}

PackageSource OpenPackageBytes(std::span<const std::uint8_t> content) {
  const auto copyFromContent = [content](std::uint64_t position, std::span<std::uint8_t> buffer) {
    if (position >= content.size()) return std::size_t{0};
    const std::size_t count = std::min<std::uint64_t>(buffer.size(), content.size() - position);
    std::ranges::copy(content.subspan(position, count), buffer.begin());
    return count;
  };
  return {.size = content.size(), .readAt = copyFromContent};
}

std::optional<VDRFileHeader> ReadPackageHeader(const PackageSource& source) {
  std::array<std::uint8_t, VDRFileHeader::Size> bytes;
  if (!source.CanContainHeaders(0, bytes.size()) || source.readAt(0, bytes) < bytes.size())
    return std::nullopt;
  const auto magicNumber = LoadNumber<std::uint16_t>(&bytes[0]);
  const auto formatVersion = LoadNumber<std::uint16_t>(&bytes[2]);
  if (magicNumber != VdrResourceDefinition || formatVersion != VdrFormatVersion) return std::nullopt;
  return VDRFileHeader{.data_type = static_cast<VDRDataType>(bytes[4]),
                       .categories_count = LoadNumber<std::uint32_t>(&bytes[5]),
                       .resources_count = LoadNumber<std::uint32_t>(&bytes[9])};
}

bool VisitPackageHeaders(const PackageSource& source, std::uint64_t position, std::uint32_t count,
                         const std::function<HeaderVisit(const VDRCategoryHeader&)>& visit) {
  return ReadHeaders<VDRCategoryHeader>(source, position, count, visit);
}

bool VisitPackageHeaders(const PackageSource& source, std::uint64_t position, std::uint32_t count,
                         const std::function<HeaderVisit(const VDRResourceHeader&)>& visit) {
  return ReadHeaders<VDRResourceHeader>(source, position, count, visit);
}

std::optional<Bytes> ReadPackageResource(const PackageSource& source, VDRDataType type,
                                         std::uint64_t dataOffset, const VDRResourceHeader& header) {
  const std::string logSource = "VDR resource " + std::to_string(header.hash_name);
  const std::uint64_t position = dataOffset + header.offset;
  if (header.length > MaxResourceSize(source, position)) {
    LogError(logSource, "invalid length in the header: " + std::to_string(header.length) + " bytes");
    return std::nullopt;
  }
  Bytes bytes(header.length);
  const std::optional<std::size_t> bytesRead = type == VDRDataType::TYPE_COMPRESSED
                                                   ? Inflate(source, position, bytes)
                                                   : source.readAt(position, bytes);
  if (bytesRead && *bytesRead < bytes.size())
    LogWarning(logSource, "the data is shorter than its header says; the rest is filled with zeros");
  return bytesRead ? std::optional(std::move(bytes)) : std::nullopt;
}

}  // namespace base
