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

bool IsValidBundle(ui::Pack& pack, const TournamentsBundleData& data) {
  // Load the pack's own colours first, because its layouts may need them. A pack without colours uses those
  // of the game.
  pack.AddColours();
  const auto& pages = data.TutorialPages.Pages;
  const auto hasPage = [&](const ui::PopupPage& page) { return pack.Has(page.Page.Layout()); };
  return !pages.empty() && std::ranges::all_of(pages, hasPage) && pack.Has(data.AwardPageTemplate.Layout()) &&
         pack.Windows() && pack.AreLayoutsValid();
}

}  // namespace

void TournamentsBundleData::Describe(engine::Fields& fields) {
  fields("tutorial", TutorialPages);
  fields("awardPage", AwardPageTemplate);
}

TournamentsResourceLoader::TournamentsResourceLoader(const TournamentsInitializationData& data,
                                                     std::string defaultBundle)
    : _data(data),
      _defaultBundle(std::move(defaultBundle)),
      _cached(data.DataProvider.GetValue<CachedResources>(Constants::CachedResourcesKey)) {
  const std::string version = data.Application.Version();
  if (version == data.DataProvider.GetValue<std::string>(Constants::VersionKey)) return;
  for (const std::string& id : std::exchange(_cached.Resources, {}))
    data.ResourcesProvider.InvalidateResource(id);
  data.DataProvider.SetValue(Constants::CachedResourcesKey, _cached);
  data.DataProvider.SetValue(Constants::VersionKey, version);
}

void TournamentsResourceLoader::DownloadTournamentResources(const TournamentInfoResponse& info,
                                                            std::function<void(bool)> whenDone) {
  const std::string id = info.vgas.empty() ? _defaultBundle : info.vgas;
  if (!_loadingResourceId.empty() || id.empty()) return;
  _loadingResourceId = id;

  const auto onBytes = [this, id, name = info.name, whenDone](const base::Bytes& bytes) {
    OnDownloaded(id, bytes, name, whenDone);
  };
  const auto onFailed = [this, id, name = info.name, whenDone] {
    TournamentsAnalytics::DownLoadError(name, "");
    if (_loadingResourceId != id) return;
    _loadingResourceId.clear();
    whenDone(false);
  };
  _data.ResourcesProvider.GetResourceAsBytesArray(
      id, {.OnSuccess = _scope.WhileAlive(onBytes), .OnFailed = _scope.WhileAlive(onFailed)});
}

void TournamentsResourceLoader::OnDownloaded(const std::string& id, const base::Bytes& bytes,
                                             const std::string& tournamentName,
                                             const std::function<void(bool)>& whenDone) {
  if (std::ranges::count(_cached.Resources, id) == 0) {
    _cached.Resources.push_back(id);
    _data.DataProvider.SetValue(Constants::CachedResourcesKey, _cached);
  }
  const bool isStillNeeded = _loadingResourceId == id;
  if (isStillNeeded) _loadingResourceId.clear();
  if (bytes.empty()) TournamentsAnalytics::ContentError(tournamentName);
  if (!isStillNeeded || bytes.empty())
    UnloadVgasResource(id);
  else
    _download = RawBundleData{id, bytes};
  if (isStillNeeded) whenDone(!bytes.empty());
}

void TournamentsResourceLoader::UnloadVgasResource(const std::string& id) {
  _data.ResourcesProvider.InvalidateResource(id);
  std::erase(_cached.Resources, id);
  _data.DataProvider.SetValue(Constants::CachedResourcesKey, _cached);
}

void TournamentsResourceLoader::CleanUpAfterDownload() {
  if (const auto download = std::exchange(_download, std::nullopt)) UnloadVgasResource(download->resourceId);
}

bool TournamentsResourceLoader::LoadBundleData(const std::string& tournamentName) {
  if (!_download) return false;
  _pack.reset();
  auto pack = ui::Pack::Mount(_data.Engine, _download->resourceId, std::move(_download->rawAbData));
  auto data = pack ? pack->Record<TournamentsBundleData>(TournamentsBundleData::RecordName) : std::nullopt;
  if (!data || !IsValidBundle(*pack, *data) ||
      !pack->AddTexts(Constants::ModuleName, Constants::ModuleName)) {
    TournamentsAnalytics::ContentError(tournamentName);
    CleanUpAfterDownload();
    return false;
  }
  _download.reset();
  _bundleData = *std::move(data);
  _pack = std::move(pack);
  return true;
}

void TournamentsResourceLoader::ClearAllData() {
  _loadingResourceId.clear();
  _download.reset();
  _pack.reset();
}

}  // namespace tournaments
