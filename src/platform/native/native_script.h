// How the stand-in behaves: what servers, shops and the system would decide. assets/config/native.json is the
// shipped one and explains each entry; a test or a developer lays another over it that names only what
// differs.
//
//   {"values": {"lives": 5}, "ads": {"rewarded": false}}
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/json/json.h"

namespace platform {

struct NativeScript {
  struct AdsScript {
    bool Rewarded = true;
    float RewardedSeconds = 3;
    bool Interstitial = false;
    bool Banner = false;
  };

  core::Json Values;  // the remote configuration
  core::Json Groups;  // test to group
  bool Consent = true;
  int Region = 0;
  std::vector<std::string> Languages;  // "pt_BR"; none: the device's
  std::string Link;                    // that the game was opened with
  core::Json LaunchParameters;
  int Tickets = 0;
  bool Notifications = true;     // whether the player allows them
  int OpenedByNotification = 0;  // whose tap opened the game; 0: none
  AdsScript Ads;
  std::map<std::string, float> Delays;  // by message; below 0 it never comes
  std::string StorePage;                // what comes before an application's id
};

// None, with the reason, when a text is no JSON or says something that no script has.
std::optional<NativeScript> ReadNativeScript(std::string_view shipped, std::string_view laidOver,
                                             std::string* error = nullptr);

}  // namespace platform
