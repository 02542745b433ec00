// What the build has made of assets/served, by relative paths such as "events/race/banner.pack". Under the
// same path a file lies on the CDN, and it is its id in content delivery.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/files.h"

namespace servers {

class ServedFiles {
 public:
  explicit ServedFiles(base::Path folder) : _folder(std::move(folder)) {}

  std::optional<base::Path> Find(std::string_view path) const;  // for a path that a client names
  // The paths of the files in a folder and its subfolders, sorted.
  std::vector<std::string> Below(std::string_view folder) const;

  // For paths that the service names: that one is missing is its own fault, and ends the call with 500.
  std::string Text(std::string_view path) const;
  std::int64_t Size(std::string_view path) const;
  std::uint32_t Crc(std::string_view path) const;  // computed once

 private:
  base::Path Get(std::string_view path) const;

  base::Path _folder;
  mutable std::map<std::string, std::uint32_t> _crcs;  // by path and tag
};

}  // namespace servers
