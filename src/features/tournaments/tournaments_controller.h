// The root object of the tournaments module. Windows, the banner and the card on the win screen access the
// module through it.
#pragma once

#include <functional>
#include <memory>

#include "base/ref.h"
#include "base/scope.h"
#include "features/tournaments/host.h"
#include "features/tournaments/rules/tournament_event.h"
#include "features/tournaments/tournaments_settings.h"

namespace tournaments {

class TournamentsAwardsController;
class TournamentsBackendController;
class TournamentsEventController;
class TournamentsUiController;

class TournamentsController final : public base::Tracked {
 public:
  TournamentsController();
  ~TournamentsController();
  static TournamentsController* Instance();  // from the service container; null if tournaments are off

  // Subscribe to these signals before calling Initialize, because it may already raise them.
  base::Signal<> TournamentUpdated;  // also raised when the tournament is removed
  base::Signal<> UserChanged;
  TournamentsStatsEventsController& StatsEventsController() { return _statsEventsController; }

  // Creates the parts of the module. Only the first call has an effect. The owner calls this function before
  // anybody else can access the object, so all functions below can rely on it.
  void Initialize(const TournamentsInitializationData& data, TournamentsSettings settings);
  bool IsEnabled() const { return _data != nullptr; }

  SharedTournament CurrentTournament() const;  // null if there is none
  bool OpenTournamentsScreenFromDeeplink(const std::string& link);
  void TryShowPendingPopUp();
  void IsBannerActive(bool isActive);  // the banner reports whether it is shown

  TimeStampController& Clock() { return _clock; }
  const TournamentsInitializationData& Data() const { return *_data; }
  const TournamentsSettings& Settings() const { return _settings; }
  TournamentsUiController& UiController() const { return *_uiController; }
  TournamentsAwardsController& AwardsController() const { return *_awardsController; }
  TournamentsBackendController& BackendController() const { return *_backendController; }
  TournamentsEventController& EventController() const { return *_eventController; }
  void RequestClickSound() const { _data->SoundsAdapter.SoundRequested(TournamnetsSoundPlacement::click); }
  // Calls `action` at the end of the frame. Use it for actions that must not run while a window is still
  // closing, such as releasing the pack that contains the window.
  void RunAtEndOfFrame(std::function<void()> action) const;

 private:
  std::unique_ptr<TournamentsInitializationData> _data;
  TournamentsSettings _settings;
  TournamentsStatsEventsController _statsEventsController;
  TimeStampController _clock;
  std::unique_ptr<TournamentsUiController> _uiController;
  std::unique_ptr<TournamentsAwardsController> _awardsController;
  std::unique_ptr<TournamentsBackendController> _backendController;
  std::unique_ptr<TournamentsEventController> _eventController;
  base::Scope _scope;
};

}  // namespace tournaments
