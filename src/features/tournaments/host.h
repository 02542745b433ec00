// What the module needs of the game that embeds it. glue/ has this game's side.
#pragma once

#include <string>

#include "base/signal.h"
#include "engine/draw/shared_picture.h"
#include "engine/scene/layout.h"
#include "features/tournaments/wire/requests.h"

namespace awards {
class AwardsManager;
}
namespace content {
class IApplication;
class IWebRequestProvider;
class ResourcesProvider;
}  // namespace content
namespace core {
class IConfigController;
class IDataProvider;
}  // namespace core
namespace platform {
class IVardAbController;
class VardAppController;
class VardZendesk;
}  // namespace platform
namespace ui {
class DeviceOrientationsManager;
class WindowsManager;
}  // namespace ui

namespace tournaments {

class ITournamentsProgressCollection;

class ITournamentsAppStateSender {
 public:
  virtual ~ITournamentsAppStateSender() = default;
  virtual AuthUserInfo GetAuthUserInfo() = 0;
  virtual int ScoreGroup() const = 0;
  virtual void PlayLevelRequested(engine::Node& button) = 0;

  base::Signal<> OnAuthenticated;      // the player is another one now
  base::Signal<int> OnLevelCompleted;  // with the score of a game that counts
};

class ITournamentsUiAdapter {
 public:
  virtual ~ITournamentsUiAdapter() = default;
  virtual ui::WindowsManager* GetWindowsManager() const = 0;  // none between scenes
  // The game is to call TryShowPendingPopUp when a popup may come.
  virtual void RequestShowPopUp() = 0;
  virtual void CancelRequestShowPopup() = 0;
};

enum class TournamnetsSoundPlacement { click = 0 };

class ITournamentsSoundsAdapter {
 public:
  virtual ~ITournamentsSoundsAdapter() = default;
  virtual void SoundRequested(TournamnetsSoundPlacement placement) = 0;
};

class IPlayerAvatarController {
 public:
  virtual ~IPlayerAvatarController() = default;
  virtual engine::Template AvatarViewTemplate() const = 0;  // with a PlayerAvatarView; not set: none
  virtual engine::PictureRequest LoadUserAvatar(const std::string& userName, bool isPlayer) = 0;
  // For a game whose avatars show how far their players have come.
  virtual int GetUserStage(const std::string& userName, bool isPlayer) const = 0;
  virtual void UnloadUnusedAvatars() = 0;
};

// All of it outlives the module.
struct TournamentsInitializationData {
  engine::Engine& Engine;
  ITournamentsAppStateSender& AppStateSender;
  ITournamentsUiAdapter& UiAdapter;
  ITournamentsSoundsAdapter& SoundsAdapter;
  ITournamentsProgressCollection& ProgressCollection;
  core::IDataProvider& DataProvider;
  content::IWebRequestProvider& RequestsProvider;
  content::ResourcesProvider& ResourcesProvider;
  const content::IApplication& Application;
  awards::AwardsManager& AwardsManager;
  const platform::IVardAbController& AbController;
  platform::VardAppController& AppController;
  const core::IConfigController& ConfigController;
  platform::VardZendesk& Zendesk;
  IPlayerAvatarController* AvatarController = nullptr;
  ui::DeviceOrientationsManager* Autorotation = nullptr;  // only where the screen turns
};

}  // namespace tournaments
