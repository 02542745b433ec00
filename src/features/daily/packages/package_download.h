// Downloads a month's package while the player waits for it.
#pragma once

#include "features/daily/packages/resource_manager.h"

namespace daily {

using OnPackageFailed =
    std::function<void(const DailyChallengeVardPopupData& popup, const core::IFallbackData* failure)>;

// Starts the download, and calls one of the callbacks when it has ended. `onFailed` can be called before this
// function returns. To prevent the call, clear `wait`. This doesn't cancel the download.
void DownloadPackage(base::Scope& wait, DailyChallengeResourceManager& resources, const std::string& monthKey,
                     std::function<void()> onDownloaded, OnPackageFailed onFailed);

}  // namespace daily
