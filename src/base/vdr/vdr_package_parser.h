// Reads resources from a package by their names. If you need only one resource,
// SingleResourceVdrPackageParser is faster.
//
//   VDRPackageParser package;
//   if (package.Initialize(file)) config = package.ResourceBytes("Sudoku/Config");
//
// The name of a resource is its path in the packed folder without the extension, with "/" between folders.
#pragma once

#include <unordered_map>

#include "base/vdr/hash_value.h"
#include "base/vdr/vdr_format.h"

namespace base {

struct VdrContentData;

// Selects which headers a parser keeps. All kinds except `Full` reject a package without resources.
enum class PackageParserKind {
  Full,               // resources and categories
  Simple,             // only resources
  Quick,              // like `Simple`, but finds resources in constant time
  CategorizedSimple,  // like `Simple`, but with categories
  CategorizedQuick    // like `Quick`, but with categories
};

class VDRPackageParser {
 public:
  explicit VDRPackageParser(PackageParserKind kind = PackageParserKind::Full) : _kind(kind) {}
  VDRPackageParser(VDRPackageParser&&) = default;
  VDRPackageParser& operator=(VDRPackageParser&&) = default;

  // Both functions return false if the package is invalid. The second one takes ownership of the bytes.
  bool Initialize(const Path& path);
  bool Initialize(Bytes content);

  // If two resources have the same name, returns the first one.
  std::optional<Bytes> ResourceBytes(std::string_view name) const { return ResourceBytes(HashValue(name)); }
  std::optional<Bytes> ResourceBytes(std::uint32_t hashName) const;
  std::optional<std::string> TryGetResourceString(std::string_view name) const {
    return TryGetResourceString(HashValue(name));
  }
  std::optional<std::string> TryGetResourceString(std::uint32_t hashName) const;
  bool ContainsHash(std::uint32_t hashName) const;
  int CategoryCount(std::uint32_t hashName) const;  // −1 if there is no such category

  // Returns the package's content list, or std::nullopt if it has none.
  std::optional<VdrContentData> FindContent() const;
  // Writes each resource to its original path below `destination`. Requires the package's content list.
  bool UnpackByContentFile(const Path& destination) const;
  // Writes each resource to a file that is named after the resource's hash, as a decimal number. Doesn't
  // require a content list.
  bool UnpackByHashes(const Path& destination) const;

 private:
  template <class Header>
  struct Headers {
    std::vector<Header> list;
    // Maps hashes to indices in `list`. Only used by the parser kinds `Quick` and `CategorizedQuick`.
    std::unordered_map<std::uint32_t, std::size_t> indexOfHash;

    const Header* Find(std::uint32_t hashName) const;
  };

  bool Initialize(PackageSource source);
  // A lenient parser accepts packages without resources. Before it reads a list of headers, it only checks
  // that the first header fits into the package, not all of them.
  bool IsLenient() const { return _kind == PackageParserKind::Full; }
  bool IsZipBomb() const;
  std::optional<VdrContentData> ReadContent(const VDRResourceHeader& header) const;
  template <class Header>
  bool SkipHeaders(std::uint32_t count);
  template <class Header>
  bool StoreHeaders(std::uint32_t count, Headers<Header>& headers);

  PackageParserKind _kind;
  Bytes _content;  // for a package in memory; `_source` refers to it
  PackageSource _source;
  VDRDataType _dataType = VDRDataType::TYPE_UNCOMPRESSED;
  Headers<VDRCategoryHeader> _categories;
  Headers<VDRResourceHeader> _resources;
  std::uint64_t _dataOffset = 0;
};

}  // namespace base
