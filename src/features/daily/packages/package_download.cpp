#include "features/daily/packages/package_download.h"

namespace daily {

void DownloadPackage(base::Scope& wait, DailyChallengeResourceManager& resources, const std::string& monthKey,
                     std::function<void()> onDownloaded, OnPackageFailed onFailed) {
  const auto fail = [&wait, onFailed](const auto& popup, const core::IFallbackData* failure) {
    wait.Clear();
    onFailed(popup, failure);
  };
  wait.Listen(resources.OnVdrDownloaded(), [=, &wait](const std::string& downloadedKey) {
    if (downloadedKey != monthKey) return;
    wait.Clear();
    onDownloaded();
  });
  wait.Listen(resources.OnDownloadError, [=](const auto& popup, const core::IFallbackData* failure) {
    if (ConcernsMonth(failure, monthKey)) fail(popup, failure);
  });
  wait.Listen(resources.OnContentUpdated, [=, &resources] {
    const PackageFallbackData noPackage;
    if (!resources.ContentExists(monthKey)) fail(resources.DefineErrorPopupData(), &noPackage);
  });
  resources.DownloadContent();
}

}  // namespace daily
