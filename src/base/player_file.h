// A file that belongs to the player, such as the progress in an event. An existing file is only replaced if
// this object has read or written it before. So its content isn't lost after a temporary read error, or if
// its drive is mounted only after the first attempt to read it. A damaged file must be renamed before a new
// one is written. If a file can't be written, for example because the disk is full, the game tries again
// every second. There must be only one PlayerFile for each file at a time.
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
  // Returns std::nullopt if the file doesn't exist, or if it can't be read at the moment. In the second case,
  // an error is logged.
  std::optional<Bytes> Read();
  // Call this if the content is damaged. It renames the file, see KeepBrokenFile.
  void SetAside(std::string_view reason);
  bool Write(std::span<const std::uint8_t> content);
  // Doesn't write the file now, but tries it later, as if writing had failed.
  void WriteLater(std::span<const std::uint8_t> content);
  bool Delete();
  // Calls `change` and delays everything that it writes to player files. Afterwards, each file is written
  // once, and all of them are flushed to the disk together. If a file can't be written, only
  // Runtime::writeFailed reports it.
  static void WriteTogether(const std::function<void()>& change);
  static void WriteWhatWaits();  // tries to write all files that are still waiting

  // Raised before files are written. A subscriber can set `mayWrite` to false to delay them. The save
  // database does this while it can't write its own changes to the disk. Otherwise, if the disk only has room
  // for small files, a win could be recorded while the saved level still exists and can be won again.
  static inline Signal<bool& /*mayWrite*/> Writing;

 private:
  enum class State { Unread, Known, Damaged };

  struct Unwritten {
    PlayerFile* file;
    Bytes content;
  };

  static bool MayWrite();
  bool MayReplace();
  void Postpone(std::span<const std::uint8_t> content);
  void CancelPending();

  static inline std::vector<Unwritten> Pending;  // in the order in which the files were added
  static inline bool IsPostponing = false;

  Path _path;
  State _state = State::Unread;
};

}  // namespace base
