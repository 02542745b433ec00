#include "platform/native/native_memory.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace platform {

namespace {
// Returns 32 random hexadecimal digits.
std::string MakeId() {
  std::string id;
  for (int i = 0; i < 8; ++i)
    id += base::Format("{0:X4}", static_cast<int>(base::Runtime::Current().random.Next() & 0xFFFF));
  return base::ToLower(id);
}

bool IsId(std::string_view text) {
  const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_' || c == '/'; };
  return !text.empty() && std::ranges::all_of(text, isPlain);
}
}  // namespace

NativeMemory::NativeMemory(base::Path file) : _file(std::move(file)) {
  if (const auto content = _file.Read()) {
    std::string error;
    if (auto data = core::FromJson<NativeMemoryData>(base::AsText(*content), &error))
      _data = *std::move(data);
    else
      _file.RenameAsDamaged(error);
  }
  // Replace an invalid id, because servers might reject all requests that contain it.
  if (!IsId(_data.Euid)) SetEuid(MakeId());
  if (!_data.VardAppId.empty()) return;
  // If the file only contains the player's id (Euid), a known player has installed the game again. Create all
  // other ids.
  const auto now = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
  _data = {_data.Euid, MakeId(), MakeId(), MakeId(), now * 1000};
  Write();
}

void NativeMemory::SetEuid(std::string id) {
  _data.Euid = std::move(id);
  Write();
}

int NativeMemory::CountSession() {
  ++_data.Sessions;
  Write();
  return _data.Sessions;
}

void NativeMemory::Write() {
  if (!_file.Write(base::AsBytes(core::ToJson(_data))))
    base::LogWarning("NativeMemory", "cannot write " + _file.GetPath().string());
}

}  // namespace platform
