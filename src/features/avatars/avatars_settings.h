// The settings of the avatars feature.
#pragma once

#include <cstdint>
#include <string>

#include "base/files.h"

namespace avatars {

struct AvatarsSettings {
  std::uint32_t PreloadedBasicAvatarsCount = 0;  // locked avatars whose pictures are preloaded
  bool EnabledSwipes = false;                    // whether a swipe changes the tab
  base::Bytes DefaultCatalog;                    // basic avatars to use until the server has sent a catalogue
  std::string DefaultAvatar = "avatars/default";
  float TimeoutConfig = 15;    // seconds, for catalogues and the user profile
  float TimeoutPackage = 180;  // seconds, for a picture
};

}  // namespace avatars
