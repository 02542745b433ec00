// The files that clients can download, which the build creates from assets/served. They are identified by
// relative paths such as "events/race/banner.pack". The simulated CDN uses these paths as addresses, and
// content delivery uses them as ids.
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

  // Returns the file for a path that comes from a client, or std::nullopt if there is none.
  std::optional<base::Path> Find(std::string_view path) const;
  // Returns the sorted paths of all files in this folder and its subfolders.
  std::vector<std::string> ListFiles(std::string_view folder) const;

  // These functions are for paths that a service itself has chosen. A missing file is therefore an error in
  // the service, and the client receives the status 500.
  std::string Text(std::string_view path) const;
  std::int64_t Size(std::string_view path) const;
  std::uint32_t Crc(std::string_view path) const;  // cached until the file changes

 private:
  base::Path Get(std::string_view path) const;

  base::Path _folder;
  mutable std::map<std::string, std::uint32_t> _checksums;  // by path and tag
};

}  // namespace servers
