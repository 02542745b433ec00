// The three requests of the seasonal events: the configuration, the list of CDNs, and a pack. Answers come
// as records or as failures; nobody hears of a request once this object is gone.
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
  std::string Id;  // of the pack, as text
  int Code() const override { return 10101; }
  std::string ToString() const override;
};

// Tells analytics what there is to tell. True when the player can mend it: no connection, or no room.
bool ReportFailure(const EventTag& event, const core::IFallbackData& failure);

// Adds a query to an address; empty keys and values are left out, and nothing is escaped.
class UrlBuilder {
 public:
  explicit UrlBuilder(std::string url) : _url(std::move(url)) {}
  UrlBuilder& AddParameter(std::string_view key, std::string_view value);
  const std::string& Url() const { return _url; }

 private:
  std::string _url;
  bool _hasParameter = false;
};

// Calls `action` after the pause that follows so many earlier failures: 30, 60, 120, 300 real seconds.
engine::Routine RetryLater(int failuresBefore, std::function<void()> action);
inline constexpr int MostRetries = 4;

class LiveOpsSubControllerBackendApi {
 public:
  using OnError = std::function<void(const core::IFallbackData&)>;
  // None: nothing has changed on the server.
  template <class T>
  using OnComplete = std::function<void(std::optional<T>, std::string hash)>;

  LiveOpsSubControllerBackendApi(engine::Engine& engine, content::IWebRequestProvider& web,
                                 const LiveOpsSettings& settings)
      : _engine(engine), _web(web), _settings(settings) {}
  ~LiveOpsSubControllerBackendApi();
  LiveOpsSubControllerBackendApi(const LiveOpsSubControllerBackendApi&) = delete;

  bool IsInternetConnection() const;
  void RequestConfig(const std::string& url, const std::string& heldHash, OnError onError,
                     OnComplete<LiveOpsConfig> onComplete);
  void RequestCdn(const std::string& heldHash, OnError onError,
                  OnComplete<std::vector<std::string>> onComplete);
  void RequestResource(const std::string& url, content::IWebRequestProvider::Callback callback);

 private:
  void Send(const std::string& url, content::WebRequestOptions options,
            content::IWebRequestProvider::Callback callback);

  engine::Engine& _engine;
  content::IWebRequestProvider& _web;
  const LiveOpsSettings& _settings;
  std::set<std::int64_t> _running;
};

core::ServerFallbackData ServerFailure(std::string url, const content::WebRequestResponse& response,
                                       core::LocalTime sentAt);

}  // namespace seasons
