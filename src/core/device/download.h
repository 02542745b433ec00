// Downloads a file into memory, on behalf of a component. The address may also be that of a local file, so
// never pass an address that comes from a server.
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
  std::function<void(float)> OnProgress;  // 0..1, called in each frame until the download ends
  std::function<void(const std::string& error)> OnError;
  std::function<void(const engine::WebResponse&)> OnComplete;
};

// If the returned routine is stopped or the host is destroyed, the download is cancelled and no callback is
// called.
engine::RoutineHandle Download(engine::Component& host, std::string url, int timeOutSeconds,
                               DownloadCallbacks callbacks);

}  // namespace core
