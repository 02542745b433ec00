// The list of names in a package. It contains the original names of the folders and files, of which the
// package otherwise stores only hashes. The list is the file "vdr_content.json" in the packed folder, and a
// resource in the package.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace base {

struct VdrContentCategory {
  std::string category;  // relative to the packed folder, which itself is ""
  int count = 0;         // the number of files in this folder
};

struct VdrContentResource {
  std::string name;
  std::string path;  // "/", followed by the path of the file with its extension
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
