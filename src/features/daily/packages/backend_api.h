// Sends requests to the daily challenge server and checks the responses. Doesn't retry.
#pragma once

#include <functional>
#include <list>
#include <memory>

#include "content/application.h"
#include "engine/web/web.h"
#include "features/daily/packages/failures.h"
#include "features/daily/rules/settings.h"
#include "features/daily/wire/content_data.h"

namespace platform {
class IVardAbController;
}

namespace daily {

class DailyChallengeBackendApi {
 public:
  struct Services {
    engine::Engine& Engine;
    const DailyChallengeSettings& Settings;
    const content::IApplication& Application;
    const platform::IVardAbController& TestGroups;
  };
  using OnError = std::function<void(Failure)>;
  // `list` is std::nullopt if it hasn't changed since the server sent the hash that the request contained.
  template <class Item>
  using OnListReceived = std::function<void(std::optional<std::vector<Item>> list, std::string hash)>;

  explicit DailyChallengeBackendApi(Services services) : _services(services) {}

  void RequestCdn(const std::string& hash, OnError onError, OnListReceived<std::string> onComplete);
  // `firstMonth` and `lastMonth` are month keys such as "5_2024". Invalid months are left out of the result.
  void RequestContent(const std::string& hash, const std::string& firstMonth, const std::string& lastMonth,
                      OnError onError, OnListReceived<DailyChallengeContent> onComplete);
  void RequestServerTime(std::function<void(std::optional<ServerTime>)> onComplete);
  // Starts a download, and returns the running request. Destroying the request aborts the download.
  std::unique_ptr<engine::WebRequest> RequestResource(const std::string& url) const;
  void Dispose() { _requests.clear(); }  // aborts all requests except downloads

  // Returns false if the month can't be used. Reports all errors to analytics.
  bool ValidateContent(const DailyChallengeContent& content) const;
  static bool VerifyServerTimeValid(ServerTime time);

 private:
  using RequestList = std::list<std::unique_ptr<engine::WebRequest>>;

  std::unique_ptr<engine::WebRequest> MakeRequest(const std::string& url, const engine::Headers& headers,
                                                  int timeoutSeconds) const;
  void SendRequest(std::string_view path, const engine::Headers& headers, int timeoutSeconds,
                   std::function<void(const engine::WebResponse&, Failure)> onResponse);
  void RemoveFinishedRequest(RequestList::iterator position);
  engine::Headers ContentHeaders(const std::string& firstMonth, const std::string& lastMonth) const;

  Services _services;
  RequestList _requests;
};

// Returns the error text for analytics: the HTTP status, "timeout" if there was no response, or an empty
// string if the request succeeded.
std::string GetResponseError(const engine::WebResponse& response);
Failure MakeServerFailure(const std::string& url, const engine::WebResponse& response, int seconds = 0);

}  // namespace daily
