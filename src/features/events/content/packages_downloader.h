// Fetches each version of a package once, however many ask for it, from one CDN after another. A request that
// has failed keeps its callbacks, and is tried again with the next session.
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
    // That file is whole; false when it could not be taken over. IsUpdate says what its callers wanted.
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
  std::vector<RequestPointer> Waiting() const;
  void StartWaiting();
  void Start(const RequestPointer& request);
  base::Subscription TryCdn(Request& request, const std::string& cdn, const content::FailOver::Done& done);
  bool HasRoomFor(const Request& request) const;
  void CheckFile(Request& request, const content::FailOver::Done& done);
  void RefuseFile(Request& request, std::string_view error, const content::FailOver::Done& done) const;
  void Finish(const RequestPointer& request);

  const EventsController& _framework;
  Cache _cache;
  CdnController _cdn;
  std::vector<RequestPointer> _inProcess;
  base::Scope _scope;
  core::Tasks _tasks;
};

}  // namespace events
