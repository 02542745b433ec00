// The files that clients can download. The build creates them from assets/served. Each file is identified by
// its relative path, such as "events/race/banner.pack".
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

  // Returns the file at a path that a client has sent, or std::nullopt if it doesn't exist.
  std::optional<base::Path> Find(std::string_view path) const;
  // Returns the sorted paths of all files in this folder and its subfolders.
  std::vector<std::string> ListFiles(std::string_view folder) const;

  // Only use these functions for paths that don't come from the client. They throw an exception if the file
  // is missing.
  std::string Text(std::string_view path) const;
  std::int64_t Size(std::string_view path) const;
  std::uint32_t Crc(std::string_view path) const;  // cached until the file changes

 private:
  base::Path Get(std::string_view path) const;

  base::Path _folder;
  mutable std::map<std::string, std::pair<std::string, std::uint32_t>> _tagsAndChecksums;  // by path
};

}  // namespace servers
