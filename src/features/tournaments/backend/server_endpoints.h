// The server's two addresses. Every answer, also a failure, sets the clock before anybody else hears of it.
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

  // The signed one; an empty object is sent as no body. Answers the id, or 0 when it has failed inside the
  // call.
  std::int64_t Request(const HeadersInfo& info, const core::Json::Object& body, Callback callback);
  void RequestTime(const std::string& token);
  void Abort(std::int64_t id);

 private:
  content::WebRequestOptions OptionsOf(const HeadersInfo& info, const std::optional<std::string>& body) const;
  void TakeServerTime(const engine::Headers& headers);
  void TakeNextUpdateTime(const engine::Headers& headers);

  const TournamentsInitializationData& _data;
  std::string _salt;
  TimeStampController& _clock;
  base::Scope _scope;
};

}  // namespace tournaments
