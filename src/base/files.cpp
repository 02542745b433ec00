#include "base/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "base/gzip.h"
#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace base {

namespace {
template <class Content>
std::optional<Content> ReadAll(const Path& path) {
  const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "rb"), std::fclose);
  if (!file) return std::nullopt;
  struct stat status {};
  if (fstat(fileno(file.get()), &status) != 0) return std::nullopt;
  // One byte more shows that it has ended: some files tell no size, and others grow.
  Content content(S_ISREG(status.st_mode) ? static_cast<std::size_t>(status.st_size) + 1 : 1, 0);
  std::size_t filled = 0;
  while (true) {
    filled += std::fread(content.data() + filled, 1, content.size() - filled, file.get());
    if (filled < content.size()) break;
    content.resize(std::max<std::size_t>(2 * filled, 16384));
  }
  if (std::ferror(file.get())) return std::nullopt;
  content.resize(filled);
  return content;
}

bool Holds(const Path& path, std::span<const std::uint8_t> content) {
  std::error_code error;
  if (std::filesystem::file_size(path, error) != content.size()) return false;
  const std::optional<Bytes> held = ReadAll<Bytes>(path);
  return held && std::ranges::equal(*held, content);
}

bool WriteAndFlush(const Path& path, std::span<const std::uint8_t> content) {
  const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return false;
  bool isWritten = true;
  while (!content.empty() && isWritten) {
    const ssize_t count = write(file, content.data(), content.size());
    if (count < 0 && errno == EINTR) continue;
    isWritten = count > 0;
    if (isWritten) content = content.subspan(static_cast<std::size_t>(count));
  }
  isWritten = isWritten && fsync(file) == 0;
  return close(file) == 0 && isWritten;
}
}  // namespace

std::optional<Bytes> ReadFile(const Path& path) {
  return ReadAll<Bytes>(path);
}
std::optional<std::string> ReadText(const Path& path) {
  return ReadAll<std::string>(path);
}

bool WriteFileSafely(const Path& path, std::span<const std::uint8_t> content) {
  // Many files are saved at every start and answer, mostly unchanged; to look costs far less than to write.
  if (Holds(path, content)) return true;
  MakeFolder(path.parent_path());
  Path beside = path;
  beside += ".new";
  if (WriteAndFlush(beside, content) && MoveFileOver(beside, path)) return true;
  DeleteFile(beside);
  return false;
}

bool WriteFileSafely(const Path& path, std::string_view content) {
  return WriteFileSafely(path, AsBytes(content));
}

bool KeepBrokenFile(const Path& path, std::string_view reason) {
  Path kept = path;
  kept += ".broken";
  for (int number = 2; FileExists(kept); ++number) {
    kept = path;
    kept += ".broken" + std::to_string(number);
  }
  LogError(path.filename().string(), "unreadable file: " + std::string(reason));
  return MoveFileOver(path, kept);
}

bool FileExists(const Path& path) {
  std::error_code error;
  return std::filesystem::is_regular_file(path, error);
}

bool MoveFileOver(const Path& from, const Path& to) {
  std::error_code error;
  std::filesystem::rename(from, to, error);
  return !error;
}

bool DeleteFile(const Path& path) {
  std::error_code error;
  std::filesystem::remove(path, error);
  return !error;
}

bool MakeFolder(const Path& path) {
  if (path.empty()) return true;
  std::error_code error;
  std::filesystem::create_directories(path, error);
  return std::filesystem::is_directory(path, error);
}

DateTime CreationDate(const Path& path) {
  struct statx info {};
  const bool isKnown =
      statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME, &info) == 0 && (info.stx_mask & STATX_BTIME) != 0;
  return isKnown ? TimestampToDateTime(info.stx_btime.tv_sec, false) : Runtime::Current().clock->Now();
}

std::string TagOf(const Path& file) {
  std::error_code error;
  const auto written = std::filesystem::last_write_time(file, error).time_since_epoch().count();
  return std::to_string(std::filesystem::file_size(file, error)) + "-" +
         std::to_string(static_cast<std::uint64_t>(written));
}

std::string TagOf(std::span<const std::uint8_t> content) {
  return Format("{0}-{1:X8}", content.size(), Crc32(content));
}

std::optional<Path> InsideFolder(const Path& folder, std::string_view name) {
  const Path relative = Path(name).lexically_normal();
  const bool leaves = relative.empty() || relative.is_absolute() || *relative.begin() == ".." ||
                      name.find('\0') != std::string_view::npos || name.find('\\') != std::string_view::npos;
  if (leaves) return std::nullopt;
  return folder / relative;
}

}  // namespace base
