// Settings of the seasonal events, from assets/config/seasons/settings.xml.
#pragma once

#include <string>

#include "engine/scene/fields.h"

namespace seasons {

struct LiveOpsSettings {
  static constexpr std::string_view RecordName = "LiveOpsSettings";

  int RequestTimeoutConfigs = 0;  // seconds
  int RequestTimeoutContent = 180;
  int AppId = 0;
  bool SyncLevelsInProgress = false;  // whether MergeSyncData() also imports unfinished levels
  std::string SoundAsset;             // record with additional sounds; may be empty
  float PostcardWinDelay = 0;         // seconds
  // The following values are set in feature.cpp, not in the settings file.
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
