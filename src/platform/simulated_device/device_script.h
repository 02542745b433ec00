// Configures the simulated device and its servers. assets/config/native.json contains the default values and
// explains each entry. A second script can override single entries:
//
//   {"values": {"lives": 5}, "ads": {"rewarded": false}}
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"
#include "core/json/json.h"

namespace platform {

struct DeviceScript {
  struct AdsScript {
    bool Rewarded = true;
    float RewardedSeconds = 3;
    bool Interstitial = false;
    bool Banner = false;
  };

  core::Json Values;                     // the remote configuration
  core::Json Groups;                     // the names of A/B tests and the player's group in each
  std::map<std::string, bool> Features;  // overrides the states in config/features.xml
  core::Json Server;                     // what the simulated servers offer
  bool Consent = true;
  int Region = 0;
  std::vector<std::string> Languages;  // such as "pt_BR"; if empty, the device's languages
  std::string Link;                    // the link that opened the game
  core::Json LaunchParameters;
  int UnreadMessages = 0;
  bool Notifications = true;     // whether the player allows notifications
  int OpenedByNotification = 0;  // the id of the notification that opened the game, or 0
  AdsScript Ads;
  // The seconds until a response to the game arrives, by message name. If negative, it never arrives.
  std::map<std::string, float> Delays;
  std::string StorePage;  // the address of the app store, to which an app's id is appended
};

// Returns std::nullopt and stores the reason in `error` if a script is invalid JSON, or if it contains an
// unknown entry or a value of the wrong type.
std::optional<DeviceScript> ReadDeviceScript(std::string_view shipped, std::string_view overrides,
                                             std::string* error = nullptr);

// Returns true for "holiday", "ads" and "returning", which are scripts that are part of the game.
bool IsShippedScript(const base::Path& name);
// Reads the default script and applies `overrides`, which is the path of another script, the name of a
// shipped one, or empty. Throws std::runtime_error if `overrides` can't be read or a script is invalid.
DeviceScript LoadDeviceScript(const std::function<std::optional<std::string>(const std::string&)>& readAsset,
                              const base::Path& overrides);

}  // namespace platform
