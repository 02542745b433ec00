// Downloads the package of a month and stores it in the cache. It tries the CDNs one after another until one
// succeeds.
#pragma once

#include <set>

#include "content/packages/fail_over.h"
#include "core/scene/tasks.h"
#include "features/daily/packages/backend_api.h"
#include "features/daily/packages/cache_manager.h"

namespace daily {

class MonthDownloader {
 public:
  // If no data arrives for this time, the download from a CDN has failed.
  static constexpr float StallSeconds = 3;

  MonthDownloader(engine::Engine& engine, const DailyChallengeBackendApi& backend,
                  DailyChallengeCacheManager& cache)
      : _engine(engine), _backend(backend), _cache(cache), _tasks(engine) {}

  // Returns false if an update of the month's package has already been downloaded. Otherwise returns true if
  // `isForced` is set or the cached version is outdated or missing.
  bool IsNeeded(const DailyChallengeContent& month, bool isForced) const;
  // `onFailure` is called for each CDN that fails.
  void Download(const DailyChallengeContent& month, const std::vector<std::string>& cdns,
                std::function<void(Failure)> onFailure, content::FailOver::Done whenDone);
  // Failures are reported to analytics only once for each month. After this call, they are reported again.
  void ForgetReportedFailures() { _reported.clear(); }

  // The string is a month key.
  base::Signal<const std::string&, float> ProgressChanged;
  // Raised when a month gets its first package, but not for updates. The argument is the month key.
  base::Signal<const std::string&> Downloaded;

 private:
  engine::Routine Fetch(DailyChallengeContent month, std::string url, std::function<void(Failure)> whenDone);
  Failure SaveResponse(const DailyChallengeContent& month, const std::string& url,
                       const engine::WebRequest& request);
  Failure ReportFailure(const std::string& key, std::string_view error, Failure failure);

  engine::Engine& _engine;
  const DailyChallengeBackendApi& _backend;
  DailyChallengeCacheManager& _cache;
  std::set<std::string> _reported;
  content::FailOver _failOver;
  core::Tasks _tasks;
};

}  // namespace daily
