// All requests of the module: the catalogue and the ids of old awards from the awards service, and the
// player's awards to and from the user-profile service.
#pragma once

#include "content/network/server_addresses.h"
#include "content/profile/profile_client.h"
#include "features/awards/wire/messages.h"

namespace platform {
class IVardAbController;
}
namespace ui {
class LocalizationController;
}

namespace awards {

class AwardsBackendController {
 public:
  struct Services {
    content::ENetwork& network;
    const content::ServerAddresses& addresses;
    const content::IApplication& application;
    ui::LocalizationController& localization;
    const platform::IVardAbController& groups;
  };
  explicit AwardsBackendController(Services services);

  void GetAwardMetas(const std::string& etag, content::OnAnswer onSuccess, content::OnFailure onFailed);
  base::Signal<> OnNeedUpdateCatalog;  // it was asked for in another language than the present one

  void Migrate(std::vector<std::string> legacyAwardIds,
               std::function<void(const AwardsMigrationResponseModel&)> onSuccess,
               std::function<void()> onFailed);

  content::GatedService Awards;
  content::ProfileClient Profile;

 private:
  engine::Headers GetHeaders() const;
  void OnLanguageChange();

  Services _services;
  std::string _requestedLanguage;
  bool _isCatalogRequestRunning = false;
  bool _hasLanguageChangedInRequest = false;  // from then on every answer is followed by a comparison
  base::Scope _scope;
};

}  // namespace awards
