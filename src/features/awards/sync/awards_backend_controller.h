// Sends all award-related requests. The awards server provides the award catalogue and converts old award ids
// to new ones. The user-profile server stores the player's awards.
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

  void GetAwardMetas(const std::string& etag, content::OnResponse onSuccess, content::OnFailure onFailed);
  base::Signal<> OnNeedUpdateCatalog;  // the language has changed since the last request

  void Migrate(std::vector<std::string> legacyAwardIds,
               std::function<void(const AwardsMigrationResponseModel&)> onSuccess,
               std::function<void()> onFailed);

  content::ServiceClient AwardsService;
  content::ProfileClient Profile;

 private:
  engine::Headers GetHeaders() const;
  void OnLanguageChange();

  Services _services;
  std::string _requestedLanguage;
  bool _isCatalogRequestRunning = false;
  bool _checksLanguageAfterResponses = false;  // set when the language first changes during a request
  base::Scope _scope;
};

}  // namespace awards
