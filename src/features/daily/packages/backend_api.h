// The client of the daily service. It checks what comes and decides nothing about retries.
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
    const platform::IVardAbController& Groups;
  };
  using OnError = std::function<void(Failure)>;
  // No list when the server still has the one with the hash that was sent.
  template <class Item>
  using OnList = std::function<void(std::optional<std::vector<Item>> list, std::string hash)>;

  explicit DailyChallengeBackendApi(Services services) : _services(services) {}

  void RequestCdn(const std::string& hash, OnError onError, OnList<std::string> onComplete);
  // `from` and `to` are month keys. Records that are not valid are reported and left out.
  void RequestContent(const std::string& hash, const std::string& from, const std::string& to,
                      OnError onError, OnList<DailyChallengeContent> onComplete);
  void RequestServerTime(std::function<void(std::optional<ServerTime>)> onComplete);
  // Started; it is the caller's to watch, and to abort by letting go.
  std::unique_ptr<engine::WebRequest> RequestResource(const std::string& url) const;
  void Dispose() { _requests.clear(); }  // aborts all others

  bool ValidateContent(const DailyChallengeContent& content) const;
  static bool VerifyServerTimeValid(ServerTime time);

 private:
  std::unique_ptr<engine::WebRequest> Make(const std::string& url, const engine::Headers& headers,
                                           int timeOut) const;
  void Send(std::string_view path, const engine::Headers& headers, int timeOut,
            std::function<void(const engine::WebResponse&, Failure)> onAnswer);
  engine::Headers ContentHeaders(const std::string& from, const std::string& to) const;

  Services _services;
  std::list<std::unique_ptr<engine::WebRequest>> _requests;
};

// For analytics: the status, or "timeout" without one; empty for a success.
std::string ErrorTextOf(const engine::WebResponse& response);
Failure FailureOf(const std::string& url, const engine::WebResponse& response, int seconds = 0);

}  // namespace daily
