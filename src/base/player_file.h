// A file that belongs to the player. It is never written over while it may hold something that was not read:
// not after a read error, which may pass, not when there was none at first, as before its drive was mounted,
// and not while a damaged one could not be kept under another name. So a file has one owner at a time.
// What can't be written, as on a full disk, is tried again every second.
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
  // None when there is no file, or when it can't be read now, which is logged.
  std::optional<Bytes> Read();
  // What was read makes no sense: see KeepBrokenFile.
  void SetAside(std::string_view reason);
  bool Write(std::span<const std::uint8_t> content);
  void WriteLater(std::span<const std::uint8_t> content);  // as if it had been refused
  bool Delete();
  // What `note` writes waits until it has ended. Then each file is written once, and the disk is waited for
  // once. What it refuses is told by Runtime::writeFailed alone.
  static void WriteTogether(const std::function<void()>& note);
  static void WriteWhatWaits();  // of all files that are there

  // Before any is written. What the disk has refused of the save database goes first, and while there is room
  // for small files only, they wait: a win would be counted while its game still waits to be won again.
  static inline Signal<bool& /*mayWrite*/> Writing;

 private:
  enum class State { Unread, Known, Damaged };

  struct Unwritten {
    PlayerFile* file;
    Bytes content;
  };

  static bool MayWrite();
  bool MayReplace();
  void Wait(std::span<const std::uint8_t> content);
  void Forget();

  static inline std::vector<Unwritten> Waiting;  // in the order in which they were written first
  static inline bool IsGathering = false;

  Path _path;
  State _state = State::Unread;
};

}  // namespace base
