// The content list of a package: the original names of its folders and files. Apart from this list, a package
// contains only hashes of the names. The list is usually one of the packed files, "vdr_content.json".
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace base {

struct VdrContentCategory {
  std::string category;  // relative to the packed folder; empty for that folder itself
  int count = 0;         // the number of files in this folder
};

struct VdrContentResource {
  std::string name;
  std::string path;  // "/" and the path of the file, including its extension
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
