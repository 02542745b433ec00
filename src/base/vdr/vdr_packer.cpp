#include "base/vdr/vdr_packer.h"

#include <functional>
#include <unordered_map>

#include "base/gzip.h"
#include "base/little_endian.h"
#include "base/vdr/hash_value.h"
#include "base/vdr/vdr_format.h"

namespace base {

namespace {
std::vector<Path> SortedEntries(const Path& folder) {
  std::error_code error;
  std::vector<Path> entries;
  for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error))
    entries.push_back(entry->path());
  std::ranges::sort(entries);
  return entries;
}

// The resource is named after the file's path without the extension.
VdrContentResource DescribeFile(const Path& path) {
  return {.name = (path.parent_path() / path.stem()).generic_string(),
          .path = (Path("/") / path).generic_string()};
}

// Returns true for files such as ".gitignore".
bool IsDotFile(const Path& file) {
  return file.filename().string().starts_with('.') && !file.has_extension();
}

// Adds the folder's own files first, then its subfolders.
void AddFolderToContentList(const Path& root, const Path& folder, VdrContentData& contentList) {
  const std::vector<Path> entries = SortedEntries(folder);
  const bool isRoot = folder == root;
  const std::string categoryName = isRoot ? "" : folder.lexically_relative(root).generic_string();
  int fileCountWithDotFiles = 0;
  for (const Path& file : entries) {
    const bool isOldContentList = isRoot && file.filename() == VdrContentData::ContentFile;
    if (!FileExists(file) || isOldContentList) continue;
    ++fileCountWithDotFiles;
    if (!IsDotFile(file)) contentList.resources.push_back(DescribeFile(file.lexically_relative(root)));
  }
  contentList.categories.push_back({.category = categoryName, .count = fileCountWithDotFiles});
  for (const Path& subfolder : entries)
    if (IsFolder(subfolder)) AddFolderToContentList(root, subfolder, contentList);
}

template <class T>
void AppendNumber(Bytes& bytes, T value) {
  std::array<std::uint8_t, sizeof(T)> bytesOfValue;
  StoreNumber(bytesOfValue.data(), value);
  bytes.insert(bytes.end(), bytesOfValue.begin(), bytesOfValue.end());
}

using ReadResource = std::function<std::optional<Bytes>(const VdrContentResource&)>;

std::optional<Bytes> ReadOrCreateResource(const VdrContentData& content, const VdrContentResource& resource,
                                          const ReadResource& readResource) {
  if (resource.name != VdrContentData::ResourceName) return readResource(resource);
  const std::string json = content.ToJson();
  return Bytes(json.begin(), json.end());
}

// Pictures are already compressed. Compressing them again would save only 2 %, and decompressing them would
// delay the frame that first shows them.
Bytes CompressResource(const VdrContentResource& resource, const Bytes& bytes) {
  const bool isPicture = resource.path.ends_with(".png") || resource.path.ends_with(".jpg");
  return isPicture ? WrapAsGzip(bytes) : Compress(bytes);
}

Bytes MakeFileAndCategoryHeaders(const VdrContentData& content) {
  Bytes headers;
  AppendNumber(headers, VdrResourceDefinition);
  AppendNumber(headers, VdrFormatVersion);
  AppendNumber(headers, content.compress ? VDRDataType::TYPE_COMPRESSED : VDRDataType::TYPE_UNCOMPRESSED);
  AppendNumber(headers, static_cast<std::uint32_t>(content.categories.size()));
  AppendNumber(headers, static_cast<std::uint32_t>(content.resources.size()));
  for (const VdrContentCategory& category : content.categories) {
    AppendNumber(headers, HashValue(category.category));
    AppendNumber(headers, static_cast<std::uint16_t>(std::min(category.count, 0xFFFF)));
  }
  return headers;
}

void AppendResourceHeader(Bytes& headers, std::uint32_t nameHash, std::size_t dataOffset,
                          std::size_t unpackedSize) {
  AppendNumber(headers, nameHash);
  AppendNumber(headers, static_cast<std::uint32_t>(dataOffset));
  AppendNumber(headers, static_cast<std::uint32_t>(unpackedSize));
}

