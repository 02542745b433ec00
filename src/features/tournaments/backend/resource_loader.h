// A tournament's bundle, with its windows, banner, tutorial and texts: downloaded when the tournament is
// first heard of, and mounted when it is to be shown.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "base/scope.h"
#include "features/tournaments/host.h"
#include "features/tournaments/wire/replies.h"
#include "features/tournaments/wire/stored.h"
#include "ui/packs/pack.h"
#include "ui/popups/slided_pop_up_vc.h"

namespace tournaments {

// The record of that name in the bundle. Windows and texts are found by the pack itself.
struct TournamentsBundleData {
  static constexpr std::string_view RecordName = "TournamentsBundleData";

  ui::SlidedPages TutorialPages;
  engine::Template AwardPageTemplate;

  void Describe(engine::Fields& fields);  // tutorial, awardPage
};

class TournamentsResourceLoader {
 public:
  // Drops the bundles that another version of the game has fetched.
  TournamentsResourceLoader(const TournamentsInitializationData& data, std::string defaultBundle);

  // Ignored while another download runs. A failure is reported, too.
  void DownloadTournamentResources(const TournamentInfoResponse& info,
                                   std::function<void(bool hasDownload)> whenDone);
  bool HasDownload() const { return _download.has_value(); }
  void CleanUpAfterDownload();  // also from the cache

  // Mounts the download. One that is no bundle is reported and leaves the cache, to be fetched anew.
  bool LoadBundleData(const std::string& tournamentName);
  const TournamentsBundleData* CurrentBundleData() const { return _pack ? &_bundleData : nullptr; }
  ui::Pack* CurrentPack() const { return _pack.get(); }

  void ClearAllData();  // closes its windows; the file stays in the cache

 private:
  struct RawBundleData {
    std::string resourceId;
    base::Bytes rawAbData;
  };

  void OnDownloaded(const std::string& id, const base::Bytes& bytes, const std::string& tournamentName,
                    const std::function<void(bool)>& whenDone);
  void UnloadVgasResource(const std::string& id);

  const TournamentsInitializationData& _data;
  std::string _defaultBundle;
  CachedResources _cached;
  std::string _loadingResourceId;
  std::optional<RawBundleData> _download;
  TournamentsBundleData _bundleData;
  std::unique_ptr<ui::Pack> _pack;
  base::Scope _scope;
};

}  // namespace tournaments
