// Fetches one address into memory, on behalf of a component. It may be that of a local file, so never one
// that a server has named.
//
//   Download(*this, url, 30, {.OnComplete = [this](const auto& answer) { Show(answer.body); }});
#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"
#include "engine/web/web.h"

namespace core {

// Each may be empty.
struct DownloadCallbacks {
  std::function<void(float)> OnProgress;  // 0..1, in every frame until the end
  std::function<void(const std::string& error)> OnError;
  std::function<void(const engine::WebResponse&)> OnComplete;
};

// Stopped, or without its host, it gives up the transfer and says nothing.
engine::RoutineHandle Download(engine::Component& host, std::string url, int timeOutSeconds,
                               DownloadCallbacks callbacks);

}  // namespace core
