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
  std::optional<VdrSource> source = OpenVdrFile(path);
  return source && Initialize(std::move(*source));
}

bool VDRPackageParser::Initialize(Bytes content) {
  _content = std::move(content);
  return Initialize(OpenVdrBytes(_content));
}

bool VDRPackageParser::Initialize(VdrSource source) {
  _source = std::move(source);
  _categories = {};
  _resources = {};
  const std::optional<VDRFileHeader> fileHeader = ReadVdrFileHeader(_source);
  if (!fileHeader) return false;
  _dataType = fileHeader->data_type;
  _dataOffset = VDRFileHeader::Size;
  const bool keepsCategories = _kind != VdrParserKind::Simple && _kind != VdrParserKind::Quick;
  const HeaderUse categoryUse = keepsCategories ? HeaderUse::Keep : HeaderUse::Skip;
  if (!ReadHeaders(fileHeader->categories_count, categoryUse, _categories)) return false;
  const bool mayBeEmpty = _kind == VdrParserKind::Full;
  if (fileHeader->resources_count == 0 && !mayBeEmpty) return false;
  return ReadHeaders(fileHeader->resources_count, HeaderUse::Keep, _resources) && !IsZipBomb();
}

bool VDRPackageParser::IsZipBomb() const {
  std::uint64_t unpackedSize = 0;
  for (const VDRResourceHeader& header : _resources.list)
    if (header.length <= MaxVdrResourceSize)
      unpackedSize += header.length;  // larger resources are never read
  return unpackedSize > MaxUnpackedSize(_source);
}

// Reads `count` headers and moves `_dataOffset` past them.
template <class Header>
bool VDRPackageParser::ReadHeaders(std::uint32_t count, HeaderUse use, Headers<Header>& headers) {
  const std::uint64_t totalSize = std::uint64_t{count} * Header::Size;
  // The `Full` parser only checks whether the first header fits.
  const std::uint64_t checkedSize = _kind == VdrParserKind::Full ? Header::Size : totalSize;
  if (!_source.CanContainHeaders(_dataOffset, checkedSize)) return false;
  const bool hasIndex = _kind == VdrParserKind::Quick || _kind == VdrParserKind::CategorizedQuick;
  const auto keepHeader = [&](const Header& header) {
    if (hasIndex) headers.indexOfHash.try_emplace(header.hash_name, headers.list.size());
    headers.list.push_back(header);
    return HeaderVisit::Continue;
  };
  if (use == HeaderUse::Keep && !ReadVdrHeaders(_source, _dataOffset, count, keepHeader)) return false;
  _dataOffset += totalSize;
  return true;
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
  return header ? ReadVdrResource(_source, _dataType, _dataOffset, *header) : std::nullopt;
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
  const std::optional<Bytes> text = ReadVdrResource(_source, _dataType, _dataOffset, header);
  return text ? VdrContentData::FromJson(ReplaceInvalidUtf8(std::string(AsText(*text)))) : std::nullopt;
}

std::optional<VdrContentData> VDRPackageParser::FindContent() const {
  if (const VDRResourceHeader* listHeader = _resources.Find(HashValue(VdrContentData::ResourceName))) {
    std::optional<VdrContentData> contentList = ReadContent(*listHeader);
    if (!contentList) LogError("VDRPackageParser", "the package's list of names is damaged");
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
    const auto bytes = ReadVdrResource(_source, _dataType, _dataOffset, header);
    if (!bytes || !WriteFileSafely(destination / std::to_string(header.hash_name), *bytes)) {
      LogError("VDRPackageParser", "cannot unpack resource " + std::to_string(header.hash_name));
      return false;
    }
  }
  return true;
}

}  // namespace base
