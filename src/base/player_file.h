// One of the player's files, such as the progress in an event. An existing file is never overwritten unless
// it has been read or written successfully before. This protects the player's progress if a file can't be
// read for a moment, or if its drive is mounted late. If the content turns out to be damaged, call
// RenameAsDamaged() before writing a new file.
//
// If writing fails, for example because the disk is full, the game tries again every second. Create only one
// PlayerFile for each file at a time.
#pragma once

#include <functional>

#include "base/files.h"
#include "base/signal.h"

namespace base {

class PlayerFile {
 public:
  explicit PlayerFile(Path path) : _path(std::move(path)) {}
  ~PlayerFile();
  PlayerFile(const PlayerFile&) = delete;

  const Path& GetPath() const { return _path; }
  // Returns std::nullopt if the file doesn't exist or can't be read at the moment. A read error is logged.
  std::optional<Bytes> Read();
  // Renames a damaged file, so that a new one can be written. See RenameDamagedFile.
  void RenameAsDamaged(std::string_view reason);
  bool Write(std::span<const std::uint8_t> content);
  // Stores the content to be written later and raises Runtime::writeFailed, as if Write() had failed.
  void WriteLater(std::span<const std::uint8_t> content);
  bool Delete();
  // Calls `change`, and postpones everything that it writes to player files. Then writes each of these files
  // once, and flushes them all to disk together. While `change` runs, Write() always returns true. If writing
  // fails afterwards, Runtime::writeFailed is raised.
  static void BatchWrites(const std::function<void()>& change);
  static void WritePendingFiles();  // tries to write all postponed files

  // Raised before player files are written. A subscriber can postpone the writing by setting `mayWrite` to
  // false. The save database does this while it can't write its own changes to disk. Otherwise, a player file
  // might record a win while the database still contains the level, and the player could win it again.
  static inline Signal<bool& /*mayWrite*/> BeforeWrite;

 private:
  enum class State { Unread, Synchronised, Damaged };

  struct PendingFile {
    PlayerFile* file;
    Bytes content;
  };

  static bool MayWrite();
  bool PrepareToReplace();
  void StorePendingContent(std::span<const std::uint8_t> content);
  void RemovePendingContent();

  static inline std::vector<PendingFile> PendingFiles;  // in the order in which they were postponed
  static inline bool IsBatchingWrites = false;

  Path _path;
  State _state = State::Unread;
};

}  // namespace base
