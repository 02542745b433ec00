// Downloads packages and tries one CDN after another. Several requests for the same version of a package
// share one download. After a failed download, the request keeps its callbacks and is repeated in the next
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
    std::function<base::Path(const Package&)> FileFor;
    // Called when the file at FileFor() is downloaded and intact. Returns false if it couldn't be moved into
    // the cache. Download::IsUpdate says whether a caller has set UseColdUpdate.
    std::function<bool(const Package&, const AnalyticsEventMeta&, analytics::Download)> Take;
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
  void Start(const RequestPointer& request);
  base::Subscription TryCdn(Request& request, const std::string& cdn, const content::FailOver::Done& done);
  bool HasRoomFor(const Request& request) const;
  void CheckFile(Request& request, const content::FailOver::Done& done);
  void RejectFile(Request& request, std::string_view error, const content::FailOver::Done& done) const;
  void Finish(const RequestPointer& request);

  const EventsController& _framework;
  Cache _cache;
  CdnController _cdn;
  std::vector<RequestPointer> _requests;
  base::Scope _scope;
  core::Tasks _tasks;
};

}  // namespace events
