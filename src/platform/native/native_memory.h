// Data that the simulated device keeps when the game is closed: the ids of the player and the installation,
// the installation date, and the number of sessions.
#pragma once

#include <cstdint>
#include <string>

#include "base/player_file.h"
#include "core/json/json.h"

namespace platform {

struct NativeMemoryData {
  std::string Euid;
  std::string VardAppId;
  std::string InstallationId;
  std::string AdvertisingId;
  std::int64_t InstallDate = -1;  // milliseconds since 1970, UTC; −1 if unknown
  int Sessions = 0;
};

class NativeMemory {
 public:
  // Creates new ids if the file is missing or damaged.
  explicit NativeMemory(base::Path file);

  const NativeMemoryData& Get() const { return _data; }
  void SetEuid(std::string id);
  int CountSession();  // starts a new session and returns its 1-based number

 private:
  void Write();

  base::PlayerFile _file;
  NativeMemoryData _data;
};

}  // namespace platform

template <>
struct core::JsonRecord<platform::NativeMemoryData> {
  using Data = platform::NativeMemoryData;
  static constexpr std::tuple Fields{
      JsonField{"euid", &Data::Euid},
      JsonField{"vardAppId", &Data::VardAppId},
      JsonField{"installationId", &Data::InstallationId},
      JsonField{"advertisingId", &Data::AdvertisingId},
      JsonField{"installDate", &Data::InstallDate},
      JsonField{"sessions", &Data::Sessions},
  };
};
