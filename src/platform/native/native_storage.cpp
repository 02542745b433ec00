#include "platform/native/native_storage.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace platform {

namespace {
// Returns 32 random hexadecimal digits.
std::string CreateId() {
  std::string id;
  for (int i = 0; i < 8; ++i)
    id += base::Format("{0:X4}", static_cast<int>(base::Runtime::Current().random.Next() & 0xFFFF));
  return base::ToLower(id);
}

bool IsValidId(std::string_view text) {
  const auto isAllowed = [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_' || c == '/'; };
  return !text.empty() && std::ranges::all_of(text, isAllowed);
}
}  // namespace

NativeStorage::NativeStorage(base::Path file) : _file(std::move(file)) {
  if (const auto content = _file.Read()) {
    std::string error;
    if (auto data = core::FromJson<NativeStorageData>(base::AsText(*content), &error))
      _data = *std::move(data);
    else
      _file.RenameAsDamaged(error);
  }
  // Replace an invalid id, because servers might reject all requests that contain it.
  if (!IsValidId(_data.Euid)) SetEuid(CreateId());
  if (!_data.VardAppId.empty()) return;
  // If only the player's id (Euid) is left, the game was reinstalled. Create all other ids.
  constexpr std::int64_t MillisecondsPerSecond = 1000;
  const std::int64_t now = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
  _data = {.Euid = _data.Euid,
           .VardAppId = CreateId(),
           .InstallationId = CreateId(),
           .AdvertisingId = CreateId(),
           .InstallDate = now * MillisecondsPerSecond};
  Save();
}

void NativeStorage::SetEuid(std::string id) {
  _data.Euid = std::move(id);
  Save();
}

int NativeStorage::StartNewSession() {
  ++_data.Sessions;
  Save();
  return _data.Sessions;
}

void NativeStorage::Save() {
  if (!_file.Write(base::AsBytes(core::ToJson(_data))))
    base::LogWarning("NativeMemory", "cannot write " + _file.GetPath().string());
}

}  // namespace platform
