// The root of the module: it makes the parts and starts the talk with the server. Screens, banner and widget
// find everything through it.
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
  static TournamentsController* Instance();  // as the container has it; none while tournaments are off

  void Initialize(const TournamentsInitializationData& data, TournamentsSettings settings);  // once
  bool IsEnabled() const { return _data != nullptr; }

  // These do nothing before Initialize.
  SharedTournament CurrentTournament() const;
  bool OpenTournamentsScreenFromDeeplink(const std::string& link);
  void TryShowPendingPopUp();
  void IsBannerActive(bool isActive);

  base::Signal<> TournamentUpdated;  // also when there is none any more
  base::Signal<> UserChanged;
  TournamentsStatsEventsController& StatsEventsController() { return _stats; }  // with its signals
  TimeStampController& Clock() { return _clock; }

  // From Initialize on.
  const TournamentsInitializationData& Data() const { return *_data; }
  const TournamentsSettings& Settings() const { return _settings; }
  TournamentsUiController& UiController() const { return *_ui; }
  TournamentsAwardsController& AwardsController() const { return *_awards; }
  TournamentsBackendController& BackendController() const { return *_backend; }
  TournamentsEventController& EventController() const { return *_events; }
  void RequestClickSound() const { _data->SoundsAdapter.SoundRequested(TournamnetsSoundPlacement::click); }
  // For what must not run inside a window's own hiding, such as taking the bundle from under it.
  void AfterFrame(std::function<void()> action) const;

 private:
  std::unique_ptr<TournamentsInitializationData> _data;
  TournamentsSettings _settings;
  TournamentsStatsEventsController _stats;
  TimeStampController _clock;
  std::unique_ptr<TournamentsUiController> _ui;
  std::unique_ptr<TournamentsAwardsController> _awards;
  std::unique_ptr<TournamentsBackendController> _backend;
  std::unique_ptr<TournamentsEventController> _events;
  base::Scope _scope;
};

}  // namespace tournaments
