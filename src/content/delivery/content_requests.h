// How content delivery gets its files. A request names resources and the tags of those that are cached; the
// server answers with those that differ, and they are fetched from the CDNs one after another. A few requests
// run at once, the others wait by priority. What fails for a reason that may pass is tried again silently.
#pragma once

#include <list>

#include "content/delivery/coord_controller.h"

namespace content {

// Who waits for the resources of a request. Each id that is owed gets one answer.
struct ResourceReceiver {
  std::set<std::string> owed;  // empty in a refresh that nobody waits for
  ResourceBytes delivered;
  bool needsBytes = true;                               // else those of a cached file are not read
  std::function<void(const ResourceBytes&)> onSuccess;  // all that has been delivered so far
  std::function<void(const ResourceIds&)> onFailed;
  std::function<void(const ResourceBytes&)> onRetrySuccess;  // for what had failed
};

class ContentRequests {
 public:
  struct Request {
    ResourceIds ids;  // distinct
    ResourceReceiver receiver;
    int priority = 0;
    std::shared_ptr<VGASRequest> handle;
    bool isSilent = false;  // a retry, which neither stops nor starts others
    bool hasEnded = false;
  };

  // `queueSize` below 1: no limit.
  ContentRequests(CoordController::Services services, int queueSize);
  void Start(std::shared_ptr<Request> request);

 private:
  using Shared = std::shared_ptr<Request>;
  struct Fetched;

  bool HasFreeSlot() const { return _queueSize < 1 || _inProcess < _queueSize; }
  void Enqueue(const Shared& request);
  void ServeNext();
  void ReleaseSlot();

  void Send(const Shared& request);
  void OnAnswer(const Shared& request, const WebRequestResponse& response);
  engine::Routine FetchAll(Shared request, std::vector<ContentEntry> entries, bool ownsSlot);
  engine::Routine Fetch(Shared request, std::string path, Fetched& fetched);
  engine::Routine Check(std::string id, SharedBytes download, bool& isSound);
  void Store(Request& request, const ContentEntry& entry, const SharedBytes& bytes);
  void End(const Shared& request, const ResourceIds& toRetry = {});

  void StartRetries(const Request& failed, const ResourceIds& ids);
  void StopRetries(const ResourceIds& ids);
  engine::Routine Retry(Request pattern);

  CoordController::Services _services;
  const int _queueSize;
  int _inProcess = 0;
  std::list<Shared> _waiting;
  std::map<std::string, engine::RoutineHandle> _retries;  // by their ids
  CoordController _coord{_services};
  base::Subscription _cdnsUpdated;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
