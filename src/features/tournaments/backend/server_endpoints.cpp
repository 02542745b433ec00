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
constexpr std::int64_t SecondsPerHour = 3600;

std::string GetEndpointUrl(const char* endpoint) {
  return content::ServerSettings::GetLink(Constants::ModuleName).value_or("") + endpoint;
}

}  // namespace

ServerEndpoints::ServerEndpoints(const TournamentsInitializationData& data, std::string salt,
                                 TimeStampController& clock)
    : _gameServices(data), _salt(std::move(salt)), _clock(clock) {}

content::WebRequestOptions ServerEndpoints::BuildOptions(const HeadersInfo& headersInfo,
                                                         const std::optional<std::string>& body) const {
  const ClientInfo clientInfo{.AppId = _gameServices.Application.Eaid(),
                              .AppVersion = _gameServices.Application.Version(),
                              .ActualGroups = _gameServices.AbController.ActualGroups(),
                              .HashPrefix = _salt};
  return {.TimeOut = content::ServerSettings::GetTimeout(Constants::ModuleName),
          .Headers = BuildHeaders(headersInfo, clientInfo, body)};
}

std::int64_t ServerEndpoints::Request(const HeadersInfo& headersInfo, const core::Json::Object& body,
                                      Callback callback) {
  const std::string bodyText = body.empty() ? std::string() : core::Json(body).ToText();
  const auto onResponse = [this,
                           callback = std::move(callback)](const content::WebRequestResponse& response) {
    UpdateServerTime(response.Headers);
    UpdateNextRequestTime(response.Headers);
    callback(response);
  };
  return _gameServices.RequestsProvider
      .Post(GetEndpointUrl(Constants::BackendEndpoint), base::Bytes(bodyText.begin(), bodyText.end()),
            BuildOptions(headersInfo, bodyText), _scope.WhileAlive(onResponse))
      .Id();
}

void ServerEndpoints::RequestTime(const std::string& token) {
  const auto onResponse = [this](const content::WebRequestResponse& response) {
    UpdateServerTime(response.Headers);
  };
  _gameServices.RequestsProvider.Get(GetEndpointUrl(Constants::EndPointTimeStamp),
                                     BuildOptions({.authToken = token}, std::nullopt),
                                     _scope.WhileAlive(onResponse));
}

void ServerEndpoints::Abort(std::int64_t id) {
  _gameServices.RequestsProvider.Abort(id);
}

void ServerEndpoints::UpdateServerTime(const engine::Headers& headers) {
  for (const char* headerName : {Constants::TimeHeader, Constants::TimestampTimeHeader})
    if (const auto time = RetrieveLongHeader(headers, headerName)) return _clock.UpdateTimeStamp(*time);
}

void ServerEndpoints::UpdateNextRequestTime(const engine::Headers& headers) {
  const std::int64_t hours = std::max(
      0, _gameServices.ConfigController.GetConfigValue(NextUpdateConfigKey, DefaultHoursToNextUpdate));
  const std::int64_t defaultTime = TimeStampController::DeviceTimeStamp() + hours * SecondsPerHour;
  const auto requestedTime = RetrieveLongHeader(headers, Constants::NextUpdateTimeHeader);
  _clock.UpdateNextUpdateTimeStamp(requestedTime.value_or(defaultTime));
}

}  // namespace tournaments
