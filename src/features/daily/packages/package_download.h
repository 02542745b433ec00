// Downloads a month's package while the player waits for it.
#pragma once

#include "features/daily/packages/resource_manager.h"

namespace daily {

using OnPackageFailed =
    std::function<void(const DailyChallengeVardPopupData& popup, const core::IFallbackData* failure)>;

// Both callbacks must clear `wait`, which ends the wait but doesn't cancel the download. `onFailed` can be
// called before this function returns.
void DownloadPackage(base::Scope& wait, DailyChallengeResourceManager& resources, const std::string& monthKey,
                     std::function<void()> onDownloaded, OnPackageFailed onFailed);

}  // namespace daily
