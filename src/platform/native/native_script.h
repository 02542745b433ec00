// How the stand-in behaves: what servers, shops and the system would decide. assets/config/native.json is the
// shipped one and explains each entry; a test or a developer lays another over it that names only what
// differs.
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

struct NativeScript {
  struct AdsScript {
    bool Rewarded = true;
    float RewardedSeconds = 3;
    bool Interstitial = false;
    bool Banner = false;
  };

  core::Json Values;                     // the remote configuration
  core::Json Groups;                     // test to group
  std::map<std::string, bool> Features;  // switches, in the place of those of config/features
  core::Json Server;                     // what the built-in servers have on offer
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

// "holiday", "ads" or "returning": scripts that come with the game and show what the usual one can't.
bool IsShippedScript(const base::Path& name);
// The usual one with a file or a shipped script laid over it, or with nothing. Throws std::runtime_error with
// the file and the reason when that is broken.
NativeScript LoadNativeScript(const std::function<std::optional<std::string>(const std::string&)>& readAsset,
                              const base::Path& laidOver);

}  // namespace platform
