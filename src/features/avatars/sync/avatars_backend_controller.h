// Sends all avatar-related requests to the catalogue server and the user-profile server. Pictures are
// downloaded by content::PictureLoader.
#pragma once

#include "base/scope.h"
#include "content/network/server_addresses.h"
#include "content/profile/profile_client.h"
#include "features/avatars/rules/avatar_terms.h"

namespace platform {
class IVardAbController;
}
namespace ui {
class LocalizationController;
}

namespace avatars {

class AvatarsDataController;

class AvatarsBackendController {
 public:
  struct Services {
    content::ENetwork& network;
    const content::ServerAddresses& addresses;
    const content::IApplication& application;
    ui::LocalizationController& localization;
    const platform::IVardAbController& groups;
  };
  AvatarsBackendController(Services services, AvatarsDataController& store, float timeOutSeconds);

  // Requests a catalogue. For special and general avatars, it only contains the avatars that this device has
  // needed so far.
  void GetCatalog(AvatarType type, const std::string& etag, content::OnResponse onSuccess,
                  content::OnFailure onFailed);
  void AbortCatalogUpdating(AvatarType type);
  // Requests individual catalogue entries. For basic avatars, this does nothing and calls neither callback.
  void GetAvatarsWithIds(AvatarType type, std::vector<AvatarId> ids, content::OnResponse onSuccess,
                         content::OnFailure onFailed);
  void PostSelectedAvatar();  // called automatically when the player selects another avatar

  content::ServiceClient Catalog;
  content::ProfileClient Profile;

 private:
  engine::Headers ProfileHeaders() const;
  content::ServiceClient::Request CreateCatalogRequest(AvatarType type, std::vector<AvatarId> ids) const;

  Services _services;
  AvatarsDataController& _store;
  // The latest request of each type. It may already have ended.
  std::map<AvatarType, content::ENetwork::Id> _catalogRequestsIds;
  base::Scope _scope;
};

}  // namespace avatars
