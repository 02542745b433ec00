// All requests of the module: the catalogues from their service, the player's avatars and their choice to and
// from the user-profile service. Each of the two is left alone after a server error, until the next start.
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

  // Of special and general avatars it asks for all that were ever wanted.
  void GetCatalog(AvatarType type, const std::string& etag, content::OnAnswer onSuccess,
                  content::OnFailure onFailed);
  void AbortCatalogUpdating(AvatarType type);
  // Basic avatars come only with their catalogue: for them it never answers.
  void GetAvatarsWithIds(AvatarType type, std::vector<AvatarId> ids, content::OnAnswer onSuccess,
                         content::OnFailure onFailed);
  void PostSelectedAvatar();  // by itself whenever the choice changes

  content::GatedService Catalog;
  content::ProfileClient Profile;

 private:
  engine::Headers ProfileHeaders() const;
  content::GatedService::Request CatalogRequest(AvatarType type, std::vector<AvatarId> ids) const;

  Services _services;
  AvatarsDataController& _store;
  std::map<AvatarType, content::ENetwork::Id> _catalogRequestsIds;  // the last of each; it may have ended
  base::Scope _scope;
};

}  // namespace avatars
