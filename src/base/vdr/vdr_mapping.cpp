#include "base/vdr/vdr_mapping.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include "base/vdr/hash_value.h"
#include "base/vdr/vdr_format.h"

namespace base {

namespace {
// Maps only the requested part of the file. If the whole file were mapped, the operating system would also
// load megabytes of other data around each page that is accessed.
std::optional<OwnedBytes> MapPart(const Path& path, std::uint64_t position, std::size_t requestedSize) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return std::nullopt;
  const std::size_t offsetInPage = position % static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
  const std::size_t mappedSize = offsetInPage + requestedSize;
  void* const mappedStart =
      mmap(nullptr, mappedSize, PROT_READ, MAP_PRIVATE, file, static_cast<off_t>(position - offsetInPage));
  close(file);
  if (mappedStart == MAP_FAILED) return std::nullopt;
  return OwnedBytes{
      .bytes = {static_cast<const std::uint8_t*>(mappedStart) + offsetInPage, requestedSize},
      .owner = std::shared_ptr<void>(mappedStart, [mappedSize](void* mapped) { munmap(mapped, mappedSize); }),
      .mapping = {static_cast<std::uint8_t*>(mappedStart), mappedSize}};
}
}  // namespace

OwnedBytes OwnedBytes::FromBytes(Bytes bytes) {
  const auto shared = std::make_shared<const Bytes>(std::move(bytes));
  return {*shared, shared};
}

void OwnedBytes::ReleasePages() const {
  if (!mapping.empty()) madvise(mapping.data(), mapping.size(), MADV_DONTNEED);
}

std::optional<OwnedBytes> MapVdrResource(const Path& package, std::string_view name) {
  const std::optional<PackageSource> source = OpenPackageFile(package);
  const std::optional<VDRFileHeader> header = source ? ReadPackageHeader(*source) : std::nullopt;
  if (!header || header->data_type == VDRDataType::TYPE_COMPRESSED) return std::nullopt;
  std::optional<OwnedBytes> mapped;
  const std::uint32_t requestedHash = HashValue(name);
  const auto mapIfRequested = [&](const VDRResourceHeader& resource) {
    if (resource.hash_name != requestedHash) return HeaderVisit::Continue;
    const std::uint64_t position = header->DataPosition() + resource.offset;
    const bool isComplete = position + resource.length <= source->size;
    if (isComplete) mapped = MapPart(package, position, resource.length);
    return HeaderVisit::Stop;
  };
  VisitPackageHeaders(*source, header->ResourceHeadersPosition(), header->resources_count, mapIfRequested);
  return mapped;
}

}  // namespace base
