/*
 * Each download runs as a routine in the provider's own tasks. It builds a GET request, starts it
 * and checks once per frame whether it is done. The outcome then goes to either OnComplete or
 * OnError.
 */
#include "content/shipped/asset_request_provider.h"

#include "base/terms/constants.h"
#include "engine/engine.h"

namespace content {

AssetRequestProvider::AssetRequestProvider(engine::Engine& engine, std::string applicationId)
    : _engine(engine), _applicationId(std::move(applicationId)), _tasks(engine) {}

void AssetRequestProvider::Download(std::string url, core::DownloadCallbacks callbacks) {
  _tasks.Start(Fetch(std::move(url), std::move(callbacks)));
}

engine::Routine AssetRequestProvider::Fetch(std::string url, core::DownloadCallbacks callbacks) {
  const auto request = _engine.GetWeb().Make(engine::Method::Get, std::move(url));
  request->AllowLocalFile();
  // Without an id, the request keeps the engine's own handling of this header.
  if (!_applicationId.empty())
    request->SetHeader("user-agent", _applicationId + "/" + std::string(base::ModuleConstants::Version));
  request->Start();
  while (!request->IsDone()) co_await engine::NextFrame();
  const engine::WebResponse& response = request->Response();
  // Both callbacks are optional, so a failure without OnError ends silently.
  if (response.IsSuccess() && callbacks.OnComplete) callbacks.OnComplete(response);
  if (!response.IsSuccess() && callbacks.OnError) callbacks.OnError(response.error);
}

}  // namespace content
