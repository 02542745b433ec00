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
  bool SyncLevelsInProgress = false;  // whether MergeSyncData also imports the progress of unfinished levels
  std::string SoundAsset;             // additional sounds; empty if the game already has them
  float PostcardWinDelay = 0;         // seconds
  // These are not in the file. The binder sets them.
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
