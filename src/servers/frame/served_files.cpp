#include "servers/frame/served_files.h"

#include <algorithm>
#include <stdexcept>

#include "base/checksum.h"

namespace servers {

std::optional<base::Path> ServedFiles::Find(std::string_view path) const {
  const auto file = base::JoinPathSafely(_folder, path);
  return file && base::FileExists(*file) ? file : std::nullopt;
}

base::Path ServedFiles::Get(std::string_view path) const {
  if (const auto file = Find(path)) return *file;
  throw std::runtime_error("the simulated servers don't have the file " + std::string(path));
}

std::vector<std::string> ServedFiles::ListFiles(std::string_view folder) const {
  std::vector<std::string> paths;
  std::error_code error;
  if (const auto absoluteFolder = base::JoinPathSafely(_folder, folder))
    for (const auto& entry : std::filesystem::recursive_directory_iterator(*absoluteFolder, error))
      if (entry.is_regular_file()) paths.push_back(entry.path().lexically_relative(_folder).string());
  std::ranges::sort(paths);
  return paths;
}

std::string ServedFiles::Text(std::string_view path) const {
  return base::ReadText(Get(path)).value();
}

std::int64_t ServedFiles::Size(std::string_view path) const {
  return static_cast<std::int64_t>(std::filesystem::file_size(Get(path)));
}

std::uint32_t ServedFiles::Crc(std::string_view path) const {
  const base::Path file = Get(path);
  const std::string tag = base::MakeContentTag(file);
  auto& [knownTag, crc] = _tagsAndChecksums[std::string(path)];
  const bool hasFileChanged = knownTag != tag;
  if (hasFileChanged) crc = base::Crc32OfFile(file).value();
  knownTag = tag;
  return crc;
}

}  // namespace servers
