#include "features/tournaments/tournaments_controller.h"

#include "core/device/deep_link.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "features/tournaments/awards_controller.h"
#include "features/tournaments/backend/backend_controller.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/ui_controller.h"

namespace tournaments {

TournamentsController::TournamentsController() = default;

TournamentsController::~TournamentsController() {
  // After this, the members are destroyed, which releases the pack and closes its windows. These windows must
  // no longer use this object, so clear their references to it first.
  ClearReferences();
}

TournamentsController* TournamentsController::Instance() {
  return core::ProjectContext::GetInstance<TournamentsController>();
}

void TournamentsController::Initialize(const TournamentsInitializationData& data,
                                       TournamentsSettings settings) {
  if (IsEnabled()) return;
  _data = std::make_unique<TournamentsInitializationData>(data);
  _settings = std::move(settings);
  _uiController = std::make_unique<TournamentsUiController>(*this);
  _awardsController = std::make_unique<TournamentsAwardsController>(data.AwardsManager);
  _backendController = std::make_unique<TournamentsBackendController>(*_data, _settings.HashPrefix, _clock);
  _eventController = std::make_unique<TournamentsEventController>(*this);
  _backendController->Initialize();
}

SharedTournament TournamentsController::CurrentTournament() const {
  return _eventController->CurrentTournament();
}

bool TournamentsController::OpenTournamentsScreenFromDeeplink(const std::string& link) {
  const auto deepLink = core::DeepLink::Parse(link, {"tournaments", "universal"});
  if (!IsEnabled() || !deepLink || !_data->UiAdapter.GetWindowsManager()) return false;
  if (_uiController->IsLeaderboardsScreenOpened()) return true;
  const bool isOpened = _uiController->OpenCurrentTournamentInfoScreen(
      {}, "deeplink", TournamentsUiController::Update::Requested);
  TournamentsAnalytics::Deeplink(deepLink->Target, isOpened);
  return isOpened;
}

void TournamentsController::TryShowPendingPopUp() {
  _uiController->TryShowPendingPopUp();
}

void TournamentsController::IsBannerActive(bool isActive) {
  _eventController->IsBannerActive = isActive;
}

void TournamentsController::RunAtEndOfFrame(std::function<void()> action) const {
  if (action) core::DelayFrames(_scope.WhileAlive(std::move(action)), 1);
}

}  // namespace tournaments
