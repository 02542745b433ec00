// Fetches the package of one month from the first CDN that delivers it, and puts it into the cache.
#pragma once

#include <set>

#include "content/packages/fail_over.h"
#include "core/scene/tasks.h"
#include "features/daily/packages/backend_api.h"
#include "features/daily/packages/cache_manager.h"

namespace daily {

class MonthDownloader {
 public:
  static constexpr float StallSeconds = 3;  // without progress, until a CDN is given up

  MonthDownloader(engine::Engine& engine, const DailyChallengeBackendApi& backend,
                  DailyChallengeCacheManager& cache)
      : _engine(engine), _backend(backend), _cache(cache), _tasks(engine) {}

  // Never while an update of it waits; unless `isForced`, not in the version that is cached already.
  bool IsNeeded(const DailyChallengeContent& month, bool isForced) const;
  // `onFailure` hears of each CDN that fails.
  void Download(const DailyChallengeContent& month, const std::vector<std::string>& cdns,
                std::function<void(Failure)> onFailure, content::FailOver::Done whenDone);
  void ForgetReportedFailures() { _reported.clear(); }  // a month's is told to analytics only once

  // With month keys.
  base::Signal<const std::string&, float> ProgressChanged;
  base::Signal<const std::string&> Downloaded;  // not for updates

 private:
  engine::Routine Fetch(DailyChallengeContent month, std::string url, std::function<void(Failure)> whenDone);
  Failure Keep(const DailyChallengeContent& month, const std::string& url, const engine::WebRequest& request);
  Failure Report(const std::string& key, std::string_view error, Failure failure);

  engine::Engine& _engine;
  const DailyChallengeBackendApi& _backend;
  DailyChallengeCacheManager& _cache;
  std::set<std::string> _reported;
  content::FailOver _failOver;
  core::Tasks _tasks;
};

}  // namespace daily
