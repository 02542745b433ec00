// Loads files that were installed with the game, in the background. Loading continues when the scene changes,
// and is cancelled when this object is destroyed.
#pragma once

#include <string>

#include "core/device/download.h"
#include "core/scene/tasks.h"

namespace content {

class AssetRequestProvider {
 public:
  // If `applicationId` isn't empty, the user agent consists of this id and the game's version.
  explicit AssetRequestProvider(engine::Engine& engine, std::string applicationId = {});

  // Loads a file without a time limit. Doesn't call OnProgress.
  void Download(std::string url, core::DownloadCallbacks callbacks);

 private:
  engine::Routine Fetch(std::string url, core::DownloadCallbacks callbacks);

  engine::Engine& _engine;
  std::string _applicationId;
  core::Tasks _tasks;
};

}  // namespace content
