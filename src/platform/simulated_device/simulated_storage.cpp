#include "platform/simulated_device/simulated_storage.h"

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

// Returns empty data if the file is missing or damaged.
NativeStorageData ReadStorage(base::PlayerFile& file) {
  const auto content = file.Read();
  if (!content) return {};
  std::string error;
  auto data = core::FromJson<NativeStorageData>(base::AsText(*content), &error);
  if (data) return *std::move(data);
  file.RenameAsDamaged(error);
  return {};
}

NativeStorageData CreateInstallation(const std::string& playerId) {
  constexpr std::int64_t MillisecondsPerSecond = 1000;
  const std::int64_t now = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
  return {.Euid = playerId,
          .VardAppId = CreateId(),
          .InstallationId = CreateId(),
          .AdvertisingId = CreateId(),
          .InstallDate = now * MillisecondsPerSecond};
}
}  // namespace

NativeStorage::NativeStorage(base::Path file) : _file(std::move(file)), _data(ReadStorage(_file)) {
  // Replace an invalid id, because servers might reject all requests that contain it.
  if (!IsValidId(_data.Euid)) SetEuid(CreateId());
  // If only the player's id (Euid) exists, this is the first launch, or the player has reinstalled the game.
  // Create all other ids.
  const bool isNewInstallation = _data.VardAppId.empty();
  if (!isNewInstallation) return;
  _data = CreateInstallation(_data.Euid);
  Save();
}

void NativeStorage::SetEuid(std::string playerId) {
  _data.Euid = std::move(playerId);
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
