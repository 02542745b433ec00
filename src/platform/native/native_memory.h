// What the native side keeps from one start to the next, beside the player's files: who the player is to
// servers, when the game was first started, and how many sessions there were.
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
  std::int64_t InstallDate = -1;  // milliseconds since 1970, UTC
  int Sessions = 0;
};

class NativeMemory {
 public:
  // A first start, or a file that cannot be read, makes new ids.
  explicit NativeMemory(base::Path file);

  const NativeMemoryData& Get() const { return _data; }
  void SetEuid(std::string id);
  int CountSession();  // the number of the new one, from 1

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