// Appends the header and the data of each resource. Returns the reason if this fails, or an empty string.
std::string AppendResources(const VdrContentData& content, const ReadResource& readResource, Bytes& headers,
                            Bytes& data) {
  std::unordered_map<std::uint32_t, std::string_view> pathsByHash;
  for (const VdrContentResource& resource : content.resources) {
    const std::uint32_t hash = HashValue(resource.name);
    const auto [firstPath, isUniqueHash] = pathsByHash.try_emplace(hash, resource.path);
    const std::optional<Bytes> bytes = ReadOrCreateResource(content, resource, readResource);
    if (data.size() > UINT32_MAX) return "the package would be larger than 4 GB";
    if (!bytes) return "cannot read " + resource.path;
    if (!isUniqueHash)
      return resource.path + " and " + std::string(firstPath->second) + " would have the same name hash";
    AppendResourceHeader(headers, hash, data.size(), bytes->size());
    const Bytes& storedBytes = content.compress ? CompressResource(resource, *bytes) : *bytes;
    data.insert(data.end(), storedBytes.begin(), storedBytes.end());
  }
  return {};
}

bool WritePackage(const VdrContentData& content, const ReadResource& readResource, const Path& package,
                  std::string& error) {
  Bytes headers = MakeFileAndCategoryHeaders(content);
  Bytes data;
  error = AppendResources(content, readResource, headers, data);
  if (!error.empty()) return false;
  constexpr std::uint8_t Placeholder = 0;
  if (data.empty()) data.push_back(Placeholder);  // readers expect data after the headers
  Bytes packageBytes = std::move(headers);
  packageBytes.insert(packageBytes.end(), data.begin(), data.end());
  const bool isWritten = WriteFileSafely(package, packageBytes);
  if (!isWritten) error = "cannot write " + package.string();
  return isWritten;
}
}  // namespace

VdrContentData DescribeFolder(const Path& folder, bool skipContentFile) {
  const Path root = std::filesystem::absolute(folder / "").lexically_normal().parent_path();
  VdrContentData content{.package_name = root.filename().string()};
  if (!skipContentFile) content.resources.push_back(DescribeFile(VdrContentData::ContentFile));
  AddFolderToContentList(root, root, content);
  return content;
}

bool WriteVdrPackage(const VdrContentData& content, const Path& folder, const Path& package,
                     std::string& message) {
  const auto readResource = [&](const VdrContentResource& resource) {
    const auto file =
        JoinPathSafely(folder, std::string_view(resource.path).substr(resource.path.starts_with('/')));
    return file ? ReadFile(*file) : std::nullopt;
  };
  return WritePackage(content, readResource, package, message);
}

bool PackFiles(const std::map<std::string, Path>& files, const Path& package, bool compress,
               std::string& message) {
  VdrContentData content{.package_name = package.stem().string(), .compress = compress};
  content.resources.push_back(DescribeFile(VdrContentData::ContentFile));
  std::map<std::string, int> fileCountByFolder;
  for (const auto& [pathInPackage, file] : files) {
    content.resources.push_back(DescribeFile(pathInPackage));
    ++fileCountByFolder[Path(pathInPackage).parent_path().generic_string()];
  }
  for (const auto& [folder, fileCount] : fileCountByFolder) content.categories.push_back({folder, fileCount});
  const auto readResource = [&](const VdrContentResource& resource) {
    const std::string pathInPackage = resource.path.substr(1);
    return ReadFile(files.at(pathInPackage));
  };
  return WritePackage(content, readResource, package, message);
}

bool PackResources(const std::map<std::string, Bytes>& resources, const Path& package, bool compress,
                   std::string& message) {
  VdrContentData content{.package_name = package.stem().string(), .compress = compress};
  for (const auto& [name, bytes] : resources) content.resources.push_back({name, name});
  const auto readResource = [&](const VdrContentResource& resource) {
    return std::optional(resources.at(resource.name));
  };
  return WritePackage(content, readResource, package, message);
}

bool PackFolder(const Path& folder, const Path& package, bool compress, std::string& message) {
  if (!IsFolder(folder)) {
    message = "no such folder: " + folder.string();
    return false;
  }
  VdrContentData content = DescribeFolder(folder);
  content.compress = compress;
  return WriteVdrPackage(content, folder, package, message);
}

}  // namespace base
