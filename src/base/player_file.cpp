#include "base/player_file.h"

#include "base/runtime.h"

namespace base {

std::optional<Bytes> PlayerFile::Read() {
  _state = State::Unread;
  if (!FileExists(_path)) return std::nullopt;
  std::optional<Bytes> content = ReadFile(_path);
  if (content)
    _state = State::Known;
  else
    LogError(_path.filename().string(), "cannot be read now, and stays as it is");
  return content;
}

void PlayerFile::SetAside(std::string_view reason) {
  _state = KeepBrokenFile(_path, reason) ? State::Unread : State::Damaged;
}

bool PlayerFile::Write(std::span<const std::uint8_t> content) {
  Forget();
  if (MayWrite() && TryToWrite(content)) return true;
  WriteLater(content);
  return false;
}

void PlayerFile::WriteLater(std::span<const std::uint8_t> content) {
  Unwritten.insert_or_assign(this, Bytes(content.begin(), content.end()));
  Runtime::Current().writeFailed.Invoke();
}

bool PlayerFile::Delete() {
  Forget();
  return DeleteFile(_path);
}

void PlayerFile::WriteWhatFailed() {
  if (!MayWrite()) return;
  std::erase_if(Unwritten, [](const auto& entry) { return entry.first->TryToWrite(entry.second); });
}

bool PlayerFile::MayWrite() {
  bool mayWrite = true;
  Writing.Invoke(mayWrite);
  return mayWrite;
}

bool PlayerFile::TryToWrite(std::span<const std::uint8_t> content) {
  if (_state == State::Damaged && FileExists(_path)) SetAside("found damaged earlier");
  if (_state != State::Known && FileExists(_path)) return false;
  if (!WriteFileSafely(_path, content)) return false;
  _state = State::Known;
  return true;
}

}  // namespace base
