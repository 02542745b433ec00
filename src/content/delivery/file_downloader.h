// Downloads a file from the first CDN that responds in time, and checks whether it is damaged.
#pragma once

#include "content/delivery/coord_controller.h"

namespace content {

// Returns true if repeating the request would be useless.
bool IsFinalResponse(const WebRequestResponse& response);

class FileDownloader {
 public:
  struct Result {
    SharedBytes bytes;      // null if the download has failed
    bool canRetry = false;  // the download has failed for a temporary reason
  };
  explicit FileDownloader(const CoordController::Services& services) : _services(services) {}

  // `result` is valid when the routine has ended. Failures are also reported to analytics.
  engine::Routine Download(ContentEntry file, std::vector<std::string> cdns,
                           std::function<void(int percent)> onProgress, Result& result);

 private:
  engine::Routine Check(std::string id, SharedBytes bytes, bool& isValid);

  CoordController::Services _services;
  core::Tasks _tasks{_services.engine};
};

}  // namespace content
