#include "base/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <future>
#include <set>

#include "base/checksum.h"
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
  const std::size_t reportedSize = S_ISREG(status.st_mode) ? static_cast<std::size_t>(status.st_size) : 0;
  // Ask for one byte more than the reported size to find out if the file really ends there. Some files report
  // no size, and others grow while they are read.
  Content content(reportedSize + 1, 0);
  std::size_t bytesRead = 0;
  while (true) {
    bytesRead += std::fread(content.data() + bytesRead, 1, content.size() - bytesRead, file.get());
    const bool isAtEnd = bytesRead < content.size();
    if (isAtEnd) break;
    constexpr std::size_t MinGrownSize = 16384;
    content.resize(std::max(2 * bytesRead, MinGrownSize));
  }
  if (std::ferror(file.get())) return std::nullopt;
  content.resize(bytesRead);
  return content;
}

bool HasContent(const Path& path, std::span<const std::uint8_t> content) {
  std::error_code error;
  if (std::filesystem::file_size(path, error) != content.size()) return false;
  const std::optional<Bytes> existing = ReadAll<Bytes>(path);
  return existing && std::ranges::equal(*existing, content);
}

Path TemporaryPath(const Path& path) {
  Path temporary = path;
  return temporary += ".new";
}

// Creates the temporary file for `path` and writes `content` to it. Returns the descriptor of the open file,
// or a negative number on failure.
int CreateTemporaryFile(const Path& path, std::span<const std::uint8_t> content) {
  MakeFolder(path.parent_path());
  const int file = open(TemporaryPath(path).c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return file;
  while (!content.empty()) {
    const ssize_t bytesWritten = write(file, content.data(), content.size());
    const bool isInterrupted = bytesWritten < 0 && errno == EINTR;
    if (isInterrupted) continue;
    if (bytesWritten <= 0) {
      close(file);
      return -1;
    }
    content = content.subspan(static_cast<std::size_t>(bytesWritten));
  }
  return file;
}

bool FlushAndClose(int file) {
  if (file < 0) return false;
  const bool isFlushed = fsync(file) == 0;
  return close(file) == 0 && isFlushed;
}

// Flushes all files in parallel, which takes about as long as flushing one.
std::vector<bool> FlushAndCloseAll(const std::vector<int>& files) {
  std::vector<std::future<bool>> flushes;
  for (const int file : files) flushes.push_back(std::async(FlushAndClose, file));
  std::vector<bool> areFlushed;
  for (std::future<bool>& flush : flushes) areFlushed.push_back(flush.get());
  return areFlushed;
}

bool ReplaceByTemporaryFile(const Path& path, bool isTemporaryFlushed) {
  if (isTemporaryFlushed && MoveFileOver(TemporaryPath(path), path)) return true;
  DeleteFile(TemporaryPath(path));
  return false;
}

// Writes the new content of all files to temporary files before it replaces any of them. This needs enough
// free disk space for all temporary files.
void ReplaceFiles(const std::vector<FileToWrite*>& files) {
  std::vector<int> temporaryFiles;
  for (const FileToWrite* file : files)
    temporaryFiles.push_back(CreateTemporaryFile(file->path, file->content));
  const std::vector<bool> areFlushed = FlushAndCloseAll(temporaryFiles);
  for (std::size_t i = 0; i < files.size(); ++i)
    files[i]->isWritten = ReplaceByTemporaryFile(files[i]->path, areFlushed[i]);
}

// Tries again to replace the files that ReplaceFiles() couldn't replace, one after the other. The disk may
// have been too full for all temporary files at once, and replacing the other files may have freed some
// space.
void RetryWithLessDiskSpace(const std::vector<FileToWrite*>& files) {
  for (FileToWrite* file : files)
    if (!file->isWritten) file->isWritten = WriteFileSafely(file->path, file->content);
}

void FlushFolders(const std::set<Path>& folders) {
  std::vector<int> descriptors;
  for (const Path& folder : folders) descriptors.push_back(open(folder.c_str(), O_RDONLY | O_CLOEXEC));
  FlushAndCloseAll(descriptors);
}
}  // namespace

std::optional<Bytes> ReadFile(const Path& path) {
  return ReadAll<Bytes>(path);
}
std::optional<std::string> ReadText(const Path& path) {
  return ReadAll<std::string>(path);
}

bool WriteFileSafely(const Path& path, std::span<const std::uint8_t> content) {
  // Skip the write if nothing has changed. Many files are saved again and again with the same content, and
  // comparing it is much faster than writing.
  return HasContent(path, content) ||
         ReplaceByTemporaryFile(path, FlushAndClose(CreateTemporaryFile(path, content)));
}

bool WriteFileSafely(const Path& path, std::string_view content) {
  return WriteFileSafely(path, AsBytes(content));
}

void WriteFilesSafely(std::span<FileToWrite> files) {
  std::vector<FileToWrite*> changedFiles;
  for (FileToWrite& file : files) {
    file.isWritten = HasContent(file.path, file.content);
    if (!file.isWritten) changedFiles.push_back(&file);
  }
  ReplaceFiles(changedFiles);
  RetryWithLessDiskSpace(changedFiles);
  std::set<Path> changedFolders;
  for (const FileToWrite* file : changedFiles)
    if (file->isWritten) changedFolders.insert(file->path.parent_path());
  FlushFolders(changedFolders);  // the renaming changed them
}

bool RenameDamagedFile(const Path& path, std::string_view reason) {
  Path newPath = path;
  newPath += ".broken";
  for (int number = 2; FileExists(newPath); ++number) {
    newPath = path;
    newPath += ".broken" + std::to_string(number);
  }
  LogError(path.filename().string(), "unreadable file: " + std::string(reason));
  return MoveFileOver(path, newPath);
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

bool IsFolder(const Path& path) {
  std::error_code error;
  return std::filesystem::is_directory(path, error);
}

bool MakeFolder(const Path& path) {
  if (path.empty()) return true;
  std::error_code error;
  std::filesystem::create_directories(path, error);
  return IsFolder(path);
}

DateTime CreationDate(const Path& path) {
  struct statx info {};
  const bool isKnown =
      statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME, &info) == 0 && (info.stx_mask & STATX_BTIME) != 0;
  return isKnown ? TimestampToDateTime(info.stx_btime.tv_sec, DateKind::Local)
                 : Runtime::Current().clock->Now();
}

std::string MakeContentTag(const Path& file) {
  std::error_code error;
  const auto modifiedTime = std::filesystem::last_write_time(file, error).time_since_epoch().count();
  return std::to_string(std::filesystem::file_size(file, error)) + "-" +
         std::to_string(static_cast<std::uint64_t>(modifiedTime));
}

std::string MakeContentTag(std::span<const std::uint8_t> content) {
  return Format("{0}-{1:X8}", content.size(), Crc32(content));
}

std::optional<Path> JoinPathSafely(const Path& folder, std::string_view name) {
  const Path relativePath = Path(name).lexically_normal();
  const bool isUnsafe = relativePath.empty() || relativePath.is_absolute() || *relativePath.begin() == ".." ||
                        name.find('\0') != std::string_view::npos ||
                        name.find('\\') != std::string_view::npos;
  if (isUnsafe) return std::nullopt;
  return folder / relativePath;
}

}  // namespace base
