// Downloads packages from the CDNs, trying one after another. Failed downloads are retried in the next
// session.
#pragma once

#include "content/packages/fail_over.h"
#include "core/scene/tasks.h"
#include "features/events/content/cdn_controller.h"
#include "features/events/content/package_store.h"

namespace events {

class PackagesDownloader {
 public:
  using Package = MasterConfigEventPackage;
  struct Cache {
    std::function<base::Path(const Package&)> GetDownloadPath;
    // Moves a downloaded, intact file from GetDownloadPath() into the cache. Returns false if that fails.
    std::function<bool(const Package&, const AnalyticsEventMeta&, analytics::Download)> StoreDownloaded;
  };

  PackagesDownloader(const EventsController& framework, Cache cache);

  void Download(const Package& package, const AnalyticsEventMeta& meta, DownloadCallback onDone,
                DownloadOptions options);
  void AbortDownload(const Package& package);

 private:
  struct Request;
  using RequestPointer = std::shared_ptr<Request>;

  RequestPointer Find(const Package& package) const;
  std::vector<RequestPointer> PendingRequests() const;
  void StartPendingRequests();
  void Start(Request& request);
  base::Subscription TryCdn(Request& request, const std::string& cdn,
                            const content::FailOver::OnDone& reportIsDownloaded);
  bool CheckDiskSpace(const Request& request) const;  // reports to analytics if there isn't enough
  void CheckFile(Request& request, const content::FailOver::OnDone& reportIsDownloaded);
  void RejectFile(Request& request, std::string_view error,
                  const content::FailOver::OnDone& reportIsDownloaded) const;
  void Finish(Request& request);

  const EventsController& _framework;
  Cache _cache;
  CdnController _cdn;
  std::vector<RequestPointer> _requests;
  base::Scope _scope;
  core::Tasks _tasks;
};

}  // namespace events
