// Fetches addresses of the game's own making, which may be paths of shipped files. Its requests outlive
// scenes and end with it.
#pragma once

#include <string>

#include "core/device/download.h"
#include "core/scene/tasks.h"

namespace content {

class AssetRequestProvider {
 public:
  // With an id, every request names it and the game's version as its user agent.
  explicit AssetRequestProvider(engine::Engine& engine, std::string applicationId = {});

  // Takes as long as it takes, and tells no progress.
  void Download(std::string url, core::DownloadCallbacks callbacks);

 private:
  engine::Routine Fetch(std::string url, core::DownloadCallbacks callbacks);

  engine::Engine& _engine;
  std::string _applicationId;
  core::Tasks _tasks;
};

}  // namespace content
