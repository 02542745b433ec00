#include "features/tournaments/backend/resource_loader.h"

#include <algorithm>

#include "content/application.h"
#include "content/delivery/resources_provider.h"
#include "core/saves/data_provider.h"
#include "engine/scene/fields.h"
#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/wire/constants.h"

namespace tournaments {

namespace {

bool IsValidBundle(ui::Pack& pack, const TournamentsBundleData& bundle) {
  const auto& pages = bundle.TutorialPages.Pages;
  const auto hasPage = [&](const ui::PopupPage& page) { return pack.Has(page.Page.Layout()); };
  const bool hasTutorial = !pages.empty() && std::ranges::all_of(pages, hasPage);
  if (!hasTutorial) return false;
  const bool hasAwardPage = pack.Has(bundle.AwardPageTemplate.Layout());
  if (!hasAwardPage || !pack.Windows()) return false;
  return pack.AreLayoutsValid();
}

}  // namespace

void TournamentsBundleData::Describe(engine::Fields& fields) {
  fields("tutorial", TutorialPages);
  fields("awardPage", AwardPageTemplate);
}

TournamentsResourceLoader::TournamentsResourceLoader(const TournamentsInitializationData& data,
                                                     std::string defaultBundle)
    : _gameServices(data),
      _defaultBundle(std::move(defaultBundle)),
      _cachedResources(data.DataProvider.GetValue<CachedResources>(Constants::CachedResourcesKey)) {
  const std::string version = data.Application.Version();
  const auto previousVersion = data.DataProvider.GetValue<std::string>(Constants::VersionKey);
  if (version == previousVersion) return;
  for (const std::string& resourceId : _cachedResources.Resources)
    data.ResourcesProvider.InvalidateResource(resourceId);
  _cachedResources.Resources.clear();
  data.DataProvider.SetValue(Constants::CachedResourcesKey, _cachedResources);
  data.DataProvider.SetValue(Constants::VersionKey, version);
}

void TournamentsResourceLoader::DownloadTournamentResources(const TournamentInfoResponse& info,
                                                            std::function<void(bool)> onDone) {
  const std::string resourceId = info.vgas.empty() ? _defaultBundle : info.vgas;
  const bool isLoading = !_loadingResourceId.empty();
  if (isLoading || resourceId.empty()) return;
  _loadingResourceId = resourceId;

  const auto onDownloaded = [this, resourceId, name = info.name, onDone](const base::Bytes& bytes) {
    OnDownloaded(resourceId, bytes, name, onDone);
  };
  const auto onFailed = [this, resourceId, name = info.name, onDone] {
    TournamentsAnalytics::DownLoadError(name, "");
    if (_loadingResourceId != resourceId) return;
    _loadingResourceId.clear();
    constexpr bool isDownloaded = false;
    onDone(isDownloaded);
  };
  _gameServices.ResourcesProvider.GetResourceAsBytesArray(
      resourceId, {.OnSuccess = _scope.WhileAlive(onDownloaded), .OnFailed = _scope.WhileAlive(onFailed)});
}

void TournamentsResourceLoader::OnDownloaded(const std::string& resourceId, const base::Bytes& bytes,
                                             const std::string& tournamentName,
                                             const std::function<void(bool)>& onDone) {
  RememberCachedResource(resourceId);
  const bool hasContent = !bytes.empty();
  if (!hasContent) TournamentsAnalytics::ContentError(tournamentName);
  const bool isStillNeeded = _loadingResourceId == resourceId;
  if (!isStillNeeded) return UnloadVgasResource(resourceId);
  _loadingResourceId.clear();
  if (hasContent)
    _downloadedBundle = RawBundleData{resourceId, bytes};
  else
    UnloadVgasResource(resourceId);
  onDone(hasContent);
}

void TournamentsResourceLoader::RememberCachedResource(const std::string& resourceId) {
  const bool isRemembered = std::ranges::count(_cachedResources.Resources, resourceId) > 0;
  if (isRemembered) return;
  _cachedResources.Resources.push_back(resourceId);
  _gameServices.DataProvider.SetValue(Constants::CachedResourcesKey, _cachedResources);
}

void TournamentsResourceLoader::UnloadVgasResource(const std::string& resourceId) {
  _gameServices.ResourcesProvider.InvalidateResource(resourceId);
  std::erase(_cachedResources.Resources, resourceId);
  _gameServices.DataProvider.SetValue(Constants::CachedResourcesKey, _cachedResources);
}

void TournamentsResourceLoader::CleanUpAfterDownload() {
  if (!_downloadedBundle) return;
  const std::string resourceId = _downloadedBundle->resourceId;
  _downloadedBundle.reset();
  UnloadVgasResource(resourceId);
}

PackState TournamentsResourceLoader::LoadBundleData(const std::string& tournamentName) {
  if (_pack) return PackState::Open;
  if (!_downloadedBundle) return PackState::Missing;
  auto pack = ui::Pack::Mount(_gameServices.Engine, _downloadedBundle->resourceId,
                              std::move(_downloadedBundle->rawAbData));
  auto bundle = pack ? pack->Record<TournamentsBundleData>(TournamentsBundleData::RecordName) : std::nullopt;
  // Load the pack's own colours before checking its layouts, because they may need them. A pack without
  // colours uses those of the game.
  if (bundle) pack->AddColours();
  const bool isLoaded =
      bundle && IsValidBundle(*pack, *bundle) && pack->AddTexts(Constants::ModuleName, Constants::ModuleName);
  if (!isLoaded) {
    TournamentsAnalytics::ContentError(tournamentName);
    CleanUpAfterDownload();
    return PackState::Invalid;
  }
  _downloadedBundle.reset();
  _bundleData = *std::move(bundle);
  _pack = std::move(pack);
  return PackState::Open;
}

void TournamentsResourceLoader::ClearAllData() {
  _loadingResourceId.clear();
  _downloadedBundle.reset();
  _pack.reset();
}

}  // namespace tournaments
