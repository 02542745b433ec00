// Data of the simulated device that is kept between launches: the ids of the player and the installation, the
// installation date, and the number of sessions.
#pragma once

#include <cstdint>
#include <string>

#include "base/player_file.h"
#include "core/json/json.h"

namespace platform {

struct SimulatedStorageData {
  std::string Euid;  // the player's id
  std::string VardAppId;
  std::string InstallationId;
  std::string AdvertisingId;
  std::int64_t InstallDate = -1;  // milliseconds since 1970, UTC; −1 if unknown
  int Sessions = 0;
};

class SimulatedStorage {
 public:
  // Creates new ids if the file is missing or damaged.
  explicit SimulatedStorage(base::Path file);

  const SimulatedStorageData& Get() const { return _data; }
  void SetEuid(std::string playerId);
  int StartNewSession();  // starts a new session and returns its 1-based number

 private:
  void Save();

  base::PlayerFile _file;
  SimulatedStorageData _data;
};

}  // namespace platform

template <>
struct core::JsonRecord<platform::SimulatedStorageData> {
  using Data = platform::SimulatedStorageData;
  static constexpr std::tuple Fields{
      JsonField{"euid", &Data::Euid},
      JsonField{"vardAppId", &Data::VardAppId},
      JsonField{"installationId", &Data::InstallationId},
      JsonField{"advertisingId", &Data::AdvertisingId},
      JsonField{"installDate", &Data::InstallDate},
      JsonField{"sessions", &Data::Sessions},
  };
};
