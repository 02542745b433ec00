// Sends requests to addresses that the game has created itself. These can be paths of files that were
// installed with the game. Requests continue when the scene changes, and end when this object is destroyed.
#pragma once

#include <string>

#include "core/device/download.h"
#include "core/scene/tasks.h"

namespace content {

class AssetRequestProvider {
 public:
  // If `applicationId` isn't empty, the requests contain it and the game's version as their user agent.
  explicit AssetRequestProvider(engine::Engine& engine, std::string applicationId = {});

  // Has no time limit, and doesn't call OnProgress.
  void Download(std::string url, core::DownloadCallbacks callbacks);

 private:
  engine::Routine Fetch(std::string url, core::DownloadCallbacks callbacks);

  engine::Engine& _engine;
  std::string _applicationId;
  core::Tasks _tasks;
};

}  // namespace content
