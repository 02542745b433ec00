#include "base/vdr/vdr_check.h"

#include <zlib.h>

#include <array>

namespace base {

namespace {
// Decompresses a resource without storing the result. At the end, zlib verifies the checksum.
bool IsGzipIntact(const PackageSource& source, std::uint64_t position, std::uint32_t unpackedSize) {
  constexpr int GzipWindowBits = 16 + MAX_WBITS;
  z_stream stream{};
  if (inflateInit2(&stream, GzipWindowBits) != Z_OK) return false;
  std::array<std::uint8_t, 16 << 10> packed, unpacked;
  int result = Z_OK;
  while (result == Z_OK && stream.total_out <= unpackedSize) {
    const bool needsInput = stream.avail_in == 0;
    if (needsInput) {
      stream.next_in = packed.data();
      stream.avail_in = static_cast<uInt>(source.readAt(position + stream.total_in, packed));
    }
    stream.next_out = unpacked.data();
    stream.avail_out = static_cast<uInt>(unpacked.size());
    result = inflate(&stream, Z_NO_FLUSH);
  }
  const bool isIntact = result == Z_STREAM_END && stream.total_out == unpackedSize;
  inflateEnd(&stream);
  return isIntact;
}
bool IsResourceIntact(const PackageSource& source, VDRDataType type, std::uint64_t position,
                      std::uint32_t length) {
  if (type == VDRDataType::TYPE_COMPRESSED) return IsGzipIntact(source, position, length);
  return position + length <= source.size;
}

// Returns false if a resource is damaged, if the resources are too large in total, or if a header is missing.
bool AreResourcesIntact(const PackageSource& source, const VDRFileHeader& fileHeader) {
  std::uint64_t remainingUnpackedSize = MaxUnpackedSize(source);
  bool isDamaged = false;
  const auto stopAtDamagedResource = [&](const VDRResourceHeader& resource) {
    if (resource.length == 0) return HeaderVisit::Continue;
    const std::uint64_t position = fileHeader.DataPosition() + resource.offset;
    isDamaged = resource.length > remainingUnpackedSize ||
                !IsResourceIntact(source, fileHeader.data_type, position, resource.length);
    remainingUnpackedSize -= resource.length;
    return isDamaged ? HeaderVisit::Stop : HeaderVisit::Continue;
  };
  const bool hasAllHeaders = VisitPackageHeaders(source, fileHeader.ResourceHeadersPosition(),
                                                 fileHeader.resources_count, stopAtDamagedResource);
  return hasAllHeaders && !isDamaged;
}
}  // namespace

bool IsIntactPackage(const PackageSource& source) {
  const std::optional<VDRFileHeader> header = ReadPackageHeader(source);
  return header && header->DataPosition() <= source.size && AreResourcesIntact(source, *header);
}

}  // namespace base
