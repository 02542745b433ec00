/*
 * Builds the tournaments module from the game's services and tells the game whether there is a
 * tournament to show. The constructor wires up the adapters, registers the listeners and only then
 * initializes the controller, so that signals raised during initialization aren't missed. The
 * listeners remember the ids of the last active and the last finished tournament, and
 * HasVisibleTournament evaluates them together with the current tournament. Resolved levels go
 * from the global signal to the app state sender.
 */
#include "features/tournaments/host/tournaments_wrapper.h"

#include "base/terms/global_signals.h"
#include "content/application.h"
#include "content/delivery/resources_provider.h"
#include "core/device/screen_utils.h"
#include "core/settings/config_controller.h"
#include "features/avatars/player_avatars.h"
#include "features/awards/awards_manager.h"
#include "platform/services/vard_ab_controller_decorator.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_zendesk.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/sound/playback_controller.h"

namespace tournaments {

namespace {

// Plays the same button sound for every placement.
class TournamentsSoundsAdapter final : public ITournamentsSoundsAdapter {
  void SoundRequested(TournamnetsSoundPlacement) override { ui::PlaySound(base::SoundType::Button); }
};

// Adapts the game's avatar provider to the interface of the module. The controller is only read
// when an avatar is loaded, so it may still be unconstructed when this object is created.
class TournamentsAvatarController final : public IPlayerAvatarController {
 public:
  TournamentsAvatarController(avatars::IAvatarsProvider& avatars, const TournamentsController& controller)
      : _avatars(avatars), _controller(controller) {}

  engine::Template AvatarViewTemplate() const override { return _avatars.TournamentAvatarTemplate(); }
  engine::PictureRequest LoadUserAvatar(const std::string& userName, bool isPlayer) override {
    // The provider also receives the start date of the current tournament, or 0 if there is none.
    const SharedTournament tournament = _controller.CurrentTournament();
    return _avatars.GetSprite(userName, isPlayer, tournament ? tournament->StartDate() : 0);
  }
  int GetUserStage(const std::string&, bool) const override { return 0; }
  void UnloadUnusedAvatars() override { _avatars.UnloadUnusedAvatars(); }

 private:
  avatars::IAvatarsProvider& _avatars;
  const TournamentsController& _controller;
};

}  // namespace

// Before the wrapper exists, only a call with `checkForWrapper` set to false can return true. If
// the configuration has no value, the default 1 applies, so tournaments are on unless the value is
// 0.
bool IsTournamentsEnabled(bool checkForWrapper) {
  using core::ProjectContext;
  if (checkForWrapper && !ProjectContext::GetInstance<TournamentsWrapper>()) return false;
  constexpr int EnabledByDefault = 1;
  return ProjectContext::Get<core::IConfigController>().GetConfigValue("tnts_request", EnabledByDefault) != 0;
}

// `_controller` is declared after `_uiAdapter`, so it isn't constructed yet when the adapter
// receives its reference. This works because the adapter's constructor only stores the reference.
// It must not call the controller there.
TournamentsWrapper::TournamentsWrapper(core::Binding& project, TournamentsSettings settings)
    : _uiAdapter(project.engine, _controller, project.Get<ui::WindowsManager::GlobalEvents>()),
      _appStateSender({.Application = project.Get<content::IApplication>(),
                       .Levels = project.Get<game::LevelProviders>().Default,
                       .LevelController = project.Get<game::StartLevelController>(),
                       .UserLevel = project.Get<game::UserLevelServices>(),
                       .UiAdapter = _uiAdapter}),
      _progress(project.Get<core::IDataProvider>()),
      _sounds(std::make_unique<TournamentsSoundsAdapter>()) {
  // The avatar provider is optional. Without it, `_avatars` stays empty and the controller
  // receives a null AvatarController.
  if (auto* avatars = project.GetInstance<avatars::IAvatarsProvider>())
    _avatars = std::make_unique<TournamentsAvatarController>(*avatars, _controller);

  ListenToTournaments();
  _scope.Listen(project.Get<base::GlobalSignals>().LevelResolved,
                [this](const base::LevelSignalData& level) { _appStateSender.LevelCompleted(level); });
  _controller.Initialize(CollectGameServices(project), std::move(settings));
}

void TournamentsWrapper::ListenToTournaments() {
  // This signal is only raised for a player who takes part and has a place, so the id stays
  // unchanged if a tournament ends without points for the player.
  _scope.Listen(_controller.StatsEventsController().OnTournamentFinished,
                [this](const std::string& id, int) { _lastFinishedTournamentId = id; });
  // Only the Active state is recorded. Neither id is saved, so both are empty again after a
  // restart.
  _scope.Listen(_controller.TournamentUpdated, [this] {
    const SharedTournament tournament = _controller.CurrentTournament();
    if (tournament && tournament->State() == TournamentState::Active)
      _lastActiveTournamentId = tournament->Id;
  });
}

// Refers to members of this object, so call it only when they are all constructed, as in the
// constructor's body. Two entries can be null: AvatarController without an avatar provider, and
// Autorotation on devices that aren't tablets.
TournamentsInitializationData TournamentsWrapper::CollectGameServices(const core::Binding& project) {
  return {.Engine = project.engine,
          .AppStateSender = _appStateSender,
          .UiAdapter = _uiAdapter,
          .SoundsAdapter = *_sounds,
          .ProgressCollection = _progress,
          .DataProvider = project.Get<core::IDataProvider>(),
          .RequestsProvider = project.Get<content::IWebRequestProvider>(),
          .ResourcesProvider = project.Get<content::ResourcesProvider>(),
          .Application = project.Get<content::IApplication>(),
          .AwardsManager = project.Get<awards::AwardsManager>(),
          .AbController = project.Get<platform::VardAbControllerDecorator>(),
          .AppController = project.Get<platform::VardAppController>(),
          .ConfigController = project.Get<core::IConfigController>(),
          .Zendesk = project.Get<platform::VardZendesk>(),
          .AvatarController = _avatars.get(),
          .Autorotation =
              core::ScreenUtils::IsTablet() ? &project.Get<ui::DeviceOrientationsManager>() : nullptr};
}

// Windows may close while the controller is being destroyed. They must no longer use this object.
TournamentsWrapper::~TournamentsWrapper() {
  ClearReferences();
}

// For example, tournament "a" is visible while it is Active. When it becomes Finished, it stays
// visible as long as the last finished id is empty or belongs to another tournament, and
// disappears once that id is "a". If the game starts when "a" is already finished, no active
// tournament has been seen, so "a" isn't visible.
bool TournamentsWrapper::HasVisibleTournament() const {
  const SharedTournament tournament = _controller.CurrentTournament();
  if (!tournament || tournament->State() == TournamentState::Pending) return false;
  if (tournament->State() == TournamentState::Active) return true;
  const bool hasSeenActiveTournament = !_lastActiveTournamentId.empty();
  const bool hasResultArrived = tournament->Id == _lastFinishedTournamentId;
  return hasSeenActiveTournament && !hasResultArrived;
}

game::DeepLinkAnswer TournamentsWrapper::OpenTournamentsScreenFromDeeplink(const std::string& link) {
  // Without a current tournament, the controller isn't asked at all. The answer is then the same
  // as for a screen that failed to open: the link needs a delay.
  const bool isOpened =
      _controller.CurrentTournament() && _controller.OpenTournamentsScreenFromDeeplink(link);
  return isOpened ? game::DeepLinkAnswer::Success : game::DeepLinkAnswer::DelayNeeded;
}

}  // namespace tournaments
