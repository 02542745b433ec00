#include "base/vdr/vdr_check.h"

#include <zlib.h>

#include <array>

namespace base {

namespace {
// Decompresses a resource without storing the result. At the end, zlib verifies the checksum.
bool IsGzipIntact(const VdrSource& source, std::uint64_t position, std::uint32_t unpackedSize) {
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
bool IsResourceIntact(const VdrSource& source, VDRDataType type, std::uint64_t position,
                      std::uint32_t length) {
  if (type == VDRDataType::TYPE_COMPRESSED) return IsGzipIntact(source, position, length);
  return position + length <= source.size;
}
}  // namespace

bool IsDamagedVdr(const VdrSource& source) {
  const std::optional<VDRFileHeader> header = ReadVdrFileHeader(source);
  const bool isPackage = header.has_value();
  if (!isPackage) return false;
  const std::uint64_t dataPosition = header->DataPosition();
  if (dataPosition > source.size) return true;
  bool areResourcesIntact = true;
  std::uint64_t unpackedBytesLeft = MaxUnpackedSize(source);
  const auto checkResource = [&](const VDRResourceHeader& resource) {
    if (resource.length == 0) return HeaderVisit::Continue;
    const bool isTooLarge = resource.length > unpackedBytesLeft;
    areResourcesIntact = !isTooLarge && IsResourceIntact(source, header->data_type,
                                                         dataPosition + resource.offset, resource.length);
    unpackedBytesLeft -= resource.length;
    return areResourcesIntact ? HeaderVisit::Continue : HeaderVisit::Stop;
  };
  const bool hasAllHeaders =
      ReadVdrHeaders(source, header->ResourceHeadersPosition(), header->resources_count, checkResource);
  return !hasAllHeaders || !areResourcesIntact;
}

bool IsIntactVdr(const VdrSource& source) {
  return ReadVdrFileHeader(source) && !IsDamagedVdr(source);
}

}  // namespace base
