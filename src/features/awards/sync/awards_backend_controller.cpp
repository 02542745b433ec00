#include "features/awards/sync/awards_backend_controller.h"

#include "platform/services/vard_ab_controller.h"
#include "ui/texts/localization_controller.h"

namespace awards {

namespace {
// Seconds. The catalogue contains all medals, so downloading it takes a while on a slow connection.
constexpr float CatalogTimeOut = 30;
}  // namespace

AwardsBackendController::AwardsBackendController(Services services)
    : AwardsService(services.network, CatalogTimeOut),
      Profile(services.network, {.Url = services.addresses.Profile + "/api/v1/awards",
                                 .Headers = [this] { return GetHeaders(); },
                                 .StopsAfterFailedFetch = false}),
      _services(services) {
  _scope.Listen(services.localization.OnLanguageChange, [this] { OnLanguageChange(); });
}

engine::Headers AwardsBackendController::GetHeaders() const {
  const content::IApplication& application = _services.application;
  return {{"x-vard-eaid", application.Eaid()},
          {"x-vard-euid", application.Euid()},
          {"user-agent", application.UserAgent()}};
}

void AwardsBackendController::GetAwardMetas(const std::string& etag, content::OnResponse onSuccess,
                                            content::OnFailure onFailed) {
  _isCatalogRequestRunning = true;
  _requestedLanguage = _services.localization.GetActualFileCode();
  engine::Headers headers = GetHeaders();
  headers.emplace("accept-language", _requestedLanguage);
  if (!etag.empty()) headers.emplace("If-None-Match", etag);
  const auto finishRequest = [this](const auto& notifyCaller, const auto& result) {
    _isCatalogRequestRunning = false;
    notifyCaller(result);
    if (_checksLanguageAfterResponses) OnLanguageChange();
  };
  const AwardsCatalogRequestModel request{.Ab = _services.groups.ActualGroups()};
  AwardsService.Send(
      {.Method = engine::Method::Post,
       .Url = _services.addresses.Awards + "awards",
       .Headers = std::move(headers),
       .Body = serialization::Serialize(request).value(),
       .OnSuccess = [finishRequest, onSuccess](const auto& response) { finishRequest(onSuccess, response); },
       .OnFailed = [finishRequest, onFailed](const auto& failure) { finishRequest(onFailed, failure); }});
}

void AwardsBackendController::OnLanguageChange() {
  if (_isCatalogRequestRunning && !_checksLanguageAfterResponses) {
    _checksLanguageAfterResponses = true;
    return;
  }
  if (_requestedLanguage != _services.localization.GetActualFileCode()) OnNeedUpdateCatalog.Invoke();
}

void AwardsBackendController::Migrate(std::vector<std::string> legacyAwardIds,
                                      std::function<void(const AwardsMigrationResponseModel&)> onSuccess,
                                      std::function<void()> onFailed) {
  const auto onResponse = [=](const content::ENetworkRequestSucceedResult& response) {
    const auto parsed = content::ReadRecord<AwardsMigrationResponseModel>(response);
    if (parsed)
      onSuccess(*parsed);
    else
      onFailed();
  };
  AwardsService.Send(
      {.Method = engine::Method::Post,
       .Url = _services.addresses.Awards + "migrate",
       .Headers = GetHeaders(),
       .Body = serialization::Serialize(AwardsMigrationRequestModel{std::move(legacyAwardIds)}).value(),
       .OnSuccess = onResponse,
       .OnFailed = [onFailed](const auto&) { onFailed(); }});
}

}  // namespace awards
