// Requests the list of seasonal events, the list of CDNs (download servers) and the events' packs. Destroying
// this object aborts running requests without calling their callbacks.
#pragma once

#include <functional>
#include <set>

#include "content/network/web_request_provider.h"
#include "core/reports/fallback_data.h"
#include "core/schedule/moments.h"
#include "features/seasons/live_ops_settings.h"
#include "features/seasons/wire/config.h"

namespace seasons {

class LiveOpsSubControllerBackendApi {
 public:
  using OnError = std::function<void(const core::IFallbackData&)>;
  // The first argument is std::nullopt if the server has nothing new.
  template <class T>
  using OnComplete = std::function<void(std::optional<T>, std::string hash)>;

  LiveOpsSubControllerBackendApi(engine::Engine& engine, content::IWebRequestProvider& web,
                                 const LiveOpsSettings& settings)
      : _engine(engine), _webRequestProvider(web), _settings(settings) {}
  ~LiveOpsSubControllerBackendApi();
  LiveOpsSubControllerBackendApi(const LiveOpsSubControllerBackendApi&) = delete;

  bool IsInternetConnection() const;
  void RequestConfig(const std::string& url, const std::string& storedHash, OnError onError,
                     OnComplete<LiveOpsConfig> onComplete);
  void RequestCdn(const std::string& storedHash, OnError onError,
                  OnComplete<std::vector<std::string>> onComplete);
  void RequestResource(const std::string& url, content::IWebRequestProvider::Callback callback);

 private:
  void SendRequest(const std::string& url, content::WebRequestOptions options,
                   content::IWebRequestProvider::Callback callback);

  engine::Engine& _engine;
  content::IWebRequestProvider& _webRequestProvider;
  const LiveOpsSettings& _settings;
  std::set<std::int64_t> _runningRequestIds;
};

}  // namespace seasons
