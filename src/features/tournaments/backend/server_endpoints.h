// Sends requests to the tournament server. When a response arrives, the server time in it is stored before
// the callback is called.
#pragma once

#include <functional>

#include "base/scope.h"
#include "content/network/web_request_provider.h"
#include "features/tournaments/host.h"
#include "features/tournaments/rules/time_stamp_controller.h"

namespace tournaments {

class ServerEndpoints {
 public:
  using Callback = std::function<void(const content::WebRequestResponse&)>;

  ServerEndpoints(const TournamentsInitializationData& data, std::string salt, TimeStampController& clock);

  // Sends a signed request, without a body if `body` is empty. Returns the id of the request, or 0 if it
  // couldn't be started.
  std::int64_t Request(const HeadersInfo& headersInfo, const core::Json::Object& body, Callback callback);
  void RequestTime(const std::string& token);
  void Abort(std::int64_t id);

 private:
  content::WebRequestOptions BuildOptions(const HeadersInfo& headersInfo,
                                          const std::optional<std::string>& body) const;
  void UpdateServerTime(const engine::Headers& headers);
  void UpdateNextRequestTime(const engine::Headers& headers);

  const TournamentsInitializationData& _gameServices;
  std::string _salt;
  TimeStampController& _clock;
  base::Scope _scope;
};

}  // namespace tournaments
