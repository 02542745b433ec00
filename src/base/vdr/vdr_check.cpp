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
}  // namespace

bool IsDamagedVdr(const VdrSource& source) {
  const std::optional<VDRFileHeader> header = ReadVdrFileHeader(source);
  if (!header) return false;
  const std::uint64_t table =
      VDRFileHeader::Size + std::uint64_t{header->categories_count} * VDRCategoryHeader::Size;
  const std::uint64_t data = table + std::uint64_t{header->resources_count} * VDRResourceHeader::Size;
  if (data > source.size) return true;
  bool areResourcesIntact = true;
  std::uint64_t bytesLeft = MaxUnpackedSize(source);
  const auto isIntactResource = [&](const VDRResourceHeader& resource) {
    const std::uint64_t position = data + resource.offset;
    if (resource.length == 0) return true;
    areResourcesIntact =
        resource.length <= bytesLeft &&
        (header->data_type == VDRDataType::TYPE_COMPRESSED ? IsGzipIntact(source, position, resource.length)
                                                           : position + resource.length <= source.size);
    bytesLeft -= resource.length;
    return areResourcesIntact;
  };
  return !ReadVdrHeaders(source, table, header->resources_count, isIntactResource) || !areResourcesIntact;
}

bool IsIntactVdr(const VdrSource& source) {
  return ReadVdrFileHeader(source) && !IsDamagedVdr(source);
}

}  // namespace base
