// The designer's values for the seasonal events: assets/config/seasons/settings.xml.
#pragma once

#include <string>

#include "engine/scene/fields.h"

namespace seasons {

struct LiveOpsSettings {
  static constexpr std::string_view RecordName = "LiveOpsSettings";

  int RequestTimeoutConfigs = 0;  // seconds
  int RequestTimeoutContent = 180;
  int AppId = 0;
  bool SyncLevelsInProgress = false;  // whether a merge brings the progress of unfinished levels
  std::string SoundAsset;             // empty: the game has the sounds itself
  float PostcardWinDelay = 0;         // seconds
  // These come from the binder.
  std::string ConfigUrl;
  std::string CdnUrl;
  std::string AppVersion;

  void Describe(engine::Fields& fields) {
    fields("requestTimeoutConfigs", RequestTimeoutConfigs);
    fields("requestTimeoutContent", RequestTimeoutContent);
    fields("appId", AppId);
    fields("syncLevelsInProgress", SyncLevelsInProgress);
    fields("sounds", SoundAsset);
    fields("postcardWinDelay", PostcardWinDelay);
  }
};

}  // namespace seasons
