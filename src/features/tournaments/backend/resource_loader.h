// Downloads and opens a tournament's resource pack, which contains the windows, banner, tutorial and text for
// this tournament.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "base/scope.h"
#include "features/tournaments/host.h"
#include "features/tournaments/wire/responses.h"
#include "features/tournaments/wire/stored.h"
#include "ui/packs/pack.h"
#include "ui/popups/slided_pop_up_vc.h"

namespace tournaments {

// A record in each tournament pack. It lists the tutorial pages and the page that shows a trophy.
struct TournamentsBundleData {
  static constexpr std::string_view RecordName = "TournamentsBundleData";

  ui::SlidedPages TutorialPages;
  engine::Template AwardPageTemplate;

  void Describe(engine::Fields& fields);  // Fields: tutorial, awardPage
};

enum class PackState { Open, Missing, Invalid };

class TournamentsResourceLoader {
 public:
  // If the game has been updated, deletes the cached packs that the previous version downloaded.
  TournamentsResourceLoader(const TournamentsInitializationData& data, std::string defaultBundle);

  // Does nothing while another download is running. `onDone` is also called if the download fails.
  void DownloadTournamentResources(const TournamentInfoResponse& info,
                                   std::function<void(bool isDownloaded)> onDone);
  void CleanUpAfterDownload();  // deletes a pack that was downloaded but never opened

  // Opens the downloaded pack, unless a pack is already open. An invalid pack is deleted, so that it can be
  // downloaded again.
  PackState LoadBundleData(const std::string& tournamentName);
  const TournamentsBundleData* CurrentBundleData() const { return _pack ? &_bundleData : nullptr; }
  ui::Pack* CurrentPack() const { return _pack.get(); }

  // Closes the pack and its windows, but keeps the file in the cache.
  void ClearAllData();

 private:
  struct RawBundleData {
    std::string resourceId;
    base::Bytes rawAbData;
  };

  void OnDownloaded(const std::string& resourceId, const base::Bytes& bytes,
                    const std::string& tournamentName, const std::function<void(bool)>& onDone);
  void RememberCachedResource(const std::string& resourceId);
  void UnloadVgasResource(const std::string& resourceId);  // deletes the file from the cache

  const TournamentsInitializationData& _gameServices;
  std::string _defaultBundle;
  CachedResources _cachedResources;
  std::string _loadingResourceId;
  std::optional<RawBundleData> _downloadedBundle;
  TournamentsBundleData _bundleData;
  std::unique_ptr<ui::Pack> _pack;
  base::Scope _scope;
};

}  // namespace tournaments
