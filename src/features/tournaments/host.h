// Interfaces that a game must implement to use the tournaments module. The implementations for this game are
// in `host/`.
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

  // Raise this when GetAuthUserInfo returns a different user than before.
  base::Signal<> OnAuthenticated;
  // Raise this when the player has won a level that counts for tournaments. The parameter is the score.
  base::Signal<int> OnLevelCompleted;
};

class ITournamentsUiAdapter {
 public:
  virtual ~ITournamentsUiAdapter() = default;
  virtual ui::WindowsManager* GetWindowsManager() const = 0;  // null while scenes change
  // Asks the game to call TryShowPendingPopUp as soon as a popup may open.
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
  // Returns a layout that contains a `PlayerAvatarView`, or an unset template if the leaderboards shouldn't
  // show avatars.
  virtual engine::Template AvatarViewTemplate() const = 0;
  virtual engine::PictureRequest LoadUserAvatar(const std::string& userName, bool isPlayer) = 0;
  // Returns how far this user has progressed in the game. Only needed if the avatars depend on it.
  virtual int GetUserStage(const std::string& userName, bool isPlayer) const = 0;
  virtual void UnloadUnusedAvatars() = 0;
};

// The services that the module uses. All of them must outlive the module.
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
  ui::DeviceOrientationsManager* Autorotation = nullptr;  // null if the screen doesn't rotate
};

}  // namespace tournaments
