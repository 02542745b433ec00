// The list of names of a package: what its folders and files were called before only hashes were left.
// It lies in the packed folder as "vdr_content.json" and in the package as a resource.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace base {

struct VdrContentCategory {
  std::string category;  // a folder, relative to the packed one, which is ""
  int count = 0;         // of its files
};

struct VdrContentResource {
  std::string name;
  std::string path;  // "/" and the file's path with its extension
};

struct VdrContentData {
  static constexpr std::string_view ContentFile = "vdr_content.json";
  static constexpr std::string_view ResourceName = "vdr_content";

  std::string package_name;
  bool compress = true;
  std::vector<VdrContentCategory> categories;
  std::vector<VdrContentResource> resources;

  std::string ToJson() const;
  static std::optional<VdrContentData> FromJson(std::string_view text);
};

}  // namespace base
