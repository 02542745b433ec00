/*
 * Prepares a GET request and hands it to a routine that runs on the host component. The routine
 * owns the request and the callbacks, reports progress once per frame while it waits, and finally
 * calls OnComplete or OnError.
 */
#include "core/device/download.h"

#include "engine/engine.h"

namespace core {

namespace {
engine::Routine RunDownload(std::unique_ptr<engine::WebRequest> request, DownloadCallbacks callbacks) {
  request->Start();
  while (!request->IsDone()) {
    if (callbacks.OnProgress) callbacks.OnProgress(request->DownloadProgress());
    co_await engine::NextFrame();
  }
  // The response belongs to the request, which doesn't outlive the routine. A callback that needs
  // the data later has to copy it.
  const engine::WebResponse& response = request->Response();
  if (response.IsSuccess() && callbacks.OnComplete) callbacks.OnComplete(response);
  if (!response.IsSuccess() && callbacks.OnError) callbacks.OnError(response.error);
}
}  // namespace

engine::RoutineHandle Download(engine::Component& host, std::string url, int timeOutSeconds,
                               DownloadCallbacks callbacks) {
  auto request = host.engine().GetWeb().Make(engine::Method::Get, std::move(url));
  request->SetHeader("keep-alive", "timeout=5, max=1000");
  request->AllowLocalFile();
  request->SetTimeout(timeOutSeconds);
  return host.Start(RunDownload(std::move(request), std::move(callbacks)));
}

}  // namespace core
