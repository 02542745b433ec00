#include "features/daily/packages/package_download.h"

namespace daily {

void DownloadPackage(base::Scope& wait, DailyChallengeResourceManager& resources, const std::string& monthKey,
                     std::function<void()> onDownloaded, OnPackageFailed onFailed) {
  wait.Listen(resources.OnVdrDownloaded(), [=](const std::string& downloadedKey) {
    if (downloadedKey == monthKey) onDownloaded();
  });
  wait.Listen(resources.OnDownloadError, [=](const auto& popup, const core::IFallbackData* failure) {
    if (ConcernsMonth(failure, monthKey)) onFailed(popup, failure);
  });
  wait.Listen(resources.OnContentUpdated, [=, &resources] {
    const PackageFallbackData noPackage;
    if (!resources.ContentExists(monthKey)) onFailed(resources.DefineErrorPopupData(), &noPackage);
  });
  resources.DownloadContent();
}

}  // namespace daily
