/*
 * Keeps content that is not on disk yet in one list shared by all player files, with at most one
 * entry per file. Write() goes to disk at once, or leaves its content in that list during a batch
 * or after a failure. WritePendingFiles() tries the whole list again and removes only what was
 * written. The state of each file, set by reading, renaming and writing, decides whether an
 * existing file may be replaced.
 */
#include "base/player_file.h"

#include "base/runtime.h"

namespace base {

PlayerFile::~PlayerFile() {
  // The list holds plain pointers to its owners, so this object's entry must be gone before the
  // object is.
  if (IsBatchingWrites) WritePendingFiles();
  RemovePendingContent();
}

std::optional<Bytes> PlayerFile::Read() {
  // Until the read succeeds, an existing file counts as unknown and PrepareToReplace() refuses to
  // replace it.
  _state = State::Unread;
  if (!FileExists(_path)) return std::nullopt;
  std::optional<Bytes> content = ReadFile(_path);
  if (content)
    _state = State::Synchronised;
  else
    LogError(_path.filename().string(), "cannot read the file, so it won't be overwritten");
  return content;
}

void PlayerFile::RenameAsDamaged(std::string_view reason) {
  _state = RenameDamagedFile(_path, reason) ? State::Unread : State::Damaged;
}

bool PlayerFile::Write(std::span<const std::uint8_t> content) {
  if (IsBatchingWrites) {
    StorePendingContent(content);
    return true;
  }
  // Drop older content first, or a later retry would overwrite what is written now.
  RemovePendingContent();
  // MayWrite() comes first, so that a postponed write doesn't rename a damaged file either.
  const bool isWritten = MayWrite() && PrepareToReplace() && WriteFileSafely(_path, content);
  if (isWritten) {
    _state = State::Synchronised;
    return true;
  }
  WriteLater(content);
  return false;
}

void PlayerFile::WriteLater(std::span<const std::uint8_t> content) {
  StorePendingContent(content);
  Runtime::Current().writeFailed.Invoke();
}

bool PlayerFile::Delete() {
  // Otherwise, the next retry would create the file again.
  RemovePendingContent();
  return DeleteFile(_path);
}

void PlayerFile::BatchWrites(const std::function<void()>& change) {
  {
    IsBatchingWrites = true;
    const Subscription stopBatching([] { IsBatchingWrites = false; });
    change();
  }
  WritePendingFiles();
  if (!PendingFiles.empty()) Runtime::Current().writeFailed.Invoke();
}

void PlayerFile::WritePendingFiles() {
  if (!MayWrite()) return;
  std::vector<PlayerFile*> owners;
  std::vector<FileToWrite> files;
  for (const PendingFile& pending : PendingFiles) {
    // A file that can't be replaced yet stays in the list and doesn't hold up the others.
    if (!pending.file->PrepareToReplace()) continue;
    owners.push_back(pending.file);
    files.push_back({pending.file->_path, pending.content});
  }
  WriteFilesSafely(files);
  // `owners` and `files` share their indices. Entries that failed stay pending.
  for (std::size_t i = 0; i < files.size(); ++i) {
    if (!files[i].isWritten) continue;
    owners[i]->_state = State::Synchronised;
    owners[i]->RemovePendingContent();
  }
}

void PlayerFile::StorePendingContent(std::span<const std::uint8_t> content) {
  // Newer content replaces the older content but keeps its place in the list.
  const auto existing = std::ranges::find(PendingFiles, this, &PendingFile::file);
  PendingFile& pendingFile = existing == PendingFiles.end() ? PendingFiles.emplace_back(this) : *existing;
  pendingFile.content.assign(content.begin(), content.end());
}

void PlayerFile::RemovePendingContent() {
  std::erase_if(PendingFiles, [this](const PendingFile& pending) { return pending.file == this; });
}

bool PlayerFile::MayWrite() {
  bool mayWrite = true;
  BeforeWrite.Invoke(mayWrite);
  return mayWrite;
}

bool PlayerFile::PrepareToReplace() {
  if (_state == State::Damaged && FileExists(_path))
    RenameAsDamaged("the file is damaged, and could not be renamed earlier");
  return _state == State::Synchronised || !FileExists(_path);
}

}  // namespace base
