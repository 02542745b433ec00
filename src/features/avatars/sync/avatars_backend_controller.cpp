/*
 * Builds and sends the HTTP requests for avatar catalogues and for the player's profile. Catalogue
 * calls share one request builder, which picks the address, headers and body by avatar type.
 * GetCatalog remembers the id of its latest request for each type so that it can be aborted. The
 * constructor subscribes to the store's avatar change, so a new selection is posted without a
 * direct call.
 */
#include "features/avatars/sync/avatars_backend_controller.h"

#include "base/text.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/avatars/wire/catalogues.h"
#include "features/avatars/wire/profile_messages.h"
#include "platform/services/vard_ab_controller.h"
#include "ui/texts/localization_controller.h"

namespace avatars {

AvatarsBackendController::AvatarsBackendController(Services services, AvatarsDataController& store,
                                                   float timeOutSeconds)
    : Catalog(services.network, timeOutSeconds),
      Profile(services.network, {.Url = services.addresses.Profile + "/api/v1/avatars",
                                 .Headers = [this] { return ProfileHeaders(); },
                                 .TimeOutSeconds = timeOutSeconds}),
      _services(services),
      _store(store) {
  _scope.Listen(store.UserAvatarChanged, [this] { PostSelectedAvatar(); });
}

// --- catalogues

content::ServiceClient::Request AvatarsBackendController::CreateCatalogRequest(
    AvatarType type, std::vector<AvatarId> ids) const {
  content::ServiceClient::Request request{
      .Url = _services.addresses.Avatars + "/api/v1/avatars",
      .Headers = {{"x-vard-eaid", _services.application.Eaid()},
                  {"x-vard-version", _services.application.Version()},
                  {"accept-language", _services.localization.GetActualFileCode()}}};
  // Basic avatars use the /basic address and carry the player's groups joined by commas, as in
  // "a,b", instead of a list of ids. Special avatars add /special, other types keep the bare
  // address, and both are sent as a POST with the ids in the body.
  if (type == AvatarType::Basic) {
    request.Url += "/basic";
    request.Headers.emplace("x-vard-ab", base::Join(_services.groups.ActualGroups(), ","));
    return request;
  }
  if (type == AvatarType::Special) request.Url += "/special";
  request.Method = engine::Method::Post;
  request.Body = serialization::Serialize(AvatarsCatalogRequestModel{std::move(ids)}).value();
  return request;
}

void AvatarsBackendController::GetCatalog(AvatarType type, const std::string& etag,
                                          content::OnResponse onSuccess, content::OnFailure onFailed) {
  // The failure callback runs before this call returns, and no request is created.
  if (type == AvatarType::None) return onFailed(content::MakeUndefinedFailure());
  // Basic avatars aren't requested by their ids, because the server always sends all of them.
  const auto ids = type == AvatarType::Basic ? std::vector<AvatarId>() : _store.RequestedIds(type);
  auto request = CreateCatalogRequest(type, ids);
  // If-None-Match lets the server answer "not modified" instead of sending the same catalogue
  // again. Without a stored ETag there is nothing to compare, so the header is left out.
  if (!etag.empty()) request.Headers.emplace("If-None-Match", etag);
  request.OnSuccess = std::move(onSuccess);
  request.OnFailed = std::move(onFailed);
  _catalogRequestsIds[type] = Catalog.Send(std::move(request));
}

void AvatarsBackendController::AbortCatalogUpdating(AvatarType type) {
  // Taking the id out of the map makes a second abort do nothing, just like an abort for a type
  // that was not requested.
  if (const auto requestId = _catalogRequestsIds.extract(type)) Catalog.Abort(requestId.mapped());
}

void AvatarsBackendController::GetAvatarsWithIds(AvatarType type, std::vector<AvatarId> ids,
                                                 content::OnResponse onSuccess, content::OnFailure onFailed) {
  if (type == AvatarType::Basic) return;
  auto request = CreateCatalogRequest(type, std::move(ids));
  request.OnSuccess = std::move(onSuccess);
  request.OnFailed = std::move(onFailed);
  // The id isn't kept, so AbortCatalogUpdating doesn't stop this request.
  Catalog.Send(std::move(request));
}

// --- user profile

engine::Headers AvatarsBackendController::ProfileHeaders() const {
  return {{"x-vard-eaid", _services.application.Eaid()}, {"x-vard-euid", _services.application.Euid()}};
}

void AvatarsBackendController::PostSelectedAvatar() {
  // The id is read from the store when the request is built, so the store must already hold the
  // new selection when UserAvatarChanged fires.
  Profile.Service.Send(
      {.Method = engine::Method::Post,
       .Url = _services.addresses.Profile + "/api/v2/profile/avatar",
       .Headers = ProfileHeaders(),
       .Body = serialization::Serialize(UserSetAvatarModel{_store.Data.UserAvatarId}).value()});
}

}  // namespace avatars
