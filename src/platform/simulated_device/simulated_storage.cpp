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
SimulatedStorageData ReadStorage(base::PlayerFile& file) {
  const auto content = file.Read();
  if (!content) return {};
  std::string error;
  auto data = core::FromJson<SimulatedStorageData>(base::AsText(*content), &error);
  if (data) return *std::move(data);
  file.RenameAsDamaged(error);
  return {};
}

SimulatedStorageData CreateInstallation(const std::string& playerId) {
  constexpr std::int64_t MillisecondsPerSecond = 1000;
  const std::int64_t now = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
  return {.Euid = playerId,
          .VardAppId = CreateId(),
          .InstallationId = CreateId(),
          .AdvertisingId = CreateId(),
          .InstallDate = now * MillisecondsPerSecond};
}
}  // namespace

SimulatedStorage::SimulatedStorage(base::Path file) : _file(std::move(file)), _data(ReadStorage(_file)) {
  // Replace an invalid id, because servers might reject all requests that contain it.
  if (!IsValidId(_data.Euid)) SetEuid(CreateId());
  // If only the player's id (Euid) exists, this is the first launch, or the player has reinstalled the game.
  // Create all other ids.
  const bool isNewInstallation = _data.VardAppId.empty();
  if (!isNewInstallation) return;
  _data = CreateInstallation(_data.Euid);
  Save();
}

void SimulatedStorage::SetEuid(std::string playerId) {
  _data.Euid = std::move(playerId);
  Save();
}

int SimulatedStorage::StartNewSession() {
  ++_data.Sessions;
  Save();
  return _data.Sessions;
}

void SimulatedStorage::Save() {
  if (!_file.Write(base::AsBytes(core::ToJson(_data))))
    base::LogWarning("SimulatedStorage", "cannot write " + _file.GetPath().string());
}

}  // namespace platform
