// Whole files, read and written safely. Failures are answers; none of these throws.
#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/date_time.h"

namespace base {

using Bytes = std::vector<std::uint8_t>;
using Path = std::filesystem::path;

// A text's bytes, and the text that bytes hold; neither is copied.
inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::optional<Bytes> ReadFile(const Path& path);
std::optional<std::string> ReadText(const Path& path);

// For every file that belongs to the player: written beside the old one, flushed to the disk and
// renamed over it, so that a process killed at any moment leaves the old content or the new.
bool WriteFileSafely(const Path& path, std::span<const std::uint8_t> content);
bool WriteFileSafely(const Path& path, std::string_view content);

// The same for several files, which wait for the disk together. A power cut doesn't take them back, either.
struct FileToWrite {
  Path path;
  std::span<const std::uint8_t> content;
  bool isWritten = false;
};
void WriteFilesSafely(std::span<FileToWrite> files);

// Keeps a file that cannot be read as "NAME.broken", "NAME.broken2", … and logs it. False when it
// could not be renamed.
bool KeepBrokenFile(const Path& path, std::string_view reason);

bool FileExists(const Path& path);
bool MoveFileOver(const Path& from, const Path& to);
bool DeleteFile(const Path& path);  // true as well when there was none
bool MakeFolder(const Path& path);
DateTime CreationDate(const Path& path);  // local; now for a file system that doesn't know

// Changes whenever the content does. That of a file costs nothing, however large it is.
std::string TagOf(const Path& file);
std::string TagOf(std::span<const std::uint8_t> content);

// `folder / name` for a name that comes from outside; none when it is absolute or leaves the folder.
std::optional<Path> InsideFolder(const Path& folder, std::string_view name);

}  // namespace base
