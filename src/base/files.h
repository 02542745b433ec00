// Reads and writes whole files. Failures are reported through return values, not exceptions.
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

// These functions reinterpret text as bytes, and bytes as text, without copying.
inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::optional<Bytes> ReadFile(const Path& path);
std::optional<std::string> ReadText(const Path& path);

// Writes a temporary file, flushes it to disk and renames it to `path`. This way, the file always contains
// either the old or the new content, even if the game is killed halfway through. For the player's progress,
// use PlayerFile instead, which tries again if writing fails.
bool WriteFileSafely(const Path& path, std::span<const std::uint8_t> content);
bool WriteFileSafely(const Path& path, std::string_view content);

struct FileToWrite {
  Path path;
  std::span<const std::uint8_t> content;
  bool isWritten = false;  // set by WriteFilesSafely()
};
// Writes several files like WriteFileSafely(), but flushes them in parallel. Also flushes their folders, so
// that a power failure can't undo the renaming of the temporary files.
void WriteFilesSafely(std::span<FileToWrite> files);

// Renames a damaged file to "NAME.broken", "NAME.broken2" and so on, and logs the reason. Returns false if
// the file can't be renamed.
bool RenameDamagedFile(const Path& path, std::string_view reason);

bool FileExists(const Path& path);
bool MoveFileOver(const Path& from, const Path& to);
bool DeleteFile(const Path& path);  // also true if the file doesn't exist
bool IsFolder(const Path& path);
bool MakeFolder(const Path& path);
DateTime CreationDate(const Path& path);  // local time; the current time if the creation date is unknown

// Returns a short tag. Compare it with an earlier one to find out if the content has changed. The tag of a
// file consists of its size and modification time, so the content isn't read.
std::string MakeContentTag(const Path& file);
std::string MakeContentTag(std::span<const std::uint8_t> content);

// Returns `folder / name`, for names that come from outside the game. Returns std::nullopt if the name is
// empty or absolute, points outside the folder, or contains invalid characters.
std::optional<Path> JoinPathSafely(const Path& folder, std::string_view name);

}  // namespace base
