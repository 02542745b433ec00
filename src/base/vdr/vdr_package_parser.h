// An open package: finds resources by name until it is closed. To take one resource out of a package
// there is the quicker SingleResourceVdrPackageParser.
//
//   VDRPackageParser package;
//   if (package.Initialize(file)) config = package.ResourceBytes("Sudoku/Config");
//
// A resource is named by its path within the packed folder, "/" between folders, without its extension.
#pragma once

#include <unordered_map>

#include "base/vdr/hash_value.h"
#include "base/vdr/vdr_format.h"

namespace base {

struct VdrContentData;

// What a parser keeps of the headers. All but `Full` refuse a package without resources.
enum class VdrParserKind {
  Full,               // resources and categories, in the order of the file
  Simple,             // resources
  Quick,              // resources, found in constant time
  CategorizedSimple,  // as `Simple`, with categories
  CategorizedQuick    // as `Quick`, with categories
};

class VDRPackageParser {
 public:
  explicit VDRPackageParser(VdrParserKind kind = VdrParserKind::Full) : _kind(kind) {}
  VDRPackageParser(VDRPackageParser&&) = default;
  VDRPackageParser& operator=(VDRPackageParser&&) = default;

  // False when this is no package. The bytes are kept.
  bool Initialize(const Path& path);
  bool Initialize(Bytes content);

  // Of two resources with one name, the first.
  std::optional<Bytes> ResourceBytes(std::string_view name) const { return ResourceBytes(HashValue(name)); }
  std::optional<Bytes> ResourceBytes(std::uint32_t hashName) const;
  std::optional<std::string> TryGetResourceString(std::string_view name) const {
    return TryGetResourceString(HashValue(name));
  }
  std::optional<std::string> TryGetResourceString(std::uint32_t hashName) const;
  bool ContainsHash(std::uint32_t hashName) const;
  int CategoryCount(std::uint32_t hashName) const;  // -1 when there is no such category

  // The list of names that the package was made from; none when it has none.
  std::optional<VdrContentData> FindContent() const;
  // Writes every resource to the path that the list of names gives it.
  bool UnpackByContentFile(const Path& destination) const;
  // The same without that list: files named by the hash of their names.
  bool UnpackByHashes(const Path& destination) const;

 private:
  template <class Header>
  struct Headers {
    std::vector<Header> list;
    std::unordered_map<std::uint32_t, std::size_t> places;  // of quick parsers only

    const Header* Find(std::uint32_t hashName) const;
  };

  bool Initialize(VdrSource source);
  bool IsBomb() const;
  std::optional<VdrContentData> ReadContent(const VDRResourceHeader& header) const;
  template <class Header>
  bool ReadHeaders(std::uint32_t count, bool areKept, Headers<Header>& headers);

  VdrParserKind _kind;
  Bytes _content;  // of a package in memory; `_source` looks at it
  VdrSource _source;
  VDRDataType _dataType = VDRDataType::TYPE_UNCOMPRESSED;
  Headers<VDRCategoryHeader> _categories;
  Headers<VDRResourceHeader> _resources;
  std::uint64_t _dataOffset = 0;
};

}  // namespace base
