// Downloads a file into memory. Never pass a URL that comes from a server, because it could refer to the
// player's local files.
//
//   Download(*this, url, 30, {.OnComplete = [this](const auto& answer) { Show(answer.body); }});
#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"
#include "engine/web/web.h"

namespace core {

// All callbacks are optional.
struct DownloadCallbacks {
  // Called with the progress (0..1) in each frame until the download ends.
  std::function<void(float)> OnProgress;
  std::function<void(const std::string& error)> OnError;
  std::function<void(const engine::WebResponse&)> OnComplete;
};

// To cancel the download, stop the returned routine or destroy `host`. No callback is called after that.
engine::RoutineHandle Download(engine::Component& host, std::string url, int timeOutSeconds,
                               DownloadCallbacks callbacks);

}  // namespace core
