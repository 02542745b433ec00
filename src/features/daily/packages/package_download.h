// Downloads a month's package while the player waits for it.
#pragma once

#include "features/daily/packages/resource_manager.h"

namespace daily {

using OnPackageFailed =
    std::function<void(const DailyChallengeVardPopupData& popup, const core::IFallbackData* failure)>;

// `onFailed` can be called before this function returns. The wait ends when `wait` is cleared, which both
// callbacks have to do. The download then continues in the background.
void DownloadPackage(base::Scope& wait, DailyChallengeResourceManager& resources, const std::string& monthKey,
                     std::function<void()> onDownloaded, OnPackageFailed onFailed);

}  // namespace daily
