// Requests the list of seasonal events, the list of CDNs (download servers) and the events' packs. Destroying
// this object aborts running requests without calling their callbacks.
#pragma once

#include <functional>
#include <set>

#include "content/network/web_request_provider.h"
#include "core/reports/fallback_data.h"
#include "features/seasons/live_ops_settings.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {

struct PackageFallbackData final : core::IFallbackData {
  int Time1s = 0;
  core::ServerFallbackData InternalFallBackData;
  std::string Id;  // such as "LevelsPack/42"
  int Code() const override { return 10101; }
  std::string ToString() const override;
};

// Reports storage and server failures to analytics. `event` is empty if the list of events couldn't be
// loaded.
void ReportFailure(const EventTag& event, const core::IFallbackData& failure);

// Returns true if the device is offline or its storage is full.
bool CanPlayerFix(const core::IFallbackData& failure);

// Appends query parameters to a URL. Skips parameters with an empty key or value. Doesn't escape anything.
class UrlBuilder {
 public:
  explicit UrlBuilder(std::string url) : _url(std::move(url)) {}
  UrlBuilder& AddParameter(std::string_view key, std::string_view value);
  const std::string& Url() const { return _url; }

 private:
  std::string _url;
  bool _hasParameter = false;
};

// Calls `action` after 30, 60, 120 or 300 seconds, depending on the number of previous failures.
engine::Routine RetryLater(int previousFailures, std::function<void()> action);
inline constexpr int MaxRetries = 4;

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

core::ServerFallbackData CreateServerFailure(std::string url, const content::WebRequestResponse& response,
                                             core::LocalTime sentTime);

}  // namespace seasons
