#include "features/tournaments/backend/server_endpoints.h"

#include <algorithm>

#include "content/application.h"
#include "content/network/server_settings.h"
#include "core/settings/config_controller.h"
#include "features/tournaments/wire/constants.h"
#include "platform/services/vard_ab_controller.h"

namespace tournaments {

namespace {

constexpr std::string_view NextUpdateConfigKey = "tournaments_next_update_h";
constexpr int DefaultHoursToNextUpdate = 6;

std::string AddressOf(const char* endpoint) {
  return content::ServerSettings::GetLink(Constants::ModuleName).value_or("") + endpoint;
}

}  // namespace

ServerEndpoints::ServerEndpoints(const TournamentsInitializationData& data, std::string salt,
                                 TimeStampController& clock)
    : _data(data), _salt(std::move(salt)), _clock(clock) {}

content::WebRequestOptions ServerEndpoints::OptionsOf(const HeadersInfo& info,
                                                      const std::optional<std::string>& body) const {
  const Sender sender{_data.Application.Eaid(), _data.Application.Version(),
                      _data.AbController.ActualGroups(), _salt};
  return {.TimeOut = content::ServerSettings::GetTimeout(Constants::ModuleName),
          .Headers = BuildHeaders(info, sender, body)};
}

std::int64_t ServerEndpoints::Request(const HeadersInfo& info, const core::Json::Object& body,
                                      Callback callback) {
  const std::string text = body.empty() ? std::string() : core::Json(body).ToText();
  const auto onResponse = [this,
                           callback = std::move(callback)](const content::WebRequestResponse& response) {
    TakeServerTime(response.Headers);
    TakeNextUpdateTime(response.Headers);
    callback(response);
  };
  return _data.RequestsProvider
      .Post(AddressOf(Constants::BackendEndpoint), base::Bytes(text.begin(), text.end()),
            OptionsOf(info, text), _scope.WhileAlive(onResponse))
      .Id();
}

void ServerEndpoints::RequestTime(const std::string& token) {
  const auto onResponse = [this](const content::WebRequestResponse& response) {
    TakeServerTime(response.Headers);
  };
  _data.RequestsProvider.Get(AddressOf(Constants::EndPointTimeStamp),
                             OptionsOf({.authToken = token}, std::nullopt), _scope.WhileAlive(onResponse));
}

void ServerEndpoints::Abort(std::int64_t id) {
  _data.RequestsProvider.Abort(id);
}

void ServerEndpoints::TakeServerTime(const engine::Headers& headers) {
  for (const char* name : {Constants::TimeHeader, Constants::TimestampTimeHeader})
    if (const auto time = RetrieveLongHeader(headers, name)) return _clock.UpdateTimeStamp(*time);
}

void ServerEndpoints::TakeNextUpdateTime(const engine::Headers& headers) {
  const std::int64_t hours =
      std::max(0, _data.ConfigController.GetConfigValue(NextUpdateConfigKey, DefaultHoursToNextUpdate));
  _clock.UpdateNextUpdateTimeStamp(RetrieveLongHeader(headers, Constants::NextUpdateTimeHeader)
                                       .value_or(TimeStampController::DeviceTimeStamp() + hours * 3600));
}

}  // namespace tournaments
