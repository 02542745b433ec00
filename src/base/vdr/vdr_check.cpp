#include "base/vdr/vdr_check.h"

#include <zlib.h>

#include <array>

namespace base {

namespace {
// Decompresses a resource without storing the result. At the end, zlib verifies the checksum.
bool IsGzipIntact(const VdrSource& source, std::uint64_t position, std::uint32_t unpackedSize) {
  z_stream stream{};
  if (inflateInit2(&stream, 16 + MAX_WBITS) != Z_OK) return false;
  std::array<std::uint8_t, 16 << 10> packed, unpacked;
  int result = Z_OK;
  while (result == Z_OK && stream.total_out <= unpackedSize) {
    if (stream.avail_in == 0) {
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
  if (!header) return false;
  const std::uint64_t dataPosition = header->DataPosition();
  if (dataPosition > source.size) return true;
  bool areResourcesIntact = true;
  std::uint64_t bytesLeft = MaxUnpackedSize(source);
  const auto checkResource = [&](const VDRResourceHeader& resource) {
    if (resource.length == 0) return true;
    areResourcesIntact =
        resource.length <= bytesLeft &&
        IsResourceIntact(source, header->data_type, dataPosition + resource.offset, resource.length);
    bytesLeft -= resource.length;
    return areResourcesIntact;
  };
  const bool hasAllHeaders =
      ReadVdrHeaders(source, header->ResourceHeadersPosition(), header->resources_count, checkResource);
  return !hasAllHeaders || !areResourcesIntact;
}

bool IsIntactVdr(const VdrSource& source) {
  return ReadVdrFileHeader(source) && !IsDamagedVdr(source);
}

}  // namespace base
