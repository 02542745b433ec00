// Downloads files for the content delivery service. A request asks the server which resources have changed,
// and then downloads these from the CDNs. A few requests run at the same time, those with the highest
// priority first. Requests that fail for a temporary reason are repeated in the background.
#pragma once

#include <list>

#include "content/delivery/file_downloader.h"

namespace content {

// Receives the resources of a request.
struct ResourceReceiver {
  // The ids that still have to be delivered. Empty from the start if the request only updates the cache.
  std::set<std::string> awaitedIds;
  ResourceBytes delivered;
  bool needsBytes = true;                               // if false, cached files aren't read
  std::function<void(const ResourceBytes&)> onSuccess;  // receives everything that has been delivered so far
  std::function<void(const ResourceIds&)> onFailed;
  // Receives resources that failed at first, but were downloaded later.
  std::function<void(const ResourceBytes&)> onRetrySuccess;
};

class ContentRequests {
 public:
  enum class State {
    New,    // replaces earlier retries for the same ids, and is retried if it fails for a temporary reason
    Retry,  // if it fails, RetryAfterEachDelayUntilStopped() starts the next one
    Ended
  };
  struct Request {
    ResourceIds ids;  // without duplicates
    ResourceReceiver receiver;
    int priority = 0;
    std::shared_ptr<VGASRequest> handle;
    State state = State::New;
  };

  // Values of `maxRunningRequests` below 1 mean no limit.
  ContentRequests(CoordController::Services services, int maxRunningRequests);
  void Start(std::shared_ptr<Request> request);

 private:
  using RequestPointer = std::shared_ptr<Request>;

  bool HasFreeSlot() const { return _maxRunningRequests < 1 || _runningRequests < _maxRunningRequests; }
  void EnqueueRequest(const RequestPointer& request);
  void StartNextRequest();
  void ReleaseSlot();

  void Send(const RequestPointer& request);
  void OnResponse(const RequestPointer& request, const WebRequestResponse& response);
  void EndWithoutDownload(const RequestPointer& request, const WebRequestResponse& response);
  engine::Routine DownloadAll(RequestPointer request, std::vector<ContentEntry> entries, bool holdsSlot);
  void StoreDownload(Request& request, const ContentEntry& entry, const SharedBytes& bytes);
  void KeepUnchangedResources(const ResourceIds& requestedIds, const std::vector<ContentEntry>& changed);
  void EndAttempt(const RequestPointer& request, const ResourceIds& idsToRetry = {});
  void DeliverAndEnd(Request& request, const ResourceBytes& cached, const ResourceIds& idsToRetry);

  void StartRetries(const Request& failedRequest, const ResourceIds& ids);
  void StopRetries(const ResourceIds& ids);
  engine::Routine RetryAfterEachDelayUntilStopped(Request retryRequest);

  CoordController::Services _services;
  const int _maxRunningRequests;
  int _runningRequests = 0;
  std::list<RequestPointer> _waitingRequests;
  std::map<std::string, engine::RoutineHandle> _retries;  // the keys are the joined ids of the resources
  CoordController _cdnList{_services};
  FileDownloader _files{_services};
  base::Subscription _cdnsUpdated;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
