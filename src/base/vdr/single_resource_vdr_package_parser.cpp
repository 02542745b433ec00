#include "base/vdr/single_resource_vdr_package_parser.h"

#include "base/text.h"

namespace base {

bool SingleResourceVdrPackageParser::Initialize(const Path& path, std::uint32_t resourceHash) {
  const std::optional<PackageSource> source = OpenPackageFile(path);
  return source && Initialize(*source, resourceHash);
}

bool SingleResourceVdrPackageParser::Initialize(const PackageSource& source, std::uint32_t resourceHash) {
  _resourceData.reset();
  const std::optional<VDRFileHeader> fileHeader = ReadPackageHeader(source);
  if (!fileHeader || fileHeader->resources_count == 0) return false;
  const std::uint64_t headersPosition = fileHeader->ResourceHeadersPosition();
  const std::uint64_t dataPosition = fileHeader->DataPosition();
  if (!source.CanContainHeaders(headersPosition, dataPosition - headersPosition)) return false;

  std::optional<VDRResourceHeader> resource;
  const auto findResource = [&](const VDRResourceHeader& header) {
    if (header.hash_name == resourceHash) resource = header;
    return resource ? HeaderVisit::Stop : HeaderVisit::Continue;
  };
  if (!VisitPackageHeaders(source, headersPosition, fileHeader->resources_count, findResource)) return false;
  if (!resource) return true;  // the package itself is valid
  std::optional<Bytes> data = ReadPackageResource(source, fileHeader->data_type, dataPosition, *resource);
  const bool isDamaged = !data || data->empty();
  if (!isDamaged) _resourceData = std::move(data);
  return !isDamaged;
}

std::optional<std::string> SingleResourceVdrPackageParser::TryGetResourceString() const {
  if (!_resourceData) return std::nullopt;
  return ReplaceInvalidUtf8(std::string(_resourceData->begin(), _resourceData->end()));
}

}  // namespace base
