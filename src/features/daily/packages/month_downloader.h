// Downloads a month's daily challenge package and stores it in the cache. Tries the CDNs (download servers)
// one after another until one succeeds.
#pragma once

#include <set>

#include "content/packages/fail_over.h"
#include "core/scene/tasks.h"
#include "features/daily/packages/backend_api.h"
#include "features/daily/packages/cache_manager.h"

namespace daily {

class MonthDownloader {
 public:
  // A download fails if no data arrives for this many seconds.
  static constexpr float StallSeconds = 3;

  MonthDownloader(engine::Engine& engine, const DailyChallengeBackendApi& backend,
                  DailyChallengeCacheManager& cache)
      : _engine(engine), _backend(backend), _cache(cache), _tasks(engine) {}

  // Returns true if the package is missing or outdated, unless an update is waiting to be applied.
  bool IsDownloadNeeded(const DailyChallengeContent& month) const;
  // Tries the CDNs one after another, and calls `onFailure` for each one that fails.
  void Download(const DailyChallengeContent& month, const std::vector<std::string>& cdnAddresses,
                std::function<void(Failure)> onFailure, content::FailOver::OnDone onDone);
  // Each month's failures are reported to analytics only once. Call this to allow another report.
  void ForgetReportedFailures() { _monthsWithReportedFailure.clear(); }

  // The arguments are the month's key, such as "5_2024", and the progress of the download.
  base::Signal<const std::string&, float> ProgressChanged;
  // Raised with the month's key after a package has been downloaded, unless it is an update.
  base::Signal<const std::string&> Downloaded;

 private:
  struct DownloadError {
    std::string nameInAnalytics;
    Failure failure;  // null if the package was downloaded and stored
  };
  engine::Routine DownloadFrom(DailyChallengeContent month, std::string url,
                               std::function<void(Failure)> onDone);
  DownloadError SaveResponse(const DailyChallengeContent& month, const std::string& url,
                             const engine::WebRequest& request);

  engine::Engine& _engine;
  const DailyChallengeBackendApi& _backend;
  DailyChallengeCacheManager& _cache;
  std::set<std::string> _monthsWithReportedFailure;
  content::FailOver _failOver;
  core::Tasks _tasks;
};

}  // namespace daily
