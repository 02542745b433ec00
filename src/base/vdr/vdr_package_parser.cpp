#include "base/vdr/vdr_package_parser.h"

#include "base/runtime.h"
#include "base/text.h"
#include "base/vdr/vdr_check.h"
#include "base/vdr/vdr_content.h"

namespace base {

namespace {
// The largest accepted content list, in bytes. This is enough for tens of thousands of files.
constexpr std::uint32_t MaxContentListSize = 4 << 20;
}  // namespace

bool VDRPackageParser::Initialize(const Path& path) {
  std::optional<PackageSource> source = OpenPackageFile(path);
  return source && Initialize(std::move(*source));
}

bool VDRPackageParser::Initialize(Bytes content) {
  _content = std::move(content);
  return Initialize(OpenPackageBytes(_content));
}

bool VDRPackageParser::Initialize(PackageSource source) {
  _source = std::move(source);
  _categories = {};
  _resources = {};
  const std::optional<VDRFileHeader> fileHeader = ReadPackageHeader(_source);
  if (!fileHeader) return false;
  _dataType = fileHeader->data_type;
  _dataOffset = VDRFileHeader::Size;
  const bool needsCategories = _kind != PackageParserKind::Simple && _kind != PackageParserKind::Quick;
  const bool hasCategoryHeaders = needsCategories
                                      ? StoreHeaders(fileHeader->categories_count, _categories)
                                      : SkipHeaders<VDRCategoryHeader>(fileHeader->categories_count);
  if (!hasCategoryHeaders) return false;
  const bool isEmpty = fileHeader->resources_count == 0;
  if (isEmpty && !IsLenient()) return false;
  return StoreHeaders(fileHeader->resources_count, _resources) && !IsZipBomb();
}

bool VDRPackageParser::IsZipBomb() const {
  std::uint64_t unpackedSize = 0;
  for (const VDRResourceHeader& header : _resources.list)
    if (header.length <= MaxPackageResourceSize)
      unpackedSize += header.length;  // larger resources are never read
  return unpackedSize > MaxUnpackedSize(_source);
}

// Moves `_dataOffset` past `count` headers. Returns false if the package is too short to contain them. A
// lenient parser only checks this for the first header.
template <class Header>
bool VDRPackageParser::SkipHeaders(std::uint32_t count) {
  const std::uint64_t totalSize = std::uint64_t{count} * Header::Size;
  const std::uint64_t checkedSize = IsLenient() ? Header::Size : totalSize;
  if (!_source.CanContainHeaders(_dataOffset, checkedSize)) return false;
  _dataOffset += totalSize;
  return true;
}

template <class Header>
bool VDRPackageParser::StoreHeaders(std::uint32_t count, Headers<Header>& headers) {
  const std::uint64_t firstHeader = _dataOffset;
  if (!SkipHeaders<Header>(count)) return false;
  const bool hasIndex = _kind == PackageParserKind::Quick || _kind == PackageParserKind::CategorizedQuick;
  const auto storeHeader = [&](const Header& header) {
    if (hasIndex) headers.indexOfHash.try_emplace(header.hash_name, headers.list.size());
    headers.list.push_back(header);
    return HeaderVisit::Continue;
  };
  return VisitPackageHeaders(_source, firstHeader, count, storeHeader);
}

template <class Header>
const Header* VDRPackageParser::Headers<Header>::Find(std::uint32_t hashName) const {
  if (!indexOfHash.empty()) {
    const auto indexEntry = indexOfHash.find(hashName);
    return indexEntry == indexOfHash.end() ? nullptr : &list[indexEntry->second];
  }
  const auto found = std::ranges::find(list, hashName, &Header::hash_name);
  return found == list.end() ? nullptr : &*found;
}

std::optional<Bytes> VDRPackageParser::ResourceBytes(std::uint32_t hashName) const {
  const VDRResourceHeader* header = _resources.Find(hashName);
  return header ? ReadPackageResource(_source, _dataType, _dataOffset, *header) : std::nullopt;
}

std::optional<std::string> VDRPackageParser::TryGetResourceString(std::uint32_t hashName) const {
  const std::optional<Bytes> bytes = ResourceBytes(hashName);
  return bytes ? std::optional(ReplaceInvalidUtf8(std::string(bytes->begin(), bytes->end()))) : std::nullopt;
}

bool VDRPackageParser::ContainsHash(std::uint32_t hashName) const {
  return _resources.Find(hashName) != nullptr;
}

int VDRPackageParser::CategoryCount(std::uint32_t hashName) const {
  const VDRCategoryHeader* category = _categories.Find(hashName);
  return category ? category->count : -1;
}

std::optional<VdrContentData> VDRPackageParser::ReadContent(const VDRResourceHeader& header) const {
  if (header.length > MaxContentListSize) return std::nullopt;
  const std::optional<Bytes> text = ReadPackageResource(_source, _dataType, _dataOffset, header);
  return text ? VdrContentData::FromJson(ReplaceInvalidUtf8(std::string(AsText(*text)))) : std::nullopt;
}

std::optional<VdrContentData> VDRPackageParser::FindContent() const {
  if (const VDRResourceHeader* listHeader = _resources.Find(HashValue(VdrContentData::ResourceName))) {
    std::optional<VdrContentData> contentList = ReadContent(*listHeader);
    if (!contentList) LogError("VDRPackageParser", "the package's list of file names is damaged");
    return contentList;
  }
  // The content list may have another name, so look for a resource that can be read as one.
  for (const VDRResourceHeader& header : _resources.list)
    if (auto contentList = ReadContent(header); contentList && !contentList->resources.empty())
      return contentList;
  return std::nullopt;
}

bool VDRPackageParser::UnpackByContentFile(const Path& destination) const {
  const std::optional<VdrContentData> content = FindContent();
  if (!MakeFolder(destination) || !content) return false;
  for (const VdrContentResource& resource : content->resources) {
    std::string_view relativePath = resource.path;
    if (relativePath.starts_with('/')) relativePath.remove_prefix(1);
    const auto file = JoinPathSafely(destination, relativePath);
    const auto bytes = file ? ResourceBytes(resource.name) : std::nullopt;
    if (!bytes || !WriteFileSafely(*file, *bytes)) {
      LogError("VDRPackageParser", "cannot unpack " + resource.path);
      return false;
    }
  }
  return true;
}

bool VDRPackageParser::UnpackByHashes(const Path& destination) const {
  if (!MakeFolder(destination)) return false;
  for (const VDRResourceHeader& header : _resources.list) {
    const auto bytes = ReadPackageResource(_source, _dataType, _dataOffset, header);
    if (!bytes || !WriteFileSafely(destination / std::to_string(header.hash_name), *bytes)) {
      LogError("VDRPackageParser",
               "cannot unpack the resource with the name hash " + std::to_string(header.hash_name));
      return false;
    }
  }
  return true;
}

}  // namespace base
